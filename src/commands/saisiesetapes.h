#pragma once

#include "plans/steps/commandesflux.h"
#include "plans/steps/modifications.h"

class Atelier;

// The commands of the steps plan for which the user types something, in a dialog or in place. They
// answer whether the study was changed; an edit in place goes on after they have returned.
// bCtrl asks for the short way, without a dialog. Labels are typed in place at the natural size
// only; the dialog opens at any other.

bool CreerEtape(Atelier &atelier, Case place, bool bCtrl);
bool ModifierEtape(Atelier &atelier, int nIndEtape, bool bCtrl);
bool CreerFlux(Atelier &atelier, const SourceFlux &source, const etapes::ObjetClic &clic,
               bool bCtrl);
bool ModifierFlux(Atelier &atelier, const etapes::ObjetClic &clic, bool bCtrl);
