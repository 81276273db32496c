#pragma once

#include "plans/routing/donnees.h"

#include <optional>

// Places for the labels of flows, in the gaps between the rows of steps.
//
// Label row r is the gap above step row r; label column c reaches from the middle of one corridor
// to that of the next. Each cell has two halves, parted at the middle of the box.
class PlacesLibelles {
public:
    // bPlacementAutoLibelles: what links and the labels that are placed already cover is taken.
    PlacesLibelles(ModeleEtude &modele, bool bPlacementAutoLibelles);

    // Places the label of a link's flow near the flow's anchor. Without any free place it stays
    // where it was.
    void CAL_PlacerLibelleFlux(int nIndFluxI);

private:
    // A label stands at the left edge of a column's box and goes to the right, or at the right
    // edge and goes to the left.
    struct Place {
        int nLigne;
        int nColonne;
        bool bVersDroite;
        int nDecalage = 0; // below the top of the gap
    };
    // What a label covers, in cells.
    struct Taille {
        int nLargeur, nHauteur;
        int nNbDemiCellules, nNbColonnes, nNbLignes;
    };

    Taille taille(const tFluxH &flux) const;
    PointLogique position(const Place &place, const Taille &t) const;
    std::optional<Place> chercher(const Taille &t, Place a, Place b, int nPas) const;
    std::optional<Place> CAL_VerifierPlaceLibelle(const Taille &t, Place place) const;
    bool CAL_EtablirSiObstacleColonne(int nLigne, const Place &place, const Taille &t, int n,
                                      bool bVersBas) const;
    bool CAL_EtablirSiHorsLimiteLibelle(int nLigne, int nColonne) const;

    bool estPris(int nDemi, int nColonne, int nLigne) const;
    void prendre(int nDemi, int nColonne, int nLigne);
    void prendrePlace(const Place &place, const Taille &t);
    void prendreLien(const tFluxI &lien);
    void prendreRectangle(int lX, int lY, int nLargeur, int nHauteur);

    ModeleEtude &modele;
    const GeometrieEtude g;
    PresenceEtapes tabPresenceEtapes; // and the rows of boxes into which labels were pushed
    std::vector<char> tabPlacesReservees;
};
