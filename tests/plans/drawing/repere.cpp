#include "plans/drawing/repere.h"

#include <QtTest>

class TestRepere : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void zoomEtapes();
    void vueEtapes();
    void hypotheses();
    void conceptsAuDessus();
    void allerRetour();
    void cadreVue();
};

void TestRepere::zoomEtapes() {
    GeometrieEtude g;
    EtatVue vue;
    // The corner of the margins touches the corner of the picture.
    QCOMPARE(AFE_EtablirContexte(g, vue).pixel({-90, -54}), QPoint(0, 0));

    // Each origin is rounded by itself: 58.5 to 58, and 5 units of 1.1 pixels make 6.
    vue.nIndiceZoom = 1;
    QCOMPARE(AFE_EtablirContexte(g, vue).y.originePixel, 60);
    vue.lTeteY = 5;
    QCOMPARE(AFE_EtablirContexte(g, vue).y.originePixel, 54);
    vue.nIndiceZoom = 19;
    QCOMPARE(AFE_EtablirContexte(g, vue).x.echelle(), 2.9);

    // What lies at the edge of half a column is in the picture.
    g.nLargeurColonne = 195;
    vue = {.nIndiceZoom = 5};
    QCOMPARE(AFE_EtablirContexte(g, vue).pixel({porteeEtapes(g).gauche, 0}).x(), 0);
}

void TestRepere::vueEtapes() {
    const GeometrieEtude g;
    const EtatVue vue{.bVue = true, .image = {800, 600}, .fenetre = {784, 600}};
    const Repere repere = AFE_EtablirContexte(g, vue);
    QCOMPARE(repere.pixel({-90, -54}), QPoint(0, 0));
    // The far corner of the plan leaves 3 and 4 pixels.
    QCOMPARE(repere.pixel({-90 + 120 + 10 * 180, -54 + 44 + 8 * 65}), QPoint(797, 596));
    // A picture without height must not divide by zero.
    const EtatVue vide{.bVue = true};
    QVERIFY(std::isfinite(AFE_EtablirContexte(g, vide).y.enLogique(5)));
}

void TestRepere::hypotheses() {
    const GeometrieEtude g;
    EtatVue vue{.lTeteY = 30, .image = {800, 600}, .fenetre = {784, 600}};
    // The left edge lies half a box left of the steps, the middle shows the scroll position.
    QCOMPARE(AFH_EtablirContexte(g, vue, {}).pixel({148 - 60, 30}), QPoint(0, 300));

    vue.bVue = true;
    const EtendueArbre petit{.lLDroite = 3 * 148};
    QCOMPARE(AFH_EtablirContexte(g, vue, petit).pixel({0, 0}).y(), 298);
    const EtendueArbre haut{.lHDessus = 1000, .lHDessous = 1000, .lLDroite = 3 * 148};
    QCOMPARE(AFH_EtablirContexte(g, vue, haut).pixel({88, -1044}), QPoint(0, 0));
    QCOMPARE(AFH_EtablirContexte(g, vue, haut).pixel({88 + 684, 1044}), QPoint(797, 597));
}

// Each heading stands above its column of the tree, one column further right.
void TestRepere::conceptsAuDessus() {
    const GeometrieEtude g;
    const EtendueArbre arbre{.lHDessus = 90, .lHDessous = 90, .lLDroite = 3 * 148};
    for (const bool bVue : {false, true}) {
        const EtatVue vue{.bVue = bVue,
                          .nIndiceZoom = 7,
                          .lTeteX = 33,
                          .image = {800, 600},
                          .fenetre = {784, 600}};
        QCOMPARE(AFH_EtablirContexteConcepts(g, vue, arbre).pixel({148, 0}),
                 QPoint(AFH_EtablirContexte(g, vue, arbre).pixel({2 * 148, 0}).x(), 21));
    }
}

void TestRepere::allerRetour() {
    const GeometrieEtude g;
    for (int nIndiceZoom = 0; nIndiceZoom <= 19; ++nIndiceZoom) {
        const EtatVue vue{.nIndiceZoom = nIndiceZoom, .lTeteX = 41, .lTeteY = 17};
        const Repere repere = AFE_EtablirContexte(g, vue);
        for (int x = -20; x < 20; ++x)
            QCOMPARE(repere.logique(repere.pixel({x, 3 * x})), (PointLogique{x, 3 * x}));
    }
}

// The frame that the overview shows is what the zoomed view has in its picture.
void TestRepere::cadreVue() {
    GeometrieEtude g;
    g.nEntreEtapesY = 20;
    const EtatVue vue{
        .nIndiceZoom = 10, .lTeteX = 50, .lTeteY = 20, .image = {816, 600}, .fenetre = {800, 600}};
    const Repere etapes = AFE_EtablirContexte(g, vue);
    const RectLogique cadre = AFE_CalculerVue(g, vue);
    QCOMPARE(etapes.pixel({cadre.gauche, cadre.haut}), QPoint(0, 0));
    QCOMPARE(etapes.pixel({cadre.droite, cadre.bas}), QPoint(800, 600));

    const Repere hypotheses = AFH_EtablirContexte(g, vue, {});
    const RectLogique cadreH = AFH_CalculerVue(g, vue);
    QCOMPARE(hypotheses.pixel({cadreH.gauche, cadreH.haut}), QPoint(0, 0));
    QCOMPARE(hypotheses.pixel({cadreH.droite, cadreH.bas}), QPoint(792, 592));
}

QTEST_GUILESS_MAIN(TestRepere)
#include "repere.moc"
