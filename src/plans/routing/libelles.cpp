#include "plans/routing/libelles.h"

#include <algorithm>
#include <cmath>

namespace {

// The i-th half of a cell that a label covers lies in the column i / 2 further on, and the halves
// alternate: from the left edge 0, 1, 0, 1…, from the right edge 1, 0, 1, 0….
int colonne(int nColonne, bool bVersDroite, int i) {
    return bVersDroite ? nColonne + i / 2 : nColonne - i / 2;
}

int demi(bool bVersDroite, int i) {
    return bVersDroite ? i % 2 : 1 - i % 2;
}

} // namespace

PlacesLibelles::PlacesLibelles(ModeleEtude &m, bool bPlacementAutoLibelles)
    : modele(m)
    , g(m.geometrie)
    , tabPresenceEtapes(m)
    , tabPlacesReservees(2 * (g.nNbColonnes + 1) * (g.nNbLignes + 2)) {
    if (!bPlacementAutoLibelles)
        return;
    for (const auto [l, lien] : modele.tabFluxI)
        prendreLien(lien);
    for (const auto [f, flux] : modele.tabFluxH) {
        if (!flux.bPosAutoLibelle)
            prendreRectangle(flux.lXLibelle, flux.lYLibelle, flux.nLargeurLibelle,
                             flux.nHauteurLibelle);
    }
    for (const auto [f, flux] : modele.tabFluxV)
        prendreRectangle(flux.lXLibelle, flux.lYLibelle, flux.nLargeurLibelle,
                         flux.nHauteurLibelle);
}

// The gaps in which a link runs round boxes.
void PlacesLibelles::prendreLien(const tFluxI &lien) {
    if (lien.nIndEtapeAmont == 0 || lien.nIndEtapeAval == 0)
        return;
    const tEtape &u = modele.tabEtapes[lien.nIndEtapeAmont];
    const tEtape &d = modele.tabEtapes[lien.nIndEtapeAval];
    const bool bArriere = d.nColonne <= u.nColonne;
    if (!bArriere && !tabPresenceEtapes.CAL_EtablirSiEtapeLigne(d.nLigne, u.nColonne + 1,
                                                                d.nColonne - u.nColonne - 1))
        return;
    const int nLigne = d.nLigne + (bArriere && u.nLigne >= d.nLigne);
    const auto [nDe, nA] =
        bArriere ? std::pair(d.nColonne, u.nColonne) : std::pair(u.nColonne + 1, d.nColonne - 1);
    for (int c = nDe; c <= nA; ++c) {
        prendre(0, c, nLigne);
        prendre(1, c, nLigne);
    }
}

void PlacesLibelles::prendreRectangle(int lX, int lY, int nLargeur, int nHauteur) {
    if (nLargeur == 0)
        return;
    const double fDemi = g.nLargeurColonne / 2.0, fGauche = lX + g.nEntreEtapesX / 2.0;
    const int nPremier = int(std::floor(fGauche / fDemi));
    const int nDernier = int(std::ceil((fGauche + nLargeur) / fDemi)) - 1;
    const double fHaut = lY + g.nHauteurElement / 2.0 + g.nEntreEtapesY;
    const int nLigne1 = int(std::floor((fHaut - g.nEntreEtapesY) / g.nHauteurLigne)) + 2;
    const int nLigne2 = int(std::ceil((fHaut + nHauteur) / g.nHauteurLigne));
    for (int l = nLigne1; l <= nLigne2; ++l) {
        for (int i = std::max(nPremier, 0); i <= nDernier; ++i)
            prendre(i % 2, i / 2 + 1, l);
    }
}

bool PlacesLibelles::CAL_EtablirSiHorsLimiteLibelle(int nLigne, int nColonne) const {
    return nLigne < 1 || nLigne > g.nNbLignes + 2 || nColonne < 1 || nColonne > g.nNbColonnes + 1;
}

bool PlacesLibelles::estPris(int nDemi, int nColonne, int nLigne) const {
    return !CAL_EtablirSiHorsLimiteLibelle(nLigne, nColonne) &&
           tabPlacesReservees[2 * ((nLigne - 1) * (g.nNbColonnes + 1) + nColonne - 1) + nDemi];
}

void PlacesLibelles::prendre(int nDemi, int nColonne, int nLigne) {
    if (!CAL_EtablirSiHorsLimiteLibelle(nLigne, nColonne))
        tabPlacesReservees[2 * ((nLigne - 1) * (g.nNbColonnes + 1) + nColonne - 1) + nDemi] = true;
}

PlacesLibelles::Taille PlacesLibelles::taille(const tFluxH &flux) const {
    const int nHauteur = flux.nHauteurLibelle;
    const int nLargeur = arrondir(g.nEntreEtapesX / 2.0 + flux.nLargeurLibelle);
    const int nDemi = arrondir(g.nLargeurColonne / 2.0);
    const int nNbDemiCellules = (nLargeur + nDemi - 1) / nDemi;
    return {flux.nLargeurLibelle, nHauteur, nNbDemiCellules, (nNbDemiCellules + 1) / 2,
            nHauteur / g.nHauteurLigne + (nHauteur % g.nHauteurLigne > g.nEntreEtapesY / 2.0)};
}

PointLogique PlacesLibelles::position(const Place &place, const Taille &t) const {
    const int nGauche = (place.nColonne - 1) * g.nLargeurColonne;
    return {place.bVersDroite ? nGauche : nGauche + g.nLargeurElement - t.nLargeur,
            arrondir((place.nLigne - 1) * g.nHauteurLigne - g.nEntreEtapesY -
                     g.nHauteurElement / 2.0 + place.nDecalage)};
}

// Steps, labels and runs of links in n rows of boxes below a gap or above it, over the whole width
// of a label.
bool PlacesLibelles::CAL_EtablirSiObstacleColonne(int nLigne, const Place &place, const Taille &t,
                                                  int n, bool bVersBas) const {
    for (int i = 0; i < n; ++i) {
        const int nEtapes = bVersBas ? nLigne + i : nLigne - 1 - i;
        const int nPassage = bVersBas ? nEtapes : nEtapes + 1;
        if (tabPresenceEtapes.CAL_EtablirSiEtapeLigne(nEtapes, place.nColonne, t.nNbColonnes,
                                                      place.bVersDroite))
            return true;
        for (int k = 0; k < t.nNbDemiCellules; ++k) {
            if (estPris(demi(place.bVersDroite, k), colonne(place.nColonne, place.bVersDroite, k),
                        nPassage))
                return true;
        }
    }
    return false;
}

// The place with the offset that the label needs there, or nothing when it can't stand there.
std::optional<PlacesLibelles::Place> PlacesLibelles::CAL_VerifierPlaceLibelle(const Taille &t,
                                                                              Place place) const {
    const auto etapes = [&](int nLigne) {
        return tabPresenceEtapes.CAL_EtablirSiEtapeLigne(nLigne, place.nColonne, t.nNbColonnes,
                                                         place.bVersDroite);
    };
    const bool bDessous = etapes(place.nLigne), bDessus = etapes(place.nLigne - 1);

    bool bPris = false;
    for (int i = 0; i < t.nNbDemiCellules; ++i) {
        const int c = colonne(place.nColonne, place.bVersDroite, i);
        if (CAL_EtablirSiHorsLimiteLibelle(place.nLigne, c)) {
            // A long label may run past the right edge of the grid.
            if (c <= g.nNbColonnes + 1 || i < 2)
                return {};
            break;
        }
        bPris = bPris || estPris(demi(place.bVersDroite, i), c, place.nLigne);
    }
    if (bPris) {
        // Beside what runs in the gap: in the free row of boxes below, in the gap's lower half, or
        // in the free row above.
        if (!bDessous)
            place.nDecalage = arrondir((t.nHauteur + g.nEntreEtapesY) / 2.0);
        else if (t.nHauteur < g.nEntreEtapesY / 2.0)
            place.nDecalage = t.nHauteur;
        else if (place.nLigne <= 1 || bDessus)
            return {};
        else
            place.nDecalage = arrondir(-(t.nHauteur + g.nEntreEtapesY) / 2.0);
    }
    if (t.nHauteur < g.nEntreEtapesY)
        return place;
    if (bDessous && bDessus)
        return {};
    if (bDessous) {
        if (CAL_EtablirSiObstacleColonne(place.nLigne, place, t, t.nNbLignes, false))
            return {};
        place.nDecalage += g.nEntreEtapesY - t.nHauteur;
    } else if (bDessus &&
               CAL_EtablirSiObstacleColonne(place.nLigne + 1, place, t, t.nNbLignes - 1, true)) {
        return {};
    }
    return place;
}

std::optional<PlacesLibelles::Place> PlacesLibelles::chercher(const Taille &t, Place a, Place b,
                                                              int nPas) const {
    for (; a.nLigne >= 1 && a.nLigne <= g.nNbLignes + 2; a.nLigne += nPas) {
        b.nLigne = a.nLigne;
        for (const Place &candidat : {a, b}) {
            if (const auto place = CAL_VerifierPlaceLibelle(t, candidat))
                return place;
        }
    }
    return {};
}

void PlacesLibelles::prendrePlace(const Place &place, const Taille &t) {
    const int nSens = place.nDecalage < 0 ? -1 : 1;
    for (int i = 0; i < t.nNbLignes; ++i) {
        const int nLigne = place.nLigne + i * nSens;
        if (place.nDecalage != 0)
            tabPresenceEtapes.ajouter(place.nColonne, place.nDecalage < 0 ? nLigne - 1 : nLigne);
        for (int k = 0; k < t.nNbDemiCellules; ++k)
            prendre(demi(place.bVersDroite, k), colonne(place.nColonne, place.bVersDroite, k),
                    nLigne);
    }
}

void PlacesLibelles::CAL_PlacerLibelleFlux(int nIndFluxI) {
    const tFluxI &lien = modele.tabFluxI[nIndFluxI];
    tFluxH &flux = modele.tabFluxH.modifier(lien.nIndFluxH);
    if (flux.nLargeurLibelle == 0)
        return;
    const Taille t = taille(flux);
    const double fLigne = (flux.lYAncrage + g.nHauteurLigne / 2.0) / g.nHauteurLigne;
    const int nLigne = std::max(1, int(std::ceil(fLigne)));
    const int nColonne =
        int(std::ceil((flux.lXAncrage - 1 + g.nEntreEtapesX / 2.0) / g.nLargeurColonne));
    const int nAmont = lien.nIndEtapeAmont != 0 ? modele.tabEtapes[lien.nIndEtapeAmont].nColonne
                                                : std::max(0, nColonne - 1);

    // On both sides of the middle of the corridor in which the anchor lies.
    const bool bApresAmont = nColonne == nAmont;
    const Place a{nLigne, nColonne, !bApresAmont};
    const Place b{nLigne, bApresAmont ? nColonne + 1 : nColonne - 1, bApresAmont};
    Place a1 = a, b1 = b;
    ++a1.nLigne;
    ++b1.nLigne;
    const auto dessous = chercher(t, a1, b1, 1), dessus = chercher(t, a, b, -1);
    if (!dessous && !dessus)
        return;

    bool bDessous = dessous.has_value();
    if (dessous && dessus) {
        const int nDessous = dessous->nLigne - nLigne, nDessus = nLigne - dessus->nLigne;
        bDessous = nLigne - fLigne > 0.5 ? nDessous < nDessus : nDessous <= nDessus + 1;
    }
    const Place &place = bDessous ? *dessous : *dessus;
    const PointLogique p = position(place, t);
    const PointGrille grille = g.grille(p);
    flux.lXLibelle = p.x;
    flux.lYLibelle = p.y;
    flux.fXLibelle = grille.x;
    flux.fYLibelle = grille.y;
    prendrePlace(place, t);
}
