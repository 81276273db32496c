#pragma once

#include "plans/drawing/planentier.h"

#include <QImage>

// The plan with one pixel for each logical unit, on white; with bExportationGIF on the colour that
// is shown as transparent, and unblended with it. Throws Erreur when the plan is too large.
QImage dessinerImage(const PlanEntier &plan, const OptionsDessin &options);
