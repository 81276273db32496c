#pragma once

#include "plans/drawing/disposition.h"
#include "plans/drawing/flux.h"

// The largest study: 40 rows, 60 columns, 1,000 steps and 1,500 links, with a tree of as many
// elements. Always the same one.
inline ModeleEtude grandPlan(const MesureTexte &mesure) {
    constexpr int nNbEtapes = 1000;
    constexpr int nNbLiens = 1500;
    ModeleEtude modele;
    modele.geometrie.nNbColonnes = 60;
    modele.geometrie.nNbLignes = 40;
    const GeometrieEtude &g = modele.geometrie;

    int nPrecedent = 0;
    for (int i = 0; i < nNbEtapes; ++i) {
        const int nCellule = i * 12 / 5;
        const int nColonne = nCellule / g.nNbLignes + 1;
        const int nLigne = nCellule % g.nNbLignes + 1;
        const QString strLibelle = QStringLiteral("Le témoin %1 quitte le parking").arg(i);
        tElement element;
        element.strLibelle = strLibelle;
        element.nIndFrerePrecedent = nPrecedent;
        element.nIndPere = ModeleEtude::nRacine;
        element.nType = TypeElement::Etape;
        element.nJugement = i % 5;
        const int nIndElement = modele.tabElements.ajouter(element);
        if (nPrecedent)
            modele.tabElements.modifier(nPrecedent).nIndFrereSuivant = nIndElement;
        else
            modele.tabElements.modifier(ModeleEtude::nRacine).nIndPremierFils = nIndElement;
        nPrecedent = nIndElement;
        tEtape etape;
        etape.strLibelle = strLibelle;
        etape.nIndElement = nIndElement;
        etape.lX = (nColonne - 1) * g.nLargeurColonne;
        etape.lY = (nLigne - 1) * g.nHauteurLigne;
        etape.nColonne = nColonne;
        etape.nLigne = nLigne;
        etape.bPresencePreuves = i % 4 == 0;
        modele.tabEtapes.ajouter(etape);
    }
    for (int i = 0; i < nNbLiens; ++i) {
        tFluxH flux;
        flux.strLibelle = QStringLiteral("appel %1").arg(i);
        const QSize taille = mesure.mesurer(texteLibelle(flux));
        flux.nLargeurLibelle = taille.width();
        flux.nHauteurLibelle = taille.height();
        const int nAmont = i * 2 / 3 + 1;
        const int nAval = std::min(nAmont + 10 + i % 30, nNbEtapes);
        modele.tabFluxI.ajouter({.nIndFluxH = modele.tabFluxH.ajouter(flux),
                                 .nIndEtapeAmont = nAmont,
                                 .nIndEtapeAval = nAval});
    }
    return modele;
}
