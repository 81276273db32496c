#pragma once

#include "study/modele.h"

// The anchors of horizontal flows, which lie on a link.

// Whether the link runs through the place.
bool passePar(const tFluxI &lien, PointLogique place);

// Whether the anchor of the link's flow lies on this link, and its segment is one of the link's.
bool GEE_RechercherPresenceAncrageFluxI(const ModeleEtude &modele, int nIndFluxI);

// Puts the manual anchor of a flow back onto its segment, or onto the last one of its link if that
// has fewer now; on a link that the program traces, onto the nearest.
void ramenerAncrageFluxH(ModeleEtude &modele, int nIndFluxH);
