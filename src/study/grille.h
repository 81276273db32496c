#pragma once

#include "study/modele.h"

// A cell of the steps grid; (1, 1) is its top left one.
struct Case {
    int nColonne = 0;
    int nLigne = 0;
    bool operator==(const Case &) const = default;
};

// The cell under a point; it may lie outside the grid.
Case caseDuPoint(const GeometrieEtude &geometrie, PointLogique point);
bool estDansGrille(const GeometrieEtude &geometrie, Case place);

// The reference of a cell, on the steps plan as on a worksheet: column letters, then the row, such
// as "AB12".
QString AFE_CalculerCoordonneesEtape(int nColonne, int nLigne);

// Puts a step into a cell of the grid.
void placerEtape(const GeometrieEtude &geometrie, tEtape &etape, int nColonne, int nLigne);

// The last column and the last row that hold anything: a step, an actor, a flow's label, a point
// of a trace drawn by hand. They may lie beyond the grid.
Case GEE_RechercherMinLigneColonne(const ModeleEtude &modele);
