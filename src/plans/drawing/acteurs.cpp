#include "plans/drawing/dessin.h"
#include "plans/drawing/texte.h"

namespace {

// How far the box of an actor reaches from the middle of its row.
double demiHauteur(const GeometrieEtude &g) {
    return g.nHauteurElement / 2.0 + g.nEntreElementsY / 4.0;
}

RectLogique cadreActeur(const GeometrieEtude &g, int nLigne, int nLargeur) {
    const int milieu = (nLigne - 1) * g.nHauteurLigne;
    return {-1, arrondir(milieu - demiHauteur(g)), nLargeur + 1, arrondir(milieu + demiHauteur(g))};
}

// The top of the word above the first actor.
int hautTitre(const GeometrieEtude &g) {
    return arrondir(-g.nHauteurElement - g.nEntreElementsY / 4.0);
}

// The whole lines that the box of an actor takes; the screen leaves one free where little room is
// left.
int nombreLignes(const GeometrieEtude &g, const OptionsDessin &options, const Surface &surface) {
    const double lignes = 2 * demiHauteur(g) / surface.mesurer(u"T"_qs).height();
    return options.sortie == Sortie::Ecran ? arrondir(lignes) - 1 : int(lignes);
}

} // namespace

void AFE_DessinerLignesActeurs(const ModeleEtude &modele, int nLargeur,
                               const OptionsDessin &options, Surface &surface) {
    if (!options.bPresenceGrille)
        return;
    const GeometrieEtude &g = modele.geometrie;
    for (int i = 0; i <= g.nNbLignes + 1; ++i) {
        const int y = arrondir((i - 1.5) * g.nHauteurLigne);
        surface.ligne({0, y}, {nLargeur, y}, {.trait = couleurGrille(options)});
    }
}

void AFE_DessinerActeurs(const ModeleEtude &modele, int nLargeur, const OptionsDessin &options,
                         Surface &surface) {
    const GeometrieEtude &g = modele.geometrie;
    const Style style{.fond = options.enCouleur(options.bCouleurEtapes) ? lCouleurActeur : nBlanc};
    for (int nLigne = 1; nLigne <= g.nNbLignes; ++nLigne) {
        const tActeurRangee &acteur = modele.tabActeurs.at(nLigne);
        const RectLogique cadre = cadreActeur(g, nLigne, nLargeur);
        if (acteur.lId == 0 || !surface.visible().touche(cadre))
            continue;
        surface.rectangle(cadre, style);
        if (options.avecTextes()) {
            dessinerTexteCentre(acteur.strLibelle,
                                {arrondir(nLargeur / 20.0 + 1), cadre.haut,
                                 arrondir(19 * nLargeur / 20.0 - 4), cadre.bas},
                                nombreLignes(g, options, surface), surface);
        }
    }
    if (options.avecTextes()) {
        dessinerTexteCentre(modele.Chaines.mot(Concept::Acteur, Tournure::Nom),
                            {1, hautTitre(g), nLargeur - 1, cadreActeur(g, 1, nLargeur).haut}, 1,
                            surface);
    }
}

void AFE_DessinerCadreActeurs(const ModeleEtude &modele, int nLargeur, int nNbLignesUtiles,
                              const OptionsDessin &options, Surface &surface) {
    const GeometrieEtude &g = modele.geometrie;
    if (options.sortie == Sortie::Impression) {
        surface.rectangle({0, cadreActeur(g, 1, nLargeur).haut, nLargeur,
                           cadreActeur(g, nNbLignesUtiles, nLargeur).bas},
                          {.trait = nBlanc, .fond = nBlanc});
    }
    // As far below the last actor as above the first one.
    const int bas = (nNbLignesUtiles - 1) * g.nHauteurLigne - hautTitre(g);
    surface.ligne({nLargeur, hautTitre(g)}, {nLargeur, bas}, {});
}
