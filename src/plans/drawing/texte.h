#pragma once

#include "plans/drawing/surface.h"

// The lines of a text that may be nLargeur wide: broken between words, never inside one, and where
// the text itself breaks.
QStringList couperEnLignes(const QString &strTexte, int nLargeur, const MesureTexte &mesure);

// Writes a text in the middle of a frame, as many whole lines as are allowed.
void dessinerTexteCentre(const QString &strTexte, const RectLogique &cadre, int nNbLignesMax,
                         Surface &surface);
