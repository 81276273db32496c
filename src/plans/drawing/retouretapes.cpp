#include "plans/drawing/retouretapes.h"

#include "plans/drawing/attache.h"
#include "plans/drawing/boite.h"
#include "plans/drawing/flux.h"

static Retour lienLibelle(const RectLogique &boite, PointLogique ancrage) {
    const std::optional<PointLogique> attache = attacheLibelle(boite, ancrage);
    return attache ? Retour{ligne(*attache, ancrage)} : Retour{};
}

Retour AFE_DessinerAncrageSouris(const GeometrieEtude &geometrie, const tLibelleFlux &flux,
                                 PointLogique ancrage) {
    const auto [x, y] = ancrage;
    const int d = tailleFleche(geometrie);
    Figure marque;
    if (flux.bAvecCondition) {
        marque = {Figure::Polygone, {{x - d, y}, {x, y - d}, {x + d, y}, {x, y + d}}};
    } else {
        const int rayon = std::max(d - 1, 3);
        marque = {Figure::Ellipse, {{x - rayon, y - rayon}, {x + rayon, y + rayon}}};
    }
    marque.bPointille = false;
    marque.bPleine = true;
    return Retour{marque} + lienLibelle(flux.boiteLibelle(), ancrage);
}

Retour AFE_DessinerLibelleSouris(const tLibelleFlux &flux, PointLogique coin) {
    const RectLogique boite{coin.x, coin.y, coin.x + flux.nLargeurLibelle,
                            coin.y + flux.nHauteurLibelle};
    return lienLibelle(boite, flux.ancrage()) + Retour{cadre(boite)};
}

Figure AFE_DessinerEtapeSouris(const GeometrieEtude &geometrie, int nColonne, int nLigne) {
    return cadre(cadreBoite(geometrie, (nColonne - 1) * geometrie.nLargeurColonne,
                            (nLigne - 1) * geometrie.nHauteurLigne));
}

namespace {
struct Segment {
    PointLogique debut, fin;
};
} // namespace

// Unites the segments that overlap or touch, on lines where `ligne` is constant and `axe` varies.
// Each union stands at the place of its first part.
static QList<Segment> unir(QList<Segment> segments, int PointLogique::*ligne,
                           int PointLogique::*axe) {
    const auto parAxe = [axe](PointLogique a, PointLogique b) { return a.*axe < b.*axe; };
    for (int k = 0; k < segments.size(); ++k) {
        for (int l = k + 1; l < segments.size();) {
            const auto [debut, fin] = segments[k];
            const auto [premier, dernier] = std::minmax({debut, fin}, parAxe);
            const auto [debutAutre, finAutre] = segments[l];
            const auto [premierAutre, dernierAutre] = std::minmax({debutAutre, finAutre}, parAxe);
            if (debut.*ligne != debutAutre.*ligne || parAxe(dernier, premierAutre) ||
                parAxe(dernierAutre, premier)) {
                ++l;
                continue;
            }
            segments[k] = {std::min(premier, premierAutre, parAxe),
                           std::max(dernier, dernierAutre, parAxe)};
            segments.removeAt(l);
            l = k + 1; // what has grown may now touch one that it missed before
        }
    }
    return segments;
}

Retour AFE_DessinerTracesSouris(const QList<TraceFluxI> &traces) {
    if (traces.size() == 1) {
        const auto debut = traces[0].tabPoints.begin() + 1;
        return {{Figure::Polyligne, QList<PointLogique>(debut, debut + traces[0].nNbPoints)}};
    }

    QList<Segment> verticaux, horizontaux;
    for (const TraceFluxI &trace : traces) {
        for (int i = 1; i < trace.nNbPoints; ++i) {
            const Segment segment{trace.tabPoints[i], trace.tabPoints[i + 1]};
            if (segment.debut != segment.fin)
                (i % 2 ? horizontaux : verticaux).append(segment);
        }
    }
    Retour retour;
    for (const Segment &s : unir(verticaux, &PointLogique::x, &PointLogique::y) +
                                unir(horizontaux, &PointLogique::y, &PointLogique::x))
        retour += ligne(s.debut, s.fin);
    return retour;
}
