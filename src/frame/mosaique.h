#pragma once

#include <QList>
#include <QRect>

// Places for nNombre windows side by side that fill the area without overlapping: wide ones below
// one another, or tall ones next to one another; from four on, in a grid.
QList<QRect> disposerMosaique(int nNombre, QSize taille, bool bHorizontale);

// Places for windows that lie on one another, each lower and further right by nDecalage so that all
// captions show; the ones that would leave the area begin at its corner again.
QList<QRect> disposerCascade(int nNombre, QSize taille, int nDecalage);
