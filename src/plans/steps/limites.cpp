#include "plans/steps/limites.h"

#include "plans/drawing/repere.h"
#include "plans/steps/liens.h"

namespace {

// What a link may use of the plan. Its upstream or downstream step is missing when that end lies
// outside the plan; that end then goes wherever scrolling reaches, but for the parts next to a
// step.
class PlaceLien {
public:
    PlaceLien(const ModeleEtude &modele, int nIndFluxI)
        : g(modele.geometrie), n(modele.tabFluxI[nIndFluxI].nNbPoints), plan(porteeEtapes(g)) {
        // Rounding may hide the last lines at the far edges.
        plan.droite -= 2;
        plan.bas -= 2;
        const tFluxI &lien = modele.tabFluxI[nIndFluxI];
        if (lien.nIndEtapeAmont)
            amont = &modele.tabEtapes[lien.nIndEtapeAmont];
        if (lien.nIndEtapeAval)
            aval = &modele.tabEtapes[lien.nIndEtapeAval];
        bRetour = amont && aval && aval->lX < amont->lX;
    }

    // The height of a step's box in which links meet it.
    Intervalle cote(const tEtape &etape) const {
        const double demi = g.nHauteurElement / 2.0 - nMarge;
        return {arrondir(etape.lY - demi), arrondir(etape.lY + demi)};
    }
    int droiteAmont() const { return amont->lX + g.nLargeurElement; }

    // Where the vertical segment between points 2 and 3 may stand.
    Intervalle premiereVerticale() const {
        return {amont ? droiteAmont() + nMarge : plan.gauche,
                amont && (!aval || bRetour) ? g.nNbColonnes * g.nLargeurColonne
                                            : aval->lX - nMarge};
    }
    // The same between points 4 and 5.
    Intervalle secondeVerticale() const {
        return {amont && !bRetour ? droiteAmont() + nMarge : plan.gauche, aval->lX - nMarge};
    }

    static constexpr int nMarge = 3;
    const GeometrieEtude &g;
    const int n;
    RectLogique plan;
    const tEtape *amont = nullptr;
    const tEtape *aval = nullptr;
    bool bRetour = false; // leads to a column further left
};
} // namespace

static Intervalle limitesX(const PlaceLien &lien, int k) {
    return k <= 3 ? lien.premiereVerticale() : lien.secondeVerticale();
}

// A point at the height of an end keeps to the side of that end's step.
static Intervalle limitesY(const PlaceLien &lien, int k) {
    if (lien.amont && k <= 2)
        return lien.cote(*lien.amont);
    if (lien.aval && k >= lien.n - 1)
        return lien.cote(*lien.aval);
    return {lien.plan.haut, lien.plan.bas};
}

// A vertical segment that the links of a group share keeps clear of the steps of all of them.
// Those of a convergent flow may join it one by one: a link that turns elsewhere has no say.
static void retenirTournant(const ModeleEtude &modele, int nIndFluxI, int nSegment, Intervalle &x) {
    const tFluxI &lien = modele.tabFluxI[nIndFluxI];
    const tFluxH &flux = modele.tabFluxH[lien.nIndFluxH];
    if (!(flux.bDivergent && nSegment == 2) &&
        !(flux.bConvergent && nSegment == lien.nNbPoints - 2))
        return;
    for (int l : liensFluxH(modele, lien.nIndFluxH)) {
        const PlaceLien autre(modele, l);
        const auto &points = modele.tabFluxI[l].tabPoints;
        const int lX = lien.tabPoints[nSegment].x;
        if (flux.bConvergent && (autre.n > 2 ? points[autre.n - 1].x != lX : lX < points[1].x))
            continue;
        if (autre.amont && !autre.bRetour)
            x.nMin = std::max(x.nMin, autre.droiteAmont() + PlaceLien::nMarge);
        if (autre.aval && !autre.bRetour)
            x.nMax = std::min(x.nMax, autre.aval->lX - PlaceLien::nMarge);
    }
}

// What the links of a group share outside the plan stays there: before the places where they part,
// and at the height of the steps to which some of them run straight. `x` is for the end itself.
static void retenirBoutCommun(const ModeleEtude &modele, int nIndFluxI, int k, Intervalle &x,
                              Intervalle &y) {
    const PlaceLien lien(modele, nIndFluxI);
    const int nIndFluxH = modele.tabFluxI[nIndFluxI].nIndFluxH;
    const tFluxH &flux = modele.tabFluxH[nIndFluxH];
    const bool bSortie = flux.bConvergent && !lien.aval && k >= lien.n - 1;
    if (!bSortie && !(flux.bDivergent && !lien.amont && k <= 2))
        return;
    for (int l : liensFluxH(modele, nIndFluxH)) {
        const PlaceLien autre(modele, l);
        const tEtape *bout = bSortie ? autre.amont : autre.aval;
        if (!bout) // a file may hold links without any step
            continue;
        const auto &points = modele.tabFluxI[l].tabPoints;
        if (bSortie && k == lien.n)
            x.nMin = std::max(x.nMin, points[autre.n - 1].x + PlaceLien::nMarge);
        else if (!bSortie && k == 1)
            x.nMax = std::min(x.nMax, points[2].x - PlaceLien::nMarge);
        if (autre.n == 2) {
            if (bSortie && k == lien.n)
                x.nMax = std::min(x.nMax, autre.premiereVerticale().nMax);
            const Intervalle cote = autre.cote(*bout);
            y = {std::max(y.nMin, cote.nMin), std::min(y.nMax, cote.nMax)};
        }
    }
}

RectLogique GEE_CalculerDeplacementPointFluxI(const ModeleEtude &modele, int nIndFluxI,
                                              int nNumPoint) {
    const PlaceLien lien(modele, nIndFluxI);
    const int k = nNumPoint;
    const bool bLibreAmont = !lien.amont && (!lien.aval || k <= lien.n - 3);
    const bool bLibreAval = !lien.aval && k >= 4;
    Intervalle x{lien.plan.gauche, lien.plan.droite}, y{lien.plan.haut, lien.plan.bas};
    if (!bLibreAmont && !bLibreAval) {
        x = limitesX(lien, k);
        y = limitesY(lien, k);
    }
    if (k == 1 && lien.amont)
        x = {lien.droiteAmont(), lien.droiteAmont()};
    else if (k == lien.n && lien.aval)
        x = {lien.aval->lX, lien.aval->lX};
    else if (k > 1 && k < lien.n)
        retenirTournant(modele, nIndFluxI, k - k % 2, x);
    retenirBoutCommun(modele, nIndFluxI, k, x, y);
    return {x.nMin, y.nMin, x.nMax, y.nMax};
}

RectLogique GEE_CalculerDeplacementSegmentFluxI(const ModeleEtude &modele, int nIndFluxI,
                                                int nNumSegment) {
    const PlaceLien lien(modele, nIndFluxI);
    const int k = nNumSegment;
    Intervalle limites = k % 2 ? Intervalle{lien.plan.haut, lien.plan.bas}
                               : Intervalle{lien.plan.gauche, lien.plan.droite};
    if (k == 1 && lien.amont)
        limites = lien.cote(*lien.amont);
    else if (k == lien.n - 1 && lien.aval)
        limites = lien.cote(*lien.aval);
    else if (k == 2 && (lien.amont || (lien.aval && lien.n == 4)))
        limites = lien.premiereVerticale();
    else if (k == 4 && lien.aval)
        limites = lien.secondeVerticale();
    if (k % 2) {
        Intervalle x;
        retenirBoutCommun(modele, nIndFluxI, k, x, limites);
        return {0, limites.nMin, 0, limites.nMax};
    }
    retenirTournant(modele, nIndFluxI, k, limites);
    return {limites.nMin, 0, limites.nMax, 0};
}
