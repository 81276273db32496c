#pragma once

#include "plans/drawing/repere.h"

// The ranges of the scroll bars of both plans, in logical units of the plan. A bar's value is the
// scroll position of the zoomed view along its direction.

struct Barre {
    int nMin = 0;
    int nMax = 0;
    int nPas = 1;  // a click on an arrow
    int nPage = 1; // a click in the track
    bool operator==(const Barre &) const = default;
};

struct Barres {
    Barre horizontale;
    Barre verticale;
};

Barres barresEtapes(const GeometrieEtude &g, const EtatVue &vue);
Barres barresHypotheses(const GeometrieEtude &g, const EtatVue &vue, const EtendueArbre &arbre);
