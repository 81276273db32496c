#pragma once

#include "study/modele.h"

// The anchors of flows, which lie on a link or on the line of a vertical flow, and the labels that
// go with them.

// A place on a link of a horizontal flow.
struct PlaceAncrage {
    int nIndFluxI = 0;
    int nSegment = 0;
    PointLogique point;
    bool operator==(const PlaceAncrage &) const = default;
};

// Where the anchor of a flow goes when it is dragged to the pointer: the nearest place on one of
// the flow's links, or on the line of the vertical flow.
PlaceAncrage GEE_RechercherPositionAncrageFluxH(const ModeleEtude &modele, int nIndFluxH,
                                                PointLogique souris);
PointLogique GEE_RechercherPositionAncrageFluxV(const ModeleEtude &modele, int nIndFluxV,
                                                PointLogique souris);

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
