#include "plans/view/barres.h"

#include <algorithm>

namespace {

double largeurVisible(const EtatVue &vue) {
    return vue.fenetre.width() / double(vue.rapport());
}
double hauteurVisible(const EtatVue &vue) {
    return vue.fenetre.height() / double(vue.rapport());
}

// A page leaves one step of what was visible in view.
int page(int nPas, double visible) {
    return 2 * nPas >= visible ? nPas : arrondir(visible - nPas);
}

Barre barreEtapes(int nPas, int nEtendue, double visible) {
    return {0, std::max(0, arrondir(nEtendue - visible)), nPas, page(nPas, visible)};
}

} // namespace

Barres barresEtapes(const GeometrieEtude &g, const EtatVue &vue) {
    return {barreEtapes(g.nLargeurColonne, g.nNbColonnes * g.nLargeurColonne + g.nLargeurElement,
                        largeurVisible(vue)),
            barreEtapes(g.nHauteurLigne, g.nNbLignes * g.nHauteurLigne + g.nHauteurElement,
                        hauteurVisible(vue))};
}

Barres barresHypotheses(const GeometrieEtude &g, const EtatVue &vue, const EtendueArbre &arbre) {
    const double largeur = largeurVisible(vue);
    const double hauteur = hauteurVisible(vue);
    const int nEtendue = 2 * g.nLargeurElement + arbre.lLDroite;
    // The scroll position is the height that stands in the middle of the picture.
    return {{0, std::max(0, arrondir(nEtendue - largeur)), g.nLargeurElement,
             page(g.nLargeurElement, largeur)},
            {std::min(0, arrondir(hauteur / 2 - arbre.lHDessus - g.nHauteurElement)),
             std::max(0, arrondir(arbre.lHDessous + g.nHauteurElement - hauteur / 2)),
             g.nHauteurElement, page(g.nHauteurElement, hauteur)}};
}
