#pragma once

#include "plans/routing/demicellules.h"

#include <optional>
#include <vector>

// The box of a step, with its shadow.
RectLogique encombrement(const GeometrieEtude &g, const tEtape &etape);

// Rectangles that stand on the plan, found by the cells of the grid that they touch.
class Obstacles {
public:
    explicit Obstacles(const GeometrieEtude &geometrie);
    void ajouter(const RectLogique &zone);
    // Whether one of those that touch the zone passes the test; one may be tried several times.
    template <typename Test> bool touche(const RectLogique &zone, Test test) const {
        const RectLogique c = cellules(zone);
        const auto gene = [&](const RectLogique &obstacle) {
            return obstacle.touche(zone) && test(obstacle);
        };
        for (int l = c.haut; l <= c.bas; ++l) {
            for (int n = c.gauche; n <= c.droite; ++n) {
                if (std::ranges::any_of(m_cellules[l * (g.nNbColonnes + 3) + n], gene))
                    return true;
            }
        }
        return false;
    }
    bool touche(const RectLogique &zone) const {
        return touche(zone, [](const RectLogique &) { return true; });
    }

private:
    RectLogique cellules(const RectLogique &zone) const;

    GeometrieEtude g;
    std::vector<std::vector<RectLogique>> m_cellules;
};

// Places for the labels of flows, in the gaps between the rows of steps and in free cells beside
// them. Label row r begins with the gap above step row r.
class PlacesLibelles {
public:
    // bPlacementAutoLibelles: labels keep clear of the lines and of what was placed before them.
    PlacesLibelles(const Routage &routage, const Obstacles &lignes, bool bPlacementAutoLibelles);

    // Places the label of a link's flow near the flow's anchor, never on a box or on another label.
    // Without any free place it stands at the anchor itself.
    void CAL_PlacerLibelleFlux(int nIndFluxI);

private:
    struct Place : PlaceLibelle {
        int nDecalage = 0; // from the top of the gap
    };

    PointLogique position(const tFluxH &flux, const Place &place) const;
    // `cadre`: where labels may stand.
    bool estCouverte(const tFluxH &flux, const Place &place, const Obstacles &obstacles,
                     const RectLogique &cadre) const;
    std::optional<Place> essayer(const tFluxH &flux, PlaceLibelle candidat,
                                 const RectLogique &cadre) const;
    std::optional<Place> essayerSurTraces(const tFluxH &flux, PlaceLibelle candidat,
                                          const RectLogique &cadre) const;
    std::optional<Place> chercherPresAncrage(const tFluxH &flux, int nColonneAmont,
                                             const RectLogique &cadre) const;
    std::optional<Place> chercherPartout(const tFluxH &flux, const RectLogique &cadre) const;

    ModeleEtude &modele;
    const GeometrieEtude g;
    DemiCellules m_demiCellules;
    Obstacles m_boites; // of steps, with their shadows, and of labels
    const Obstacles &m_lignes;
    const bool m_bEviterLignes;
    int m_nLargeurSansPlace, m_nHauteurSansPlace; // of a label that found none
};
