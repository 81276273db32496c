#include "plans/view/curseur.h"

#include <QGuiApplication>
#include <QMetaEnum>
#include <QPainter>
#include <QPixmap>
#include <QSvgRenderer>

namespace {

constexpr int nCote = 32;
constexpr QPoint pointeFleche(16, 8);
constexpr QPoint pointeDoigt(12, 1);

void dessiner(const QString &strNom, QPainter &peintre) {
    QSvgRenderer(u":/pointeurs/%1.svg"_qs.arg(strNom)).render(&peintre, QRect(0, 0, nCote, nCote));
}

QPixmap vide(double densite) {
    QPixmap image(QSize(nCote, nCote) * densite);
    image.setDevicePixelRatio(densite);
    image.fill(Qt::transparent);
    return image;
}

// The picture in front of its own white shape, which reaches one pixel further on every side.
QPixmap avecContour(const QPixmap &dessin) {
    QPixmap blanc = dessin;
    {
        QPainter peintre(&blanc);
        peintre.setCompositionMode(QPainter::CompositionMode_SourceIn);
        peintre.fillRect(0, 0, nCote, nCote, Qt::white);
    }
    QPixmap image = vide(dessin.devicePixelRatio());
    QPainter peintre(&image);
    for (const int dx : {-1, 0, 1}) {
        for (const int dy : {-1, 0, 1})
            peintre.drawPixmap(dx, dy, blanc);
    }
    peintre.drawPixmap(0, 0, dessin);
    return image;
}

} // namespace

QCursor pointeur(Pointeur forme) {
    if (forme == Pointeur::Defaut)
        return {};
    if (forme == Pointeur::Croix)
        return Qt::CrossCursor;
    Q_INIT_RESOURCE(pointeurs); // the linker leaves out what nothing in a library names
    const bool bMain = forme == Pointeur::CadreSaisissable || forme == Pointeur::DeplacementCadre;
    QPixmap dessin = vide(qApp->devicePixelRatio());
    {
        QPainter peintre(&dessin);
        dessiner(QString::fromLatin1(QMetaEnum::fromType<Pointeur>().valueToKey(int(forme))),
                 peintre);
        if (!bMain)
            dessiner(u"fleche"_qs, peintre);
    }
    const QPoint pointe = bMain ? pointeDoigt : pointeFleche;
    return QCursor(avecContour(dessin), pointe.x(), pointe.y());
}
