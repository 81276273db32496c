#pragma once

#include "plans/steps/recherches.h"
#include "study/edition.h"

// The commands that change which steps a plan has and where they stand.

Edition DeplacerEtape(const ModeleEtude &modele, int nIndEtape, Case cible);

// The texts may come later: what is refused without them is refused with them. The new step is then
// the one that stands in the cell.
Edition ajouterEtape(const ModeleEtude &modele, Case place, const QString &strLibelle = {},
                     const QString &strCommentaire = {});

// The copy has the step's label and comment, and nothing else of it.
Edition DupliquerEtape(const ModeleEtude &modele, int nIndEtape, Case cible);

// With its flows, and with all that hangs on it in the tree.
Edition DetruireEtape(const ModeleEtude &modele, int nIndEtape);
// What is asked before a step loses its hypotheses.
QString questionDestructionHypotheses(const Vocabulaire &Chaines);
