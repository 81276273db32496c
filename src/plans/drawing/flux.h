#pragma once

#include "plans/drawing/dessin.h"

// What arrow heads and anchors stand out from their lines.
int tailleFleche(const GeometrieEtude &g);

// The flows of the steps plan: lines, ties, anchors and labels.
void dessinerFluxV(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface);
void dessinerFluxH(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface);
// But for these labels, which may be higher than the gap between their boxes.
void dessinerLibellesFluxV(const ModeleEtude &modele, const OptionsDessin &options,
                           Surface &surface);
// The arrow heads.
void dessinerFleches(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface);
