#pragma once

#include "casefile/preuves.h"
#include "proofs/quadrillage.h"
#include "study/vocabulaire.h"

// How proofs stand in their grid. Each witness has a block of rows, with his testimonies on its
// left and the blocks of his exhibits on its right; a block is as tall as its longer side. The free
// exhibits follow, and one spare row ends the grid.

namespace preuves {

enum Colonne { Temoignages, Temoins, FichiersTemoins, FichiersPieces, Pieces, Caracteristiques };

// Where a cell lies in the proofs.
struct Place {
    static constexpr int aucun = -1;

    int nColonne = Temoins;
    int nTemoin = aucun; // the witness whose block holds the row
    int nPiece = aucun;  // the exhibit whose block does: one of his, or else a free one
    int nRang = 0;       // the row within the block on the cell's side

    bool bCoteTemoin() const { return nColonne <= FichiersTemoins; }
    bool bComplement() const { return nColonne == Temoignages || nColonne == Caracteristiques; }
    bool bSousTemoin() const { return nTemoin != aucun; }
};

Place situer(const Preuves &preuves, Cellule cellule);
// The other way round. A place in no block is on the spare row.
Cellule celluleDe(const Preuves &preuves, const Place &place);

// The rows of a block.
int hauteur(const Citation &piece);
int hauteur(const QList<Citation> &pieces);
int hauteur(const TemoinCite &temoin);

// The exhibits of the place's witness, or the free ones.
auto &piecesDe(auto &preuves, const Place &place) {
    return place.bSousTemoin() ? preuves.temoins[place.nTemoin].pieces : preuves.pieces;
}

// The witness or the exhibit whose block holds the place, on its side; null outside any.
const Citation *titulaire(const Preuves &preuves, const Place &place);

Quadrillage disposer(const Preuves &preuves, const Vocabulaire &Chaines);

} // namespace preuves
