#include "plans/routing/ancrage.h"

bool GEE_RechercherPresenceAncrageFluxI(const ModeleEtude &modele, int nIndFluxI) {
    const tFluxI &lien = modele.tabFluxI[nIndFluxI];
    const tFluxH &flux = modele.tabFluxH[lien.nIndFluxH];
    if (flux.nSegmentAncrage < 1 || flux.nSegmentAncrage >= lien.nNbPoints)
        return false;
    for (int i = 1; i < lien.nNbPoints; ++i) {
        if (entre(lien.tabPoints[i], lien.tabPoints[i + 1])
                .contient({flux.lXAncrage, flux.lYAncrage}))
            return true;
    }
    return false;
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

PointGrille deplacerAncrageFluxH(ModeleEtude &modele, int nIndFluxH, PointGrille decalage) {
    const GeometrieEtude &geometrie = modele.geometrie;
    tFluxH &flux = modele.tabFluxH.modifier(nIndFluxH);
    const tFluxI &lien = modele.tabFluxI[flux.nIndFluxIAncrage];

    const PointGrille avant{flux.fXAncrage, flux.fYAncrage};
    PointGrille apres{avant.x + decalage.x, avant.y + decalage.y};
    if (lien.nNbPoints >= 2) {
        flux.nSegmentAncrage = std::clamp(flux.nSegmentAncrage, 1, lien.nNbPoints - 1);
        apres = GEE_AjusterAncrageFluxI(lien.tabPointsGrille, flux.nSegmentAncrage, apres);
    }
    flux.fXAncrage = apres.x;
    flux.fYAncrage = apres.y;
    flux.lXAncrage = geometrie.logiqueX(apres.x);
    flux.lYAncrage = geometrie.logiqueY(apres.y);
    return {apres.x - avant.x, apres.y - avant.y};
}

// A label wider than the plan stands at the left edge, a higher one at the top.
static float retenir(double valeur, double min, double max) {
    return float(std::max(min, std::min(valeur, max)));
}

void deplacerLibelle(const GeometrieEtude &g, tLibelleFlux &flux, PointGrille decalage) {
    const double margeX = g.nEntreEtapesX / 2.0;
    const double margeY = g.nEntreEtapesY / 2.0;
    const double demi = g.nLargeurElement / 2.0;
    flux.fXLibelle =
        retenir(flux.fXLibelle + decalage.x, (-margeX - demi) / g.nLargeurColonne,
                (demi - margeX - flux.nLargeurLibelle) / g.nLargeurColonne + g.nNbColonnes);
    flux.fYLibelle =
        retenir(flux.fYLibelle + decalage.y, (-margeY - g.nHauteurElement) / g.nHauteurLigne,
                (-margeY - flux.nHauteurLibelle) / g.nHauteurLigne + g.nNbLignes);
    flux.lXLibelle = g.logiqueX(flux.fXLibelle);
    flux.lYLibelle = g.logiqueY(flux.fYLibelle);
}

void deplacerAncrageEtLibelle(ModeleEtude &modele, int nIndFluxI, PointGrille decalage) {
    const int nIndFluxH = modele.tabFluxI[nIndFluxI].nIndFluxH;
    const tFluxH flux = modele.tabFluxH[nIndFluxH];
    if (!flux.bPosAutoAncrage && flux.nIndFluxIAncrage == nIndFluxI)
        decalage = deplacerAncrageFluxH(modele, nIndFluxH, decalage);
    if (!flux.bPosAutoLibelle && flux.nIndFluxILibelle == nIndFluxI)
        deplacerLibelle(modele.geometrie, modele.tabFluxH.modifier(nIndFluxH), decalage);
}
