#pragma once

#include "plans/drawing/retour.h"
#include "study/modele.h"

// The figures of the gestures on the hypotheses plan.

// The outline of an element's box.
Figure AFH_DessinerElementSouris(const ModeleEtude &modele, int nIndElement);

// Where an element would go among its siblings: a mark between the two given ones, tied to their
// parent. 0 stands for none: before the first sibling or after the last.
Retour AFH_DessinerDeplacementSouris(const ModeleEtude &modele, int nIndElement,
                                     int nIndNouveauPrecedent, int nIndNouveauSuivant);
