#pragma once

#include "plans/steps/recherches.h"

// How traces drawn by hand change with the steps that they join. They change in their grid units;
// maintien.h tells what becomes of one that can't follow.

// The link's trace becomes automatic again, and so do its flow's anchor and label if it carries
// them.
void GEE_InitialiserFluxI(ModeleEtude &modele, int nIndFluxI);

// The step stands in its new cell already and has come from the cell `origine`: the traces of its
// links follow it.
void GEE_ReplacerFluxIEtape(ModeleEtude &modele, int nIndEtape, Case origine);

// Where a straight link to or from outside turns when its line has to leave its row: where another
// link of the group does so, if that is on its way.
float xTournant(const ModeleEtude &modele, int nIndFluxI);
