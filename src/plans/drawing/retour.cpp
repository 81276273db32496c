#include "plans/drawing/dessin.h"

static void dessinerFigure(const Figure &figure, const Style &style, Surface &surface) {
    const QList<PointLogique> &points = figure.points;
    switch (figure.forme) {
    case Figure::Polyligne:
        surface.polyligne(points, style);
        break;
    case Figure::Polygone:
        surface.polygone(points, style);
        break;
    case Figure::Rectangle:
        surface.rectangle({points[0].x, points[0].y, points[1].x, points[1].y}, style);
        break;
    case Figure::Ellipse:
        surface.ellipse({points[0].x, points[0].y, points[1].x, points[1].y}, style);
        break;
    }
}

void dessinerRetour(const Retour &retour, Surface &surface) {
    for (const Figure &figure : retour) {
        const int fond = figure.bPleine ? nNoir : nSansCouleur;
        // White between the black dots.
        if (figure.bPointille)
            dessinerFigure(figure, {.trait = nBlanc}, surface);
        dessinerFigure(figure, {.trait = nNoir, .fond = fond, .bPointille = figure.bPointille},
                       surface);
    }
}
