#include "plans/steps/limites.h"

#include "support/plan.h"

#include <QTest>

class TestLimites : public QObject {
    Q_OBJECT

    // "123,-19 357,19"
    static QString ecrire(const RectLogique &r) {
        return ecrirePoints(
            std::array{PointLogique{r.gauche, r.haut}, PointLogique{r.droite, r.bas}}, 0, 1);
    }

private Q_SLOTS:
    void glissement_data() {
        QTest::addColumn<QString>("plan");
        QTest::addColumn<int>("nNbPoints");
        QTest::addColumn<QStringList>("points");
        QTest::addColumn<QStringList>("segments");
        const QString libre = u"-90,-54 1828,508"_qs, libreY = u"0,-54 0,508"_qs,
                      libreX = u"-90,0 1828,0"_qs;

        QTest::newRow("to the right")
            << u"A1>C2"_qs << 4
            << QStringList{u"120,-19 120,19"_qs, u"123,-19 357,19"_qs, u"123,46 357,84"_qs,
                           u"360,46 360,84"_qs}
            << QStringList{u"0,-19 0,19"_qs, u"123,0 357,0"_qs, u"0,46 0,84"_qs};
        QTest::newRow("with a corridor")
            << u"A1>C2"_qs << 6
            << QStringList{u"120,-19 120,19"_qs,  u"123,-19 357,19"_qs, u"123,-54 357,508"_qs,
                           u"123,-54 357,508"_qs, u"123,46 357,84"_qs,  u"360,46 360,84"_qs}
            << QStringList{u"0,-19 0,19"_qs, u"123,0 357,0"_qs, libreY, u"123,0 357,0"_qs,
                           u"0,46 0,84"_qs};
        QTest::newRow("back") << u"C2>A1"_qs << 6
                              << QStringList{u"480,46 480,84"_qs,    u"483,46 1800,84"_qs,
                                             u"483,-54 1800,508"_qs, u"-90,-54 -3,508"_qs,
                                             u"-90,-19 -3,19"_qs,    u"0,-19 0,19"_qs}
                              << QStringList{u"0,46 0,84"_qs, u"483,0 1800,0"_qs, libreY,
                                             u"-90,0 -3,0"_qs, u"0,-19 0,19"_qs};
        QTest::newRow("straight entry")
            << u">C1"_qs << 2 << QStringList{u"-90,-19 357,19"_qs, u"360,-19 360,19"_qs}
            << QStringList{u"0,-19 0,19"_qs};
        QTest::newRow("entry") << u">C1"_qs << 4
                               << QStringList{libre, u"-90,-54 357,508"_qs, u"-90,-19 357,19"_qs,
                                              u"360,-19 360,19"_qs}
                               << QStringList{libreY, u"-90,0 357,0"_qs, u"0,-19 0,19"_qs};
        QTest::newRow("long entry")
            << u">C1"_qs << 6 << QStringList{libre,
                                             libre,
                                             libre,
                                             u"-90,-54 357,508"_qs,
                                             u"-90,-19 357,19"_qs,
                                             u"360,-19 360,19"_qs}
            << QStringList{libreY, libreX, libreY, u"-90,0 357,0"_qs, u"0,-19 0,19"_qs};
        QTest::newRow("exit") << u"A1>"_qs << 4
                              << QStringList{u"120,-19 120,19"_qs, u"123,-19 1800,19"_qs,
                                             u"123,-54 1800,508"_qs, libre}
                              << QStringList{u"0,-19 0,19"_qs, u"123,0 1800,0"_qs, libreY};
    }
    void glissement() {
        QFETCH(QString, plan);
        QFETCH(int, nNbPoints);
        Plan p(plan);
        p.modele.tabFluxI.modifier(1).nNbPoints = nNbPoints;
        QStringList points, segments;
        for (int k = 1; k <= nNbPoints; ++k)
            points += ecrire(GEE_CalculerDeplacementPointFluxI(p.modele, 1, k));
        for (int k = 1; k < nNbPoints; ++k)
            segments += ecrire(GEE_CalculerDeplacementSegmentFluxI(p.modele, 1, k));
        QTEST(points, "points");
        QTEST(segments, "segments");
    }

    // The links come from one place outside the plan; none may be drawn through a box.
    void groupe() {
        Plan p(u">B1,C2"_qs);
        poserTraces(p.modele, {Plan::lireTrace(1, u"150,0 180,0"_qs),
                               Plan::lireTrace(2, u"150,0 165,0 165,65 360,65"_qs)});
        const auto limites = [&](int k) {
            return ecrire(GEE_CalculerDeplacementPointFluxI(p.modele, 2, k));
        };
        QCOMPARE(limites(1).section(u' ', 1), u"162,19"_qs);
        QCOMPARE(limites(2), u"-90,-19 177,19"_qs);

        // They leave it at one place, which is as far for all.
        p = Plan(u"J1,A2>"_qs);
        poserTraces(p.modele, {Plan::lireTrace(1, u"1740,0 1770,0"_qs),
                               Plan::lireTrace(2, u"120,65 1755,65 1755,0 1770,0"_qs)});
        QCOMPARE(limites(4), ecrire(GEE_CalculerDeplacementPointFluxI(p.modele, 1, 2)));
    }

    // The vertical of the first link is held right of the other's step only where both take it.
    void convergence_data() {
        QTest::addColumn<QString>("premiere");
        QTest::addColumn<QString>("seconde");
        QTest::addColumn<QString>("limites");
        const QString tot = u"120,0 150,0 150,130 540,130"_qs,
                      tard = u"120,0 330,0 330,130 540,130"_qs,
                      coudee = u"300,65 330,65 330,130 540,130"_qs, droite = u"300,130 540,130"_qs;
        QTest::newRow("each its own") << tot << coudee << u"123,0 537,0"_qs;
        QTest::newRow("shared") << tard << coudee << u"303,0 537,0"_qs;
        QTest::newRow("onto a straight link") << tard << droite << u"303,0 537,0"_qs;
        QTest::newRow("before a straight link") << tot << droite << u"123,0 537,0"_qs;
    }
    void convergence() {
        QFETCH(QString, premiere);
        QFETCH(QString, seconde);
        Plan p(seconde.count(u' ') == 1 ? u"A1,B3>D3"_qs : u"A1,B2>D3"_qs);
        poserTraces(p.modele, {Plan::lireTrace(1, premiere), Plan::lireTrace(2, seconde)});
        QTEST(ecrire(GEE_CalculerDeplacementSegmentFluxI(p.modele, 1, 2)), "limites");
    }

    void libelle() {
        const GeometrieEtude g = Plan().modele.geometrie;
        tFluxH flux;
        flux.nLargeurLibelle = 40;
        flux.nHauteurLibelle = 14;
        QCOMPARE(ecrire(GEE_CalculerDeplacementLibelle(g, flux)), u"-90,-54 1790,496"_qs);
        flux.nLargeurLibelle = 5000;
        QCOMPARE(GEE_CalculerDeplacementLibelle(g, flux).borner({20, 0}), (PointLogique{-90, 0}));
    }

    // A file may hold a link that joins nothing.
    void lienSansEtape() {
        Plan p(u"A1,>"_qs);
        CAL_CalculerTraces(p.modele);
        QVERIFY(p.modele.tabFluxH[1].bConvergent);
        QCOMPARE(ecrire(GEE_CalculerDeplacementPointFluxI(p.modele, 1, 2)), u"123,-19 1800,19"_qs);
    }
};

QTEST_GUILESS_MAIN(TestLimites)
#include "limites.moc"
