#include "plans/drawing/boite.h"

#include "plans/drawing/texte.h"

namespace {

void dessinerTextes(const Boite &boite, const RectLogique &cadre, const GeometrieEtude &g,
                    Surface &surface) {
    const RectLogique interieur{cadre.gauche + boite.nRetraitTexte, cadre.haut, cadre.droite - 1,
                                cadre.bas};
    dessinerTexteCentre(boite.strLibelle, interieur, g.nNbLignesElement, surface);
    if (boite.strCoordonnees.isEmpty())
        return;
    const int gauche = cadre.gauche + boite.coordonnees.x;
    const int haut = cadre.bas + 1 + boite.coordonnees.y;
    surface.texte({.lignes = {boite.strCoordonnees},
                   .cadre = {gauche, haut, gauche + cadre.largeur(), haut + g.nHauteurLibelle}});
}

} // namespace

RectLogique cadreBoite(const GeometrieEtude &g, int lX, int lY) {
    const double demi = g.nHauteurElement / 2.0;
    return {lX, arrondir(lY - demi), lX + g.nLargeurElement, arrondir(lY + demi)};
}

void dessinerBoite(const Boite &boite, const GeometrieEtude &g, const OptionsDessin &options,
                   Surface &surface) {
    const RectLogique cadre = cadreBoite(g, boite.lX, boite.lY);
    if (boite.bPresencePreuves)
        surface.rectangle(cadre.deplace(nDecalageOmbre, nDecalageOmbre), boite.style);
    surface.rectangle(cadre, boite.style);
    if (boite.bCommentaire) {
        const int cote = arrondir(g.nHauteurLibelle / 3.0);
        surface.rectangle({cadre.droite - cote, cadre.haut, cadre.droite, cadre.haut + cote},
                          {.trait = nSansCouleur, .fond = boite.lCouleurCommentaire});
    }
    if (options.avecTextes())
        dessinerTextes(boite, cadre, g, surface);
}
