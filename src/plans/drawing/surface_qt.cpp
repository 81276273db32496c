#include "plans/drawing/surface_qt.h"

#include <QCache>
#include <QFontMetricsF>

#include <algorithm>
#include <numeric>

namespace {

// Smaller texts, in device pixels, are only hinted at.
constexpr double tailleLisible = 3.5;

} // namespace

QColor couleurQt(int lCouleur) {
    return {lCouleur & 0xFF, lCouleur >> 8 & 0xFF, lCouleur >> 16 & 0xFF};
}

QFont policePlans() {
    QFont police(u"Arial"_qs);
    police.setStyleHint(QFont::SansSerif);
    police.setPixelSize(nTaillePlans);
    police.setBold(true);
    // Hinted widths differ from zoom to zoom, and with them the places where lines break.
    police.setHintingPreference(QFont::PreferNoHinting);
    return police;
}

double MesureTexteQt::largeur(const QString &ligne) const {
    static const QFontMetricsF metrique(policePlans());
    static QCache<QString, double> largeurs(50'000);
    if (const double *connue = largeurs.object(ligne))
        return *connue;
    const double mesuree = metrique.horizontalAdvance(ligne);
    largeurs.insert(ligne, new double(mesuree));
    return mesuree;
}

QSize MesureTexteQt::mesurer(const QString &texte) const {
    double largeurMax = 0;
    int nNbLignes = 0;
    for (QStringView ligne : QStringView(texte).split(u'\n')) {
        if (ligne.endsWith(u'\r'))
            ligne.chop(1);
        largeurMax = std::max(largeurMax, largeur(ligne.toString()));
        ++nNbLignes;
    }
    return {int(std::ceil(largeurMax)), nNbLignes * nHauteurLigne};
}

SurfaceQt::SurfaceQt(QPainter &painter, const Repere &repere, const QRect &zone)
    : m_painter(painter), m_repere(repere) {
    const QTransform versAppareil = painter.deviceTransform();
    m_densiteX = versAppareil.m11();
    m_densiteY = versAppareil.m22();
    m_decalage = {arrondir(versAppareil.dx()), arrondir(versAppareil.dy())};
    m_echelleTexte = std::min(m_repere.x.echelle() * m_densiteX, m_repere.y.echelle() * m_densiteY);
    const PointLogique coin = repere.logique(zone.topLeft());
    const PointLogique fin = repere.logique(zone.bottomRight() + QPoint(1, 1));
    m_visible = {coin.x - 1, coin.y - 1, fin.x + 1, fin.y + 1};
    painter.save();
    painter.setWorldTransform(versAppareil.inverted() * painter.worldTransform());
}

SurfaceQt::~SurfaceQt() {
    m_painter.restore();
}

void SurfaceQt::sansLissage() {
    m_bLissage = false;
    m_police.setStyleStrategy(QFont::NoAntialias);
}

QSize SurfaceQt::mesurer(const QString &texte) const {
    const QSize taille = m_mesure.mesurer(texte);
    const double x = m_echelleTexte / (m_repere.x.echelle() * m_densiteX);
    const double y = m_echelleTexte / (m_repere.y.echelle() * m_densiteY);
    return {int(std::ceil(taille.width() * x)), std::max(1, arrondir(taille.height() * y))};
}

// Rounded before it is moved: a picture looks the same wherever its window stands.
QPoint SurfaceQt::appareil(PointLogique p) const {
    return m_decalage + QPoint(arrondir(m_repere.x.enPixels(p.x) * m_densiteX),
                               arrondir(m_repere.y.enPixels(p.y) * m_densiteY));
}

QRect SurfaceQt::appareil(const RectLogique &r) const {
    const QPoint coin = appareil(PointLogique{r.gauche, r.haut});
    const QPoint fin = appareil(PointLogique{r.droite, r.bas});
    const int e = epaisseur({});
    return {coin, QSize(std::max(e, fin.x() - coin.x()), std::max(e, fin.y() - coin.y()))};
}

int SurfaceQt::epaisseur(const Style &style) const {
    // Halves go down: at 150 % a line of two pixels would look bold.
    return std::max(1, int(std::ceil(style.nEpaisseur * m_densiteX - 0.5)));
}

void SurfaceQt::segment(QPoint a, QPoint b, const Style &style) {
    const int e = epaisseur(style);
    if ((a.x() == b.x() || a.y() == b.y()) && !style.bPointille) {
        const QPoint coin(std::min(a.x(), b.x()), std::min(a.y(), b.y()));
        const QPoint fin(std::max(a.x(), b.x()), std::max(a.y(), b.y()));
        m_painter.fillRect(QRect(coin, fin + QPoint(e - 1, e - 1)), couleurQt(style.trait));
        return;
    }
    QPen trait(couleurQt(style.trait), e, Qt::SolidLine, Qt::FlatCap);
    if (style.bPointille)
        trait.setDashPattern({3, 3});
    m_painter.setPen(trait);
    const QPointF milieu(e / 2.0, e / 2.0);
    m_painter.setRenderHint(QPainter::Antialiasing, m_bLissage && !style.bPointille);
    m_painter.drawLine(a + milieu, b + milieu);
}

void SurfaceQt::polyligne(std::span<const PointLogique> points, const Style &style) {
    for (size_t i = 1; i < points.size(); ++i)
        segment(appareil(points[i - 1]), appareil(points[i]), style);
}

void SurfaceQt::polygone(std::span<const PointLogique> points, const Style &style) {
    const int e = epaisseur(style);
    QPolygonF polygone;
    for (const PointLogique &p : points)
        polygone.append(QPointF(appareil(p)) + QPointF(e / 2.0, e / 2.0));
    const QSizeF taille = polygone.boundingRect().size();
    if (std::max(taille.width(), taille.height()) < 2 * e) { // too small to have a shape
        m_painter.fillRect(QRect(appareil(points[0]), QSize(e, e)), couleurQt(style.trait));
        return;
    }
    m_painter.setRenderHint(QPainter::Antialiasing, m_bLissage);
    m_painter.setBrush(style.fond == nSansCouleur ? QBrush() : QBrush(couleurQt(style.fond)));
    if (style.trait == style.fond) {
        // Growing it by its outline is much quicker than drawing one.
        const QPointF milieu =
            std::accumulate(polygone.cbegin(), polygone.cend(), QPointF()) / polygone.size();
        for (QPointF &p : polygone)
            p += (p - milieu) * (e / 1.5 / std::max(0.5, QLineF(milieu, p).length()));
        m_painter.setPen(Qt::NoPen);
    } else {
        m_painter.setPen(
            QPen(couleurQt(style.trait), e, Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
    }
    m_painter.drawPolygon(polygone);
}

void SurfaceQt::rectangle(const RectLogique &r, const Style &style) {
    const QRect cadre = appareil(r);
    if (style.fond != nSansCouleur)
        m_painter.fillRect(cadre, couleurQt(style.fond));
    if (style.trait == nSansCouleur)
        return;
    const int e = epaisseur(style);
    const QPoint fin = cadre.bottomRight() - QPoint(e - 1, e - 1);
    // Of a flat box these two would leave no colour.
    if (style.fond == nSansCouleur || cadre.height() > 3 * e) {
        segment(cadre.topLeft(), {fin.x(), cadre.top()}, style);
        segment({cadre.left(), fin.y()}, fin, style);
    }
    segment(cadre.topLeft(), {cadre.left(), fin.y()}, style);
    segment({fin.x(), cadre.top()}, fin, style);
}

void SurfaceQt::ellipse(const RectLogique &r, const Style &style) {
    const int e = epaisseur(style);
    // Rounded by itself, the size stays that of a circle wherever it stands.
    const QSize taille(arrondir(r.largeur() * m_repere.x.echelle() * m_densiteX),
                       arrondir(r.hauteur() * m_repere.y.echelle() * m_densiteY));
    const QRectF cadre(appareil(r).topLeft(), taille.expandedTo({e, e}));
    m_painter.setRenderHint(QPainter::Antialiasing, m_bLissage);
    if (style.fond == nSansCouleur) {
        m_painter.setPen(QPen(couleurQt(style.trait), e));
        m_painter.setBrush(Qt::NoBrush);
        m_painter.drawEllipse(cadre.adjusted(e / 2.0, e / 2.0, -e / 2.0, -e / 2.0));
        return;
    }
    // Two discs take a fraction of the time of a disc with an outline.
    m_painter.setPen(Qt::NoPen);
    m_painter.setBrush(couleurQt(style.trait));
    m_painter.drawEllipse(cadre);
    const QRectF interieur = cadre.adjusted(e, e, -e, -e);
    if (interieur.isEmpty())
        return;
    m_painter.setBrush(couleurQt(style.fond));
    m_painter.drawEllipse(interieur);
}

void SurfaceQt::texte(const BlocTexte &bloc) {
    const QRect cadre = appareil(bloc.cadre);
    const double echelle = m_echelleTexte * bloc.taille / nTaillePlans;
    const double hauteurLigne = MesureTexteQt::nHauteurLigne * echelle;
    const double hauteur = hauteurLigne * double(bloc.lignes.size());
    double largeurMax = 0;
    for (const QString &ligne : bloc.lignes)
        largeurMax = std::max(largeurMax, m_mesure.largeur(ligne) * echelle);

    const bool bDebord = largeurMax > cadre.width() || hauteur > cadre.height();
    if (bDebord) {
        m_painter.save();
        m_painter.setClipRect(cadre, Qt::IntersectClip);
    }
    double y = cadre.top() + (bloc.bCentre ? (cadre.height() - hauteur) / 2 : 0);
    for (const QString &ligne : bloc.lignes) {
        const double reste = cadre.width() - m_mesure.largeur(ligne) * echelle;
        const double x = cadre.left() + (bloc.bCentre ? reste / 2 : 0);
        ecrire(ligne, {x, y}, echelle, couleurQt(bloc.couleur));
        y += hauteurLigne;
    }
    if (bDebord)
        m_painter.restore();
}

void SurfaceQt::ecrire(const QString &ligne, QPointF coin, double echelle, QColor couleur) {
    if (echelle * nTaillePlans < tailleLisible) {
        couleur.setAlphaF(0.4F);
        const QSizeF taille(m_mesure.largeur(ligne), nTaillePlans / 2.0);
        m_painter.fillRect(QRectF(coin, taille * echelle).toAlignedRect(), couleur);
        return;
    }
    const QTransform avant = m_painter.worldTransform();
    m_painter.translate(arrondir(coin.x()),
                        arrondir(coin.y() + MesureTexteQt::nLigneDeBase * echelle));
    m_painter.scale(echelle, echelle);
    m_painter.setFont(m_police);
    m_painter.setPen(couleur);
    m_painter.drawText(QPointF(), ligne);
    m_painter.setWorldTransform(avant);
}
