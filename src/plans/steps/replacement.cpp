#include "plans/steps/replacement.h"

void GEE_InitialiserFluxI(ModeleEtude &modele, int nIndFluxI) {
    tFluxI &lien = modele.tabFluxI.modifier(nIndFluxI);
    tFluxH &flux = modele.tabFluxH.modifier(lien.nIndFluxH);
    lien.bTraceAuto = true;
    lien.nNbPoints = 0;
    if (flux.nIndFluxIAncrage == nIndFluxI) {
        flux.bPosAutoAncrage = true;
        flux.nIndFluxIAncrage = 0;
    }
    if (flux.nIndFluxILibelle == nIndFluxI) {
        flux.bPosAutoLibelle = true;
        flux.nIndFluxILibelle = 0;
    }
}

namespace {
// A step's move, in cells.
struct Deplacement {
    Case origine, arrivee;
    float dX() const { return float(arrivee.nColonne - origine.nColonne); }
    float dY() const { return float(arrivee.nLigne - origine.nLigne); }
};
} // namespace

static void decaler(tFluxI &lien, int premier, int dernier, float dX, float dY) {
    for (int i = premier; i <= dernier; ++i) {
        lien.tabPointsGrille[i].x += dX;
        lien.tabPointsGrille[i].y += dY;
    }
}

float xTournant(const ModeleEtude &modele, int nIndFluxI) {
    const tFluxI &lien = modele.tabFluxI[nIndFluxI];
    const float debut = lien.tabPointsGrille[1].x;
    const float fin = lien.tabPointsGrille[2].x;
    const tFluxH &flux = modele.tabFluxH[lien.nIndFluxH];
    for (int k = flux.nIndPremierFluxI; k; k = modele.tabFluxI[k].nIndFluxISuivant) {
        const tFluxI &autre = modele.tabFluxI[k];
        if (k == nIndFluxI || autre.nNbPoints < 4)
            continue;
        // The group meets at the links' common end.
        const int i = lien.nIndEtapeAval ? 2 : autre.nNbPoints - 1;
        const float x = autre.tabPointsGrille[i].x;
        if (debut < x && x < fin)
            return x;
    }
    return (debut + fin) / 2;
}

static void courber(ModeleEtude &modele, int nIndFluxI) {
    const float x = xTournant(modele, nIndFluxI);
    tFluxI &lien = modele.tabFluxI.modifier(nIndFluxI);
    auto &points = lien.tabPointsGrille;
    points[4] = points[2];
    points[2].x = x;
    points[3] = points[2];
    lien.nNbPoints = 4;
}

// How many points, from its step on, a link of a group that meets outside the plan has for itself.
static int nbPointsPropres(const tFluxI &lien) {
    return lien.nNbPoints == 6 ? 3 : 1;
}

// The common end of a group outside the plan makes way for the step, with all that the links share.
static void repousserGroupe(ModeleEtude &modele, int nIndFluxH, bool bVersExterieur, float dX) {
    for (int k = modele.tabFluxH[nIndFluxH].nIndPremierFluxI; k;
         k = modele.tabFluxI[k].nIndFluxISuivant) {
        if (modele.tabFluxI[k].bTraceAuto)
            continue;
        tFluxI &lien = modele.tabFluxI.modifier(k);
        if (bVersExterieur)
            decaler(lien, nbPointsPropres(lien) + 1, lien.nNbPoints, dX, 0);
        else
            decaler(lien, 1, lien.nNbPoints - nbPointsPropres(lien), dX, 0);
    }
}

// With one end outside the plan. A link that shares this end with others keeps it in place.
static void suivreLienExterieur(ModeleEtude &modele, int nIndFluxI, const Deplacement &d) {
    const tFluxI lien = modele.tabFluxI[nIndFluxI];
    const tFluxH &flux = modele.tabFluxH[lien.nIndFluxH];
    const bool bVersExterieur = !lien.nIndEtapeAval;
    if (bVersExterieur ? flux.bConvergent : flux.bDivergent) {
        const int nPropres = nbPointsPropres(lien);
        const int premier = bVersExterieur ? 1 : lien.nNbPoints + 1 - nPropres;
        decaler(modele.tabFluxI.modifier(nIndFluxI), premier, premier + nPropres - 1, d.dX(), 0);
        const float x =
            modele.tabFluxI[nIndFluxI].tabPointsGrille[bVersExterieur ? nPropres + 1 : 2].x;
        if (bVersExterieur ? d.dX() > 0 && float(d.arrivee.nColonne) >= x
                           : d.dX() < 0 && x + 1 >= float(d.arrivee.nColonne))
            repousserGroupe(modele, lien.nIndFluxH, bVersExterieur, d.dX());
        if (lien.nNbPoints == 2 && d.dY() != 0)
            courber(modele, nIndFluxI);
    } else {
        decaler(modele.tabFluxI.modifier(nIndFluxI), 1, lien.nNbPoints, d.dX(), 0);
    }
}

// Between two steps the trace goes along up to the last segment at the other one. The turn that the
// links of a divergent flow share stays with their common step.
static void suivreLien(tFluxI &lien, bool bAmont, bool bDivergent, float dX) {
    const int n = lien.nNbPoints;
    if (bAmont)
        decaler(lien, 1, n - 1, dX, 0);
    else
        decaler(lien, n == 4 && bDivergent ? n : std::max(2, n - 2), n, dX, 0);
}

void GEE_ReplacerFluxIEtape(ModeleEtude &modele, int nIndEtape, Case origine) {
    const tEtape &etape = modele.tabEtapes[nIndEtape];
    const Deplacement d{origine, {etape.nColonne, etape.nLigne}};
    for (int k = 0; (k = modele.tabFluxI.suivante(k));) {
        const tFluxI &lien = modele.tabFluxI[k];
        const bool bAmont = lien.nIndEtapeAmont == nIndEtape;
        if (lien.bTraceAuto || (!bAmont && lien.nIndEtapeAval != nIndEtape))
            continue;
        const bool bInterieur = lien.nIndEtapeAmont && lien.nIndEtapeAval;
        if (bInterieur)
            suivreLien(modele.tabFluxI.modifier(k), bAmont,
                       modele.tabFluxH[lien.nIndFluxH].bDivergent, d.dX());
        else
            suivreLienExterieur(modele, k, d);

        // The heights on the step's side.
        tFluxI &suivi = modele.tabFluxI.modifier(k);
        const int n = suivi.nNbPoints;
        if (bAmont)
            decaler(suivi, 1, std::max(2, n - 2), 0, d.dY());
        else
            decaler(suivi, n == 2 ? 1 : bInterieur ? n - 1 : 3, n, 0, d.dY());
    }
}
