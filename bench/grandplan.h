#pragma once

#include "plans/drawing/disposition.h"
#include "study/arbre.h"
#include "study/grille.h"
#include "study/libelle.h"

// The largest study: 40 rows, 60 columns, 1,000 steps, 1,500 links, and a tree of 1,000 elements.
// Always the same one.

// Puts a step into the tree, with two hypotheses that each have an argument.
inline int ajouterBranche(ModeleEtude &modele, const QString &strLibelle, int nJugement) {
    const auto ajouter = [&](int nIndPere, const QString &strElement) {
        const int nIndElement = ajouterFils(modele, nIndPere, strElement);
        modele.tabElements.modifier(nIndElement).nJugement = nJugement;
        return nIndElement;
    };
    const int nIndEtape = ajouter(ModeleEtude::nRacine, strLibelle);
    for (const QString &strHypothese : {u"Départ prévu"_qs, u"Départ précipité"_qs})
        ajouterFils(modele, ajouter(nIndEtape, strHypothese), u"Billet acheté la veille"_qs);
    return nIndEtape;
}

// Fills an empty study.
inline void remplirGrandPlan(ModeleEtude &modele) {
    constexpr int nNbEtapes = 1000;
    constexpr int nNbLiens = 1500;
    modele.geometrie.nNbColonnes = 60;
    modele.geometrie.nNbLignes = 40;
    for (int i = 0; i < nNbEtapes; ++i) {
        const int nCellule = i * 12 / 5;
        tEtape etape;
        etape.strLibelle = u"Le témoin %1 quitte le parking"_qs.arg(i + 1);
        if (i % 10 == 0)
            etape.strCommentaire = u"D'après le relevé du portillon."_qs;
        if (i % 5 == 0) {
            etape.nJugement = i / 5 % 5;
            etape.nIndElement = ajouterBranche(modele, etape.strLibelle, etape.nJugement);
        }
        placerEtape(modele.geometrie, etape, nCellule / 40 + 1, nCellule % 40 + 1);
        modele.tabEtapes.ajouter(etape);
    }
    GEH_CalculerCoordonnees(modele);
    for (int i = 0; i < nNbLiens; ++i) {
        tFluxH flux;
        flux.strLibelle = u"appel %1"_qs.arg(i + 1);
        const int nAmont = i * 2 / 3 + 1;
        tFluxI lien;
        lien.nIndFluxH = modele.tabFluxH.ajouter(flux);
        lien.nIndEtapeAmont = nAmont;
        // Past the last step the link leaves the plan.
        const int nAval = nAmont + 17 + i % 30;
        lien.nIndEtapeAval = nAval <= nNbEtapes ? nAval : 0;
        modele.tabFluxH.modifier(lien.nIndFluxH).nIndPremierFluxI = modele.tabFluxI.ajouter(lien);
    }
}

// The study as it is when it has been read, ready to be routed and painted.
inline ModeleEtude grandPlan(const MesureTexte &mesure) {
    ModeleEtude modele;
    remplirGrandPlan(modele);
    for (int f = modele.tabFluxH.suivante(0); f; f = modele.tabFluxH.suivante(f))
        mesurerLibelle(modele.tabFluxH.modifier(f), mesure);
    return modele;
}
