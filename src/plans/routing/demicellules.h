#pragma once

#include "plans/routing/donnees.h"

#include <optional>

// Where a label may stand: in the gap above a row of steps, from the left edge of a column's boxes
// to the right, or from their right edge to the left.
struct PlaceLibelle {
    int nLigne;
    int nColonne;
    bool bVersDroite;

    int sens() const { return bVersDroite ? 1 : -1; }
};

// The gaps between the rows of steps in halves of columns, each free or taken by a label or by the
// run of a link. They reach one column and two rows beyond the grid.
class DemiCellules {
public:
    // bReserver: the runs of links that go back or round a step, and manual labels, take theirs.
    DemiCellules(const Routage &routage, bool bReserver);

    // How far below the top of its gap the label has to stand there; nothing when it can't.
    std::optional<int> CAL_VerifierPlaceLibelle(const tLibelleFlux &flux, PlaceLibelle place) const;
    void prendre(const tLibelleFlux &flux, PlaceLibelle place, int nDecalage);

private:
    // Half cells count along their row: those of column c are 2c and 2c + 1.
    static int premiere(PlaceLibelle place) { return 2 * place.nColonne + !place.bVersDroite; }
    bool estPrise(int nLigne, int nDemi) const;
    void reserver(int nLigne, int nDe, int nA);
    void reserverLien(const Routage &routage, const tFluxI &lien);
    void reserverLibelle(const tLibelleFlux &flux);

    bool CAL_EtablirSiHorsLimiteLibelle(int nLigne, int nColonne) const;
    int nbDemis(const tLibelleFlux &flux) const;
    int nbLignes(const tLibelleFlux &flux) const;
    bool CAL_EtablirSiObstacleColonne(int nLigne, int nColonne, int n, bool bVersBas) const;

    const GeometrieEtude g;
    const int m_nNbDemis; // in a row
    std::vector<char> tabPlacesReservees;
    PresenceEtapes tabPresenceEtapes; // and labels that reach into a row of boxes
};
