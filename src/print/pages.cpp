#include "print/pages.h"

#include "foundation/erreur.h"

QSizeF taillePage(const GeometrieEtude &g, QSizeF zoneMm, int nLargeurMm) {
    return zoneMm * g.nLargeurElement / nLargeurMm;
}

QList<QRectF> pagesMosaique(const GeometrieEtude &g, QSize plan, QSizeF page) {
    if (const QSizeF reste = page - plan; reste.isValid())
        return {QRectF(QPointF(reste.width(), reste.height()) / -2, page)};

    const QSizeF pas = page - QSizeF(g.nHauteurElement, g.nHauteurElement) / 2;
    if (pas.width() < 1 || pas.height() < 1) {
        throw Erreur(u"La page est trop petite pour une mosaïque à cette largeur.\n"
                     u"Choisissez une largeur plus faible, ou un papier plus grand."_qs,
                     u"pagesMosaique"_qs);
    }
    QList<QRectF> pages;
    for (int c = 0; c * pas.width() < plan.width(); ++c) {
        for (int r = 0; r * pas.height() < plan.height(); ++r)
            pages.append({QPointF(c * pas.width(), r * pas.height()), page});
    }
    return pages;
}

QRectF pageEnsemble(QSize plan, QSizeF zone, double bandeau) {
    const double hauteur = zone.height() - bandeau;
    const double echelle = std::min(zone.width() / plan.width(), hauteur / plan.height());
    const double haut = bandeau + (hauteur - plan.height() * echelle) / 2;
    return {QPointF(0, -haut / echelle), zone / echelle};
}
