#pragma once

#include "plans/steps/recherches.h"

// What a click on the steps plan has hit. One of the slots is set at most; none is an empty place.
struct Clic {
    PointLogique point;
    int nIndEtape = 0;
    int nIndFluxH = 0;     // hit on its label
    PartieFluxI segment{}; // of a link
    int nIndFluxV = 0;     // hit on its line or label
    bool operator==(const Clic &) const = default;

    bool estVide() const { return !nIndEtape && !nIndFluxH && !segment.nIndFluxI && !nIndFluxV; }
};

Clic rechercherClic(const ModeleEtude &modele, PointLogique point);
