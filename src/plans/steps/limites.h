#pragma once

#include "study/modele.h"

// How far a part of a link's trace can be dragged. RectLogique::borner then holds the pointer in
// these limits. An end stays on the side of its step, a corner keeps clear of both steps and in the
// plan, and nothing goes where scrolling doesn't reach. What a group of links shares is held for
// all of them.

RectLogique GEE_CalculerDeplacementPointFluxI(const ModeleEtude &modele, int nIndFluxI,
                                              int nNumPoint);

// A segment moves across its direction only: the other coordinate is held at 0.
RectLogique GEE_CalculerDeplacementSegmentFluxI(const ModeleEtude &modele, int nIndFluxI,
                                                int nNumSegment);
