#pragma once

#include "plans/steps/modifications.h"

// The commands that join steps by flows, and that cut and destroy flows.

// Where a new flow begins.
struct SourceFlux {
    int nIndEtape = 0;       // 0: outside the plan
    int nIndFluxI = 0;       // the link that is carried on, or that the flow branches off
    bool bDivergent = false; // it branches off
    bool operator==(const SourceFlux &) const = default;
};

// A flow takes two clicks. What the first one chose, or why it can't begin there.
struct DebutFlux {
    Edition refus;
    SourceFlux source{};
};
DebutFlux commencerFlux(const ModeleEtude &modele, const etapes::ObjetClic &clic);
// The same for a flow that is to branch off the link, wherever that was clicked.
DebutFlux commencerBranche(const ModeleEtude &modele, int nIndFluxI);

// What the second click does: it makes a flow of its own, or works on those that are there.
struct FinFlux {
    Edition edition;
    bool bNouveau = false;      // ask for its texts, then call terminerFlux again with them
    bool bFluxVertical = false; // of a new one
};
// `saisie`: what a new flow says.
FinFlux terminerFlux(const ModeleEtude &modele, const SourceFlux &source,
                     const etapes::ObjetClic &clic, const SaisieFlux &saisie = {});

// Makes two flows of one: out of the plan, and back into it.
Edition CouperFlux(const ModeleEtude &modele, const etapes::ObjetClic &clic);

// A vertical flow, a link, or a whole flow: that is what its label stands for, and any part that
// its links share.
Edition DetruireFlux(const ModeleEtude &modele, const etapes::ObjetClic &clic);
