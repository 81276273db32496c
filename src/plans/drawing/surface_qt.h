#pragma once

#include "plans/drawing/repere.h"
#include "plans/drawing/surface.h"

#include <QColor>
#include <QFont>
#include <QPainter>

// The Qt colour of a blue-green-red value.
QColor couleurQt(int lCouleur);

// The font of the plans, at zoom 1.
QFont policePlans();

class MesureTexteQt : public MesureTexte {
public:
    QSize mesurer(const QString &texte) const override;
    // Unrounded, of one line. What was measured lately is remembered, as each painting asks again.
    double largeur(const QString &ligne) const;

    // Fixed, so that plans are laid out alike whatever draws the font.
    static constexpr int nHauteurLigne = 14;
    static constexpr int nLigneDeBase = 11; // from the top of a line
};

// Draws with a QPainter, whose own transformation leads from the pixels of `repere` to the device.
// Upright lines and boxes fall on whole device pixels at every density, and lines are as thick as
// one pixel of `repere`. The painter is as before when the surface ends.
class SurfaceQt : public Surface {
public:
    // `zone`: the pixels to be painted.
    SurfaceQt(QPainter &painter, const Repere &repere, const QRect &zone);
    ~SurfaceQt() override;
    SurfaceQt(const SurfaceQt &) = delete;
    SurfaceQt &operator=(const SurfaceQt &) = delete;

    // From now on each pixel takes a colour whole: no edge is blended with the ground.
    void sansLissage();

    QSize mesurer(const QString &texte) const override;
    void polyligne(std::span<const PointLogique> points, const Style &style) override;
    void polygone(std::span<const PointLogique> points, const Style &style) override;
    void rectangle(const RectLogique &r, const Style &style) override;
    void ellipse(const RectLogique &r, const Style &style) override;
    void texte(const BlocTexte &bloc) override;
    RectLogique visible() const override { return m_visible; }

private:
    QPoint appareil(PointLogique p) const;
    QRect appareil(const RectLogique &r) const;
    int epaisseur(const Style &style) const;
    void segment(QPoint a, QPoint b, const Style &style);
    void ecrire(const QString &ligne, QPointF coin, double echelle, QColor couleur);

    QPainter &m_painter;
    Repere m_repere;
    double m_densiteX, m_densiteY;
    QPoint m_decalage;     // of the picture on the device
    double m_echelleTexte; // from the text at zoom 1 to device pixels
    RectLogique m_visible;
    MesureTexteQt m_mesure;
    QFont m_police = policePlans();
    bool m_bLissage = true;
};
