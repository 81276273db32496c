#pragma once

#include <QPainter>

namespace pigmora {

// Paints a widget in the pixels of its screen, so that edges are sharp and all equally thick at any
// scale. Rectangles are in these pixels.
class Trame {
public:
    explicit Trame(QWidget *widget);

    // A rectangle of the widget.
    QRect pixels(const QRect &place) const;
    // How thick a line is.
    int trait() const { return m_nTrait; }

    void remplir(const QRect &r, const QColor &couleur) { m_peintre.fillRect(r, couleur); }
    // Draws a line along the inside of each edge, and returns what lies within them.
    QRect border(const QRect &r, const QColor &hautGauche, const QColor &basDroite);
    QRect border(const QRect &r, const QColor &couleur) { return border(r, couleur, couleur); }

private:
    QPainter m_peintre;
    QTransform m_versEcran;
    int m_nTrait;
};

} // namespace pigmora
