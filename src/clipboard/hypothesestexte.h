#pragma once

#include "study/modele.h"

// An element and what is deployed under it, as a text for a word processor or a spreadsheet: one
// line for each element, one cell for each level. bCoordonnees: labels follow their outline
// numbers.
QString CopierHypothesesTexte(const ModeleEtude &modele, int nIndElement, bool bCoordonnees);
