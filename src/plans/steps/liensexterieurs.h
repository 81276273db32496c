#pragma once

#include "study/modele.h"

// Draws a new link of a flow that leaves the plan or comes into it. It goes along the link
// `nIndGuide` from the end or, in a divergent flow, the start that both share, up to the bend where
// they part. Both keep their traces from then on, but for ends that the routing has to keep in
// sight: those of links that leave their flow for the outside, or come from there into it.
void tracerLienExterieur(ModeleEtude &modele, int nIndFluxI, int nIndGuide, bool bConvergent);

// Draws the links of a flow anew if they meet outside the plan, and answers whether they do. They
// are known as one flow by their traces, so none may be placed by the program alone.
bool retracerFaisceau(ModeleEtude &modele, int nIndFluxH);
