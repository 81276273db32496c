#include "colourpicker/trame.h"

#include <QWidget>

namespace pigmora {

Trame::Trame(QWidget *widget)
    : m_peintre(widget)
    , m_versEcran(m_peintre.deviceTransform())
    , m_nTrait(std::max(1, int(m_versEcran.m11() + 0.25))) {
    m_peintre.setWorldTransform(m_versEcran.inverted());
}

QRect Trame::pixels(const QRect &place) const {
    const QRectF r = m_versEcran.mapRect(QRectF(place));
    return {r.topLeft().toPoint(), r.bottomRight().toPoint() - QPoint(1, 1)};
}

QRect Trame::border(const QRect &r, const QColor &hautGauche, const QColor &basDroite) {
    const int e = m_nTrait;
    remplir({r.left(), r.top(), r.width(), e}, hautGauche);
    remplir({r.left(), r.top(), e, r.height()}, hautGauche);
    remplir({r.left(), r.bottom() + 1 - e, r.width(), e}, basDroite);
    remplir({r.right() + 1 - e, r.top(), e, r.height()}, basDroite);
    return r.adjusted(e, e, -e, -e);
}

} // namespace pigmora
