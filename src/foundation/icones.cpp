#include "foundation/icones.h"

#include <QFile>
#include <QGuiApplication>
#include <QIconEngine>
#include <QPainter>
#include <QPalette>
#include <QSvgRenderer>
#include <QToolBar>

namespace {

constexpr char trait[] = "#3b4754"; // the colour of the lines in the files
constexpr char traitClair[] = "#e4e7ea";

// Drawn anew for each size and palette, so a change of theme shows at once.
class MoteurSvg : public QIconEngine {
public:
    MoteurSvg(QByteArray svg, QByteArray svgSombre)
        : m_svg(std::move(svg)), m_svgSombre(std::move(svgSombre)) {}

    void paint(QPainter *peintre, const QRect &cadre, QIcon::Mode mode, QIcon::State) override {
        const bool bSombre = QGuiApplication::palette().color(QPalette::Window).lightness() < 128;
        if (mode == QIcon::Disabled)
            peintre->setOpacity(peintre->opacity() * 0.35);
        QSvgRenderer(bSombre ? m_svgSombre : m_svg).render(peintre, cadre);
    }

    QPixmap pixmap(const QSize &taille, QIcon::Mode mode, QIcon::State etat) override {
        QPixmap image(taille);
        image.fill(Qt::transparent);
        QPainter peintre(&image);
        paint(&peintre, QRect({}, taille), mode, etat);
        return image;
    }

    QIconEngine *clone() const override { return new MoteurSvg(*this); }

private:
    QByteArray m_svg;
    QByteArray m_svgSombre; // on a dark desktop
};

QByteArray lire(const QString &strChemin) {
    QFile fichier(strChemin);
    return fichier.open(QIODevice::ReadOnly) ? fichier.readAll() : QByteArray();
}

} // namespace

QIcon icone(const QString &strCle) {
    Q_INIT_RESOURCE(images); // the linker leaves out what nothing in a library names
    const QByteArray svg = lire(u":/images/%1.svg"_qs.arg(strCle));
    if (svg.isEmpty())
        return {};
    return QIcon(new MoteurSvg(svg, QByteArray(svg).replace(trait, traitClair)));
}

QIcon iconeIdentite(const QString &strCle) {
    Q_INIT_RESOURCE(identite);
    const QByteArray svg = lire(u":/identite/%1.svg"_qs.arg(strCle));
    return QIcon(new MoteurSvg(svg, svg));
}

QAction *ajouterBouton(QToolBar *barre, const QString &strCle, const QString &strImage,
                       const QString &strInfoBulle) {
    QAction *action = barre->addAction(icone(strImage), strInfoBulle);
    barre->widgetForAction(action)->setObjectName(barre->objectName() + u'_' + strCle);
    return action;
}
