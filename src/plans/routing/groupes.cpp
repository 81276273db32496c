#include "plans/routing/donnees.h"

#include <algorithm>
#include <climits>
#include <cmath>

namespace {

std::vector<int> chaine(const ModeleEtude &modele, int nIndFluxH) {
    std::vector<int> liens;
    for (int l = modele.tabFluxH[nIndFluxH].nIndPremierFluxI; l != 0;
         l = modele.tabFluxI[l].nIndFluxISuivant)
        liens.push_back(l);
    return liens;
}

void enchainer(ModeleEtude &modele, int nIndFluxH, const std::vector<int> &liens) {
    int nSuivant = 0;
    for (auto l = liens.rbegin(); l != liens.rend(); ++l) {
        modele.tabFluxI.modifier(*l).nIndFluxISuivant = nSuivant;
        nSuivant = *l;
    }
    modele.tabFluxH.modifier(nIndFluxH).nIndPremierFluxI = nSuivant;
}

// Links drawn by hand first, since the others follow them; of these the one that goes to the
// leftmost column.
std::vector<int> CAL_TrierFluxDivergent(const ModeleEtude &modele, std::vector<int> liens) {
    const auto estManuel = [&](int l) { return !modele.tabFluxI[l].bTraceAuto; };
    const auto colonne = [&](int l) {
        const int nAval = modele.tabFluxI[l].nIndEtapeAval;
        return nAval != 0 ? modele.tabEtapes[nAval].nColonne : INT_MAX;
    };
    const auto auto1 = std::ranges::find_if_not(liens, estManuel);
    for (auto l = auto1; l != liens.end(); ++l) {
        if (estManuel(*l))
            std::rotate(liens.begin(), l, l + 1);
    }
    const auto fin = std::ranges::find_if_not(liens, estManuel);
    const auto tete = std::ranges::min_element(liens.begin(), fin, {}, colonne);
    if (tete != fin)
        std::rotate(liens.begin(), tete, tete + 1);
    return liens;
}

// Brings the best of what remains to each place.
template <typename Meilleur> void trierParSelection(std::vector<int> &liens, Meilleur meilleur) {
    for (auto l = liens.begin(); l != liens.end(); ++l)
        std::iter_swap(l, std::min_element(l, liens.end(), meilleur));
}

int longueur(const tFluxI &lien) {
    int n = 0;
    for (int k = 1; k < lien.nNbPoints; ++k) {
        const RectLogique segment = entre(lien.tabPoints[k], lien.tabPoints[k + 1]);
        n += segment.largeur() + segment.hauteur();
    }
    return n;
}

// An end that belongs to a step stays at that step's box.
bool resteAuBord(const Routage &r, const tFluxI &lien, int nPoint, int y) {
    const bool bAmont = nPoint == 1 || lien.nNbPoints == 2;
    const bool bAval = nPoint != 1 || lien.nNbPoints == 2;
    return (!bAmont || lien.nIndEtapeAmont == 0 ||
            r.bord(r.etape(lien.nIndEtapeAmont)).contient(y)) &&
           (!bAval || lien.nIndEtapeAval == 0 || r.bord(r.etape(lien.nIndEtapeAval)).contient(y));
}

// The merging of one link with those before it in its chain.
class Fusion {
public:
    Fusion(const Routage &routage, const tFluxI &lien) : r(routage), d(lien) {}

    void avec(const tFluxI &f) {
        const int nFin = d.nNbPoints;
        for (int i = 2; i < nFin; i += 2) {
            const tFluxI avant = d;
            const bool bFini = (i == 2 && f.nNbPoints == 2 && surLigneDroite(f)) || longer(f, i);
            // It doesn't go a column out of its way to join another link.
            if (longueur(d) >= longueur(avant) + r.g.nLargeurColonne)
                d = avant;
            else if (bFini)
                return;
        }
    }
    const tFluxI &resultat() const { return d; }

private:
    int colonne(int x) const {
        return arrondir((x - r.g.nEntreEtapesX / 2.0) / r.g.nLargeurColonne);
    }

    // Onto a straight link: down to its line, or round a bend less.
    bool surLigneDroite(const tFluxI &f) {
        auto &p = d.tabPoints;
        const bool bApres = p[2].x > f.tabPoints[1].x;
        if (bApres) {
            p[3].y = p[4].y = f.tabPoints[1].y;
            if (d.nNbPoints == 6)
                p[4].x = f.tabPoints[2].x;
            d.nNbPoints = 4;
            return true;
        }
        if (d.nNbPoints != 6)
            return false;
        const int c1 = colonne(p[1].x), c6 = colonne(p[6].x);
        const int nLigne = arrondir((p[1].y - r.g.nHauteurLigne / 2.0) / r.g.nHauteurLigne);
        if (r.tabPresenceEtapes.CAL_EtablirSiEtapeLigne(nLigne, c1, std::abs(c6 - c1)))
            return false;
        d.nNbPoints = 4;
        p[2].x = p[3].x = p[4].x;
        p[3].y = p[5].y;
        p[4] = p[6];
        return true;
    }

    // Along the verticals of a bent link. True when the two are one from there on.
    bool longer(const tFluxI &f, int i) {
        const PointLogique depart = d.tabPoints[i];
        const int nLigne =
            int(std::floor((r.g.nHauteurLigne / 2.0 + depart.y) / r.g.nHauteurLigne)) + 1;
        int nColonne =
            depart.x < r.g.nLargeurColonne - r.g.nEntreEtapesX / 2.0 ? 2 : colonne(depart.x) + 1;
        for (int j = 2; j < f.nNbPoints; j += 2) {
            const int nColonneF = colonne(f.tabPoints[j].x) + 1;
            const int nNbColonnes = std::abs(nColonneF - nColonne);
            nColonne = std::min(nColonne, nColonneF);
            if (i == 4 ||
                !r.tabPresenceEtapes.CAL_EtablirSiEtapeLigne(nLigne, nColonne, nNbColonnes)) {
                if (rejoindre(f, i, j))
                    return true;
            } else if (contourner(f)) {
                return false;
            }
        }
        return false;
    }

    void prendre(const tFluxI &f, int nDe, int nA, int nVers) {
        std::copy(&f.tabPoints[nDe], &f.tabPoints[nA] + 1, &d.tabPoints[nVers]);
    }

    bool rejoindre(const tFluxI &f, int i, int j) {
        auto &p = d.tabPoints;
        const auto &q = f.tabPoints;
        if (d.nNbPoints == 4 && (f.nNbPoints == 4 || j == 4)) {
            p[2].x = q[j].x;
            p[3] = q[j + 1];
            return false;
        }
        if (d.nNbPoints == 6 && f.nNbPoints == 4 && i == 4) {
            p[4].x = q[2].x;
            p[5] = q[3];
            return false;
        }
        if (d.nNbPoints == 6 && f.nNbPoints == 6 && i != j)
            return false;
        if (i == 4) {
            p[3].y = q[4].y;
            prendre(f, 4, 5, 4);
            return true;
        }
        p[2].x = q[2].x;
        prendre(f, 3, f.nNbPoints, 3);
        d.nNbPoints = f.nNbPoints;
        return true;
    }

    // Another step stands between the two verticals: over or under it, on the other's first run.
    bool contourner(const tFluxI &f) {
        auto &p = d.tabPoints;
        const auto &q = f.tabPoints;
        if (f.nNbPoints != 4 || p[1].x < q[1].x)
            return false;
        if (d.nNbPoints == 4 && (p[1].y <= q[1].y || p[3].x >= q[2].x))
            return false;
        p[3].y = q[2].y;
        prendre(f, 2, 3, 4);
        if (d.nNbPoints == 4)
            p[6] = q[4];
        d.nNbPoints = 6;
        return true;
    }

    const Routage &r;
    tFluxI d;
};

} // namespace

void CAL_TraiterFluxDivergent(Routage &r, int nIndFluxH) {
    const std::vector<int> liens = CAL_TrierFluxDivergent(r.modele, chaine(r.modele, nIndFluxH));
    enchainer(r.modele, nIndFluxH, liens);
    const tFluxI &a = r.fluxI(liens.front());
    int nX = a.nNbPoints > 2 ? a.tabPoints[2].x : INT_MIN; // the vertical on which links bend
    for (auto l = liens.begin() + 1; l != liens.end(); ++l) {
        tFluxI b = r.fluxI(*l);
        const int y = a.tabPoints[1].y;
        if (b.nNbPoints == 0 || !resteAuBord(r, b, 1, y))
            continue;
        b.tabPoints[1].y = b.tabPoints[2].y = y;
        if (b.nNbPoints > 2) {
            if (nX == INT_MIN)
                nX = b.tabPoints[2].x;
            if (b.nIndEtapeAval != 0) // a way out of the plan may part from the others earlier
                b.tabPoints[2].x = b.tabPoints[3].x = nX;
        }
        r.adopter(*l, b);
    }
}

void CAL_TrierFluxConvergent(ModeleEtude &modele, int nIndFluxH) {
    std::vector<int> avant, arriere;
    for (const int l : chaine(modele, nIndFluxH)) {
        const tFluxI &lien = modele.tabFluxI[l];
        const bool bArriere = lien.nIndEtapeAmont != 0 && lien.nIndEtapeAval != 0 &&
                              modele.tabEtapes[lien.nIndEtapeAval].nColonne <=
                                  modele.tabEtapes[lien.nIndEtapeAmont].nColonne;
        (bArriere ? arriere : avant).push_back(l);
    }
    // Those drawn by hand come first. A drag makes all of them so: the first one, which carries the
    // label, has to stay the first.
    const auto cle = [&](int l, int nPosition) {
        return std::pair(modele.tabFluxI[l].bTraceAuto, nPosition);
    };
    const auto x = [&](int l) { return cle(l, modele.tabFluxI[l].tabPoints[1].x); };
    const auto y = [&](int l) { return cle(l, -modele.tabFluxI[l].tabPoints[1].y); };
    trierParSelection(avant, [&](int a, int b) { return x(a) < x(b); });
    trierParSelection(arriere, [&](int a, int b) { return y(a) < y(b); });
    avant.insert(avant.end(), arriere.begin(), arriere.end());
    enchainer(modele, nIndFluxH, avant);
}

void CAL_TraiterFluxConvergent(Routage &r, int nIndFluxH) {
    CAL_TrierFluxConvergent(r.modele, nIndFluxH);
    const std::vector<int> liens = chaine(r.modele, nIndFluxH);
    const tFluxI &tete = r.fluxI(liens.front());
    const int y = tete.tabPoints[tete.nNbPoints].y;
    const auto finir = [&](tFluxI d) {
        if (resteAuBord(r, d, d.nNbPoints, y))
            d.tabPoints[d.nNbPoints].y = d.tabPoints[d.nNbPoints - 1].y = y;
        return d;
    };
    for (auto l = liens.begin() + 1; l != liens.end(); ++l) {
        const tFluxI &d = r.fluxI(*l);
        if (d.nNbPoints == 0)
            continue;
        if (d.bTraceAuto && d.nNbPoints > 2) {
            Fusion fusion(r, d);
            for (auto f = liens.begin(); f != l; ++f) {
                // It would hide where one was drawn to turn off to the outside.
                if (r.fluxI(*f).nIndEtapeAmont != 0 || r.fluxI(*f).nNbPoints == 2)
                    fusion.avec(r.fluxI(*f));
            }
            if (r.adopter(*l, finir(fusion.resultat())))
                continue;
        }
        r.adopter(*l, finir(d));
    }
}
