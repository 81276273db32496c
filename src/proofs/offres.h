#pragma once

#include "plans/gestures/popup.h"
#include "proofs/disposition.h"

// What each cell of the proofs editor offers.

namespace preuves {

enum class Operation { Creer, Modifier, Detruire, Consulter, Monter, Descendre, Detacher };

bool estOfferte(const Preuves &preuves, Cellule cellule, Operation operation);

// What an entry of a popup does: it makes a cell active, which need not be the one that was
// clicked, and acts there.
struct Demande {
    Operation operation;
    Cellule cellule;
};
using Menu = MenuPopup<Demande>;

// Of any cell but those of the files. The attached files aren't in it.
Menu menuCellule(const Preuves &preuves, Cellule cellule);

} // namespace preuves
