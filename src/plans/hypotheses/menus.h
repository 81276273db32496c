#pragma once

#include "plans/drawing/repere.h"
#include "plans/gestures/popup.h"

namespace hypotheses {

// What can be done with an element, by a tool or by an entry of a popup menu.
enum class Action {
    CreerFils,
    CreerFrere,
    Modifier,
    ModifierLibelle, // where it stands
    Detruire,
    DetruireBranche, // whatever stands under it
    Attacher,
    AccederEtapes
};

using Menu = MenuPopup<Action>;

// The popup menu of a place on the hypotheses plan; the root and the boxes that deploy and fold
// have none. bCoordonnees: the plan shows its outline numbers.
std::optional<Menu> menuClic(const ModeleEtude &modele, const EtatVue &vue, PointLogique point,
                             bool bCoordonnees);

} // namespace hypotheses
