#pragma once

#include "study/edition.h"

// The commands that put a step of the steps plan into the tree.

// Puts the step into the tree, or takes it out with all that stands under it.
Edition EtablirPresenceEtape(const ModeleEtude &modele, int nIndEtape);

// Whether the flows that leave a step have the shape of a branch: it begins there, goes one column
// to the right at each level and three at most, and nothing else touches its steps.
bool TesterArborescenceEtape(const ModeleEtude &modele, int nIndEtape);
// Puts a step into the tree, and copies of the steps that follow it under it, by their rows.
Edition MettreEtapeArborescence(const ModeleEtude &modele, int nIndEtape);
