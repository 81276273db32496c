#pragma once

#include "study/modele.h"

// Chains the links of each flow (tFluxH::nIndPremierFluxI, tFluxI::nIndFluxISuivant) and tells
// whether the flow is divergent or convergent.
void CAL_RegrouperFluxI(ModeleEtude &modele);
