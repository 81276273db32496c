#pragma once

#include "plans/drawing/repere.h"
#include "plans/steps/recherches.h"

#include <optional>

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
    CouperFlux,
    AfficherCoordonnees
};

struct EntreeMenu {
    int nIndex = 0;
    QString strTexte{}; // empty: a separator
    Action action = Action::Aucune;
    bool bPossible = false;
    std::optional<bool> bCoche{}; // of an entry that can be ticked
    QStringList sousMenu{};
};

// The popup menu of a place on the steps plan. An entry is called after the menu and its number:
// "mnuFlux_4".
struct MenuPopup {
    QString strNom; // "mnuFlux"
    QList<EntreeMenu> entrees;
};

// bCoordonnees: the plan shows the references of its cells.
MenuPopup menuClic(const ModeleEtude &modele, const EtatVue &vue, const ObjetClic &clic,
                   bool bCoordonnees);
