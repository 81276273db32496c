#pragma once

#include "plans/drawing/repere.h"
#include "study/modele.h"

// The reference of a cell of the steps plan: column letters, then the row, such as "AB12".
QString AFE_CalculerCoordonneesEtape(int nColonne, int nLigne);

// Puts a step into a cell of the grid.
void placerEtape(const GeometrieEtude &geometrie, tEtape &etape, int nColonne, int nLigne);

// Whether the element's children are shown.
inline bool estDeploye(const tElement &element) {
    return element.bDeploiement && element.nIndPremierFils;
}

// Places an element and all that is deployed below it (lX, lY): columns by kind, one line for each
// element that is not deployed, parents halfway between their first and last child. The element
// comes to the height lYCible, and all is moved by lDecalageX.
EtendueArbre AFH_CalculerDisposition(ModeleEtude &modele, int nIndElement = ModeleEtude::nRacine,
                                     int lDecalageX = 0, int lYCible = 0);
