#pragma once

#include "plans/steps/recherches.h"

// What becomes of the things placed by hand when the plan changes around them. Traces change in
// their grid units; computing the traces of the study anew brings the rest up to date.

// The link's trace becomes automatic again, and so do its flow's anchor and label if it carries
// them.
void GEE_InitialiserFluxI(ModeleEtude &modele, int nIndFluxI);

// The step stands in its new cell already and has come from the cell `origine`: the manual traces
// of its links follow it, with the anchors and labels that they carry, or become automatic where
// they can't.
void GEE_ReplacerFluxIEtape(ModeleEtude &modele, int nIndEtape, Case origine);

// The manual anchors of its vertical flows stay where the line still reaches them for sure.
void GEE_ReplacerFluxVEtape(ModeleEtude &modele, int nIndEtape, Case origine);

// Where a straight link to or from outside turns when its line has to leave its row: where another
// link of the group does so, if that is on its way.
float xTournant(const ModeleEtude &modele, int nIndFluxI);
