#pragma once

#include "plans/drawing/repere.h"
#include "plans/gestures/popup.h"
#include "plans/steps/recherches.h"

namespace etapes {

// What can be done with what a click has hit, by a tool or by an entry of a popup menu.
enum class Action {
    Aucune,
    CreerEtape,
    ModifierEtape,
    ModifierLibelle, // where it stands
    DetruireEtape,
    CreerFlux,
    BrancherFlux, // on a flow that may be chosen by its label
    ModifierFlux,
    DetruireFlux,
    DetruireToutFlux, // with all its links
    CouperFlux
};

using Menu = MenuPopup<Action>;

// The popup menu of a place on the steps plan. bCoordonnees: it shows the references of its cells.
Menu menuClic(const ModeleEtude &modele, const EtatVue &vue, const ObjetClic &clic,
              bool bCoordonnees);

} // namespace etapes
