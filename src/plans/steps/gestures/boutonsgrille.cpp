#include "plans/steps/gestures/boutonsgrille.h"

#include "plans/steps/recherches.h"

QList<BoutonGrille> boutonsGrille(const ModeleEtude &modele, const Repere &repere) {
    const GeometrieEtude &g = modele.geometrie;
    constexpr int nCote = 12;
    const double gauche = -g.nEntreEtapesX / 2.0;
    const double haut = -(g.nHauteurElement + g.nEntreEtapesY) / 2.0;
    // Above the grid, `colonnes` from its left edge, or left of it; centred there or beginning.
    const auto enTete = [&](double colonnes, int nRetrait) {
        return QRect(arrondir(repere.x.enPixels(gauche + colonnes * g.nLargeurColonne)) - nRetrait,
                     arrondir(repere.y.enPixels(haut)) - nCote, nCote, nCote);
    };
    const auto enMarge = [&](double lignes, int nRetrait) {
        return QRect(arrondir(repere.x.enPixels(gauche)) - nCote,
                     arrondir(repere.y.enPixels(haut + lignes * g.nHauteurLigne)) - nRetrait, nCote,
                     nCote);
    };

    QList<BoutonGrille> boutons;
    for (int i = 0; i <= g.nNbColonnes && g.nNbColonnes < g.nNbColonnesMax; ++i)
        boutons.append({BoutonGrille::AjoutColonne, i, enTete(i, 0)});
    for (int i = 0; i <= g.nNbLignes && g.nNbLignes < g.nNbLignesMax; ++i)
        boutons.append({BoutonGrille::AjoutLigne, i, enMarge(i, 0)});

    const Case fin = GEE_RechercherMinLigneColonne(modele);
    for (int c = 1; c <= g.nNbColonnes; ++c) {
        if (c != fin.nColonne && !GEE_RechercherPresenceEtapeColonne(modele, c))
            boutons.append({BoutonGrille::DestructionColonne, c, enTete(c - 0.5, nCote / 2)});
    }
    for (int l = 1; l <= g.nNbLignes; ++l) {
        if (l != fin.nLigne && !GEE_RechercherPresenceEtapeLigne(modele, l) &&
            !modele.tabActeurs[l].lId)
            boutons.append({BoutonGrille::DestructionLigne, l, enMarge(l - 0.5, nCote / 2)});
    }
    return boutons;
}
