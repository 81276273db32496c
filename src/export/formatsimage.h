#pragma once

#include <QImage>

// The bytes of an image file, from an image in Format_RGB32. They throw Erreur when they fail.

// 24 bits a pixel.
QByteArray coderPNG(const QImage &image);
QByteArray coderBMP(const QImage &image);

// 8 bits a pixel: the 255 most frequent colours are kept, the others take the nearest of them.
// Entry 255 is nTransparentGIF, which a GIF shows as transparent.
QByteArray coderGIF(const QImage &image);
QByteArray coderEPS(const QImage &image);
