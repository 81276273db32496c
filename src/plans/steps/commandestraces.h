#pragma once

#include "plans/routing/ancrage.h"
#include "plans/steps/recherches.h"
#include "study/edition.h"

// The commands that shape flows by hand: what is dropped somewhere stays there, and the program no
// longer places it.

// A point or a segment dropped at `position`, with the parts that it shares with other links.
Edition DeplacerPointFluxI(const ModeleEtude &modele, PartieFluxI point, PointLogique position);
Edition DeplacerSegmentFluxI(const ModeleEtude &modele, PartieFluxI segment, PointLogique position);

// Nothing is done where peutRetirerPoint or peutInsererPoint says no.
Edition DetruirePointFluxI(const ModeleEtude &modele, PartieFluxI point);
Edition InsererPointFluxI(const ModeleEtude &modele, PartieFluxI segment, PointLogique souris);

Edition DeplacerAncrageFluxH(const ModeleEtude &modele, int nIndFluxH, const PlaceAncrage &place);
Edition DeplacerAncrageFluxV(const ModeleEtude &modele, int nIndFluxV, PointLogique ancrage);

// The top left corner of the label's box goes to `coin`.
Edition DeplacerLibelleFluxH(const ModeleEtude &modele, int nIndFluxH, PointLogique coin);
Edition DeplacerLibelleFluxV(const ModeleEtude &modele, int nIndFluxV, PointLogique coin);
