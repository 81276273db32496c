#pragma once

#include "plans/drawing/planentier.h"

#include <QByteArray>

// A plan as a vector picture, at the size that it has on a screen of 96 dots an inch.

// An enhanced metafile. Its description is strApplication and the study's label.
QByteArray dessinerEMF(const PlanEntier &plan, const OptionsDessin &options,
                       const QString &strApplication);

// A placeable Windows metafile. Throws Erreur when the plan is too large for its 16 bits.
QByteArray dessinerWMF(const PlanEntier &plan, const OptionsDessin &options);
