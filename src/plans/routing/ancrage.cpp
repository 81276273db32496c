#include "plans/routing/ancrage.h"

bool passePar(const tFluxI &lien, PointLogique place) {
    for (int i = 1; i < lien.nNbPoints; ++i) {
        if (entre(lien.tabPoints[i], lien.tabPoints[i + 1]).contient(place))
            return true;
    }
    return false;
}

bool GEE_RechercherPresenceAncrageFluxI(const ModeleEtude &modele, int nIndFluxI) {
    const tFluxI &lien = modele.tabFluxI[nIndFluxI];
    const tFluxH &flux = modele.tabFluxH[lien.nIndFluxH];
    return flux.nSegmentAncrage >= 1 && flux.nSegmentAncrage < lien.nNbPoints &&
           passePar(lien, flux.ancrage());
}

// The place on a segment of a trace that lies nearest to the anchor.
static PointGrille GEE_AjusterAncrageFluxI(const std::array<PointGrille, 7> &points, int nSegment,
                                           PointGrille ancrage) {
    const PointGrille a = points.at(nSegment);
    const PointGrille b = points.at(nSegment + 1);
    if (nSegment % 2)
        return {std::clamp(ancrage.x, std::min(a.x, b.x), std::max(a.x, b.x)), a.y};
    return {a.x, std::clamp(ancrage.y, std::min(a.y, b.y), std::max(a.y, b.y))};
}

void ramenerAncrageFluxH(ModeleEtude &modele, int nIndFluxH) {
    const GeometrieEtude &geometrie = modele.geometrie;
    tFluxH &flux = modele.tabFluxH.modifier(nIndFluxH);
    const tFluxI &lien = modele.tabFluxI[flux.nIndFluxIAncrage];
    if (lien.nNbPoints < 2)
        return;
    flux.nSegmentAncrage = std::clamp(flux.nSegmentAncrage, 1, lien.nNbPoints - 1);
    const auto ajuster = [&](int nSegment) {
        return GEE_AjusterAncrageFluxI(lien.tabPointsGrille, nSegment,
                                       {flux.fXAncrage, flux.fYAncrage});
    };
    const auto ecart = [&](int nSegment) {
        const PointLogique p = geometrie.logique(ajuster(nSegment));
        return std::hypot(p.x - flux.lXAncrage, p.y - flux.lYAncrage);
    };
    // The program may have led the link another way, with other segments.
    for (int s = 1; lien.bTraceAuto && s < lien.nNbPoints; ++s) {
        if (ecart(s) < ecart(flux.nSegmentAncrage))
            flux.nSegmentAncrage = s;
    }
    flux.poserAncrage(geometrie, ajuster(flux.nSegmentAncrage));
}
