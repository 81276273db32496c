#include "plans/routing/donnees.h"

#include <algorithm>
#include <climits>
#include <ranges>
#include <span>

namespace {

// How many rows away a run may pass when its own gap is full.
constexpr int nPortee = 6;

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
                    ligne(nPosition).push_back({lien.nIndFluxH, l, k, nDebut, nFin});
            }
        }
    }

    // Moves what lies on another flow, or too near to one, to a free line. What a flow has on one
    // line in one piece stays together. True when something moved.
    bool separer() {
        bool bDeplace = false;
        std::vector<Segment> segments;
        for (int n = -marge(); n < int(m_lignes.size()) - marge(); ++n) {
            if (ligne(n).empty())
                continue;
            segments = ligne(n);
            std::ranges::sort(segments, {},
                              [](const Segment &s) { return std::pair(s.nIndFluxH, s.nDebut); });
            for (auto debut = segments.begin(); debut != segments.end();) {
                auto fin = debut + 1;
                for (int nFin = debut->nFin;
                     fin != segments.end() && fin->nIndFluxH == debut->nIndFluxH &&
                     fin->nDebut <= nFin;
                     ++fin)
                    nFin = std::max(nFin, fin->nFin);
                const std::span<const Segment> groupe(debut, fin);
                const int nEcart = ecart(groupe, n);
                bDeplace = (nEcart < nEcartLisible && deplacer(groupe, n, nEcart)) || bDeplace;
                debut = fin;
            }
        }
        return bDeplace;
    }

private:
    struct Segment {
        int nIndFluxH, nIndFluxI, nPoint;
        int nDebut, nFin;
        bool operator==(const Segment &) const = default;
    };

    // Lines on each side of the plan, with room to look beside the outermost segments.
    int marge() const { return r.g.nLargeurColonne + r.g.nHauteurLigne + nEcartConfortable; }
    std::vector<Segment> &ligne(int nPosition) { return m_lignes[nPosition + marge()]; }

    // Another flow runs along this line beside the group.
    bool estPrise(std::span<const Segment> groupe, int nPosition) {
        return std::ranges::any_of(ligne(nPosition), [&](const Segment &autre) {
            return autre.nIndFluxH != groupe.front().nIndFluxH &&
                   std::ranges::any_of(groupe, [&](const Segment &s) {
                       return autre.nDebut <= s.nFin && s.nDebut <= autre.nFin;
                   });
        });
    }

    // The distance to the nearest such line, as long as that is too small.
    int ecart(std::span<const Segment> groupe, int nPosition) {
        int n = 0;
        while (n < nEcartLisible && !estPrise(groupe, nPosition - n) &&
               !estPrise(groupe, nPosition + n))
            ++n;
        return n;
    }

    // Between two rows of boxes, where it leads round them.
    bool estPassage(const Segment &s) const {
        return !m_bVerticaux && s.nPoint == 3 && r.modele.tabFluxI[s.nIndFluxI].nNbPoints == 6;
    }

    // Where another segment may go: the side of its box or its corridor.
    Intervalle limites(const Segment &s, int nPosition) const {
        const tFluxI &lien = r.modele.tabFluxI[s.nIndFluxI];
        if (m_bVerticaux)
            return r.corridor((nPosition + r.g.nEntreEtapesX) / r.g.nLargeurColonne);
        const bool bAmont = s.nPoint == 1 && lien.nIndEtapeAmont != 0;
        return r.bord(r.etape(bAmont ? lien.nIndEtapeAmont : lien.nIndEtapeAval));
    }

    bool deplacer(std::span<const Segment> groupe, int nDe, int nEcart) {
        if (std::ranges::any_of(groupe, [this](const Segment &s) {
                return !r.modele.tabFluxI[s.nIndFluxI].bTraceAuto;
            }))
            return false;
        const int nLigne = (nDe + r.g.nHauteurLigne) / r.g.nHauteurLigne + 1;
        Intervalle communes{INT_MIN, INT_MAX};
        for (const Segment &s : groupe) {
            const auto [nMin, nMax] = estPassage(s) ? r.passageAuDessus(nLigne) : limites(s, nDe);
            communes = {std::max(communes.nMin, nMin), std::min(communes.nMax, nMax)};
        }
        if (nEcart > 0)
            return placerDans(groupe, nDe, communes, nEcartLisible);
        return placerDans(groupe, nDe, communes, 1) ||
               (std::ranges::all_of(groupe, [this](const Segment &s) { return estPassage(s); }) &&
                changerPassage(groupe, nDe, nLigne));
    }

    // To the nearest gap with a free line.
    bool changerPassage(std::span<const Segment> groupe, int nDe, int nLigne) {
        for (int n = 1; n <= nPortee; ++n) {
            for (const int l : {nLigne - n, nLigne + n}) {
                if (l >= 1 && l <= r.tabPresenceEtapes.nbLignes() + 1 &&
                    placerDans(groupe, nDe, r.passageAuDessus(l), 1))
                    return true;
            }
        }
        return false;
    }

    // Moves the group to the line that is furthest from other flows, and half as far from the ends
    // of the interval, where boxes stand; to the nearest of those.
    bool placerDans(std::span<const Segment> groupe, int nDe, Intervalle i, int nEcartMin) {
        if (i.nMin > i.nMax)
            return false;
        // The distance of each line to the nearest one that is taken, from both sides.
        const int nPremiere = i.nMin - nEcartConfortable;
        std::vector<int> ecarts(i.nMax + nEcartConfortable - nPremiere + 1);
        int nEcart = nEcartConfortable;
        for (std::size_t k = 0; k < ecarts.size(); ++k)
            ecarts[k] = nEcart =
                estPrise(groupe, nPremiere + int(k)) ? 0 : std::min(nEcart + 1, nEcartConfortable);
        nEcart = nEcartConfortable;
        for (int &e : std::views::reverse(ecarts))
            e = nEcart = std::min(e, nEcart + 1);

        std::pair meilleur(nEcartMin, INT_MIN);
        int nA = nDe;
        for (int n = i.nMin; n <= i.nMax; ++n) {
            const int nBord = std::min(n - i.nMin, i.nMax - n) + 1;
            const int nLibre = std::min(ecarts[n - nPremiere], 2 * nBord);
            const std::pair candidat(nLibre, -std::abs(n - nDe));
            if (candidat > meilleur) {
                meilleur = candidat;
                nA = n;
            }
        }
        if (meilleur.second == INT_MIN)
            return false;
        placer(groupe, nDe, nA);
        return true;
    }

    void placer(std::span<const Segment> groupe, int nDe, int nA) {
        std::erase_if(ligne(nDe), [&](const Segment &s) {
            return std::ranges::find(groupe, s) != groupe.end();
        });
        ligne(nA).insert(ligne(nA).end(), groupe.begin(), groupe.end());
        for (const Segment &s : groupe) {
            PointLogique *points = &r.fluxI(s.nIndFluxI).tabPoints[s.nPoint];
            for (PointLogique *p : {points, points + 1})
                (m_bVerticaux ? p->x : p->y) = nA;
        }
    }

    Routage &r;
    const bool m_bVerticaux;
    std::vector<std::vector<Segment>> m_lignes;
};

} // namespace

void separerTraces(Routage &r) {
    // Moving the lines of one direction changes the length of the others.
    for (int n = 0; n < 2; ++n) {
        const bool bVerticaux = Separation(r, true).separer();
        if (!Separation(r, false).separer() && !bVerticaux)
            return;
    }
}
