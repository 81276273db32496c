#include "plans/steps/maintien.h"

#include "plans/drawing/boite.h"
#include "plans/drawing/deplacement.h"
#include "plans/drawing/repere.h"
#include "plans/routing/routage.h"
#include "plans/steps/liens.h"
#include "plans/steps/liensexterieurs.h"
#include "plans/steps/limites.h"
#include "study/libelle.h"

#include <algorithm>

namespace {

// What a label or a trace takes of the plan.
using Zones = QList<RectLogique>;

// Its border may touch a box.
Zones zones(const tLibelleFlux &flux) {
    return {flux.boiteLibelle().elargi(-1, -1)};
}

// Its ends touch the boxes of its steps. One outside the plan keeps away from any box.
Zones zones(const tFluxI &lien) {
    Zones segments;
    const int n = lien.nNbPoints;
    for (int k = 1; k < n; ++k) {
        segments.append(entre(lien.tabPoints[k], lien.tabPoints[k + 1]));
        if (k == 1)
            segments.last().gauche += lien.nIndEtapeAmont ? 1 : -nAbordBoite;
        if (k == n - 1)
            segments.last().droite -= lien.nIndEtapeAval ? 1 : -nAbordBoite;
    }
    return segments;
}

RectLogique boite(const ModeleEtude &modele, int nIndEtape) {
    const tEtape &etape = modele.tabEtapes[nIndEtape];
    return cadreBoite(modele.geometrie, etape.lX, etape.lY);
}

// Where the anchor lies on the line between the boxes of the two steps.
RectLogique ancrage(const ModeleEtude &modele, const tFluxV &flux) {
    const RectLogique a = boite(modele, flux.nIndEtapeAmont);
    const RectLogique b = boite(modele, flux.nIndEtapeAval);
    const RectLogique trait{a.gauche, std::min(a.bas, b.bas) + 1, a.droite,
                            std::max(a.haut, b.haut) - 1};
    const PointLogique p = trait.borner(modele.geometrie.logique({flux.fXAncrage, flux.fYAncrage}));
    return entre(p, p);
}

bool couvre(const RectLogique &boite, const Zones &zones) {
    return std::ranges::any_of(zones, [&](const RectLogique &z) { return z.touche(boite); });
}

// Ends that miss their steps, points out of reach and segments that lead back to the left, but for
// the one that brings a link to a column further left.
int nbDefauts(const ModeleEtude &modele, const tFluxI &lien) {
    const GeometrieEtude &g = modele.geometrie;
    const RectLogique plan = porteeEtapes(g);
    const auto &points = lien.tabPoints;
    const auto manque = [&](int nIndEtape, int nCote, PointLogique bout) {
        return nIndEtape &&
               (bout.x != modele.tabEtapes[nIndEtape].lX + nCote ||
                2 * std::abs(bout.y - modele.tabEtapes[nIndEtape].lY) > g.nHauteurElement);
    };
    int n = manque(lien.nIndEtapeAmont, g.nLargeurElement, points[1]) +
            manque(lien.nIndEtapeAval, 0, points[lien.nNbPoints]);
    const bool bEntreEtapes = lien.nIndEtapeAmont && lien.nIndEtapeAval;
    const bool bRetour =
        bEntreEtapes && lien.nNbPoints == 6 &&
        modele.tabEtapes[lien.nIndEtapeAval].lX < modele.tabEtapes[lien.nIndEtapeAmont].lX;
    // Beside a segment without length the line may run back over itself.
    const int nMin = bEntreEtapes ? 1 : 0;
    for (int k = 1; k <= lien.nNbPoints; ++k)
        n += !plan.contient(points[k]) +
             (k % 2 && !(bRetour && k == 3) && points[k + 1].x - points[k].x < nMin);
    return n;
}

// The plan before an edit that has changed its boxes, and after it.
class Maintien {
public:
    Maintien(const ModeleEtude &a, ModeleEtude &b) : avant(a), apres(b) {}

    bool boitesChangees() const;
    void maintenirTraces();
    void maintenirLibelles();

private:
    bool estCouvert(const Zones &anciennes, const Zones &nouvelles) const;
    bool estAbime(int nIndFluxI) const;
    void tenir(const QList<int> &liens);
    PointGrille decalage(const QList<int> &etapes, const RectLogique &place) const;
    void suivre(const tLibelleFlux &ancien, tLibelleFlux &flux, QList<int> etapes) const;

    const ModeleEtude &avant;
    ModeleEtude &apres;
};

bool Maintien::boitesChangees() const {
    for (const auto [e, etape] : apres.tabEtapes) {
        if (!avant.tabEtapes.contient(e) || boite(avant, e) != boite(apres, e))
            return true;
    }
    return avant.geometrie != apres.geometrie;
}

// By a box that didn't cover it before.
bool Maintien::estCouvert(const Zones &anciennes, const Zones &nouvelles) const {
    for (const auto [e, etape] : apres.tabEtapes) {
        if (couvre(boite(apres, e), nouvelles) &&
            !(avant.tabEtapes.contient(e) && couvre(boite(avant, e), anciennes)))
            return true;
    }
    return false;
}

bool Maintien::estAbime(int nIndFluxI) const {
    const tFluxI &lien = apres.tabFluxI[nIndFluxI];
    if (lien.bTraceAuto || !avant.tabFluxI.contient(nIndFluxI))
        return false;
    const tFluxI &ancien = avant.tabFluxI[nIndFluxI];
    return nbDefauts(apres, lien) > nbDefauts(avant, ancien) ||
           estCouvert(zones(ancien), zones(lien));
}

void Maintien::tenir(const QList<int> &liens) {
    QList<TraceFluxI> traces;
    for (const int l : liens) {
        const tFluxI &lien = apres.tabFluxI[l];
        if (lien.bTraceAuto)
            continue;
        traces.append({l, lien.nNbPoints, lien.tabPoints});
        for (int k = 1; k <= lien.nNbPoints; ++k)
            traces.last().tabPoints[k] =
                GEE_CalculerDeplacementPointFluxI(apres, l, k).borner(lien.tabPoints[k]);
    }
    poserTraces(apres, traces);
}

void Maintien::maintenirTraces() {
    for (int l = 0; (l = apres.tabFluxI.suivante(l));) {
        if (!estAbime(l))
            continue;
        const int nIndFluxH = apres.tabFluxI[l].nIndFluxH;
        const QList<int> liens = liensFluxH(apres, nIndFluxH);
        tenir(liens);
        for (const int k : liens) {
            if (estAbime(k) && !retracerFaisceau(apres, nIndFluxH))
                apres.tabFluxI.modifier(k).bTraceAuto = true;
        }
    }
}

// How far that one of the steps has gone which stood nearest to a place.
PointGrille Maintien::decalage(const QList<int> &etapes, const RectLogique &place) const {
    const int e = *std::ranges::min_element(etapes, {}, [&](int nIndEtape) {
        const RectLogique b = boite(avant, nIndEtape);
        return std::hypot(std::max({0, b.gauche - place.droite, place.gauche - b.droite}),
                          std::max({0, b.haut - place.bas, place.haut - b.bas}));
    });
    return {float(apres.tabEtapes[e].nColonne - avant.tabEtapes[e].nColonne),
            float(apres.tabEtapes[e].nLigne - avant.tabEtapes[e].nLigne)};
}

void Maintien::suivre(const tLibelleFlux &ancien, tLibelleFlux &flux, QList<int> etapes) const {
    etapes.removeIf([this](int e) { return !avant.tabEtapes.contient(e); });
    if (etapes.isEmpty())
        return;
    if (!flux.bPosAutoAncrage) {
        const PointGrille d = decalage(etapes, entre(ancien.ancrage(), ancien.ancrage()));
        flux.fXAncrage += d.x;
        flux.fYAncrage += d.y;
    }
    if (!flux.bPosAutoLibelle) {
        const PointGrille d = decalage(etapes, ancien.boiteLibelle());
        flux.fXLibelle += d.x;
        flux.fYLibelle += d.y;
        calculerPlacesManuelles(apres.geometrie, flux);
        flux.bPosAutoLibelle = estCouvert(zones(ancien), zones(flux));
    }
}

void Maintien::maintenirLibelles() {
    for (int f = 0; (f = apres.tabFluxH.suivante(f));) {
        const tFluxH &flux = apres.tabFluxH[f];
        if (!avant.tabFluxH.contient(f) || (flux.bPosAutoAncrage && flux.bPosAutoLibelle))
            continue;
        QList<int> etapes;
        for (const int l : liensFluxH(apres, f))
            etapes << apres.tabFluxI[l].nIndEtapeAmont << apres.tabFluxI[l].nIndEtapeAval;
        suivre(avant.tabFluxH[f], apres.tabFluxH.modifier(f), etapes);
    }
    for (int f = 0; (f = apres.tabFluxV.suivante(f));) {
        tFluxV &flux = apres.tabFluxV.modifier(f);
        if (!avant.tabFluxV.contient(f))
            continue;
        const tFluxV &ancien = avant.tabFluxV[f];
        suivre(ancien, flux, {flux.nIndEtapeAmont, flux.nIndEtapeAval});
        // Its line runs behind the boxes that it passes.
        if (!flux.bPosAutoAncrage)
            flux.bPosAutoAncrage = estCouvert({ancrage(avant, ancien)}, {ancrage(apres, flux)});
    }
}

} // namespace

void maintenirPlacements(const ModeleEtude &avant, ModeleEtude &apres) {
    Maintien maintien(avant, apres);
    if (!maintien.boitesChangees())
        return;
    CAL_CalculerPointsFluxManuels(apres);
    maintien.maintenirTraces();
    maintien.maintenirLibelles();
}

void accorderPlan(const ModeleEtude &avant, ModeleEtude &apres, const MesureTexte &mesure,
                  bool bPlacementAutoLibelles) {
    if (tracesInchangees(avant, apres))
        return;
    mesurerLibelles(avant, apres, mesure);
    maintenirPlacements(avant, apres);
    CAL_CalculerTraces(apres, bPlacementAutoLibelles);
}
