#pragma once

#include "study/modele.h"

// The traces of the flows of a study, computed from where its steps stand. Everything here works
// on the model alone: nothing is stored, and nothing fails.

// Brings what was placed by hand from its grid units to logical ones. Labels are shown where
// scrolling reaches them, also when they have grown.
void CAL_CalculerPointsFluxManuels(ModeleEtude &modele);
void calculerPlacesManuelles(const GeometrieEtude &g, tLibelleFlux &flux);

// Gives every link its trace and every flow its anchor and its label, and brings what was placed
// by hand from its grid units to logical ones. Call it after every change of the plan, of its
// pitch or of the size of a label.
//
// A manual anchor that no longer lies on its link is moved back onto it. Whoever stores the edit
// stores this change with it.
//
// bPlacementAutoLibelles: the automatic labels keep clear of links and of manual labels.
void CAL_CalculerTraces(ModeleEtude &modele, bool bPlacementAutoLibelles = true);

// Whether the traces that the one state of a study has still serve in the other.
bool tracesInchangees(const ModeleEtude &avant, const ModeleEtude &apres);
