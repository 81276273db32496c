#include "plans/routing/donnees.h"

#include <algorithm>
#include <climits>
#include <optional>
#include <span>

namespace {

// How many rows away a run may pass when its own gap is full.
constexpr int nPortee = 6;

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
                if (nDebut != nFin && nPosition >= -marge() && nPosition < nTaille + marge())
                    ligne(nPosition).push_back({lien.nIndFluxH, l, k, nDebut, nFin});
            }
        }
    }

    // Moves what lies on another flow to the nearest free line. What a flow has on one line in one
    // piece stays together. True when something moved.
    bool separer() {
        bool bDeplace = false;
        std::vector<Segment> segments;
        for (int n = -marge(); n < int(m_lignes.size()) - marge(); ++n) {
            if (ligne(n).size() < 2)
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
                bDeplace = (!estLibre(groupe, n, 1) && deplacer(groupe, n)) || bDeplace;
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

    int marge() const { return r.g.nLargeurColonne + r.g.nHauteurLigne; }
    std::vector<Segment> &ligne(int nPosition) { return m_lignes[nPosition + marge()]; }

    // No other flow runs beside the group at less than this distance.
    bool estLibre(std::span<const Segment> groupe, int nPosition, int nEcart) {
        const auto gene = [&](const Segment &autre) {
            return autre.nIndFluxH != groupe.front().nIndFluxH &&
                   std::ranges::any_of(groupe, [&](const Segment &s) {
                       return autre.nDebut <= s.nFin && s.nDebut <= autre.nFin;
                   });
        };
        for (int n = nPosition - nEcart + 1; n < nPosition + nEcart; ++n) {
            if (std::ranges::any_of(ligne(n), gene))
                return false;
        }
        return true;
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

    bool deplacer(std::span<const Segment> groupe, int nDe) {
        if (std::ranges::any_of(groupe, [this](const Segment &s) {
                return !r.modele.tabFluxI[s.nIndFluxI].bTraceAuto;
            }))
            return false;
        if (std::ranges::all_of(groupe, [this](const Segment &s) { return estPassage(s); }))
            return changerPassage(groupe, nDe);
        Intervalle communes{INT_MIN, INT_MAX};
        for (const Segment &s : groupe) {
            const auto [nMin, nMax] =
                estPassage(s) ? r.passageAuDessus(lignePassage(nDe)) : limites(s, nDe);
            communes = {std::max(communes.nMin, nMin), std::min(communes.nMax, nMax)};
        }
        return placerDans(groupe, nDe, communes, 2) || placerDans(groupe, nDe, communes, 1);
    }

    // Its own gap or, when that is full, the nearest one with a free line.
    bool changerPassage(std::span<const Segment> groupe, int nDe) {
        const int nLigne = lignePassage(nDe), nDerniere = r.tabPresenceEtapes.nbLignes() + 1;
        for (int n = 0; n <= nPortee; ++n) {
            for (const int nEcart : {2, 1}) {
                for (const int l : {nLigne - n, nLigne + n}) {
                    if (l >= 1 && l <= nDerniere &&
                        placerDans(groupe, nDe, r.passageAuDessus(l), nEcart))
                        return true;
                }
            }
        }
        return false;
    }

    int lignePassage(int nPosition) const {
        return (nPosition + r.g.nHauteurLigne) / r.g.nHauteurLigne + 1;
    }

    bool placerDans(std::span<const Segment> groupe, int nDe, Intervalle i, int nEcart) {
        const auto nA = chercher(groupe, nDe, i, nEcart);
        if (nA)
            placer(groupe, nDe, *nA);
        return nA.has_value();
    }

    std::optional<int> chercher(std::span<const Segment> groupe, int nDe, Intervalle i,
                                int nEcart) {
        if (i.nMin > i.nMax)
            return {};
        const int nCentre = std::clamp(nDe, i.nMin, i.nMax);
        for (int n = 0; nCentre - n >= i.nMin || nCentre + n <= i.nMax; ++n) {
            for (const int nA : {nCentre - n, nCentre + n}) {
                if (i.contient(nA) && estLibre(groupe, nA, nEcart))
                    return nA;
            }
        }
        return {};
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
