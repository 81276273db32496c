#pragma once

#include "study/modele.h"

#include <optional>
#include <vector>

// Rectangles that stand on the plan, found by the cells of the grid that they touch.
class Obstacles {
public:
    explicit Obstacles(const GeometrieEtude &geometrie);
    void ajouter(const RectLogique &zone);
    bool touche(const RectLogique &zone) const;

private:
    RectLogique cellules(const RectLogique &zone) const;

    GeometrieEtude g;
    std::vector<std::vector<RectLogique>> m_cellules;
};

// Places for the labels of flows, in the gaps between the rows of steps and in free cells beside
// them. Label row r begins with the gap above step row r.
class PlacesLibelles {
public:
    // bPlacementAutoLibelles: labels keep clear of links and of what was placed before them.
    PlacesLibelles(ModeleEtude &modele, bool bPlacementAutoLibelles);

    // Places the label of a link's flow near the flow's anchor, never on a box or on another label.
    // Without any free place it stands at the anchor itself.
    void CAL_PlacerLibelleFlux(int nIndFluxI);

private:
    // A label stands at the left edge of a column's boxes and goes to the right, or at the right
    // edge and goes to the left.
    struct Place {
        int nLigne;
        int nColonne;
        bool bVersDroite;
        PointLogique position = {};
    };

    std::optional<Place> chercherPresAncrage(const tFluxH &flux, int nColonneAmont) const;
    std::optional<Place> chercherPartout(const tFluxH &flux) const;
    std::optional<Place> CAL_VerifierPlaceLibelle(const tFluxH &flux, Place place,
                                                  bool bSurTraces) const;

    ModeleEtude &modele;
    const GeometrieEtude g;
    Obstacles m_boites; // of steps, with their shadows, and of labels
    Obstacles m_traces;
    int m_nLargeurSansPlace, m_nHauteurSansPlace; // of a label that found none
};
