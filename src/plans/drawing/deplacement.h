#pragma once

#include "study/modele.h"

// The trace of one link, as tFluxI holds it: points 1 to nNbPoints, the first segment horizontal
// and every next one at a right angle to the one before.
struct TraceFluxI {
    int nIndFluxI = 0;
    int nNbPoints = 0;
    std::array<PointLogique, 7> tabPoints{};

    bool operator==(const TraceFluxI &) const = default;
};

// The traces that change together with that of a link: its own alone in a simple flow, those of
// all links of a convergent or divergent flow, in the order of the flow's chain.
QList<TraceFluxI> tracesLiees(const ModeleEtude &modele, int nIndFluxI);

// The same traces once point nNumPoint of the link stands at `position`. The links of one flow
// keep together: what they share of the moved parts follows.
QList<TraceFluxI> AFE_CalculerTracePointFluxI(const ModeleEtude &modele, int nIndFluxI,
                                              int nNumPoint, PointLogique position);

// The same once segment nNumSegment, which joins points nNumSegment and nNumSegment + 1, passes
// through `position`. A horizontal segment looks at its y only, a vertical one at its x.
QList<TraceFluxI> AFE_CalculerTraceSegmentFluxI(const ModeleEtude &modele, int nIndFluxI,
                                                int nNumSegment, PointLogique position);

// Where the top left corner of a label may stand. One that is wider than the plan stands at its
// left edge, a higher one at its top.
RectLogique GEE_CalculerDeplacementLibelle(const GeometrieEtude &g, const tLibelleFlux &flux);

// Gives the links these traces as traces drawn by hand.
void poserTraces(ModeleEtude &modele, const QList<TraceFluxI> &traces);
