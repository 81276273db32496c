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
    explicit MoteurSvg(QByteArray svg) : m_svg(std::move(svg)) {}

    void paint(QPainter *peintre, const QRect &cadre, QIcon::Mode mode, QIcon::State) override {
        QByteArray svg = m_svg;
        if (QGuiApplication::palette().color(QPalette::Window).lightness() < 128)
            svg.replace(trait, traitClair);
        if (mode == QIcon::Disabled)
            peintre->setOpacity(peintre->opacity() * 0.35);
        QSvgRenderer(svg).render(peintre, cadre);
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
};

} // namespace

QIcon icone(const QString &strCle) {
    Q_INIT_RESOURCE(images); // the linker leaves out what nothing in a library names
    QFile fichier(u":/images/%1.svg"_qs.arg(strCle));
    if (!fichier.open(QIODevice::ReadOnly))
        return {};
    return QIcon(new MoteurSvg(fichier.readAll()));
}

QAction *ajouterBouton(QToolBar *barre, const QString &strCle, const QString &strImage,
                       const QString &strInfoBulle) {
    QAction *action = barre->addAction(icone(strImage), strInfoBulle);
    barre->widgetForAction(action)->setObjectName(barre->objectName() + u'_' + strCle);
    return action;
}
