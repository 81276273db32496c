#include "plans/steps/replacement.h"

#include "plans/routing/ancrage.h"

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

// Anchor and label of a vertical flow become automatic again.
static void GEE_InitialiserFluxV(ModeleEtude &modele, int nIndFluxV) {
    tFluxV &flux = modele.tabFluxV.modifier(nIndFluxV);
    flux.bPosAutoAncrage = true;
    flux.bPosAutoLibelle = true;
}

namespace {
// A step's move, in cells.
struct Deplacement {
    int nIndEtape;
    Case origine, arrivee;
    float dX() const { return float(arrivee.nColonne - origine.nColonne); }
    float dY() const { return float(arrivee.nLigne - origine.nLigne); }
};
} // namespace

static int signe(int n) {
    return (n > 0) - (n < 0);
}

// Whether a manual trace between two steps has lost its shape.
static bool doitRedevenirAuto(const ModeleEtude &modele, const tFluxI &lien, const Deplacement &d) {
    if (!lien.nIndEtapeAmont || !lien.nIndEtapeAval)
        return false;
    const tEtape &amont = modele.tabEtapes[lien.nIndEtapeAmont];
    const tEtape &aval = modele.tabEtapes[lien.nIndEtapeAval];
    const int nAutre = (lien.nIndEtapeAmont == d.nIndEtape ? aval : amont).nColonne;
    return signe(nAutre - d.origine.nColonne) != signe(nAutre - d.arrivee.nColonne) ||
           amont.nColonne > aval.nColonne || (lien.nNbPoints == 2 && amont.nLigne != aval.nLigne);
}

static void decaler(tFluxI &lien, int premier, int dernier, float dX, float dY) {
    for (int i = premier; i <= dernier; ++i) {
        lien.tabPointsGrille[i].x += dX;
        lien.tabPointsGrille[i].y += dY;
    }
}

// Between two steps, with the upstream one moved: the last vertical segment stays before the other
// step's column.
static void suivreAmont(const GeometrieEtude &g, tFluxI &lien, const Deplacement &d,
                        int nColonneAval) {
    const int n = lien.nNbPoints;
    decaler(lien, 1, std::max(1, n - 2), d.dX(), d.dY());
    if (n == 2)
        return;
    auto &points = lien.tabPointsGrille;
    const float bord = float(nColonneAval - 1);
    float &x = points[n - 1].x;
    x += d.dX();
    if (x > bord)
        x = bord - 3.0F / float(g.nLargeurColonne);
    points[n - 2].x = x;
}

// The same with the downstream step moved. Only a trace of 4 points has its vertical segment next
// to the upstream step, and must keep clear of it.
static void suivreAval(const GeometrieEtude &g, tFluxI &lien, const Deplacement &d,
                       int nColonneAmont) {
    const int n = lien.nNbPoints;
    decaler(lien, std::max(2, n - 1), n, d.dX(), d.dY());
    if (n == 2)
        return;
    auto &points = lien.tabPointsGrille;
    const float largeur = float(g.nLargeurColonne);
    const float bord = float(nColonneAmont - 1) + float(g.nLargeurElement) / largeur;
    if (n == 4 && points[3].x < bord)
        points[3].x = bord + 3.0F / largeur;
    points[n - 2].x = points[n - 1].x;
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

    tFluxI &suivi = modele.tabFluxI.modifier(nIndFluxI);
    const int n = suivi.nNbPoints;
    if (bVersExterieur)
        decaler(suivi, 1, std::max(2, n - 2), 0, d.dY());
    else
        decaler(suivi, n == 2 ? 1 : 3, n, 0, d.dY());
}

void GEE_ReplacerFluxIEtape(ModeleEtude &modele, int nIndEtape, Case origine) {
    const tEtape &etape = modele.tabEtapes[nIndEtape];
    const Deplacement d{nIndEtape, origine, {etape.nColonne, etape.nLigne}};
    for (int k = 0; (k = modele.tabFluxI.suivante(k));) {
        const tFluxI &lien = modele.tabFluxI[k];
        const bool bAmont = lien.nIndEtapeAmont == nIndEtape;
        if (lien.bTraceAuto || (!bAmont && lien.nIndEtapeAval != nIndEtape))
            continue;
        if (doitRedevenirAuto(modele, lien, d)) {
            GEE_InitialiserFluxI(modele, k);
            continue;
        }

        const int nAutre = bAmont ? lien.nIndEtapeAval : lien.nIndEtapeAmont;
        if (!nAutre)
            suivreLienExterieur(modele, k, d);
        else if (bAmont)
            suivreAmont(modele.geometrie, modele.tabFluxI.modifier(k), d,
                        modele.tabEtapes[nAutre].nColonne);
        else
            suivreAval(modele.geometrie, modele.tabFluxI.modifier(k), d,
                       modele.tabEtapes[nAutre].nColonne);

        deplacerAncrageEtLibelle(modele, k, {d.dX(), d.dY()});
    }
}

void GEE_ReplacerFluxVEtape(ModeleEtude &modele, int nIndEtape, Case origine) {
    const int nLigne = modele.tabEtapes[nIndEtape].nLigne;
    for (int k = 0; (k = modele.tabFluxV.suivante(k));) {
        const tFluxV &flux = modele.tabFluxV[k];
        const bool bAmont = flux.nIndEtapeAmont == nIndEtape;
        if (flux.bPosAutoAncrage || (!bAmont && flux.nIndEtapeAval != nIndEtape))
            continue;
        const int nAutre =
            modele.tabEtapes[bAmont ? flux.nIndEtapeAval : flux.nIndEtapeAmont].nLigne;
        const int avant = nAutre - origine.nLigne;
        const int apres = nAutre - nLigne;
        if (signe(avant) != signe(apres) || std::abs(avant) > std::abs(apres))
            GEE_InitialiserFluxV(modele, k);
    }
}
