#pragma once

#include "plans/drawing/deplacement.h"

// How another link of a convergent or divergent flow follows when a part of the link `saisie` is
// moved. `saisie` is that link before the move, `trace` the other one, changed in place.

// Point k of `saisie` goes to `position`.
void suivrePoint(const tFluxH &flux, const TraceFluxI &saisie, int k, PointLogique position,
                 int nLargeurColonne, TraceFluxI &trace);

// Segment k of `saisie` goes to `position`.
void suivreSegment(const tFluxH &flux, const TraceFluxI &saisie, int k, PointLogique position,
                   TraceFluxI &trace);
