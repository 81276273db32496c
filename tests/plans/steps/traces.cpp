#include "plans/steps/commandestraces.h"

#include "support/plan.h"

#include <QTest>

class TestCommandesTraces : public QObject {
    Q_OBJECT

    static ModeleEtude executer(ModeleEtude modele, const Edition &edition) {
        if (edition.planifier)
            edition.planifier(modele);
        CAL_CalculerTraces(modele);
        return modele;
    }

    // With the flow's anchor placed by hand on the first segment of a link.
    static Plan planAncre(const QString &texte, int nIndFluxI) {
        Plan plan(texte);
        ModeleEtude &m = plan.modele;
        CAL_CalculerTraces(m);
        m = executer(
            m, DeplacerAncrageFluxH(m, 1, {nIndFluxI, 0, m.tabFluxI[nIndFluxI].tabPoints[1]}));
        return plan;
    }

private Q_SLOTS:
    // Bends that come and go. An empty result: nothing can be done there.
    void pointsBrisure_data() {
        QTest::addColumn<QString>("plan");
        QTest::addColumn<QString>("avant");
        QTest::addColumn<int>("nSegment"); // where a point comes; a negative one goes
        QTest::addColumn<PointLogique>("souris");
        QTest::addColumn<QString>("apres");
        const auto cas = [](const char *nom, const char *plan, const char *avant, int n,
                            PointLogique souris, const char *apres) {
            QTest::newRow(nom) << QString::fromLatin1(plan) << QString::fromLatin1(avant) << n
                               << souris << QString::fromLatin1(apres);
        };
        const char *droite = "120,0 180,0", *quatre = "120,0 150,0 150,65 180,65";
        const char *six = "120,0 130,0 130,30 150,30 150,65 180,65";
        cas("into a straight link", "A1>B1", droite, 1, {140, 1}, "120,0 140,0 140,3 180,3");
        cas("into the first segment", "A1>B2", quatre, 1, {140, 1},
            "120,0 140,0 140,3 150,3 150,65 180,65");
        cas("into the vertical one", "A1>B2", quatre, 2, {151, 40},
            "120,0 150,0 150,40 153,40 153,65 180,65");
        cas("into the last one", "A1>B2", quatre, 3, {160, 66},
            "120,0 150,0 150,65 160,65 160,68 180,68");
        cas("up at the foot of a box", "A1>B1", "120,20 180,20", 1, {140, 20},
            "120,20 140,20 140,17 180,17");
        cas("none into a link of 6", "A1>B2", six, 3, {140, 30}, "");

        cas("pair of a link of 6", "A1>B2", six, -3, {}, "120,0 150,0 150,65 180,65");
        cas("other pair", "A1>B2", six, -4, {}, "120,0 130,0 130,65 180,65");
        cas("not the outer points", "A1>B2", six, -2, {}, "");
        cas("not on the way back", "B1>A2", "300,0 330,0 330,32 -30,32 -30,65 0,65", -3, {}, "");
        cas("different rows", "A1>B2", quatre, -2, {}, "");
        cas("same row", "A1>B1", "120,0 150,0 150,9 180,9", -3, {}, "120,0 180,0");
        cas("from outside", ">B1", "100,-40 150,-40 150,0 180,0", -2, {}, "100,0 180,0");
        cas("exit", "A1>", "120,0 130,0 130,30 140,30 140,50 160,50", -5, {},
            "120,0 130,0 130,30 160,30");
        cas("not an end", "A1>B1", "120,0 150,0 150,9 180,9", -4, {}, "");
    }
    void pointsBrisure() {
        QFETCH(QString, plan);
        QFETCH(QString, avant);
        QFETCH(int, nSegment);
        QFETCH(PointLogique, souris);
        QFETCH(QString, apres);
        Plan p(plan);
        poserTraces(p.modele, {Plan::lireTrace(1, avant)});
        const Edition edition = nSegment > 0 ? InsererPointFluxI(p.modele, {1, nSegment}, souris)
                                             : DetruirePointFluxI(p.modele, {1, -nSegment});
        QCOMPARE(bool(edition.planifier), !apres.isEmpty());
        p.modele = executer(p.modele, edition);
        QCOMPARE(p.traces(), apres.isEmpty() ? avant : apres);
    }

    // What the links of a group share takes no point, and an end that they share outside the plan
    // stays where it is.
    void pointsBrisureGroupe() {
        Plan p(u"A1>C1,C2"_qs);
        CAL_CalculerTraces(p.modele);
        QVERIFY(!InsererPointFluxI(p.modele, {2, 2}, {150, 30}).planifier);
        QVERIFY(InsererPointFluxI(p.modele, {2, 3}, {170, 65}).planifier);

        p = Plan(u"A1,A2>C1"_qs);
        CAL_CalculerTraces(p.modele);
        QVERIFY(InsererPointFluxI(p.modele, {2, 1}, {130, 65}).planifier);
        QVERIFY(!InsererPointFluxI(p.modele, {2, 3}, {340, 0}).planifier);

        p = Plan(u">B1,B2"_qs);
        poserTraces(p.modele, {Plan::lireTrace(1, u"150,0 180,0"_qs),
                               Plan::lireTrace(2, u"150,0 165,0 165,65 180,65"_qs)});
        QVERIFY(!DetruirePointFluxI(p.modele, {2, 2}).planifier);

        // To a fraction of a unit: boxes of another size would part them.
        const PointGrille commun{0.8347F, 0};
        for (const int l : {1, 2})
            p.modele.tabFluxI.modifier(l).tabPointsGrille[1] = commun;
        p.modele = executer(p.modele, InsererPointFluxI(p.modele, {2, 3}, {170, 65}));
        QCOMPARE(p.modele.tabFluxI[2].nNbPoints, 6);
        QCOMPARE(p.modele.tabFluxI[2].tabPointsGrille[1], p.modele.tabFluxI[1].tabPointsGrille[1]);

        // Straight, the way from outside would lie hidden.
        p = Plan(u"A1,>B1"_qs);
        CAL_CalculerTraces(p.modele);
        QVERIFY(!DetruirePointFluxI(p.modele, {2, 2}).planifier);
    }

    // What becomes of an anchor placed by hand on the first link or on the other one.
    void ancrage_data() {
        QTest::addColumn<int>("nIndFluxIAncrage");
        QTest::addColumn<bool>("bInserer");
        QTest::addColumn<bool>("bAuto");
        QTest::newRow("point into its link") << 2 << true << true;
        QTest::newRow("point into another link") << 1 << true << true;
        QTest::newRow("point out of its link") << 2 << false << true;
        QTest::newRow("point out of another link") << 1 << false << false;
    }
    void ancrage() {
        QFETCH(int, nIndFluxIAncrage);
        QFETCH(bool, bInserer);
        Plan p = planAncre(u"A1>C1,C2"_qs, nIndFluxIAncrage);
        if (!bInserer)
            poserTraces(p.modele,
                        {Plan::lireTrace(2, u"120,0 150,0 150,65 200,65 200,68 360,68"_qs)});
        const ModeleEtude apres =
            executer(p.modele, bInserer ? InsererPointFluxI(p.modele, {2, 3}, {170, 65})
                                        : DetruirePointFluxI(p.modele, {2, 4}));
        QVERIFY(apres.tabFluxI[2].nNbPoints != p.modele.tabFluxI[2].nNbPoints);
        QTEST(apres.tabFluxH[1].bPosAutoAncrage, "bAuto");
    }

    // Dropped parts take along what a group shares, and the anchor that lies on the dropped link.
    void lacherTraces() {
        Plan p = planAncre(u"A1>C1,C2"_qs, 2);
        const ModeleEtude apres =
            executer(p.modele, DeplacerSegmentFluxI(p.modele, {2, 1}, {0, 9}));
        for (const auto [k, lien] : apres.tabFluxI) {
            QVERIFY(!lien.bTraceAuto);
            QCOMPARE(lien.tabPoints[1], (PointLogique{120, 9}));
        }
        QCOMPARE(apres.tabFluxH[1].lYAncrage, 9);
        QVERIFY(!apres.tabFluxH[1].bPosAutoAncrage);

        p = Plan(u"A1>B2"_qs);
        CAL_CalculerTraces(p.modele);
        p.modele = executer(p.modele, DeplacerPointFluxI(p.modele, {1, 3}, {160, 70}));
        QCOMPARE(p.traces(), u"120,0 160,0 160,70 180,70"_qs);

        // An end outside the plan stays beside the line, and the label with it.
        p = planAncre(u"A1>C2,"_qs, 2);
        p.modele = executer(p.modele, DeplacerAncrageFluxH(p.modele, 1, {2, 3, {160, 6}}));
        p.modele = executer(p.modele, DeplacerSegmentFluxI(p.modele, {1, 2}, {300, 0}));
        QCOMPARE(p.traces(), u"120,0 300,0 300,65 360,65; 120,0 150,0 150,6 168,6"_qs);
        QVERIFY(p.modele.tabFluxI[2].bTraceAuto);
        QCOMPARE(p.modele.tabFluxH[1].lXAncrage, 160);

        // Put onto the line of another link and taken away again, a run leaves that one at its
        // steps.
        p = Plan(u"C1,A1>E1"_qs);
        CAL_CalculerTraces(p.modele);
        const QString traces = p.traces();
        const int lXAncrage = p.modele.tabFluxH[1].lXAncrage;
        for (const int y : {0, -32})
            p.modele = executer(p.modele, DeplacerSegmentFluxI(p.modele, {2, 3}, {0, y}));
        QCOMPARE(p.traces(), traces);
        QCOMPARE(p.modele.tabFluxH[1].lXAncrage, lXAncrage); // nor does the label go to that one
    }

    void lacherAncragesEtLibelles() {
        Plan p = planAncre(u"A1>C1,C2"_qs, 2);
        ModeleEtude m = executer(p.modele, DeplacerAncrageFluxH(p.modele, 1, {1, 1, {300, 0}}));
        QCOMPARE(m.tabFluxH[1].nIndFluxIAncrage, 1);
        QCOMPARE(m.tabFluxH[1].lXAncrage, 300);

        m = executer(m, DeplacerLibelleFluxH(m, 1, {270, 130}));
        QCOMPARE(m.tabFluxH[1].nIndFluxILibelle, 1);
        QCOMPARE(m.tabFluxH[1].fXLibelle, 1.5F);
        QCOMPARE(m.tabFluxH[1].fYLibelle, 2.0F);

        tFluxV vertical;
        vertical.nIndEtapeAmont = 2;
        vertical.nIndEtapeAval = 3;
        m.tabFluxV.ajouter(vertical);
        m = executer(m, DeplacerAncrageFluxV(m, 1, {420, 39}));
        m = executer(m, DeplacerLibelleFluxV(m, 1, {450, 26}));
        QCOMPARE(m.tabFluxV[1].fYAncrage, 0.6F);
        QCOMPARE(m.tabFluxV[1].fXLibelle, 2.5F);
        QVERIFY(!m.tabFluxV[1].bPosAutoAncrage && !m.tabFluxV[1].bPosAutoLibelle);
    }
};

QTEST_GUILESS_MAIN(TestCommandesTraces)
#include "traces.moc"
