#include "plans/routing/donnees.h"

#include <algorithm>

namespace {

int nombreDeFlux(Routage &r, const std::vector<int> &liens) {
    r.marques.effacer();
    return int(std::ranges::count_if(
        liens, [&r](int l) { return r.marques.premiere(r.fluxI(l).nIndFluxH); }));
}

bool estTrace(const tFluxI &lien) {
    return lien.bTraceAuto && lien.nIndEtapeAval != 0;
}

// Where a link comes back to its downstream step: the run in the gap above or below that step's
// row and the vertical in the corridor on its left. Tracks from below stand half a track nearer to
// the box than those from above, so that the two interleave.
struct CheminRetour {
    int nX, nY;
    int nPasY; // where the run moves to when its place is taken
    Intervalle limites;
};

CheminRetour placerRetour(Routage &r, const tFluxI &lien) {
    const tEtape &u = r.etape(lien.nIndEtapeAmont), &d = r.etape(lien.nIndEtapeAval);
    EntreesRetour &e = r.tabEntreesRetourEtape[lien.nIndEtapeAval];
    const double fPasX = r.tabPasBande[d.nColonne - 1];
    const double fDemiHauteur = r.g.nHauteurElement / 2.0;
    const auto pasY = [&r](int n) { return double(float(double(r.g.nEntreEtapesY) / (n + 1))); };

    if (u.nLigne < d.nLigne) {
        const int k = e.nDessus - ++e.nPlaceesDessus;
        return {r.piste(d.nColonne - 1, d.lX - fPasX * (k + 1)),
                arrondir(d.lY - fDemiHauteur - pasY(e.nDessus) * (k + 1)), 2,
                r.passageAuDessus(d.nLigne)};
    }
    const Intervalle dessous = r.passageAuDessus(d.nLigne + 1);
    if (u.nLigne == d.nLigne) {
        const int k = ++e.nPlaceesMemeLigne;
        return {r.piste(d.nColonne - 1, d.lX - fPasX * (k - 0.5)),
                arrondir(d.lY + fDemiHauteur + pasY(e.nDessous) * k), 2, dessous};
    }
    const int k = e.nDessous - ++e.nPlaceesDessous;
    return {r.piste(d.nColonne - 1, d.lX - fPasX * (k + 0.5)),
            arrondir(d.lY + fDemiHauteur + pasY(e.nDessous) * (k + 1)), -2, dessous};
}

void revenir(Routage &r, tFluxI &lien, int nX) {
    const tFluxH &flux = r.fluxH(lien.nIndFluxH);
    const CheminRetour retour = placerRetour(r, lien);
    auto &p = lien.tabPoints;
    lien.nNbPoints = 6;
    p[6] = p[4];
    p[5] = {retour.nX, p[6].y};
    p[4] = {retour.nX, retour.nY};
    p[3] = {nX, retour.nY};
    p[2].x = nX;

    if (!flux.bDivergent)
        r.degager(lien, 1, -2, r.bord(r.etape(lien.nIndEtapeAmont)));
    r.degager(lien, 3, retour.nPasY, retour.limites);
    if (!flux.bConvergent)
        r.degager(lien, 5, -2, r.bord(r.etape(lien.nIndEtapeAval)));
}

void traverser(Routage &r, tFluxI &lien, double fX) {
    const int nX = r.piste(r.etape(lien.nIndEtapeAmont).nColonne, fX);
    if (r.versArriere(lien))
        revenir(r, lien, nX);
    else
        lien.tabPoints[2].x = lien.tabPoints[3].x = nX;
}

} // namespace

void CAL_CalculerSegIntFluxIBande(Routage &r, int nBande, const FluxIBande &bande) {
    const auto &[montants, horizontaux, descendants] = bande;
    const int nDetours = r.tabNbDetoursBande[nBande];
    const auto [nRetoursMontants, nRetoursDescendants] = r.tabNbRetoursBande[nBande];
    std::vector<int> tous(montants);
    tous.insert(tous.end(), horizontaux.begin(), horizontaux.end());
    tous.insert(tous.end(), descendants.begin(), descendants.end());
    const int nDescendants = nombreDeFlux(r, descendants);

    // Every vertical of the corridor finds a track: exits and detours side by side, and the
    // returns into the next column beside those with which they share it.
    const int n = std::max({nombreDeFlux(r, tous) + nDetours, nDescendants + nRetoursDescendants,
                            nDetours + nRetoursDescendants, nRetoursMontants});
    const float fPasBande = float(double(r.g.nEntreEtapesX) / (n + 1));
    r.tabPasBande[nBande] = fPasBande;
    const double fPas = fPasBande;
    const int nDroite = nBande * r.g.nLargeurColonne, nGauche = nDroite - r.g.nEntreEtapesX;

    int nPiste = 0;
    r.marques.effacer();
    for (const int l : montants) {
        nPiste += r.marques.premiere(r.fluxI(l).nIndFluxH);
        if (estTrace(r.fluxI(l)))
            traverser(r, r.fluxI(l), nGauche + (nPiste + 0.5) * fPas);
    }

    const int nMilieu =
        std::max({nombreDeFlux(r, montants), nombreDeFlux(r, horizontaux), nDescendants, nDetours});
    for (const int l : horizontaux) {
        if (estTrace(r.fluxI(l)))
            traverser(r, r.fluxI(l), nGauche + fPas * (nMilieu + 0.25));
    }

    nPiste = nDescendants + 1;
    r.marques.effacer();
    for (auto l = descendants.rbegin(); l != descendants.rend(); ++l) {
        tFluxI &lien = r.fluxI(*l);
        nPiste -= r.marques.premiere(lien.nIndFluxH);
        if (estTrace(lien)) // the tracks nearest to the next column belong to the returns into it
            traverser(r, lien,
                      nDroite - fPas * (nPiste + (r.versArriere(lien) ? 0 : nRetoursDescendants)));
    }
}
