#include "plans/drawing/dessin.h"
#include "plans/drawing/surface_qt.h"
#include "support/plan.h"

#include <QtTest>

// Painting with a QPainter.
class TestSurface : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void boiteNette_data();
    void boiteNette();
    void imageDeplacee();
    void vueMinuscule();
    void repeindreUnePartie();
};

namespace {

constexpr QSize taille(900, 400);

QImage vierge(double densite = 1) {
    QImage image(taille * densite, QImage::Format_RGB32);
    image.setDevicePixelRatio(densite);
    image.fill(Qt::lightGray);
    return image;
}

void peindre(QImage &image, const ModeleEtude &modele, const EtatVue &vue, const QRect &zone) {
    QPainter painter(&image);
    painter.setClipRect(zone);
    SurfaceQt surface(painter, AFE_EtablirContexte(modele.geometrie, vue), zone);
    AFE_DessinerGrille(modele, {}, surface);
    AFE_DessinerPlan(modele, {.bVue = vue.bVue}, surface);
}

} // namespace

void TestSurface::boiteNette_data() {
    QTest::addColumn<double>("densite");
    for (const double densite : {1.0, 1.25, 1.5, 2.0})
        QTest::addRow("%g", densite) << densite;
}

// No blurred edge: every pixel has one of the colours asked for, and the last ones stay free.
void TestSurface::boiteNette() {
    QFETCH(double, densite);
    QImage image = vierge(densite);
    {
        QPainter painter(&image);
        SurfaceQt surface(painter, {}, {{}, taille});
        surface.rectangle({3, 3, 13, 9}, {.trait = nBleu, .fond = nBlanc});
    }
    const QSet<QRgb> permises{QColor(Qt::lightGray).rgb(), QColor(Qt::white).rgb(),
                              QColor(Qt::blue).rgb()};
    int nFlous = 0;
    for (int y = 0; y < image.height(); ++y) {
        for (int x = 0; x < image.width(); ++x)
            nFlous += !permises.contains(image.pixel(x, y));
    }
    QCOMPARE(nFlous, 0);
    const auto pixel = [&](double x, double y) {
        return image.pixelColor(arrondir(x * densite), arrondir(y * densite));
    };
    QCOMPARE(pixel(3, 3), QColor(Qt::blue));
    QCOMPARE(pixel(7, 6), QColor(Qt::white));
    QCOMPARE(pixel(13, 6), QColor(Qt::lightGray));
    QCOMPARE(pixel(7, 9), QColor(Qt::lightGray));
}

// A picture that stands elsewhere in its window is the same one, also where edges fall between two
// pixels.
void TestSurface::imageDeplacee() {
    const auto peindreBoite = [](QPoint coin) {
        QImage image = vierge();
        {
            QPainter painter(&image);
            painter.translate(coin);
            SurfaceQt surface(painter, {{2, 1}, {2, 1}}, {{}, taille});
            surface.rectangle({1, 1, 20, 13}, {.trait = nBleu, .fond = nBlanc});
        }
        return image.copy({coin, QSize(20, 20)});
    };
    QCOMPARE(peindreBoite({3, 5}), peindreBoite({2, 2}));
}

// Where a whole arrow head falls on one pixel.
void TestSurface::vueMinuscule() {
    Plan plan(u"A1>C1 B2>D8"_qs);
    CAL_CalculerTraces(plan.modele);
    QImage image = vierge();
    peindre(image, plan.modele, {.bVue = true, .image = {30, 12}, .fenetre = {30, 12}},
            {0, 0, 30, 12});
    QVERIFY(image != vierge());
}

// What scrolling uncovers must fit what is there.
void TestSurface::repeindreUnePartie() {
    Plan plan(u"A1>C1 B2>D3 A2,A3>C2"_qs);
    CAL_CalculerTraces(plan.modele);
    const EtatVue vue{.nIndiceZoom = 3, .image = taille, .fenetre = taille};
    QImage image = vierge();
    peindre(image, plan.modele, vue, {{}, taille});
    QImage parties = vierge();
    for (int x = 0; x < taille.width(); x += 37)
        peindre(parties, plan.modele, vue, {x, 0, 37, taille.height()});
    QCOMPARE(parties, image);
}

QTEST_MAIN(TestSurface)
#include "surface.moc"
