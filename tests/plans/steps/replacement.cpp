#include "plans/steps/commandesetapes.h"

#include "support/plan.h"

#include <QTest>

class TestReplacement : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // Traces drawn by hand once a step has moved. "auto": given back to the program.
    void traces_data() {
        QTest::addColumn<QString>("plan");
        QTest::addColumn<QString>("avant");
        QTest::addColumn<QString>("etape");
        QTest::addColumn<Case>("cible");
        QTest::addColumn<QString>("apres");
        const auto cas = [](const char *nom, const char *plan, const char *avant, const char *etape,
                            Case cible, const char *apres) {
            QTest::newRow(nom) << QString::fromLatin1(plan) << QString::fromLatin1(avant)
                               << QString::fromLatin1(etape) << cible << QString::fromLatin1(apres);
        };
        const char *six = "120,0 130,0 130,30 500,30 500,65 540,65";
        cas("straight, same row", "A1>C1", "120,0 360,0", "A1", {2, 1}, "300,0 360,0");
        cas("straight, other row", "A1>C1", "120,0 360,0", "A1", {1, 2}, "auto");
        cas("past the other step", "A1>C2", "120,0 150,0 150,65 360,65", "A1", {4, 1}, "auto");
        cas("to the left", "C2>A1", "480,65 500,65 500,30 -20,30 -20,0 0,0", "A1", {1, 3},
            "480,65 500,65 500,30 -20,30 -20,130 0,130");
        cas("no longer on its way back", "D2>C1", "660,65 690,65 690,32 330,32 330,0 360,0", "D2",
            {1, 2}, "auto");
        cas("down and up again", "D2>C1", "660,65 690,65 690,98 330,98 330,0 360,0", "C1", {5, 1},
            "auto");
        cas("turn held before the next step", "A1>D2", "120,0 500,0 500,65 540,65", "A1", {3, 1},
            "480,0 537,0 537,65 540,65");
        cas("turn held after the step before", "A1>D2", "120,0 200,0 200,65 540,65", "D2", {2, 2},
            "120,0 123,0 123,65 180,65");
        cas("corridor goes with the first step", "A1>D2", six, "A1", {2, 1},
            "300,0 310,0 310,30 537,30 537,65 540,65");
        cas("corridor stays for the last step", "A1>D2", six, "D2", {5, 3},
            "120,0 130,0 130,30 680,30 680,130 720,130");
        cas("turn shared with others", "A1>C2,C3",
            "120,0 150,0 150,65 360,65; 120,0 150,0 150,130 360,130", "C2", {4, 2},
            "120,0 150,0 150,65 540,65; 120,0 150,0 150,130 360,130");
        cas("another step comes upon it", "A1>C1 B3", "120,0 360,0", "B3", {2, 1}, "auto");
        cas("another step comes beside it", "A1>C1 B3", "120,0 360,0", "B3", {2, 2}, "120,0 360,0");
        cas("straight exit", "A1>", "120,0 150,0", "A1", {2, 2}, "300,65 330,65");
        cas("exit, other row", "A1>", "120,0 130,0 130,40 150,40", "A1", {1, 2},
            "120,65 130,65 130,40 150,40");
        cas("entry, other row", ">B1", "100,40 150,40 150,0 180,0", "B1", {2, 2},
            "100,40 150,40 150,65 180,65");
        cas("group that leaves takes a turn", "A1,A2>", "120,0 200,0; 120,65 160,65 160,0 200,0",
            "A1", {1, 3}, "120,130 160,130 160,0 200,0; 120,65 160,65 160,0 200,0");
        cas("group that leaves makes way", "A1,A2>", "120,0 200,0; 120,65 160,65 160,0 200,0", "A1",
            {2, 1}, "300,0 380,0; 120,65 340,65 340,0 380,0");
        cas("the way round a box goes along", "A1,C2>",
            "120,0 150,0 150,32 500,32 500,65 510,65; 480,65 510,65", "A1", {2, 1},
            "300,0 330,0 330,32 500,32 500,65 510,65; 480,65 510,65");
        cas("group drawn anew", "A1,A2>", "120,0 200,0; 120,65 160,65 160,0 200,0", "A2", {5, 1},
            "120,0 150,0 150,32 855,32 855,0 870,0; 840,0 870,0");
        cas("nothing to borrow: halfway", "A1,B1>", "120,0 400,0; 300,0 400,0", "B1", {2, 2},
            "120,0 400,0; 300,65 350,65 350,0 400,0");
    }
    void traces() {
        QFETCH(QString, plan);
        QFETCH(QString, avant);
        QFETCH(QString, etape);
        QFETCH(Case, cible);
        Plan p(plan);
        int k = 0;
        for (const QString &trace : avant.split(u"; "_qs))
            poserTraces(p.modele, {Plan::lireTrace(++k, trace)});
        appliquerEdition(p.modele, DeplacerEtape(p.modele, p.etape(etape), cible));
        if (p.modele.tabFluxI[1].bTraceAuto)
            QTEST(u"auto"_qs, "apres");
        else
            QTEST(p.traces(), "apres");
    }

    // An anchor placed by hand goes with the step that it is near to, and stays on the line that
    // leads to row 4.
    void ancrageVertical_data() {
        QTest::addColumn<int>("nLigne");
        QTest::addColumn<int>("lYAncrage");
        QTest::newRow("further") << 1 << 33;
        QTest::newRow("nearer") << 3 << 163;
        QTest::newRow("across") << 7 << 368;
    }
    void ancrageVertical() {
        QFETCH(int, nLigne);
        Plan p(u"A2 A4"_qs);
        tFluxV flux;
        flux.nIndEtapeAmont = 1;
        flux.nIndEtapeAval = 2;
        flux.bPosAutoAncrage = false;
        flux.fYAncrage = 98 / 65.0F;
        p.modele.tabFluxV.ajouter(flux);
        CAL_CalculerTraces(p.modele);
        appliquerEdition(p.modele, DeplacerEtape(p.modele, 1, {1, nLigne}));
        QVERIFY(!p.modele.tabFluxV[1].bPosAutoAncrage);
        QTEST(p.modele.tabFluxV[1].lYAncrage, "lYAncrage");
    }
};

QTEST_GUILESS_MAIN(TestReplacement)
#include "replacement.moc"
