#pragma once

#include "study/mesure.h"
#include "study/modele.h"

// What becomes of the traces, anchors and labels that the user has placed by hand. Every edit
// passes here before the traces are computed.
//
// As long as no box moves, comes or changes its size they stay where they are, even behind a box.
// When one does
// - a label or an anchor goes with that step of its flow which stood nearest to it;
// - a trace that the edit has spoiled is held where it can be dragged. It is spoiled when it misses
//   its steps, turns back, leaves the plan or runs through a box, and didn't before;
// - what is spoiled even so is placed by the program again, and so is a label, or the anchor of a
//   vertical flow, that a box has come to cover.
void maintenirPlacements(const ModeleEtude &avant, ModeleEtude &apres);

// All that follows from an edit on the steps plan: the sizes of labels, what was placed by hand,
// and the traces.
void accorderPlan(const ModeleEtude &avant, ModeleEtude &apres, const MesureTexte &mesure,
                  bool bPlacementAutoLibelles = true);
