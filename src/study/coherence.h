#pragma once

#include "study/modele.h"

// Brings in line what follows from an edit, so that no command has to think of it: a step and its
// node say the same, steps stand where the sizes of the study put their cells, with what was placed
// by hand at them, and the tree is numbered. Throws Erreur when the grid has become too small for
// what stands on it.
void accorderEtude(const ModeleEtude &avant, ModeleEtude &apres);
