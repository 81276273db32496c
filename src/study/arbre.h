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

// Takes an element out of the tree with all that stands under it; what follows it moves up one
// number. A step whose node goes stays on the steps plan.
void detruireBranche(ModeleEtude &modele, int nIndElement);
