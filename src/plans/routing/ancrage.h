#pragma once

#include "study/modele.h"

// The anchors of flows, which lie on a link or on the line of a vertical flow, and the labels that
// go with them.

// Whether the anchor of the link's flow lies on this link, and its segment is one of the link's.
bool GEE_RechercherPresenceAncrageFluxI(const ModeleEtude &modele, int nIndFluxI);

// Moves the manual anchor of a horizontal flow and puts it back onto its segment, or onto the last
// one of its link if that has fewer now. Answers how far it went in all.
PointGrille deplacerAncrageFluxH(ModeleEtude &modele, int nIndFluxH, PointGrille decalage);

// Moves a manual label, no further than the plan reaches.
void deplacerLibelle(const GeometrieEtude &geometrie, tLibelleFlux &flux, PointGrille decalage);

// Moves what is placed by hand and carried by this link: the flow's anchor, and its label as far as
// the anchor went.
void deplacerAncrageEtLibelle(ModeleEtude &modele, int nIndFluxI, PointGrille decalage);
