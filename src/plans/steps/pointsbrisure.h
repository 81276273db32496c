#pragma once

#include "plans/drawing/deplacement.h"
#include "plans/steps/recherches.h"

// The break points of links: where one can be inserted or removed, and the trace that results.

bool peutInsererPoint(const ModeleEtude &modele, PartieFluxI segment);
bool peutRetirerPoint(const ModeleEtude &modele, PartieFluxI point);

// The link's trace with a small bend in the segment at the pointer.
TraceFluxI traceAvecPoint(const ModeleEtude &modele, PartieFluxI segment, PointLogique souris);

// The link's trace without the point and its neighbour on the same vertical segment.
TraceFluxI traceSansPoint(const ModeleEtude &modele, PartieFluxI point);
