#pragma once

#include <QPalette>

namespace pigmora {

constexpr uint lBlanc = 0xFFFFFF;
constexpr uint lSysteme = 0x80000000; // plus the number of a system colour

// The colour that a value stands for; system colours are those of the palette.
QColor couleurVisible(uint lCouleur, const QPalette &palette);
uint valeurCouleur(const QColor &couleur);

} // namespace pigmora
