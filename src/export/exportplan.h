#pragma once

#include "plans/drawing/planentier.h"

#include <functional>

// Writes a plan to a file, in the format that its extension names: gif, bmp, eps, png, emf or wmf,
// in any case. `options`: those of the screen, with the choice of colours set. `estAnnule` is asked
// when the file is ready; if it says yes, the answer is false. Throws Erreur. A former file is
// replaced only when the answer is true.
bool exporterPlan(const ModeleEtude &modele, ChoixPlan choix, OptionsDessin options,
                  const QString &strChemin, const std::function<bool()> &estAnnule);
