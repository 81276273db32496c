#pragma once

#include "study/geometrie.h"

#include <QList>

// What a gesture shows over a plan: a list of figures in the plan's logical units. The view holds
// the list and paints it last, over everything else; a gesture replaces or empties it, no more.
struct Figure {
    enum Forme { Polyligne, Rectangle, Polygone, Ellipse };

    Forme forme = Polyligne;
    QList<PointLogique> points; // Rectangle, Ellipse: the top left and the bottom right corner
    bool bPointille = true;     // its line is dotted
    bool bPleine = false;       // filled in the colour of its line

    bool operator==(const Figure &) const = default;
};

using Retour = QList<Figure>;

// The rubber line from where a gesture began to the pointer.
inline Figure ligne(PointLogique debut, PointLogique fin) {
    return {Figure::Polyligne, {debut, fin}};
}

// An outline, such as that of the view in an overview.
inline Figure cadre(const RectLogique &r) {
    return {Figure::Rectangle, {{r.gauche, r.haut}, {r.droite, r.bas}}};
}
