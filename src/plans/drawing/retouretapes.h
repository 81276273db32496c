#pragma once

#include "plans/drawing/deplacement.h"
#include "plans/drawing/retour.h"

// The figures of the gestures on the steps plan.

// A flow's anchor at `ancrage`, tied to the label where it stands.
Retour AFE_DessinerAncrageSouris(const GeometrieEtude &geometrie, const tLibelleFlux &flux,
                                 PointLogique ancrage);

// A flow's label with its top left corner at `coin`, tied to the anchor where it stands.
Retour AFE_DessinerLibelleSouris(const tLibelleFlux &flux, PointLogique coin);

// The box that a step has in a cell.
Figure AFE_DessinerEtapeSouris(const GeometrieEtude &geometrie, int nColonne, int nLigne);

// Traces as they stand or as a gesture would leave them; what several share is drawn once.
Retour AFE_DessinerTracesSouris(const QList<TraceFluxI> &traces);
