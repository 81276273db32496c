#pragma once

#include "study/geometrie.h"
#include "study/mesure.h"

#include <QStringList>

#include <array>
#include <span>

// Colours are 24-bit values in blue-green-red order, as the studies store them.
constexpr int nSansCouleur = -1;
constexpr int nNoir = 0;
constexpr int nBlanc = 0xFFFFFF;
constexpr int nBleu = 0xFF0000;
constexpr int nRouge = 0x0000FF;

struct Style {
    int trait = nNoir; // nSansCouleur: no outline
    int fond = nSansCouleur;
    bool bPointille = false;
    int nEpaisseur = 1; // of the line, whatever the zoom
};

// The size of texts at zoom 1; MesureTexte measures this one.
constexpr int nTaillePlans = 11;

// Lines of text under one another. What leaves the frame is cut off.
struct BlocTexte {
    QStringList lignes;
    RectLogique cadre;
    bool bCentre = false; // in the middle of the frame, else from its top left corner
    double taille = nTaillePlans;
    int couleur = nNoir;
};

// What the plans are drawn on: a window, a page, a picture. Everything is given in the logical
// units of the plan, and texts are measured as they are drawn.
class Surface : public MesureTexte {
public:
    virtual void polyligne(std::span<const PointLogique> points, const Style &style) = 0;
    virtual void polygone(std::span<const PointLogique> points, const Style &style) = 0;
    virtual void rectangle(const RectLogique &r, const Style &style) = 0;
    virtual void ellipse(const RectLogique &r, const Style &style) = 0;
    virtual void texte(const BlocTexte &bloc) = 0;
    // What lies outside need not be drawn.
    virtual RectLogique visible() const = 0;

    void ligne(PointLogique a, PointLogique b, const Style &style) {
        polyligne(std::array{a, b}, style);
    }
};
