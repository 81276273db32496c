#include "plans/view/barres.h"

#include <QtTest>

class TestBarres : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void etapes_data();
    void etapes();
    void hypotheses_data();
    void hypotheses();
};

namespace {

EtatVue zoomee(int nIndiceZoom, QSize fenetre) {
    EtatVue vue;
    vue.nIndiceZoom = nIndiceZoom;
    vue.image = vue.fenetre = fenetre;
    return vue;
}

} // namespace

void TestBarres::etapes_data() {
    QTest::addColumn<int>("zoom");
    QTest::addColumn<QSize>("fenetre");
    QTest::addColumn<Barre>("horizontale");
    QTest::addColumn<Barre>("verticale");
    QTest::newRow("natural size") << 0 << QSize(607, 540) << Barre{0, 993, 150, 457}
                                  << Barre{0, 500, 120, 420};
    QTest::newRow("halves go to the even neighbour")
        << 10 << QSize(607, 540) << Barre{0, 1296, 150, 154} << Barre{0, 770, 120, 150};
    QTest::newRow("plan smaller than its picture")
        << -9 << QSize(607, 540) << Barre{0, 0, 150, 5920} << Barre{0, 0, 120, 5280};
    QTest::newRow("picture smaller than two steps")
        << 0 << QSize(300, 1) << Barre{0, 1300, 150, 150} << Barre{0, 1039, 120, 120};
}

void TestBarres::etapes() {
    GeometrieEtude g;
    g.nNbColonnes = 10, g.nLargeurColonne = 150, g.nLargeurElement = 100;
    g.nNbLignes = 8, g.nHauteurLigne = 120, g.nHauteurElement = 80;
    QFETCH(int, zoom);
    QFETCH(QSize, fenetre);
    const Barres barres = barresEtapes(g, zoomee(zoom, fenetre));
    QTEST(barres.horizontale, "horizontale");
    QTEST(barres.verticale, "verticale");
}

void TestBarres::hypotheses_data() {
    QTest::addColumn<EtendueArbre>("arbre");
    QTest::addColumn<int>("zoom");
    QTest::addColumn<Barre>("horizontale");
    QTest::addColumn<Barre>("verticale");
    // Boxes of 100 x 40; the tree is 2 * 100 + 360 wide.
    QTest::newRow("tree that fits")
        << EtendueArbre{60, 60, 360, 5} << 0 << Barre{0, 0, 100, 500} << Barre{0, 0, 40, 360};
    QTest::newRow("tall tree") << EtendueArbre{1000, 300, 360, 5} << 0 << Barre{0, 0, 100, 500}
                               << Barre{-840, 140, 40, 360};
    QTest::newRow("zoomed in") << EtendueArbre{60, 60, 360, 5} << 10 << Barre{0, 260, 100, 200}
                               << Barre{0, 0, 40, 160};
}

void TestBarres::hypotheses() {
    GeometrieEtude g;
    g.nLargeurElement = 100, g.nHauteurElement = 40;
    QFETCH(EtendueArbre, arbre);
    QFETCH(int, zoom);
    const Barres barres = barresHypotheses(g, zoomee(zoom, {600, 400}), arbre);
    QTEST(barres.horizontale, "horizontale");
    QTEST(barres.verticale, "verticale");
}

QTEST_GUILESS_MAIN(TestBarres)
#include "barres.moc"
