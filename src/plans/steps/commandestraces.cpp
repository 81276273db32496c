#include "plans/steps/commandestraces.h"

#include "plans/steps/liens.h"
#include "plans/steps/pointsbrisure.h"

// Beside a line that is moved the program goes on placing the ends outside the plan: dragged along,
// they would point back.
static bool resteAuto(const ModeleEtude &modele, int nIndFluxI) {
    const tFluxI &lien = modele.tabFluxI[nIndFluxI];
    const bool bConvergent = modele.tabFluxH[lien.nIndFluxH].bConvergent;
    return lien.bTraceAuto && !(bConvergent ? lien.nIndEtapeAmont : lien.nIndEtapeAval);
}

static Edition poser(PartieFluxI partie, const QList<TraceFluxI> &traces) {
    return Edition::de([partie, traces](ModeleEtude &m) {
        for (const TraceFluxI &trace : traces) {
            if (trace.nIndFluxI == partie.nIndFluxI || !resteAuto(m, trace.nIndFluxI))
                poserTraces(m, {trace});
        }
        const int nIndFluxH = m.tabFluxI[partie.nIndFluxI].nIndFluxH;
        const tFluxH &flux = m.tabFluxH[nIndFluxH];
        if (!flux.bPosAutoAncrage && flux.nIndFluxIAncrage == partie.nIndFluxI)
            ramenerAncrageFluxH(m, nIndFluxH);
    });
}

Edition DeplacerPointFluxI(const ModeleEtude &modele, PartieFluxI point, PointLogique position) {
    return poser(point,
                 AFE_CalculerTracePointFluxI(modele, point.nIndFluxI, point.nNumero, position));
}

Edition DeplacerSegmentFluxI(const ModeleEtude &modele, PartieFluxI segment,
                             PointLogique position) {
    return poser(segment, AFE_CalculerTraceSegmentFluxI(modele, segment.nIndFluxI, segment.nNumero,
                                                        position));
}

// The trace gets another number of segments, so the one of the anchor is no longer known.
static Edition refaire(const TraceFluxI &trace, bool bAncrageAutreLien) {
    return Edition::de([=](ModeleEtude &m) {
        // Links that meet outside the plan are rounded alike, or boxes of another size would part
        // them.
        for (const TraceFluxI &autre : tracesLiees(m, trace.nIndFluxI)) {
            if (!m.tabFluxI[autre.nIndFluxI].bTraceAuto)
                poserTraces(m, {autre});
        }
        poserTraces(m, {trace});
        tFluxH &flux = m.tabFluxH.modifier(m.tabFluxI[trace.nIndFluxI].nIndFluxH);
        if (bAncrageAutreLien || flux.nIndFluxIAncrage == trace.nIndFluxI) {
            flux.bPosAutoAncrage = true;
            flux.nIndFluxIAncrage = 0;
        }
    });
}

Edition DetruirePointFluxI(const ModeleEtude &modele, PartieFluxI point) {
    if (!peutRetirerPoint(modele, point))
        return {};
    return refaire(traceSansPoint(modele, point), false);
}

Edition InsererPointFluxI(const ModeleEtude &modele, PartieFluxI segment, PointLogique souris) {
    if (!peutInsererPoint(modele, segment))
        return {};
    return refaire(traceAvecPoint(modele, segment, souris), true);
}

Edition DeplacerAncrageFluxH(const ModeleEtude &modele, int nIndFluxH, const PlaceAncrage &place) {
    if (!modele.tabFluxI.contient(place.nIndFluxI))
        return {};
    return Edition::de([=](ModeleEtude &m) {
        tFluxH &flux = m.tabFluxH.modifier(nIndFluxH);
        flux.poserAncrage(m.geometrie, m.geometrie.grille(place.point));
        flux.nIndFluxIAncrage = place.nIndFluxI;
        flux.nSegmentAncrage = std::max(1, place.nSegment);
    });
}

Edition DeplacerAncrageFluxV(const ModeleEtude &, int nIndFluxV, PointLogique ancrage) {
    return Edition::de([=](ModeleEtude &m) {
        m.tabFluxV.modifier(nIndFluxV).poserAncrage(m.geometrie, m.geometrie.grille(ancrage));
    });
}

Edition DeplacerLibelleFluxH(const ModeleEtude &modele, int nIndFluxH, PointLogique coin) {
    // The label belongs to the flow's oldest link, wherever that stands in the chain.
    const int nIndFluxI = liensFluxH(modele, nIndFluxH).value(0);
    if (!nIndFluxI)
        return {};
    return Edition::de([=](ModeleEtude &m) {
        tFluxH &flux = m.tabFluxH.modifier(nIndFluxH);
        flux.poserLibelle(m.geometrie, m.geometrie.grille(coin));
        flux.nIndFluxILibelle = nIndFluxI;
    });
}

Edition DeplacerLibelleFluxV(const ModeleEtude &, int nIndFluxV, PointLogique coin) {
    return Edition::de([=](ModeleEtude &m) {
        m.tabFluxV.modifier(nIndFluxV).poserLibelle(m.geometrie, m.geometrie.grille(coin));
    });
}
