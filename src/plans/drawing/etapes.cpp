#include "plans/drawing/boite.h"
#include "plans/drawing/flux.h"

namespace {

void dessinerEtapes(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface) {
    const GeometrieEtude &g = modele.geometrie;
    const bool bCouleur = options.enCouleur(options.bCouleurEtapes);
    const RectLogique visible = surface.visible();
    // Shadow at the right and below, cell reference below.
    const int debord = g.nEntreEtapesY;
    for (const auto &[place, etape] : modele.tabEtapes) {
        RectLogique encombrement = cadreBoite(g, etape.lX, etape.lY);
        encombrement.droite += debord;
        encombrement.bas += debord;
        if (!visible.touche(encombrement))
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
        if (options.bPresenceCoordonneesEtapes)
            boite.strCoordonnees = etape.strCoordonnees;
        dessinerBoite(boite, g, options, surface);
    }
}

} // namespace

void AFE_DessinerPlan(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface) {
    dessinerFluxV(modele, options, surface);
    dessinerFluxH(modele, options, surface);
    dessinerEtapes(modele, options, surface);
    // Above the boxes that they reach.
    dessinerFleches(modele, options, surface);
}

void AFE_DessinerGrille(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface) {
    if (!options.bPresenceGrille)
        return;
    const GeometrieEtude &g = modele.geometrie;
    const Style style{.trait = couleurGrille(options)};
    const auto x = [&](int j) { return arrondir(-g.nEntreEtapesX / 2.0 + j * g.nLargeurColonne); };
    const auto y = [&](int i) {
        return arrondir(-(g.nHauteurElement + g.nEntreEtapesY) / 2.0 + i * g.nHauteurLigne);
    };
    for (int i = 0; i <= g.nNbLignes; ++i)
        surface.ligne({x(0), y(i)}, {x(g.nNbColonnes), y(i)}, style);
    for (int j = 0; j <= g.nNbColonnes; ++j)
        surface.ligne({x(j), y(0)}, {x(j), y(g.nNbLignes)}, style);
}

void AFE_DessinerVue(const RectLogique &vue, Surface &surface) {
    surface.rectangle(vue, {.trait = nBleu, .bPointille = true});
}
