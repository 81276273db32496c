#pragma once

#include "study/modele.h"

// What stands under the pointer on the hypotheses plan; 0 when there is nothing. Borders count, and
// what is folded away doesn't.

// The root has a box too, though it isn't drawn.
int GEH_RechercherElementClic(const ModeleEtude &modele, PointLogique souris);
// By the small box beside it that deploys or folds it, which the root and the leaves lack.
int GEH_RechercherBoutonClic(const ModeleEtude &modele, PointLogique souris);
