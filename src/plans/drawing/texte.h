#pragma once

#include "plans/drawing/surface.h"

// The lines of a text that may be nLargeur wide: broken between words, never inside one, and where
// the text itself breaks.
QStringList couperEnLignes(const QString &strTexte, int nLargeur, const MesureTexte &mesure);

// Those that show in a box: as many as are allowed, and "…" wherever something is missing.
QStringList lignesVisibles(const QString &strTexte, int nLargeur, int nNbLignesMax,
                           const MesureTexte &mesure);

// Writes them in the middle of a frame.
void dessinerTexteCentre(const QString &strTexte, const RectLogique &cadre, int nNbLignesMax,
                         Surface &surface);
