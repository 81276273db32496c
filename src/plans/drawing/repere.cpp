#include "plans/drawing/repere.h"

#include <algorithm>

namespace {

// An overview leaves a few pixels free at the right and at the bottom.
constexpr int nMargeX = 3;
constexpr int nMargeEtapesY = 4;
constexpr int nMargeHypothesesY = 3;

// The middle of the headings in the concepts band, in pixels from its top.
constexpr int nMilieuConcepts = 21;

// What the steps plan shows before its first boxes: half a column, and above their centre line a
// whole box and half a gap.
double margeGauche(const GeometrieEtude &g) {
    return g.nLargeurColonne / 2.0;
}

double margeHaut(const GeometrieEtude &g) {
    return g.nHauteurElement + g.nEntreEtapesY / 2.0;
}

Axe axeVue(int logiques, int pixels, int origineLogique) {
    return {std::max(logiques, 1), std::max(pixels, 1), origineLogique, 0};
}

Axe axeZoom(const EtatVue &vue, double originePixel) {
    return {10, vue.nIndiceZoom + 10, 0, arrondir(originePixel)};
}

} // namespace

Repere AFE_EtablirContexte(const GeometrieEtude &g, const EtatVue &vue) {
    const double margeX = margeGauche(g), margeY = margeHaut(g);
    if (vue.bVue) {
        return {axeVue(g.nLargeurElement + g.nNbColonnes * g.nLargeurColonne,
                       vue.image.width() - nMargeX, arrondir(-margeX)),
                axeVue(g.nHauteurElement + g.nNbLignes * g.nHauteurLigne,
                       vue.image.height() - nMargeEtapesY, arrondir(-margeY))};
    }
    return {axeZoom(vue, (margeX - vue.lTeteX) * vue.rapport()),
            axeZoom(vue, (margeY - vue.lTeteY) * vue.rapport())};
}

Repere AFE_EtablirContexteActeurs(const GeometrieEtude &g, const EtatVue &vue) {
    return {Axe{}, AFE_EtablirContexte(g, vue).y};
}

Repere AFH_EtablirContexte(const GeometrieEtude &g, const EtatVue &vue, const EtendueArbre &arbre) {
    const int pasX = g.pasElements();
    const double demiHauteur = vue.fenetre.height() / 2.0;
    if (!vue.bVue) {
        return {axeZoom(vue, (g.nLargeurElement / 2.0 - pasX - vue.lTeteX) * vue.rapport()),
                axeZoom(vue, demiHauteur - vue.rapport() * vue.lTeteY)};
    }
    // Each half of the tree takes at least half of the picture, so a small tree isn't blown up.
    const int demiImage = arrondir(vue.image.height() / 2.0);
    const int dessus = std::max(demiImage, arbre.lHDessus + g.nHauteurElement);
    const int dessous = std::max(demiImage, arbre.lHDessous + g.nHauteurElement);
    return {axeVue(arbre.lLDroite + 2 * g.nLargeurElement, vue.image.width() - nMargeX,
                   arrondir(-g.nLargeurElement / 2.0 + pasX)),
            axeVue(dessus + dessous, vue.image.height() - nMargeHypothesesY, -dessus)};
}

Repere AFH_EtablirContexteConcepts(const GeometrieEtude &g, const EtatVue &vue,
                                   const EtendueArbre &arbre) {
    Axe x = AFH_EtablirContexte(g, vue, arbre).x;
    x.origineLogique -= g.pasElements();
    return {x, {1, 1, 0, nMilieuConcepts}};
}

RectLogique porteeEtapes(const GeometrieEtude &g) {
    const int gauche = int(std::ceil(-margeGauche(g))), haut = int(std::ceil(-margeHaut(g)));
    return {gauche, haut, gauche + g.nNbColonnes * g.nLargeurColonne + g.nLargeurElement,
            haut + g.nNbLignes * g.nHauteurLigne + g.nHauteurElement};
}

RectLogique AFE_CalculerVue(const GeometrieEtude &g, const EtatVue &vue) {
    const double gauche = vue.lTeteX - margeGauche(g);
    const double haut = vue.lTeteY - margeHaut(g);
    return {arrondir(gauche), arrondir(haut),
            arrondir(gauche + vue.fenetre.width() / vue.rapport()),
            arrondir(haut + vue.fenetre.height() / vue.rapport())};
}

RectLogique AFH_CalculerVue(const GeometrieEtude &g, const EtatVue &vue) {
    const double gauche = vue.lTeteX + g.nLargeurElement / 2.0 + g.nEntreElementsX;
    const double demiHauteur = vue.fenetre.height() / 2.0 / vue.rapport();
    const double retrait = 2 * vue.rapport();
    return {arrondir(gauche), arrondir(vue.lTeteY - demiHauteur),
            arrondir(gauche + vue.fenetre.width() / vue.rapport() - retrait),
            arrondir(vue.lTeteY + demiHauteur - retrait)};
}
