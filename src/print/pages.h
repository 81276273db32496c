#pragma once

#include "study/geometrie.h"

#include <QList>
#include <QRectF>

// How a plan is spread over paper. A page is the rectangle of the plan, in logical units, that
// fills the printable area; the plan reaches from (0, 0) to its size.

// What a printable area covers when a box is printed nLargeurMm wide.
QSizeF taillePage(const GeometrieEtude &g, QSizeF zoneMm, int nLargeurMm);

// One page with the plan in its middle if it fits; otherwise pages that overlap by half the height
// of a box, down each column in turn. Throws Erreur when a page is no larger than that.
QList<QRectF> pagesMosaique(const GeometrieEtude &g, QSize plan, QSizeF page);

// The page that shows the plan as large as it can be below a band at the top of the area: at the
// left when it fills the height, halfway down when it fills the width. `zone` and `bandeau` are in
// any one unit.
QRectF pageEnsemble(QSize plan, QSizeF zone, double bandeau);
