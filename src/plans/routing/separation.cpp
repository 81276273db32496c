#include "plans/routing/donnees.h"

#include <algorithm>
#include <optional>
#include <span>

namespace {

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

    // Moves what lies on another flow to the nearest free line. All that a flow has on one line
    // stays together. True when something moved.
    bool separer() {
        bool bDeplace = false;
        for (int n = -marge(); n < int(m_lignes.size()) - marge(); ++n) {
            if (ligne(n).size() < 2)
                continue;
            std::vector<Segment> segments = ligne(n);
            std::ranges::stable_sort(segments, {}, &Segment::nIndFluxH);
            for (auto debut = segments.begin(); debut != segments.end();) {
                const auto fin = std::find_if(debut, segments.end(), [&](const Segment &s) {
                    return s.nIndFluxH != debut->nIndFluxH;
                });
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

    // Where a segment may go: the side of its box, its corridor, or its gap between two rows and,
    // when that is full, the gaps beside it.
    using Limites = std::array<Intervalle, 3>;
    static constexpr Intervalle aucun{1, 0};

    Limites limites(const Segment &s, int nPosition) const {
        const tFluxI &lien = r.modele.tabFluxI[s.nIndFluxI];
        if (!lien.bTraceAuto)
            return {aucun, aucun, aucun};
        if (m_bVerticaux)
            return {r.corridor((nPosition + r.g.nEntreEtapesX) / r.g.nLargeurColonne), aucun,
                    aucun};
        if (s.nPoint == 3 && lien.nNbPoints == 6) {
            const int nLigne = (nPosition + r.g.nHauteurLigne) / r.g.nHauteurLigne + 1;
            const int nDerniere = r.tabPresenceEtapes.nbLignes() + 1;
            return {r.passageAuDessus(nLigne), r.passageAuDessus(std::max(1, nLigne - 1)),
                    r.passageAuDessus(std::min(nLigne + 1, nDerniere))};
        }
        const bool bAmont = s.nPoint == 1 && lien.nIndEtapeAmont != 0;
        return {r.bord(r.etape(bAmont ? lien.nIndEtapeAmont : lien.nIndEtapeAval)), aucun, aucun};
    }

    bool deplacer(std::span<const Segment> groupe, int nDe) {
        Limites communes = limites(groupe.front(), nDe);
        for (const Segment &s : groupe) {
            const Limites autres = limites(s, nDe);
            for (std::size_t i = 0; i < communes.size(); ++i)
                communes[i] = {std::max(communes[i].nMin, autres[i].nMin),
                               std::min(communes[i].nMax, autres[i].nMax)};
        }
        for (const int nEcart : {2, 1}) {
            for (const Intervalle &i : communes) {
                if (const auto nA = chercher(groupe, nDe, i, nEcart)) {
                    placer(groupe, nDe, *nA);
                    return true;
                }
            }
        }
        return false;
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
        std::erase_if(ligne(nDe),
                      [&](const Segment &s) { return s.nIndFluxH == groupe.front().nIndFluxH; });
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
