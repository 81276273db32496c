#pragma once

#include "study/geometrie.h"

#include <QPoint>
#include <QSize>

// What part of a plan its picture shows, and how large.
struct EtatVue {
    bool bVue = false;   // in overview: the whole plan fits the picture
    int nIndiceZoom = 0; // scale (index + 10) / 10
    int lTeteX = 0;      // scroll position of the zoomed view, kept during the overview
    int lTeteY = 0;
    QSize image{};   // the picture as it stands, in pixels
    QSize fenetre{}; // the picture beside its scroll bars: what the zoomed view has

    float rapport() const { return float(nIndiceZoom + 10) / 10; }
    // Labels are typed in place at the natural size only.
    bool estNaturelle() const { return !bVue && nIndiceZoom == 0; }
    bool operator==(const EtatVue &) const = default;
};

// How far the laid out tree reaches from its first element.
struct EtendueArbre {
    int lHDessus = 0;
    int lHDessous = 0;
    int lLDroite = 0;
    int nNiveauMax = 1; // the deepest kind of element shown
    bool operator==(const EtendueArbre &) const = default;
};

// One direction of a mapping: `logiques` units take `pixels` pixels.
struct Axe {
    int logiques = 1;
    int pixels = 1;
    int origineLogique = 0; // shown at originePixel
    int originePixel = 0;

    double echelle() const { return double(pixels) / logiques; }
    double enPixels(double v) const { return (v - origineLogique) * echelle() + originePixel; }
    double enLogique(double v) const { return (v - originePixel) / echelle() + origineLogique; }
    bool operator==(const Axe &) const = default;
};

// Where the logical units of a plan stand in its picture. Painting, hit tests and editors in place
// all go through it, so they agree.
struct Repere {
    Axe x;
    Axe y;

    QPoint pixel(PointLogique p) const {
        return {arrondir(x.enPixels(p.x)), arrondir(y.enPixels(p.y))};
    }
    PointLogique logique(QPointF pixel) const {
        return {arrondir(x.enLogique(pixel.x())), arrondir(y.enLogique(pixel.y()))};
    }
    bool operator==(const Repere &) const = default;
};

// The steps plan.
Repere AFE_EtablirContexte(const GeometrieEtude &g, const EtatVue &vue);
// The actors strip beside it, level with its rows; x is in pixels of the strip.
Repere AFE_EtablirContexteActeurs(const GeometrieEtude &g, const EtatVue &vue);
// The hypotheses plan.
Repere AFH_EtablirContexte(const GeometrieEtude &g, const EtatVue &vue, const EtendueArbre &arbre);
// The concepts band above it. Its x counts from the column of the steps; y is in pixels, 0 is the
// middle of the headings.
Repere AFH_EtablirContexteConcepts(const GeometrieEtude &g, const EtatVue &vue,
                                   const EtendueArbre &arbre);

// What scrolling reaches of the steps plan.
RectLogique porteeEtapes(const GeometrieEtude &g);

// The part of a plan that its zoomed view shows; the overview frames it.
RectLogique AFE_CalculerVue(const GeometrieEtude &g, const EtatVue &vue);
RectLogique AFH_CalculerVue(const GeometrieEtude &g, const EtatVue &vue);
