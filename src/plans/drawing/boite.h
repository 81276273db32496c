#pragma once

#include "plans/drawing/dessin.h"

// A box with proofs has a second one behind it, so much further right and down.
constexpr int nDecalageOmbre = 4;

// A line that ends no further from a box seems to lead there.
constexpr int nAbordBoite = 6;

// The box of a step or of an element of the tree.
struct Boite {
    int lX = 0; // left edge
    int lY = 0; // centre line
    Style style;
    int lCouleurCommentaire = nRouge;
    int nRetraitTexte = 1; // from the left edge
    bool bPresencePreuves = false;
    bool bCommentaire = false;
    QString strLibelle;
    QString strCoordonnees;     // empty: not shown
    PointLogique coordonnees{}; // their place, from that under the left corner
};

RectLogique cadreBoite(const GeometrieEtude &g, int lX, int lY);

void dessinerBoite(const Boite &boite, const GeometrieEtude &g, const OptionsDessin &options,
                   Surface &surface);
