#pragma once

#include "plans/drawing/planentier.h"
#include "print/entete.h"

#include <QRectF>

#include <functional>

class Imprimante;

// Each prints one job, and throws Erreur when it fails. `options`: those of the screen, with the
// choice of colours set.

// The whole plan on one page, under the header.
void ImpressionVue(Imprimante &imprimante, const PlanEntier &plan, const OptionsDessin &options,
                   const EnTete &enTete);

// These pages of the plan (see pages.h), each on a sheet of its own. `estArrete` is asked between
// two of them; when it says yes, those already done are printed.
void ImpressionMosaique(Imprimante &imprimante, const PlanEntier &plan,
                        const OptionsDessin &options, const QList<QRectF> &pages,
                        const std::function<bool()> &estArrete);
