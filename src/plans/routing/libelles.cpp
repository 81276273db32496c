#include "plans/routing/libelles.h"

#include "plans/drawing/boite.h"
#include "plans/drawing/repere.h"

#include <algorithm>
#include <climits>
#include <cmath>

RectLogique encombrement(const GeometrieEtude &g, const tEtape &etape) {
    const int nHaut = etape.lY - g.nHauteurElement / 2;
    const int nOmbre = etape.bPresencePreuves ? nDecalageOmbre : 0;
    return {etape.lX, nHaut, etape.lX + g.nLargeurElement + nOmbre,
            nHaut + g.nHauteurElement + nOmbre};
}

// One more cell on each side takes whatever lies beside the grid.
Obstacles::Obstacles(const GeometrieEtude &geometrie)
    : g(geometrie), m_cellules((g.nNbColonnes + 3) * (g.nNbLignes + 3)) {}

RectLogique Obstacles::cellules(const RectLogique &zone) const {
    const auto colonne = [this](int x) {
        return std::clamp(x / g.nLargeurColonne + 1, 0, g.nNbColonnes + 2);
    };
    const auto ligne = [this](int y) {
        return std::clamp((y + g.nHauteurElement / 2) / g.nHauteurLigne + 1, 0, g.nNbLignes + 2);
    };
    return {colonne(zone.gauche), ligne(zone.haut), colonne(zone.droite), ligne(zone.bas)};
}

void Obstacles::ajouter(const RectLogique &zone) {
    const RectLogique c = cellules(zone);
    for (int l = c.haut; l <= c.bas; ++l) {
        for (int n = c.gauche; n <= c.droite; ++n) {
            std::vector<RectLogique> &cellule = m_cellules[l * (g.nNbColonnes + 3) + n];
            if (cellule.empty())
                cellule.reserve(8); // saves most of the growing
            cellule.push_back(zone);
        }
    }
}

PlacesLibelles::PlacesLibelles(const Routage &routage, const Obstacles &lignes,
                               bool bPlacementAutoLibelles)
    : modele(routage.modele)
    , g(routage.g)
    , m_demiCellules(routage, bPlacementAutoLibelles)
    , m_boites(g)
    , m_lignes(lignes)
    , m_bEviterLignes(bPlacementAutoLibelles)
    , m_nLargeurSansPlace(INT_MAX)
    , m_nHauteurSansPlace(INT_MAX) {
    for (const auto [s, etape] : modele.tabEtapes) {
        m_boites.ajouter(encombrement(g, etape));
    }
    if (!bPlacementAutoLibelles)
        return;
    for (const auto [f, flux] : modele.tabFluxV) {
        if (flux.nLargeurLibelle != 0)
            m_boites.ajouter(flux.boiteLibelle());
    }
    for (const auto [f, flux] : modele.tabFluxH) {
        if (flux.nLargeurLibelle != 0 && !flux.bPosAutoLibelle)
            m_boites.ajouter(flux.boiteLibelle());
    }
}

PointLogique PlacesLibelles::position(const tFluxH &flux, const Place &place) const {
    const int nGauche = (place.nColonne - 1) * g.nLargeurColonne;
    return {place.bVersDroite ? nGauche : nGauche + g.nLargeurElement - flux.nLargeurLibelle,
            arrondir((place.nLigne - 1) * g.nHauteurLigne - g.nEntreEtapesY -
                     g.nHauteurElement / 2.0 + place.nDecalage)};
}

// Or out of its frame.
bool PlacesLibelles::estCouverte(const tFluxH &flux, const Place &place, const Obstacles &obstacles,
                                 const RectLogique &cadre) const {
    const auto [x, y] = position(flux, place);
    const RectLogique libelle{x, y, x + flux.nLargeurLibelle, y + flux.nHauteurLibelle};
    // Its border may touch what stands beside it.
    return !(cadre.contient({libelle.gauche, libelle.haut}) &&
             cadre.contient({libelle.droite, libelle.bas})) ||
           obstacles.touche(libelle.elargi(-1, -1));
}

// The half cells tell where in the gap it goes; what really lies there has the last word.
std::optional<PlacesLibelles::Place>
PlacesLibelles::essayer(const tFluxH &flux, PlaceLibelle candidat, const RectLogique &cadre) const {
    const auto nDecalage = m_demiCellules.CAL_VerifierPlaceLibelle(flux, candidat);
    if (!nDecalage)
        return {};
    Place place{candidat, *nDecalage};
    // The shadow of a step above hangs into the gap.
    if (place.nDecalage == 0 && estCouverte(flux, place, m_boites, cadre))
        place.nDecalage = nDecalageOmbre;
    if (estCouverte(flux, place, m_boites, cadre) ||
        (m_bEviterLignes && estCouverte(flux, place, m_lignes, cadre)))
        return {};
    return place;
}

// Whatever the half cells say: at the top of the gap, at its bottom, under a shadow, or in the row
// of boxes below or above.
std::optional<PlacesLibelles::Place>
PlacesLibelles::essayerSurTraces(const tFluxH &flux, PlaceLibelle candidat,
                                 const RectLogique &cadre) const {
    if (m_demiCellules.CAL_EtablirSiHorsLimiteLibelle(candidat.nLigne, candidat.nColonne))
        return {};
    const int h = flux.nHauteurLibelle, nCote = arrondir((h + g.nEntreEtapesY) / 2.0);
    for (const int nDecalage : {0, g.nEntreEtapesY - h, nDecalageOmbre, nCote, -nCote}) {
        if (const Place place{candidat, nDecalage}; !estCouverte(flux, place, m_boites, cadre))
            return place;
    }
    return {};
}

// The nearest place below the anchor or above it, on both sides of the middle of the corridor in
// which the anchor lies.
std::optional<PlacesLibelles::Place>
PlacesLibelles::chercherPresAncrage(const tFluxH &flux, int nColonneAmont,
                                    const RectLogique &cadre) const {
    const double fLigne = (flux.lYAncrage + g.nHauteurLigne / 2.0) / g.nHauteurLigne;
    const int nLigne = std::max(1, int(std::ceil(fLigne)));
    const int nColonne =
        int(std::ceil((flux.lXAncrage - 1 + g.nEntreEtapesX / 2.0) / g.nLargeurColonne));
    const bool bApresAmont = nColonne == nColonneAmont;

    const auto chercher = [&](int nDe, int nPas) -> std::optional<Place> {
        for (int l = nDe; l >= 1 && l <= g.nNbLignes + 2; l += nPas) {
            for (const PlaceLibelle &candidat :
                 {PlaceLibelle{l, nColonne, !bApresAmont},
                  PlaceLibelle{l, bApresAmont ? nColonne + 1 : nColonne - 1, bApresAmont}}) {
                if (const auto place = essayer(flux, candidat, cadre))
                    return place;
            }
        }
        return {};
    };
    const auto dessous = chercher(nLigne + 1, 1), dessus = chercher(nLigne, -1);
    if (!dessous || !dessus)
        return dessous ? dessous : dessus;
    const int nDessous = dessous->nLigne - nLigne, nDessus = nLigne - dessus->nLigne;
    const bool bAncrageHaut = nLigne - fLigne > 0.5;
    return (bAncrageHaut ? nDessous < nDessus : nDessous <= nDessus + 1) ? dessous : dessus;
}

// The nearest place in the whole plan, on a line if need be.
std::optional<PlacesLibelles::Place>
PlacesLibelles::chercherPartout(const tFluxH &flux, const RectLogique &cadre) const {
    // From the edge of the plan when the anchor lies far outside.
    const int nLigne =
        std::clamp(arrondir(double(flux.lYAncrage) / g.nHauteurLigne) + 1, 1, g.nNbLignes + 2);
    const int nColonne =
        std::clamp(arrondir(double(flux.lXAncrage) / g.nLargeurColonne) + 1, 1, g.nNbColonnes + 1);
    std::optional<Place> meilleure;
    int nMeilleure = INT_MAX;
    const auto tenter = [&](int nDistance, int l, int c) {
        for (const bool bVersDroite : {false, true}) {
            if (nDistance >= nMeilleure)
                return;
            if (const auto place = essayerSurTraces(flux, {l, c, bVersDroite}, cadre)) {
                meilleure = place;
                nMeilleure = nDistance;
            }
        }
    };
    for (int dl = 0; dl <= g.nNbLignes + 2 && dl * g.nHauteurLigne < nMeilleure; ++dl) {
        for (int dc = 0; dc <= g.nNbColonnes + 1; ++dc) {
            const int nDistance = dl * g.nHauteurLigne + dc * g.nLargeurColonne;
            if (nDistance >= nMeilleure)
                break;
            for (const int l : {nLigne + dl, nLigne - dl}) {
                tenter(nDistance, l, nColonne + dc);
                tenter(nDistance, l, nColonne - dc);
            }
        }
    }
    return meilleure;
}

void PlacesLibelles::CAL_PlacerLibelleFlux(int nIndFluxI) {
    const tFluxI &lien = modele.tabFluxI[nIndFluxI];
    tFluxH &flux = modele.tabFluxH.modifier(lien.nIndFluxH);
    const auto poser = [&](PointLogique p) {
        const PointGrille grille = g.grille(p);
        flux.lXLibelle = p.x;
        flux.lYLibelle = p.y;
        flux.fXLibelle = grille.x;
        flux.fYLibelle = grille.y;
    };
    poser({flux.lXAncrage, flux.lYAncrage});
    // Places only get fewer during a run.
    if (flux.nLargeurLibelle == 0 || (flux.nLargeurLibelle >= m_nLargeurSansPlace &&
                                      flux.nHauteurLibelle >= m_nHauteurSansPlace))
        return;
    const auto chercher = [&](const RectLogique &cadre) {
        const auto place = chercherPresAncrage(
            flux, lien.nIndEtapeAmont != 0 ? modele.tabEtapes[lien.nIndEtapeAmont].nColonne : 0,
            cadre);
        return place ? place : chercherPartout(flux, cadre);
    };
    // Where scrolling reaches; further to the right and to the bottom when the plan is full.
    RectLogique cadre = porteeEtapes(g);
    cadre.gauche = -g.nEntreEtapesX / 2;
    auto place = chercher(cadre);
    if (!place)
        place = chercher({cadre.gauche, cadre.haut, INT_MAX, INT_MAX});
    if (!place) {
        m_nLargeurSansPlace = flux.nLargeurLibelle;
        m_nHauteurSansPlace = flux.nHauteurLibelle;
        return;
    }
    poser(position(flux, *place));
    m_demiCellules.prendre(flux, *place, place->nDecalage);
    m_boites.ajouter(flux.boiteLibelle());
}
