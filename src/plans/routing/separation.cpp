#include "plans/drawing/boite.h"
#include "plans/routing/donnees.h"

#include <algorithm>
#include <climits>
#include <ranges>
#include <span>
#include <tuple>

namespace {

// How many rows away a run may pass when its own gap is full.
constexpr int nPortee = 24;

// Lines nearer than this read as one; further apart than that, more distance helps nobody.
constexpr int nEcartLisible = 3, nEcartConfortable = 6;

// The segments of one direction, found by the line on which they lie.
class Separation {
public:
    Separation(Routage &routage, bool bVerticaux) : r(routage), m_bVerticaux(bVerticaux) {
        const int nTaille = bVerticaux ? r.tabPresenceEtapes.nbColonnes() * r.g.nLargeurColonne
                                       : r.tabPresenceEtapes.nbLignes() * r.g.nHauteurLigne;
        m_lignes.resize(nTaille + 2 * marge());
        for (const auto [l, lien] : r.modele.tabFluxI) {
            for (int k = bVerticaux ? 2 : 1; k < lien.nNbPoints; k += 2) {
                const PointLogique &a = lien.tabPoints[k], &b = lien.tabPoints[k + 1];
                const auto [nDebut, nFin] =
                    bVerticaux ? std::minmax(a.y, b.y) : std::minmax(a.x, b.x);
                const int nPosition = bVerticaux ? a.x : a.y;
                // What was drawn by hand may lie far from the plan, where nothing else runs.
                const int nBord = marge() - nEcartConfortable;
                if (nDebut != nFin && nPosition >= -nBord && nPosition < nTaille + nBord)
                    m_segments.push_back({{lien.nIndFluxH, nDebut, nFin}, nPosition, l, k});
            }
        }
        grouper();
    }

    // Moves what lies nearer than nEcartVoulu to another flow or to a box to a free line. Of two
    // flows on one another the longer one goes first, since it finds a place less easily; of two
    // that are only too near the shorter one goes. Equal ones go in the order of their lines.
    void separer(int nEcartVoulu) {
        std::ranges::stable_sort(m_groupes, {}, [nEcartVoulu](const Groupe &g) {
            const int nLongueur = g.nFin - g.nDebut;
            return nEcartVoulu == 1 ? -nLongueur : nLongueur;
        });
        for (const Groupe &groupe : m_groupes)
            deplacer(groupe, nEcartVoulu);
    }

private:
    struct Troncon {
        int nIndFluxH, nDebut, nFin;
        bool gene(const Troncon &autre) const {
            return nIndFluxH != autre.nIndFluxH && nDebut <= autre.nFin && autre.nDebut <= nFin;
        }
        bool operator==(const Troncon &) const = default;
    };
    struct Segment : Troncon {
        int nPosition, nIndFluxI, nPoint;
    };
    // What a flow has on one line in one piece, which stays together.
    struct Groupe : Troncon {
        int nPosition;
        std::span<const Segment> segments;
    };

    void grouper() {
        std::ranges::sort(m_segments, {}, [](const Segment &s) {
            return std::tuple(s.nPosition, s.nIndFluxH, s.nDebut);
        });
        for (auto debut = m_segments.begin(); debut != m_segments.end();) {
            Troncon troncon = *debut;
            auto fin = debut + 1;
            for (; fin != m_segments.end() && fin->nPosition == debut->nPosition &&
                   fin->nIndFluxH == debut->nIndFluxH && fin->nDebut <= troncon.nFin;
                 ++fin)
                troncon.nFin = std::max(troncon.nFin, fin->nFin);
            m_groupes.push_back({troncon, debut->nPosition, {debut, fin}});
            ligne(debut->nPosition).push_back(troncon);
            debut = fin;
        }
    }

    // Lines on each side of the plan, with room to look beside the outermost segments.
    int marge() const { return r.g.nLargeurColonne + r.g.nHauteurLigne + nEcartConfortable; }
    std::vector<Troncon> &ligne(int nPosition) { return m_lignes[nPosition + marge()]; }

    // Another flow runs along this line beside the group.
    bool estPrise(const Groupe &groupe, int nPosition) {
        return std::ranges::any_of(ligne(nPosition),
                                   [&](const Troncon &t) { return t.gene(groupe); });
    }

    // The distance to the nearest such line, as long as that is smaller than wanted.
    int ecart(const Groupe &groupe, int nEcartVoulu) {
        int n = 0;
        while (n < nEcartVoulu && !estPrise(groupe, groupe.nPosition - n) &&
               !estPrise(groupe, groupe.nPosition + n))
            ++n;
        return n;
    }

    // Between two rows of boxes, where it leads round them.
    bool estPassage(const Segment &s) const {
        return !m_bVerticaux && s.nPoint == 3 && r.modele.tabFluxI[s.nIndFluxI].nNbPoints == 6;
    }

    int rangee(int nPosition) const {
        return (nPosition + r.g.nHauteurLigne) / r.g.nHauteurLigne + 1;
    }

    // Where a segment may go: its gap, its corridor or the side of its box.
    Intervalle limites(const Segment &s) const {
        if (estPassage(s))
            return r.passageAuDessus(rangee(s.nPosition));
        if (m_bVerticaux)
            return r.corridor((s.nPosition + r.g.nEntreEtapesX) / r.g.nLargeurColonne);
        const tFluxI &lien = r.modele.tabFluxI[s.nIndFluxI];
        const bool bAmont = s.nPoint == 1 && lien.nIndEtapeAmont != 0;
        return r.bord(r.etape(bAmont ? lien.nIndEtapeAmont : lien.nIndEtapeAval));
    }

    // The room that a line leaves to the next flow, nEcart away, and to the boxes at the ends of
    // its interval. In gaps and corridors the lower end lies in the shadow of boxes.
    int espace(const Groupe &groupe, int nEcart, int nPosition, Intervalle i) const {
        const int nOmbre = m_bVerticaux || estPassage(groupe.segments.front()) ? nDecalageOmbre : 0;
        const int nBord = std::min(nPosition - i.nMin - nOmbre, i.nMax - nPosition) + 1;
        return std::min(nEcart, std::max(nBord, 1));
    }

    void deplacer(const Groupe &groupe, int nEcartVoulu) {
        Intervalle communes{INT_MIN, INT_MAX};
        for (const Segment &s : groupe.segments) {
            if (!r.modele.tabFluxI[s.nIndFluxI].bTraceAuto)
                return;
            const auto [nMin, nMax] = limites(s);
            communes = {std::max(communes.nMin, nMin), std::min(communes.nMax, nMax)};
        }
        const int nEcart = espace(groupe, ecart(groupe, nEcartVoulu), groupe.nPosition, communes);
        if (nEcart >= nEcartVoulu)
            return;
        if (nEcart > 0)
            placerDans(groupe, communes, nEcartLisible);
        else if (!placerDans(groupe, communes, 1) &&
                 std::ranges::all_of(groupe.segments,
                                     [this](const Segment &s) { return estPassage(s); }))
            changerPassage(groupe);
    }

    // To the nearest gap with a free line.
    void changerPassage(const Groupe &groupe) {
        const int nLigne = rangee(groupe.nPosition);
        for (int n = 1; n <= nPortee; ++n) {
            for (const int l : {nLigne - n, nLigne + n}) {
                if (l >= 1 && l <= r.tabPresenceEtapes.nbLignes() + 1 &&
                    placerDans(groupe, r.passageAuDessus(l), 1))
                    return;
            }
        }
    }

    // Moves the group to the line with the most room; to the nearest of those.
    bool placerDans(const Groupe &groupe, Intervalle i, int nEcartMin) {
        if (i.nMin > i.nMax)
            return false;
        // The distance of each line to the nearest one that is taken, from both sides.
        std::vector<int> ecarts(i.nMax - i.nMin + 1);
        int nEcart = nEcartConfortable;
        for (std::size_t k = 0; k < ecarts.size(); ++k)
            ecarts[k] = nEcart =
                estPrise(groupe, i.nMin + int(k)) ? 0 : std::min(nEcart + 1, nEcartConfortable);
        nEcart = nEcartConfortable;
        for (int &e : std::views::reverse(ecarts))
            e = nEcart = std::min(e, nEcart + 1);

        std::pair meilleur(nEcartMin, INT_MIN);
        int nA = groupe.nPosition;
        for (int n = i.nMin; n <= i.nMax; ++n) {
            const std::pair candidat(espace(groupe, ecarts[n - i.nMin], n, i),
                                     -std::abs(n - groupe.nPosition));
            if (candidat > meilleur) {
                meilleur = candidat;
                nA = n;
            }
        }
        if (meilleur.second == INT_MIN)
            return false;
        placer(groupe, nA);
        return true;
    }

    void placer(const Groupe &groupe, int nA) {
        std::erase(ligne(groupe.nPosition), groupe);
        ligne(nA).push_back(groupe);
        for (const Segment &s : groupe.segments) {
            PointLogique *points = &r.fluxI(s.nIndFluxI).tabPoints[s.nPoint];
            for (PointLogique *p : {points, points + 1})
                (m_bVerticaux ? p->x : p->y) = nA;
        }
    }

    Routage &r;
    const bool m_bVerticaux;
    std::vector<Segment> m_segments;
    std::vector<Groupe> m_groupes;
    std::vector<std::vector<Troncon>> m_lignes;
};

} // namespace

void separerTraces(Routage &r) {
    // Moving the lines of one direction changes the length of the others.
    Separation(r, false).separer(1);
    Separation(r, true).separer(nEcartLisible);
    Separation(r, false).separer(nEcartLisible);
    Separation(r, true).separer(1);
}
