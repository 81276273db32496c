#include "plans/drawing/boite.h"
#include "plans/drawing/flux.h"

namespace {

QList<RectLogique> libellesFlux(const ModeleEtude &modele) {
    QList<RectLogique> boites;
    const auto ajouter = [&](const tLibelleFlux &flux) {
        if (flux.nLargeurLibelle)
            boites.append(flux.boiteLibelle());
    };
    for (const auto &[place, flux] : modele.tabFluxH)
        ajouter(flux);
    for (const auto &[place, flux] : modele.tabFluxV)
        ajouter(flux);
    return boites;
}

// The reference of a cell stands under the left corner of its box. Where the label of a flow lies
// there, neither could be read: it then goes to the first free place at another corner.
PointLogique placeCoordonnees(const RectLogique &boite, QSize taille,
                              const QList<RectLogique> &libelles) {
    const RectLogique coin{boite.gauche, boite.bas + 1, boite.gauche + taille.width(),
                           boite.bas + taille.height()};
    constexpr int nEcart = nDecalageOmbre + 1;
    const int nDroite = boite.largeur() + nEcart, nGauche = -taille.width() - nEcart;
    const int nPied = -taille.height() - 1;
    for (const PointLogique &d : {PointLogique{0, 0},
                                  {boite.largeur() - taille.width(), 0},
                                  {nDroite, 0},
                                  {nGauche, 0},
                                  {nDroite, nPied},
                                  {nGauche, nPied}}) {
        const RectLogique place = coin.deplace(d.x, d.y);
        if (std::ranges::none_of(libelles, [&](const RectLogique &l) { return l.touche(place); }))
            return d;
    }
    return {};
}

void dessinerEtapes(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface) {
    const GeometrieEtude &g = modele.geometrie;
    const bool bCouleur = options.enCouleur(options.bCouleurEtapes);
    const RectLogique visible = surface.visible();
    const int debord = g.nEntreEtapesX; // shadow and cell reference
    const bool bCoordonnees = options.bPresenceCoordonneesEtapes && options.avecTextes();
    const QList<RectLogique> libelles = bCoordonnees ? libellesFlux(modele) : QList<RectLogique>();
    for (const auto &[place, etape] : modele.tabEtapes) {
        const RectLogique cadre = cadreBoite(g, etape.lX, etape.lY);
        if (!visible.touche(cadre.elargi(debord, debord)))
            continue;
        Boite boite{.lX = etape.lX,
                    .lY = etape.lY,
                    .style = {.trait = nNoir, .fond = nBlanc},
                    .lCouleurCommentaire = bCouleur ? nRouge : nNoir,
                    .bPresencePreuves = etape.bPresencePreuves,
                    .bCommentaire = !etape.strCommentaire.isEmpty(),
                    .strLibelle = etape.strLibelle,
                    .strCoordonnees = {}};
        if (bCouleur && etape.nIndElement) {
            const int nJugement = modele.tabElements[etape.nIndElement].nJugement;
            boite.style = {.trait = nBleu, .fond = options.couleursJugement.at(nJugement)};
        }
        if (bCoordonnees) {
            boite.strCoordonnees = etape.strCoordonnees;
            boite.coordonnees =
                placeCoordonnees(cadre, surface.mesurer(etape.strCoordonnees), libelles);
        }
        dessinerBoite(boite, g, options, surface);
    }
}

} // namespace

void AFE_DessinerPlan(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface) {
    dessinerFluxV(modele, options, surface);
    dessinerFluxH(modele, options, surface);
    dessinerEtapes(modele, options, surface);
    // Above the boxes that they reach.
    dessinerLibellesFluxV(modele, options, surface);
    dessinerFleches(modele, options, surface);
}

void AFE_DessinerGrille(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface) {
    if (!options.bPresenceGrille)
        return;
    const GeometrieEtude &g = modele.geometrie;
    const Style style{.trait = couleurGrille(options)};
    const auto x = [&](int j) { return arrondir(-g.nEntreEtapesX / 2.0 + j * g.nLargeurColonne); };
    const auto y = [&](int i) { return arrondir((i - 0.5) * g.nHauteurLigne); };
    for (int i = 0; i <= g.nNbLignes; ++i)
        surface.ligne({x(0), y(i)}, {x(g.nNbColonnes), y(i)}, style);
    for (int j = 0; j <= g.nNbColonnes; ++j)
        surface.ligne({x(j), y(0)}, {x(j), y(g.nNbLignes)}, style);
}

void AFE_DessinerVue(const RectLogique &vue, Surface &surface) {
    surface.rectangle(vue, {.trait = nBleu, .bPointille = true});
}
