#pragma once

#include "proofs/disposition.h"

#include "casefile/fiche.h"

#include <QSet>

#include <functional>

// The edits of the proofs editor. Each acts at a cell that offers it (see estOfferte), and returns
// the cell that is active afterwards. A block that is new or renamed goes before the first one
// whose label is greater by its character codes.

namespace preuves {

// Cites a witness or an exhibit, by the cell's column. A witness beside a free exhibit takes that
// exhibit; an exhibit beside a witness goes under him.
Cellule citer(Preuves &preuves, Cellule cellule, const Citation &fiche);
// The witnesses or the exhibits that are cited there already.
QSet<int> dejaCites(const Preuves &preuves, Cellule cellule);
// The cell's witness or exhibit has been edited; an exhibit changes wherever it is cited.
Cellule reprendreFiche(Preuves &preuves, Cellule cellule, const Citation &fiche);

// Right after the cell's testimony or characteristic; from an empty cell, after the last one.
Cellule ajouterComplement(Preuves &preuves, Cellule cellule, const Complement &complement);
Cellule modifierComplement(Preuves &preuves, Cellule cellule, const Complement &complement);
// By one row: nSens is -1 for up and 1 for down.
Cellule deplacerComplement(Preuves &preuves, Cellule cellule, int nSens);

// Takes out what the cell shows, with all that belongs to it.
Cellule enlever(Preuves &preuves, Cellule cellule);
// Takes an exhibit from its witness and keeps it as a free one.
Cellule DetacherPieceTemoin(Preuves &preuves, Cellule cellule);

// Takes out the witnesses and exhibits that aren't in the case any more, and returns their labels.
// What such a witness produced stays, as free exhibits.
QStringList retirerAbsentes(Preuves &preuves,
                            const std::function<bool(TypeFiche, int lId)> &existe);

} // namespace preuves
