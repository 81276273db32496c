#pragma once

#include "plans/drawing/repere.h"
#include "study/modele.h"

// Whether the element's children are shown.
inline bool estDeploye(const tElement &element) {
    return element.bDeploiement && element.nIndPremierFils;
}

// Places an element and all that is deployed below it (lX, lY): columns by kind, one line for each
// element that is not deployed, parents halfway between their first and last child. The element
// comes to the height lYCible, and all is moved by lDecalageX.
EtendueArbre AFH_CalculerDisposition(ModeleEtude &modele, int nIndElement = ModeleEtude::nRacine,
                                     int lDecalageX = 0, int lYCible = 0);
