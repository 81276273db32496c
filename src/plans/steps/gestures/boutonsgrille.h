#pragma once

#include "plans/drawing/repere.h"
#include "study/modele.h"

#include <QRect>

// A button of the grid mode, which stands on the edge of the steps grid and inserts or destroys a
// column or a row.
struct BoutonGrille {
    enum Type { AjoutColonne, AjoutLigne, DestructionLigne, DestructionColonne };

    Type type;
    int nIndex;  // the column or row to destroy, or the one after which a new one comes
    QRect place; // in pixels of the picture
    bool operator==(const BoutonGrille &) const = default;
};

// Those that make sense: what holds anything can't be destroyed, nor can the last column and row
// that do, and the grid has 60 columns and 40 rows at most.
QList<BoutonGrille> boutonsGrille(const ModeleEtude &modele, const Repere &repere);
