#include "plans/routing/demicellules.h"

#include <algorithm>

DemiCellules::DemiCellules(const Routage &routage, bool bReserver)
    : g(routage.g)
    , m_nNbDemis(2 * (g.nNbColonnes + 2))
    , tabPlacesReservees(size_t(m_nNbDemis * (g.nNbLignes + 3)))
    , tabPresenceEtapes(routage.tabPresenceEtapes) {
    if (!bReserver)
        return;
    for (const auto [l, lien] : routage.modele.tabFluxI) {
        if (lien.nIndEtapeAmont != 0 && lien.nIndEtapeAval != 0)
            reserverLien(routage, lien);
    }
    for (const auto [f, flux] : routage.modele.tabFluxH) {
        if (flux.nLargeurLibelle != 0 && !flux.bPosAutoLibelle)
            reserverLibelle(flux);
    }
}

bool DemiCellules::CAL_EtablirSiHorsLimiteLibelle(int nLigne, int nColonne) const {
    return nLigne < 1 || nLigne > g.nNbLignes + 2 || nColonne < 1 || nColonne > g.nNbColonnes + 1;
}

bool DemiCellules::estPrise(int nLigne, int nDemi) const {
    return !CAL_EtablirSiHorsLimiteLibelle(nLigne, nDemi / 2) &&
           tabPlacesReservees[size_t(nLigne * m_nNbDemis + nDemi)];
}

void DemiCellules::reserver(int nLigne, int nDe, int nA) {
    for (int nDemi = std::min(nDe, nA); nDemi <= std::max(nDe, nA); ++nDemi) {
        if (!CAL_EtablirSiHorsLimiteLibelle(nLigne, nDemi / 2))
            tabPlacesReservees[size_t(nLigne * m_nNbDemis + nDemi)] = true;
    }
}

void DemiCellules::reserverLien(const Routage &routage, const tFluxI &lien) {
    const tEtape &amont = routage.etape(lien.nIndEtapeAmont);
    const tEtape &aval = routage.etape(lien.nIndEtapeAval);
    if (aval.nColonne < amont.nColonne)
        reserver(aval.nLigne + (amont.nLigne >= aval.nLigne), 2 * aval.nColonne,
                 2 * amont.nColonne + 1);
    else if (routage.estBloque(lien))
        reserver(aval.nLigne, 2 * amont.nColonne + 2, 2 * aval.nColonne - 1);
}

// Only when its top lies in a gap.
void DemiCellules::reserverLibelle(const tLibelleFlux &flux) {
    const int y = arrondir(flux.lYLibelle + g.nHauteurElement / 2.0 + g.nEntreEtapesY);
    const auto demi = [this](int x) {
        return 2 + int(std::floor((2.0 * x + g.nEntreEtapesX) / g.nLargeurColonne));
    };
    if (y >= 0 && y % g.nHauteurLigne <= g.nEntreEtapesY)
        reserver(y / g.nHauteurLigne + 1, demi(flux.lXLibelle), demi(flux.boiteLibelle().droite));
}

int DemiCellules::nbDemis(const tLibelleFlux &flux) const {
    const int nDemiColonne = arrondir(g.nLargeurColonne / 2.0);
    return (arrondir(g.nEntreEtapesX / 2.0 + flux.nLargeurLibelle) + nDemiColonne - 1) /
           nDemiColonne;
}

int DemiCellules::nbLignes(const tLibelleFlux &flux) const {
    const int h = flux.nHauteurLibelle;
    return h / g.nHauteurLigne + (2 * (h % g.nHauteurLigne) > g.nEntreEtapesY);
}

// A step or a taken half cell in n gaps from this one on, each with the boxes that lie beyond it.
bool DemiCellules::CAL_EtablirSiObstacleColonne(int nLigne, int nColonne, int n,
                                                bool bVersBas) const {
    for (int i = 0; i < n; ++i) {
        const int l = bVersBas ? nLigne + i : nLigne - i;
        if (tabPresenceEtapes.contient(nColonne, bVersBas ? l : l - 1) ||
            estPrise(l, 2 * nColonne) || estPrise(l, 2 * nColonne + 1))
            return true;
    }
    return false;
}

std::optional<int> DemiCellules::CAL_VerifierPlaceLibelle(const tLibelleFlux &flux,
                                                          PlaceLibelle place) const {
    const int l = place.nLigne, c = place.nColonne, h = flux.nHauteurLibelle;
    const int nNbDemis = nbDemis(flux), nNbColonnes = (nNbDemis + 1) / 2;
    const int nGauche = place.bVersDroite ? c : c - nNbColonnes + 1;
    if (CAL_EtablirSiHorsLimiteLibelle(l, c) || nGauche < 1)
        return {};
    // It may run past the right edge of the grid.
    if (nGauche + nNbColonnes - 1 > g.nNbColonnes + 1)
        return 0;

    const bool bEtapeDessous = tabPresenceEtapes.CAL_EtablirSiEtapeLigne(l, nGauche, nNbColonnes);
    const bool bEtapeDessus =
        tabPresenceEtapes.CAL_EtablirSiEtapeLigne(l - 1, nGauche, nNbColonnes);
    bool bPrise = false;
    for (int i = 0; i < nNbDemis && !bPrise; ++i)
        bPrise = estPrise(l, premiere(place) + i * place.sens());

    // Beside what has taken the gap: in a free row of boxes, or a low label in the gap itself.
    int nDecalage = 0;
    if (bPrise) {
        const int nCote = arrondir((h + g.nEntreEtapesY) / 2.0);
        if (!bEtapeDessous)
            nDecalage = nCote;
        else if (2 * h < g.nEntreEtapesY)
            nDecalage = h;
        else if (l > 1 && !bEtapeDessus)
            nDecalage = -nCote;
        else
            return {};
    }
    if (h < g.nEntreEtapesY || (!bEtapeDessous && !bEtapeDessus))
        return nDecalage;

    // Higher than the gap, it hangs from its top or stands on its bottom.
    if (!bEtapeDessous && !CAL_EtablirSiObstacleColonne(l + 1, c, nbLignes(flux) - 1, true))
        return nDecalage;
    if (!bEtapeDessus && !CAL_EtablirSiObstacleColonne(l, c, nbLignes(flux), false))
        return nDecalage + g.nEntreEtapesY - h;
    return {};
}

void DemiCellules::prendre(const tLibelleFlux &flux, PlaceLibelle place, int nDecalage) {
    for (int i = 0; i < nbLignes(flux); ++i) {
        const int l = place.nLigne + (nDecalage < 0 ? -i : i);
        if (nDecalage != 0)
            tabPresenceEtapes.marquer(place.nColonne, nDecalage < 0 ? l - 1 : l);
        reserver(l, premiere(place), premiere(place) + (nbDemis(flux) - 1) * place.sens());
    }
}
