#pragma once

#include "study/modele.h"

// The links of horizontal flows, while a command changes them.

// All links of a flow.
QList<int> liensFluxH(const ModeleEtude &modele, int nIndFluxH);

// Brings the flows in line after links were added, changed or taken out. A flow without links goes,
// an anchor without its link becomes automatic, and a label goes over to another link.
void accorderFluxH(ModeleEtude &modele);
