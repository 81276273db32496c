#include "plans/routing/libelles.h"

#include "plans/drawing/boite.h"
#include "plans/drawing/flux.h"
#include "plans/drawing/repere.h"

#include <algorithm>
#include <array>
#include <climits>
#include <cmath>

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

void Obstacles::ajouter(const Obstacle &obstacle) {
    const RectLogique c = cellules(obstacle.zone);
    for (int l = c.haut; l <= c.bas; ++l) {
        for (int n = c.gauche; n <= c.droite; ++n)
            m_cellules[l * (g.nNbColonnes + 3) + n].append(obstacle);
    }
}

void Obstacles::ajouter(const tFluxI &lien) {
    for (int k = 1; k < lien.nNbPoints; ++k)
        ajouter({entre(lien.tabPoints[k], lien.tabPoints[k + 1]), lien.nIndFluxH});
}

bool Obstacles::longe(const RectLogique &segment, int nIndFluxH) const {
    constexpr int nEcart = 2;
    const bool bVertical = segment.gauche == segment.droite;
    return trouver(segment.elargi(bVertical ? nEcart : 0, bVertical ? 0 : nEcart),
                   [=](const Obstacle &o) {
                       return o.nFlux != nIndFluxH && (bVertical ? o.zone.gauche == o.zone.droite
                                                                 : o.zone.haut == o.zone.bas);
                   });
}

PlacesLibelles::PlacesLibelles(const Routage &routage, Obstacles lignes,
                               bool bPlacementAutoLibelles)
    : modele(routage.modele)
    , g(routage.g)
    , m_cadre(porteeEtapes(g))
    , m_demiCellules(routage, bPlacementAutoLibelles)
    , m_boites(g)
    , m_lignes(std::move(lignes))
    , m_bEviterLignes(bPlacementAutoLibelles) {
    for (const auto [s, etape] : modele.tabEtapes) {
        // cadreBoite rounds odd heights in another way than the search for places.
        const int nHaut = etape.lY - g.nHauteurElement / 2;
        RectLogique boite{etape.lX, nHaut, etape.lX + g.nLargeurElement, nHaut + g.nHauteurElement};
        m_boites.ajouter({boite});
        if (etape.bPresencePreuves) {
            boite.droite += nDecalageOmbre;
            boite.bas += nDecalageOmbre;
            m_boites.ajouter({boite, Obstacle::nOmbre});
        }
    }
    const auto ancrer = [&](const tLibelleFlux &flux, int nFlux) {
        const int nPortee = tailleFleche(g) + 3; // a label that is nearer seems to belong to it
        if (flux.nLargeurLibelle != 0)
            m_boites.ajouter(
                {entre(flux.ancrage(), flux.ancrage()).elargi(nPortee, nPortee), nFlux});
    };
    for (const auto [f, flux] : modele.tabFluxV)
        ancrer(flux, -f);
    for (const auto [f, flux] : modele.tabFluxH)
        ancrer(flux, f);
    if (!bPlacementAutoLibelles)
        return;
    for (const auto [f, flux] : modele.tabFluxV) {
        if (!flux.bPosAutoLibelle)
            prendre(-f);
    }
    for (const auto [f, flux] : modele.tabFluxH) {
        if (!flux.bPosAutoLibelle)
            prendre(f);
    }
}

const tLibelleFlux &PlacesLibelles::flux(int nFlux) const {
    if (nFlux < 0)
        return modele.tabFluxV[-nFlux];
    return modele.tabFluxH[nFlux];
}

void PlacesLibelles::poser(int nFlux, PointLogique coin) {
    if (nFlux < 0)
        modele.tabFluxV.modifier(-nFlux).placerLibelle(g, coin);
    else
        modele.tabFluxH.modifier(nFlux).placerLibelle(g, coin);
}

// Later labels keep clear of this one and of its tie, as far as that runs over the plan.
void PlacesLibelles::prendre(int nFlux) {
    const tLibelleFlux &f = flux(nFlux);
    if (f.nLargeurLibelle == 0)
        return;
    const PointLogique ancrage = m_cadre.borner(f.ancrage());
    m_boites.ajouter({f.boiteLibelle()});
    const auto depart = departAttache(g, f.boiteLibelle(), ancrage);
    if (!depart)
        return;
    // Rectangles that lie closely along the slanted line.
    constexpr int nPas = 5;
    const int dx = ancrage.x - depart->x, dy = ancrage.y - depart->y;
    const int n = std::min(std::abs(dx), std::abs(dy)) / nPas + 1;
    const auto point = [&](int i) {
        return PointLogique{depart->x + dx * i / n, depart->y + dy * i / n};
    };
    for (int i = 0; i < n; ++i)
        m_lignes.ajouter({entre(point(i), point(i + 1)), nFlux});
}

// What keeps the label from a place. Its border may touch what stands beside it, but the line of
// another flow seems to be its own when it is as near as that, and two labels read as one.
const Obstacle *PlacesLibelles::gene(const RectLogique &libelle, int nFlux,
                                     Exigence exigence) const {
    const RectLogique interieur = libelle.elargi(-1, -1);
    const Obstacle *ligne = m_lignes.trouver(libelle.elargi(2, 2), [&](const Obstacle &l) {
        return l.nFlux == nFlux ? l.zone.touche(interieur) : exigence == Exigence::Clarte;
    });
    const int nCote = exigence == Exigence::Clarte ? 4 : -1;
    return ligne ? ligne : m_boites.trouver(libelle.elargi(nCote, -1), [=](const Obstacle &o) {
        return o.nFlux != nFlux && (exigence != Exigence::Place || !o.estAncrage());
    });
}

// Its tie would run through a box or another label; a shadow hides too little of it.
bool PlacesLibelles::estAttacheCachee(const RectLogique &libelle, int nFlux) const {
    const PointLogique a = flux(nFlux).ancrage();
    const auto depart = departAttache(g, libelle, a);
    if (!depart)
        return false;
    const PointLogique b = *depart;
    const RectLogique cadre = entre(a, b);
    return m_boites.trouver(cadre, [&](const Obstacle &o) {
        const RectLogique r = o.zone.elargi(-2, -2);
        if (o.nFlux == Obstacle::nOmbre || o.nFlux == nFlux || !r.touche(cadre))
            return false;
        // Its corners lie on both sides of the tie.
        const auto cote = [&](int x, int y) {
            return (b.x - a.x) * (y - a.y) - (b.y - a.y) * (x - a.x);
        };
        const auto [nMin, nMax] = std::minmax({cote(r.gauche, r.haut), cote(r.droite, r.haut),
                                               cote(r.gauche, r.bas), cote(r.droite, r.bas)});
        return nMin <= 0 && nMax >= 0;
    });
}

// Beside the line, where anchor and arrow don't cover it, from the anchor down; in the anchor's gap
// if it would touch a box. A label higher than the gap goes right or left of the column where there
// is room, else it stands in the middle of the gap and covers the edges of the boxes.
void PlacesLibelles::placerFluxV(int nIndFluxV) {
    tFluxV &flux = modele.tabFluxV.modifier(nIndFluxV);
    const int nAncrage = flux.lYLibelle;
    const auto surBoite = [this](const RectLogique &libelle) {
        return m_boites.trouver(libelle, [](const Obstacle &o) { return !o.estAncrage(); });
    };
    auto [nHaut, nBas] = std::minmax({flux.lY1, flux.lY2});
    flux.lXLibelle = flux.lX1 + tailleFleche(g) + 2;
    const double fDemiHauteur = g.nHauteurElement / 2.0;
    const double fLigne = std::ceil((nAncrage + fDemiHauteur) / g.nHauteurLigne);
    const int nBasEcart = arrondir(fLigne * g.nHauteurLigne - fDemiHauteur);
    if (surBoite(flux.boiteLibelle())) {
        nBas = nBasEcart;
        nHaut = nBas - g.nEntreEtapesY;
    }
    const int nReste = nBas - nHaut - flux.nHauteurLibelle;
    flux.lYLibelle = nReste < 0 ? nHaut + arrondir(nReste / 2.0)
                                : std::clamp(nAncrage, nHaut, nHaut + nReste + 1);
    if (flux.nLargeurLibelle == 0)
        return;
    if (nReste < 0) {
        flux.lYLibelle = std::max(flux.lYLibelle, m_cadre.haut);
        const int nColonne = modele.tabEtapes[flux.nIndEtapeAmont].lX;
        constexpr int nEcart = nDecalageOmbre + 2;
        for (const int x :
             {nColonne + g.nLargeurElement + nEcart, nColonne - nEcart - flux.nLargeurLibelle}) {
            const RectLogique place = flux.boiteLibelle().deplace(x - flux.lXLibelle, 0);
            if (x >= -g.nLargeurColonne / 2 && !surBoite(place)) {
                flux.lXLibelle = x;
                break;
            }
        }
    }
    const auto solide = [=](const Obstacle &o) {
        return o.nFlux != Obstacle::nOmbre && o.nFlux != -nIndFluxV;
    };
    const RectLogique libelle = flux.boiteLibelle();
    // There, or at the bottom of the gap; else the same on the other side of the line. Only the
    // first place may reach over the edges of boxes. A line at its border doesn't strike it out.
    for (const int dx : {0, 2 * flux.lX1 - libelle.gauche - libelle.droite}) {
        for (const int dy : {0, nBasEcart + 1 - libelle.bas}) {
            const RectLogique place = libelle.deplace(dx, dy);
            const int nBord = dx == 0 && dy == 0 ? 5 : 2;
            if (!m_cadre.couvre(place) || m_boites.trouver(place.elargi(0, -nBord), solide) ||
                (m_bEviterLignes &&
                 (m_lignes.touche(place.elargi(-1, -3)) || estAttacheCachee(place, -nIndFluxV))))
                continue;
            poser(-nIndFluxV, place.coin());
            prendre(-nIndFluxV);
            return;
        }
    }
    m_autres.push_back(-nIndFluxV);
}

RectLogique PlacesLibelles::boite(const tFluxH &flux, const Place &place) const {
    const int nGauche = (place.nColonne - 1) * g.nLargeurColonne;
    const int x = place.bVersDroite ? nGauche : nGauche + g.nLargeurElement - flux.nLargeurLibelle;
    const int y = arrondir((place.nLigne - 1) * g.nHauteurLigne - g.nEntreEtapesY -
                           g.nHauteurElement / 2.0 + place.nDecalage);
    return {x, y, x + flux.nLargeurLibelle, y + flux.nHauteurLibelle};
}

// The half cells tell where in the gap it goes; what really lies there has the last word.
std::optional<PlacesLibelles::Place> PlacesLibelles::essayer(int nIndFluxH,
                                                             PlaceLibelle candidat) const {
    const tFluxH &flux = modele.tabFluxH[nIndFluxH];
    const auto nDecalage = m_demiCellules.CAL_VerifierPlaceLibelle(flux, candidat);
    if (!nDecalage)
        return {};
    Place place{candidat, *nDecalage};
    const auto estCouvert = [&](const RectLogique &libelle) {
        return m_boites.trouver(libelle.elargi(-1, -1),
                                [=](const Obstacle &o) { return o.nFlux != nIndFluxH; });
    };
    // The shadow of a step above hangs into the gap.
    if (place.nDecalage == 0 && estCouvert(boite(flux, place)))
        place.nDecalage = nDecalageOmbre;
    const RectLogique libelle = boite(flux, place);
    if (!m_cadre.couvre(libelle) || libelle.gauche < -g.nEntreEtapesX / 2 || estCouvert(libelle) ||
        (m_bEviterLignes && m_lignes.touche(libelle.elargi(-1, -1))))
        return {};
    return place;
}

// The nearest place below the anchor or above it, on both sides of the middle of the corridor in
// which the anchor lies. More than two rows away the label would seem to be that of another step.
std::optional<PlacesLibelles::Place> PlacesLibelles::chercherPresAncrage(int nIndFluxH,
                                                                         int nColonneAmont) const {
    const tFluxH &flux = modele.tabFluxH[nIndFluxH];
    const double fLigne = (flux.lYAncrage + g.nHauteurLigne / 2.0) / g.nHauteurLigne;
    const int nLigne = std::max(1, int(std::ceil(fLigne)));
    const int nColonne =
        int(std::ceil((flux.lXAncrage - 1 + g.nEntreEtapesX / 2.0) / g.nLargeurColonne));
    const bool bApresAmont = nColonne == nColonneAmont;

    const auto chercher = [&](std::array<int, 2> lignes) -> std::optional<Place> {
        for (const int l : lignes) {
            if (l < 1 || l > g.nNbLignes + 2)
                break;
            for (const PlaceLibelle &candidat :
                 {PlaceLibelle{l, nColonne, !bApresAmont},
                  PlaceLibelle{l, bApresAmont ? nColonne + 1 : nColonne - 1, bApresAmont}}) {
                if (const auto place = essayer(nIndFluxH, candidat))
                    return place;
            }
        }
        return {};
    };
    const auto dessous = chercher({nLigne + 1, nLigne + 2}),
               dessus = chercher({nLigne, nLigne - 1});
    if (!dessous || !dessus)
        return dessous ? dessous : dessus;
    const int nDessous = dessous->nLigne - nLigne, nDessus = nLigne - dessus->nLigne;
    const bool bAncrageHaut = nLigne - fLigne > 0.5;
    return (bAncrageHaut ? nDessous < nDessus : nDessous <= nDessus + 1) ? dessous : dessus;
}

void PlacesLibelles::CAL_PlacerLibelleFlux(int nIndFluxI) {
    const tFluxI &lien = modele.tabFluxI[nIndFluxI];
    const int nIndFluxH = lien.nIndFluxH;
    const tFluxH &flux = modele.tabFluxH.modifier(nIndFluxH);
    poser(nIndFluxH, flux.ancrage());
    if (flux.nLargeurLibelle == 0)
        return;
    const auto place = chercherPresAncrage(
        nIndFluxH, lien.nIndEtapeAmont != 0 ? modele.tabEtapes[lien.nIndEtapeAmont].nColonne : 0);
    const RectLogique libelle = place ? boite(flux, *place) : RectLogique();
    if (!place || (m_bEviterLignes && (gene(libelle, nIndFluxH, Exigence::Clarte) ||
                                       estAttacheCachee(libelle, nIndFluxH)))) {
        m_autres.push_back(nIndFluxH);
        return;
    }
    poser(nIndFluxH, libelle.coin());
    m_demiCellules.prendre(flux, *place, place->nDecalage);
    prendre(nIndFluxH);
}

// The nearest place to the anchor that does. In each row the label slides to the right and left of
// its anchor past what is in its way.
std::optional<RectLogique> PlacesLibelles::chercherPartout(int nFlux, const RectLogique &cadre,
                                                           Exigence exigence, int nPortee) const {
    const PointLogique ancrage = flux(nFlux).ancrage();
    const int w = flux(nFlux).nLargeurLibelle, h = flux(nFlux).nHauteurLibelle;
    // Off the middle: an upright tie would seem to go on with a vertical line at the anchor.
    const int x =
        std::clamp(ancrage.x - w / 4, cadre.gauche, std::max(cadre.gauche, cadre.droite - w));
    std::optional<RectLogique> meilleure;
    // A label that is nearer seems to belong to that line.
    int nEcart = 10, nEssais = 600; // in a thicket there is nothing to be found
    if (exigence == Exigence::Place)
        nEcart = 0, nEssais = INT_MAX;
    const auto glisser = [&](int y, int nSens) {
        for (RectLogique r{x, y, x + w, y + h}; cadre.couvre(r) && --nEssais > 0;) {
            const PointLogique proche = r.borner(ancrage);
            const int nDistance = std::abs(proche.x - ancrage.x) + std::abs(proche.y - ancrage.y);
            if (nDistance >= nPortee)
                return;
            constexpr int nPas = 30;
            if (const Obstacle *o = gene(r, nFlux, exigence)) {
                r = r.deplace(nSens > 0 ? o->zone.droite + nEcart - r.gauche
                                        : o->zone.gauche - nEcart - r.droite,
                              0);
            } else if (exigence != Exigence::Place && estAttacheCachee(r, nFlux)) {
                r = r.deplace(nSens * nPas, 0);
            } else {
                meilleure = r;
                nPortee = nDistance;
            }
        }
    };
    const int nLigne = arrondir(double(ancrage.y) / g.nHauteurLigne);
    const int nCote = arrondir((h + g.nEntreEtapesY) / 2.0);
    for (int dl = 0; dl <= g.nNbLignes + 2 && (dl - 1) * g.nHauteurLigne < nPortee; ++dl) {
        for (const int l : {nLigne + 1 + dl, nLigne - dl}) {
            const int nHaut = l * g.nHauteurLigne - g.nEntreEtapesY - g.nHauteurElement / 2;
            // At the top of the gap, at its bottom, or in the row of boxes below or above.
            for (const int nDecalage : {0, g.nEntreEtapesY - h, nCote, -nCote}) {
                glisser(nHaut + nDecalage, 1);
                glisser(nHaut + nDecalage, -1);
            }
        }
    }
    return meilleure;
}

void PlacesLibelles::placerAutres() {
    int nLargeurSansPlace = INT_MAX, nHauteurSansPlace = INT_MAX; // of a label that found none
    for (const int nFlux : m_autres) {
        const RectLogique libelle = flux(nFlux).boiteLibelle();
        // Places only get fewer.
        if (libelle.largeur() >= nLargeurSansPlace && libelle.hauteur() >= nHauteurSansPlace)
            continue;
        std::optional<RectLogique> place;
        const auto essayer = [&](Exigence exigence, int nPortee, const RectLogique &cadre) {
            if (!place)
                place = chercherPartout(nFlux, cadre, exigence, nPortee);
        };
        // A longer tie would be harder to follow than a label on a line is to read.
        const int nLoin = int((nFlux < 0 ? 2.65 : 3.5) * g.nLargeurColonne);
        if (m_bEviterLignes) {
            essayer(Exigence::Clarte, g.nLargeurColonne, m_cadre); // most find one so near
            essayer(Exigence::Clarte, nLoin, m_cadre);
        }
        essayer(Exigence::Attache, nLoin, m_cadre);
        essayer(Exigence::Place, INT_MAX, m_cadre);
        // Where scrolling doesn't reach.
        essayer(Exigence::Place, INT_MAX,
                {m_cadre.gauche, m_cadre.haut, m_cadre.droite + g.nLargeurColonne,
                 m_cadre.bas + g.nHauteurLigne});
        if (place) {
            poser(nFlux, place->coin());
            prendre(nFlux);
        } else {
            nLargeurSansPlace = libelle.largeur();
            nHauteurSansPlace = libelle.hauteur();
        }
    }
}
