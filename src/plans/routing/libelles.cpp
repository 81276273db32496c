#include "plans/routing/libelles.h"

#include "plans/drawing/boite.h"

#include <algorithm>
#include <climits>
#include <cmath>

namespace {

// How many rows away a place beside the anchor's corridor is still better than one on a line.
constexpr int nPortee = 4;

} // namespace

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
        for (int n = c.gauche; n <= c.droite; ++n)
            m_cellules[l * (g.nNbColonnes + 3) + n].push_back(zone);
    }
}

bool Obstacles::touche(const RectLogique &zone) const {
    const RectLogique c = cellules(zone);
    const auto gene = [&zone](const RectLogique &obstacle) { return obstacle.touche(zone); };
    for (int l = c.haut; l <= c.bas; ++l) {
        for (int n = c.gauche; n <= c.droite; ++n) {
            if (std::ranges::any_of(m_cellules[l * (g.nNbColonnes + 3) + n], gene))
                return true;
        }
    }
    return false;
}

PlacesLibelles::PlacesLibelles(ModeleEtude &m, bool bPlacementAutoLibelles)
    : modele(m)
    , g(m.geometrie)
    , m_boites(g)
    , m_traces(g)
    , m_nLargeurSansPlace(INT_MAX)
    , m_nHauteurSansPlace(INT_MAX) {
    for (const auto [s, etape] : modele.tabEtapes) {
        const int nHaut = etape.lY - g.nHauteurElement / 2;
        const int nOmbre = etape.bPresencePreuves ? nDecalageOmbre : 0;
        m_boites.ajouter({etape.lX, nHaut, etape.lX + g.nLargeurElement + nOmbre,
                          nHaut + g.nHauteurElement + nOmbre});
    }
    if (!bPlacementAutoLibelles)
        return;
    for (const auto [l, lien] : modele.tabFluxI) {
        for (int k = 1; k < lien.nNbPoints; ++k)
            m_traces.ajouter(entre(lien.tabPoints[k], lien.tabPoints[k + 1]));
    }
    for (const auto [f, flux] : modele.tabFluxV) {
        m_traces.ajouter(entre({flux.lX1, flux.lY1}, {flux.lX2, flux.lY2}));
        if (flux.nLargeurLibelle != 0)
            m_boites.ajouter(flux.boiteLibelle());
    }
    for (const auto [f, flux] : modele.tabFluxH) {
        if (flux.nLargeurLibelle != 0 && !flux.bPosAutoLibelle)
            m_boites.ajouter(flux.boiteLibelle());
    }
}

// The place with the position of the label in it, or nothing when the label can't stand there.
std::optional<PlacesLibelles::Place>
PlacesLibelles::CAL_VerifierPlaceLibelle(const tFluxH &flux, Place place, bool bSurTraces) const {
    const int nGauche = (place.nColonne - 1) * g.nLargeurColonne, h = flux.nHauteurLibelle;
    const int x = place.bVersDroite ? nGauche : nGauche + g.nLargeurElement - flux.nLargeurLibelle;
    // It may run past the right edge of the grid.
    if (place.nLigne < 1 || place.nLigne > g.nNbLignes + 2 || place.nColonne < 1 ||
        place.nColonne > g.nNbColonnes + 1 || x < -g.nEntreEtapesX / 2)
        return {};

    // At the top of the gap, at its bottom or under a shadow, from where a higher label reaches
    // into a free row of boxes, or beside what runs in the gap: in the row of boxes below or above.
    const double fHaut =
        (place.nLigne - 1) * g.nHauteurLigne - g.nEntreEtapesY - g.nHauteurElement / 2.0;
    const double fCote = (h + g.nEntreEtapesY) / 2.0;
    for (const double fDecalage :
         {0.0, double(g.nEntreEtapesY - h), double(nDecalageOmbre), fCote, -fCote}) {
        const int y = arrondir(fHaut + arrondir(fDecalage));
        // Its border may touch what stands beside it.
        const RectLogique texte{x + 1, y + 1, x + flux.nLargeurLibelle - 1, y + h - 1};
        if (!m_boites.touche(texte) && (bSurTraces || !m_traces.touche(texte))) {
            place.position = {x, y};
            return place;
        }
    }
    return {};
}

// The nearest place below the anchor or above it, on both sides of the middle of the corridor in
// which the anchor lies.
std::optional<PlacesLibelles::Place> PlacesLibelles::chercherPresAncrage(const tFluxH &flux,
                                                                         int nColonneAmont) const {
    const double fLigne = (flux.lYAncrage + g.nHauteurLigne / 2.0) / g.nHauteurLigne;
    const int nLigne = std::max(1, int(std::ceil(fLigne)));
    const int nColonne =
        int(std::ceil((flux.lXAncrage - 1 + g.nEntreEtapesX / 2.0) / g.nLargeurColonne));
    const bool bApresAmont = nColonne == nColonneAmont;

    const auto chercher = [&](int nDe, int nPas) -> std::optional<Place> {
        for (int n = 0; n < nPortee; ++n) {
            const int l = nDe + n * nPas;
            for (const Place &candidat :
                 {Place{l, nColonne, !bApresAmont},
                  Place{l, bApresAmont ? nColonne + 1 : nColonne - 1, bApresAmont}}) {
                if (const auto place = CAL_VerifierPlaceLibelle(flux, candidat, false))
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
std::optional<PlacesLibelles::Place> PlacesLibelles::chercherPartout(const tFluxH &flux) const {
    // From the edge of the plan when the anchor lies far outside.
    const int nLigne =
        std::clamp(arrondir(double(flux.lYAncrage) / g.nHauteurLigne) + 1, 1, g.nNbLignes + 2);
    const int nColonne =
        std::clamp(arrondir(double(flux.lXAncrage) / g.nLargeurColonne) + 1, 1, g.nNbColonnes + 1);
    std::optional<Place> meilleure;
    int nMeilleure = INT_MAX;
    const auto essayer = [&](int nDistance, int l, int c) {
        for (const bool bVersDroite : {false, true}) {
            if (nDistance >= nMeilleure)
                return;
            if (const auto place = CAL_VerifierPlaceLibelle(flux, {l, c, bVersDroite}, true)) {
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
                essayer(nDistance, l, nColonne + dc);
                essayer(nDistance, l, nColonne - dc);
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
    auto place = chercherPresAncrage(
        flux, lien.nIndEtapeAmont != 0 ? modele.tabEtapes[lien.nIndEtapeAmont].nColonne : 0);
    if (!place)
        place = chercherPartout(flux);
    if (!place) {
        m_nLargeurSansPlace = flux.nLargeurLibelle;
        m_nHauteurSansPlace = flux.nHauteurLibelle;
        return;
    }
    poser(place->position);
    m_boites.ajouter(flux.boiteLibelle());
}
