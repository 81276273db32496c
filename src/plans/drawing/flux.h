#pragma once

#include "plans/drawing/dessin.h"

// What arrow heads and anchors stand out from their lines.
int tailleFleche(const GeometrieEtude &g);

// Where the tie that joins a label to its flow's anchor leaves the label. Beside the anchor it
// needs none: only a speck of it would show.
std::optional<PointLogique> departAttache(const GeometrieEtude &g, const RectLogique &libelle,
                                          PointLogique ancrage);

// The flows of the steps plan: lines, ties, anchors and labels.
void dessinerFluxV(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface);
void dessinerFluxH(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface);
// But for these labels, which may be higher than the gap between their boxes.
void dessinerLibellesFluxV(const ModeleEtude &modele, const OptionsDessin &options,
                           Surface &surface);
// The arrow heads.
void dessinerFleches(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface);
