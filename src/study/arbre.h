#pragma once

#include "study/lignes.h"

#include <QSet>

// A judgement as a row holds it; one that is unknown counts as none.
void lireJugement(tContenu &contenu, int nJugement, const QString &strJustification);

// Rebuilds the tree of a study whose steps are there. The rows name no first child: it is the one
// whose outline number is its parent's followed by ".1"; the others follow by the chain of
// siblings. Rows that this doesn't reach are left out.
void construireArbre(ModeleEtude &modele, const LignesEtude &lignes,
                     const QSet<int> &elementsAvecPreuves);

// Gives every element under this one its outline number.
void GEH_CalculerCoordonnees(ModeleEtude &modele, int nIndPere = ModeleEtude::nRacine);

// The children of an element, in their order.
QList<int> listerFils(const ModeleEtude &modele, int nIndPere);
// An element and all that stands under it, folded or not, in the order of the outline.
QList<int> GEH_EtablirListeElements(const ModeleEtude &modele, int nIndElement);
// The children that the tree shows under an element, in their order.
QList<int> filsDeployes(const ModeleEtude &modele, int nIndElement);
// All that it shows under one, in the order of the outline.
QList<int> elementsDeployes(const ModeleEtude &modele, int nIndPere = ModeleEtude::nRacine);

// "1.2 - label"
QString texteElement(const tElement &element);

// These change the shape of the tree; identifiers and outline numbers come with the edit. A new
// element is folded, of the kind below its parent's, and its slot is returned.

// As the last child of a parent, which is deployed to show it.
int ajouterFils(ModeleEtude &modele, int nIndPere, const QString &strLibelle = {},
                const QString &strCommentaire = {});
// Just after a sibling.
int ajouterFrere(ModeleEtude &modele, int nIndFrere, const QString &strLibelle,
                 const QString &strCommentaire);
// Gives a step that is outside the tree its node, after those of the others.
int ajouterNoeudEtape(ModeleEtude &modele, int nIndEtape);

// Makes an element, with all that stands under it, the last child of a parent, which is deployed.
void attacherBranche(ModeleEtude &modele, int nIndElement, int nIndPere);
// Puts it after another of its siblings; 0: before them all.
void deplacerBranche(ModeleEtude &modele, int nIndElement, int nIndPrecedent);

// Takes an element out of the tree with all that stands under it. A step whose node goes stays on
// the steps plan.
void detruireBranche(ModeleEtude &modele, int nIndElement);
