#include "plans/drawing/deplacement.h"

#include "support/plan.h"

#include <QtTest>

class TestDeplacement : public QObject {
    Q_OBJECT

    // Traces and expectations list the links in the order of the chain.
    static Plan groupe(const QString &sorte) {
        Plan plan;
        plan.modele.geometrie.nLargeurColonne = 100;
        const bool bDivergent = sorte == u"divergent";
        const int flux = plan.fluxH(bDivergent, sorte == u"convergent");
        const QStringList traces =
            bDivergent ? QStringList{u"100,0 200,0"_qs, u"100,0 150,0 150,60 200,60"_qs,
                                     u"100,0 150,0 150,80 250,80 250,90 300,90"_qs}
                       : QStringList{u"300,0 500,0"_qs, u"100,60 400,60 400,0 500,0"_qs,
                                     u"100,120 200,120 200,90 400,90 400,0 500,0"_qs,
                                     u"100,30 400,30 400,0 500,0"_qs};
        for (const QString &trace : traces)
            plan.lien(flux, 0, 0, trace);
        return plan;
    }

    static void comparer(const QList<TraceFluxI> &traces, const QStringList &attendues) {
        QCOMPARE(traces.size(), attendues.size());
        for (int i = 0; i < traces.size(); ++i)
            QCOMPARE(ecrireTrace(traces[i]), attendues[i]);
    }

private Q_SLOTS:
    void lienSimple_data() {
        QTest::addColumn<bool>("bPoint");
        QTest::addColumn<int>("k");
        QTest::addColumn<QString>("avant");
        QTest::addColumn<QString>("apres"); // moved to (7, 8)
        const QString droite = u"0,0 90,0"_qs;
        const QString quatre = u"0,0 50,0 50,20 90,20"_qs;
        const QString six = u"0,0 10,0 10,20 50,20 50,40 90,40"_qs;
        const auto ligne = [](const char *nom, bool bPoint, int k, const QString &avant,
                              const QString &apres) {
            QTest::newRow(nom) << bPoint << k << avant << apres;
        };
        ligne("point 1 of 2", true, 1, droite, u"7,8 90,8"_qs);
        ligne("point 2 of 2", true, 2, droite, u"0,8 7,8"_qs);
        ligne("point 2 of 4", true, 2, quatre, u"0,8 7,8 7,20 90,20"_qs);
        ligne("point 4 of 4", true, 4, quatre, u"0,0 50,0 50,8 7,8"_qs);
        ligne("point 3 of 6", true, 3, six, u"0,0 7,0 7,8 50,8 50,40 90,40"_qs);
        ligne("point 4 of 6", true, 4, six, u"0,0 10,0 10,8 7,8 7,40 90,40"_qs);
        ligne("point 5 of 6", true, 5, six, u"0,0 10,0 10,20 7,20 7,8 90,8"_qs);
        ligne("segment 1 of 1", false, 1, droite, u"0,8 90,8"_qs);
        ligne("segment 3 of 3", false, 3, quatre, u"0,0 50,0 50,8 90,8"_qs);
        ligne("segment 4 of 5", false, 4, six, u"0,0 10,0 10,20 7,20 7,40 90,40"_qs);
    }
    void lienSimple() {
        QFETCH(bool, bPoint);
        QFETCH(int, k);
        QFETCH(QString, avant);
        QFETCH(QString, apres);
        Plan plan;
        const int lien = plan.lien(plan.fluxH(), 0, 0, avant);
        const auto calculer = bPoint ? AFE_CalculerTracePointFluxI : AFE_CalculerTraceSegmentFluxI;
        comparer(calculer(plan.modele, lien, k, {7, 8}), {apres});
    }

    void groupes_data() {
        QTest::addColumn<QString>("sorte");
        QTest::addColumn<bool>("bPoint");
        QTest::addColumn<int>("nLien");
        QTest::addColumn<int>("k");
        QTest::addColumn<PointLogique>("position");
        QTest::addColumn<QStringList>("apres");
        const auto ligne = [](const char *nom, const QString &sorte, bool bPoint, int nLien, int k,
                              PointLogique position, const QStringList &apres) {
            QTest::newRow(nom) << sorte << bPoint << nLien << k << position << apres;
        };
        const QString d = u"divergent"_qs;
        ligne("common exit", d, true, 2, 1, {100, 9},
              {u"100,9 200,9"_qs, u"100,9 150,9 150,60 200,60"_qs,
               u"100,9 150,9 150,80 250,80 250,90 300,90"_qs});
        ligne("common turn", d, true, 2, 2, {170, 9},
              {u"100,9 200,9"_qs, u"100,9 170,9 170,60 200,60"_qs,
               u"100,9 170,9 170,80 250,80 250,90 300,90"_qs});
        ligne("foot of the common turn", d, true, 2, 3, {170, 66},
              {u"100,0 200,0"_qs, u"100,0 170,0 170,66 200,66"_qs,
               u"100,0 170,0 170,80 250,80 250,90 300,90"_qs});
        ligne("end of a branch", d, true, 2, 4, {200, 66},
              {u"100,0 200,0"_qs, u"100,0 150,0 150,66 200,66"_qs,
               u"100,0 150,0 150,80 250,80 250,90 300,90"_qs});
        ligne("straight branch ends after the turn", d, true, 1, 2, {156, 3},
              {u"100,3 156,3"_qs, u"100,3 150,3 150,60 200,60"_qs,
               u"100,3 150,3 150,80 250,80 250,90 300,90"_qs});
        ligne("straight branch pushes the turn", d, true, 1, 2, {140, 3},
              {u"100,3 140,3"_qs, u"100,3 135,3 135,60 200,60"_qs,
               u"100,3 135,3 135,80 250,80 250,90 300,90"_qs});
        ligne("first segment", d, false, 3, 1, {0, 9},
              {u"100,9 200,9"_qs, u"100,9 150,9 150,60 200,60"_qs,
               u"100,9 150,9 150,80 250,80 250,90 300,90"_qs});
        ligne("second segment", d, false, 3, 2, {170, 0},
              {u"100,0 200,0"_qs, u"100,0 170,0 170,60 200,60"_qs,
               u"100,0 170,0 170,80 250,80 250,90 300,90"_qs});
        ligne("last segment of a branch", d, false, 2, 3, {0, 66},
              {u"100,0 200,0"_qs, u"100,0 150,0 150,66 200,66"_qs,
               u"100,0 150,0 150,80 250,80 250,90 300,90"_qs});

        const QString c = u"convergent"_qs;
        const QString droite = u"300,0 500,0"_qs;
        const QString quatre = u"100,60 400,60 400,0 500,0"_qs;
        const QString six = u"100,120 200,120 200,90 400,90 400,0 500,0"_qs;
        const QString autre = u"100,30 400,30 400,0 500,0"_qs;
        const QStringList verticale = {droite, u"100,60 380,60 380,0 500,0"_qs,
                                       u"100,120 200,120 200,90 380,90 380,0 500,0"_qs,
                                       u"100,30 380,30 380,0 500,0"_qs};
        const QStringList arrivee = {u"300,9 500,9"_qs, u"100,60 400,60 400,9 500,9"_qs,
                                     u"100,120 200,120 200,90 400,90 400,9 500,9"_qs,
                                     u"100,30 400,30 400,9 500,9"_qs};
        ligne("start of the straight one", c, true, 1, 1, {300, 9}, arrivee);
        ligne("end of the straight one", c, true, 1, 2, {500, 9}, arrivee);
        ligne("corner on the common vertical", c, true, 2, 2, {380, 60}, verticale);
        ligne("corner at the junction", c, true, 2, 3, {380, 9},
              {u"300,9 500,9"_qs, u"100,60 380,60 380,9 500,9"_qs,
               u"100,120 200,120 200,90 400,90 400,9 500,9"_qs, u"100,30 380,30 380,9 500,9"_qs});
        ligne("entry at a link of 4 points", c, true, 2, 4, {500, 9}, arrivee);
        ligne("corner that no other link has", c, true, 3, 3, {210, 95},
              {droite, quatre, u"100,120 210,120 210,95 400,95 400,0 500,0"_qs, autre});
        ligne("end of the corridor", c, true, 3, 4, {380, 90}, verticale);
        ligne("junction at a link of 6 points", c, true, 3, 5, {380, 9},
              {u"300,9 500,9"_qs, u"100,60 380,60 380,9 500,9"_qs,
               u"100,120 200,120 200,90 380,90 380,9 500,9"_qs, u"100,30 380,30 380,9 500,9"_qs});
        ligne("entry at a link of 6 points", c, true, 3, 6, {500, 9}, arrivee);
        ligne("only segment", c, false, 1, 1, {0, 9}, arrivee);
        ligne("common vertical", c, false, 2, 2, {380, 0}, verticale);
        ligne("common last segment", c, false, 2, 3, {0, 9}, arrivee);
        ligne("common vertical, second of its link", c, false, 3, 4, {380, 0}, verticale);
        ligne("own first segment", c, false, 2, 1, {0, 66},
              {droite, u"100,66 400,66 400,0 500,0"_qs, six, autre});
    }
    void groupes() {
        QFETCH(QString, sorte);
        QFETCH(bool, bPoint);
        QFETCH(int, nLien);
        QFETCH(int, k);
        QFETCH(PointLogique, position);
        QFETCH(QStringList, apres);
        const Plan plan = groupe(sorte);
        const auto calculer = bPoint ? AFE_CalculerTracePointFluxI : AFE_CalculerTraceSegmentFluxI;
        comparer(calculer(plan.modele, nLien, k, position), apres);
    }

    // One end of the other link's vertical segment lies within the moved one, the other beyond it.
    void segmentPartageEnPartie() {
        Plan plan;
        const int flux = plan.fluxH(false, true);
        const int lien = plan.lien(flux, 0, 0, u"100,60 400,60 400,20 450,20 450,0 500,0"_qs);
        plan.lien(flux, 0, 0, u"100,30 400,30 400,0 500,0"_qs);
        comparer(AFE_CalculerTraceSegmentFluxI(plan.modele, lien, 2, {380, 0}),
                 {u"100,60 380,60 380,20 450,20 450,0 500,0"_qs, u"100,30 380,30 380,0 500,0"_qs});
    }

    void poser() {
        Plan plan;
        plan.modele.geometrie.nLargeurColonne = 100;
        plan.modele.geometrie.nHauteurLigne = 40;
        const int lien = plan.lien(plan.fluxH(), 0, 0, u"0,0 90,0"_qs);
        plan.modele.tabFluxI.modifier(lien).bTraceAuto = true;
        poserTraces(plan.modele, {Plan::lireTrace(lien, u"300,20 350,20"_qs)});
        const tFluxI &pose = plan.modele.tabFluxI[lien];
        QVERIFY(!pose.bTraceAuto);
        QCOMPARE(ecrirePoints(pose.tabPoints, 1, 2), u"300,20 350,20"_qs);
        QCOMPARE(ecrirePoints(pose.tabPointsGrille, 1, 2), u"3,0.5 3.5,0.5"_qs);
    }
};

QTEST_GUILESS_MAIN(TestDeplacement)
#include "deplacement.moc"
