#pragma once

#include "study/modele.h"

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <vector>

// What a reader of the plan would call a fault of its flows.
struct Defauts {
    int nTraversees = 0;        // links that run through or along a box, their own ends apart
    int nObliques = 0;          // links without a trace or with a slanted segment
    int nSuperpositions = 0;    // stretches of two flows that lie on one another
    int nLibellesCaches = 0;    // labels behind a box
    int nLibellesMalPlaces = 0; // those with a free place beside their anchor, or out of reach
    std::string strDetails;
};

// Looks at the plan as it is drawn, and knows nothing of how it was routed.
class Controle {
public:
    explicit Controle(const ModeleEtude &modele) : m(modele), g(modele.geometrie) {
        for (const auto [s, etape] : m.tabEtapes)
            m_parCellule[{etape.nColonne, etape.nLigne}] = s;
        for (const auto [l, lien] : m.tabFluxI)
            controler(l, lien);
        compterSuperpositions();
        for (const auto [f, flux] : m.tabFluxH) {
            if (flux.nLargeurLibelle != 0 && flux.bPosAutoLibelle && !estAPortee(flux.lYLibelle))
                noter(d.nLibellesMalPlaces, "out of reach above the plan: label", f);
            if (flux.nLargeurLibelle == 0 || !surUneEtape(interieur(flux.boiteLibelle())))
                continue;
            ++d.nLibellesCaches;
            if (flux.bPosAutoLibelle && aUnePlace(f, flux))
                noter(d.nLibellesMalPlaces, "label", f);
        }
    }

    const Defauts &defauts() const { return d; }

private:
    struct Troncon {
        int nDebut, nFin, nIndFluxH, nIndFluxI;
    };

    void noter(int &nCompte, const char *strQuoi, int nInd) {
        ++nCompte;
        d.strDetails += std::string(strQuoi) + ' ' + std::to_string(nInd) + "; ";
    }

    RectLogique boite(int s) const {
        const tEtape &e = m.tabEtapes[s];
        const int nHaut = e.lY - g.nHauteurElement / 2;
        return {e.lX, nHaut, e.lX + g.nLargeurElement, nHaut + g.nHauteurElement};
    }

    // The steps whose boxes touch a rectangle.
    std::vector<int> etapes(const RectLogique &zone) const {
        std::vector<int> resultat;
        for (int c = std::max(1, zone.gauche / g.nLargeurColonne);
             (c - 1) * g.nLargeurColonne <= zone.droite; ++c) {
            for (int l = std::max(1, zone.haut / g.nHauteurLigne);
                 (l - 1) * g.nHauteurLigne - g.nHauteurElement / 2 <= zone.bas; ++l) {
                const auto place = m_parCellule.find({c, l});
                if (place != m_parCellule.end() && boite(place->second).touche(zone))
                    resultat.push_back(place->second);
            }
        }
        return resultat;
    }
    bool surUneEtape(const RectLogique &zone) const { return !etapes(zone).empty(); }

    // A label's border may touch what stands beside it.
    static RectLogique interieur(const RectLogique &r) {
        return {r.gauche + 1, r.haut + 1, r.droite - 1, r.bas - 1};
    }

    void controler(int l, const tFluxI &lien) {
        bool bOblique = lien.nNbPoints < 2, bTraverse = false;
        for (int k = 1; k < lien.nNbPoints; ++k) {
            const PointLogique a = lien.tabPoints[k], b = lien.tabPoints[k + 1];
            const bool bHorizontal = k % 2 == 1;
            bOblique = bOblique || (bHorizontal ? a.y != b.y : a.x != b.x);
            RectLogique zone = entre(a, b);
            m_traces.push_back(zone);
            if (bHorizontal && zone.gauche != zone.droite)
                m_lignes[{true, a.y}].push_back({zone.gauche, zone.droite, lien.nIndFluxH, l});
            else if (!bHorizontal && zone.haut != zone.bas)
                m_lignes[{false, a.x}].push_back({zone.haut, zone.bas, lien.nIndFluxH, l});
            // The two ends touch the sides of their boxes, coming from outside.
            zone.gauche +=
                k == 1 && lien.nIndEtapeAmont != 0 && a.x == boite(lien.nIndEtapeAmont).droite;
            zone.droite -= k == lien.nNbPoints - 1 && lien.nIndEtapeAval != 0 &&
                           b.x == boite(lien.nIndEtapeAval).gauche;
            bTraverse = bTraverse || surUneEtape(zone);
        }
        if (bOblique)
            noter(d.nObliques, "slanted link", l);
        if (bTraverse)
            noter(d.nTraversees, "through a box: link", l);
    }

    void compterSuperpositions() {
        for (auto &[ligne, troncons] : m_lignes) {
            std::ranges::sort(troncons, {}, &Troncon::nDebut);
            for (auto a = troncons.begin(); a != troncons.end(); ++a) {
                for (auto b = a + 1; b != troncons.end() && b->nDebut < a->nFin; ++b) {
                    if (a->nIndFluxH != b->nIndFluxH)
                        noter(d.nSuperpositions,
                              (std::string(ligne.first ? "horizontal" : "vertical") + " links " +
                               std::to_string(a->nIndFluxI) + " and")
                                  .c_str(),
                              b->nIndFluxI);
                }
            }
        }
    }

    // Scrolling reaches it.
    bool estAPortee(int y) const { return y >= -g.nHauteurElement - g.nEntreEtapesY / 2.0; }

    // A place in one of the gaps, at the boxes on either side of the anchor's corridor, where the
    // label touches no box, no trace and no other label.
    bool aUnePlace(int f, const tFluxH &flux) const {
        const int nDroite =
            (flux.lXAncrage + g.nEntreEtapesX) / g.nLargeurColonne * g.nLargeurColonne;
        for (int l = 0; l <= g.nNbLignes; ++l) {
            const int y = arrondir(l * g.nHauteurLigne - g.nHauteurElement / 2.0 - g.nEntreEtapesY);
            for (const int x : {nDroite, nDroite - g.nEntreEtapesX - flux.nLargeurLibelle}) {
                const RectLogique zone{x, y, x + flux.nLargeurLibelle, y + flux.nHauteurLibelle};
                if (x >= 0 && estAPortee(y) && zone.droite <= g.nNbColonnes * g.nLargeurColonne &&
                    estLibre(interieur(zone), f))
                    return true;
            }
        }
        return false;
    }

    bool estLibre(const RectLogique &zone, int f) const {
        const auto touche = [&](const RectLogique &trace) { return trace.touche(zone); };
        if (surUneEtape(zone) || std::ranges::any_of(m_traces, touche))
            return false;
        for (const auto [autre, flux] : m.tabFluxH) {
            if (autre != f && flux.nLargeurLibelle != 0 && flux.boiteLibelle().touche(zone))
                return false;
        }
        return true;
    }

    const ModeleEtude &m;
    const GeometrieEtude &g;
    Defauts d;
    std::map<std::pair<int, int>, int> m_parCellule;
    std::map<std::pair<bool, int>, std::vector<Troncon>> m_lignes; // horizontal or not, position
    std::vector<RectLogique> m_traces;
};
