#include "plans/steps/commandesgrille.h"

#include "support/plan.h"

#include <QTest>

// A command as "+C2": a new column after column 2, or "-L3": without row 3.
static void executer(ModeleEtude &modele, const QString &commande) {
    const int n = commande.mid(2).toInt();
    const bool bColonne = commande[1] == u'C';
    appliquerEdition(modele, commande[0] == u'+'
                                 ? (bColonne ? AjouterColonne : AjouterLigne)(modele, n)
                                 : (bColonne ? DetruireColonne : DetruireLigne)(modele, n));
}

class TestGrille : public QObject {
    Q_OBJECT

    static Plan dessiner(const QString &texte, const QString &traces) {
        Plan plan(texte);
        CAL_CalculerTraces(plan.modele);
        const QStringList liste = traces.split(u"; "_qs, Qt::SkipEmptyParts);
        for (int k = 1; k <= liste.size(); ++k)
            poserTraces(plan.modele, {Plan::lireTrace(k, liste[k - 1])});
        return plan;
    }

private Q_SLOTS:
    // Columns meet at x = 150, 330, 510; rows at y = 32.5, 97.5.
    void tracesManuelles_data() {
        QTest::addColumn<QString>("plan");
        QTest::addColumn<QString>("avant");
        QTest::addColumn<QString>("commande");
        QTest::addColumn<QString>("apres");
        const auto cas = [](const char *nom, const char *plan, const char *avant,
                            const char *commande, const char *apres) {
            QTest::newRow(nom) << QString::fromLatin1(plan) << QString::fromLatin1(avant)
                               << QString::fromLatin1(commande) << QString::fromLatin1(apres);
        };
        cas("on the boundary", "A1>C2", "120,0 150,0 150,65 360,65", "+C1",
            "120,0 330,0 330,65 540,65");
        cas("before it", "A1>C2", "120,0 149,0 149,65 360,65", "+C1", "120,0 149,0 149,65 540,65");
        cas("exit after its step", "A1>", "120,0 150,0", "+C1", "120,0 150,0");
        cas("exit with its step", "A1>", "120,0 150,0", "+C0", "300,0 330,0");
        cas("entry with its step", ">B1", "100,0 180,0", "+C1", "280,0 360,0");
        cas("group that leaves", "A1,C2>", "120,0 510,0; 480,65 500,65 500,0 510,0", "+C1",
            "120,0 690,0; 660,65 680,65 680,0 690,0");
        cas("group that leaves, after it", "A1,C2>", "120,0 510,0; 480,65 500,65 500,0 510,0",
            "+C3", "120,0 510,0; 480,65 500,65 500,0 510,0");
        cas("group that comes in", ">B1,D2", "150,0 180,0; 150,0 160,0 160,65 540,65", "+C2",
            "150,0 180,0; 150,0 160,0 160,65 720,65");
        cas("branch that leaves", "A1>C2,",
            "120,0 155,0 155,65 360,65; 120,0 155,0 155,-20 200,-20", "+C1",
            "120,0 335,0 335,65 540,65; 120,0 335,0 335,-20 380,-20");

        cas("column gone", "A1>C2", "120,0 340,0 340,65 360,65", "-C2",
            "120,0 160,0 160,65 180,65");
        cas("turn in the column that goes", "A1>C2", "120,0 320,0 320,65 360,65", "-C2",
            "120,0 177,0 177,65 180,65");
        cas("turn held for the group's nearest step", "A1>C1,D2",
            "120,0 360,0; 120,0 320,0 320,65 540,65", "-C2",
            "120,0 180,0; 120,0 177,0 177,65 360,65");
        cas("column with a step", "A1>C2", "120,0 320,0 320,65 360,65", "-C1",
            "120,0 320,0 320,65 360,65");

        cas("row between steps", "A1>B2", "120,0 150,0 150,65 180,65", "+L1",
            "120,0 150,0 150,130 180,130");
        cas("exit above its step", "A2>", "120,65 150,65 150,10 170,10", "+L1",
            "120,130 150,130 150,10 170,10");
        cas("corridor below", "A1>B1", "120,0 150,0 150,40 170,40 170,0 180,0", "+L1",
            "120,0 150,0 150,105 170,105 170,0 180,0");
        cas("row gone", "A1>B3", "120,9 150,9 150,130 180,130", "-L2", "120,9 150,9 150,65 180,65");
    }
    void tracesManuelles() {
        QFETCH(QString, plan);
        QFETCH(QString, avant);
        QFETCH(QString, commande);
        Plan p = dessiner(plan, avant);
        executer(p.modele, commande);
        QTEST(p.traces(), "apres");

        // Read back from the file, the links of a group are found to be one.
        ModeleEtude relu = p.modele;
        CAL_RegrouperFluxI(relu);
        QCOMPARE(relu.tabFluxH[1].bConvergent, p.modele.tabFluxH[1].bConvergent);
        QCOMPARE(relu.tabFluxH[1].bDivergent, p.modele.tabFluxH[1].bDivergent);
    }

    // A column or row that comes and goes leaves the plan as it was.
    void allerRetour_data() {
        QTest::addColumn<QString>("plan");
        for (const char *plan : {"A1>C2 C2>E1 E3>B1", "A1>C1,D2,E3", "A1,B3,C2>E2", "A1,C2>",
                                 ">C2,E1", "B2>D1,", ",B2>D1", "B3> >D1"})
            QTest::newRow(plan) << QString::fromLatin1(plan);
    }
    void allerRetour() {
        QFETCH(QString, plan);
        Plan p(plan, 6, 4);
        CAL_CalculerTraces(p.modele);
        for (const auto [k, lien] : ModeleEtude(p.modele).tabFluxI)
            p.modele.tabFluxI.modifier(k).bTraceAuto = false;
        const QString avant = p.traces();
        for (const auto &[axe, nb] : {std::pair{u'C', 6}, std::pair{u'L', 4}}) {
            for (int n = 0; n <= nb; ++n) {
                ModeleEtude &m = p.modele;
                executer(m, QStringLiteral("+%1%2").arg(QChar(axe)).arg(n));
                executer(m, QStringLiteral("-%1%2").arg(QChar(axe)).arg(n + 1));
                QCOMPARE(p.traces(), avant);
                QCOMPARE(m.geometrie, Plan(plan, 6, 4).modele.geometrie);
            }
        }
    }

    // A manual anchor at the middle of the link and a label 10 further right and 30 higher.
    void ancrageEtLibelle_data() {
        QTest::addColumn<bool>("bTraceAuto");
        QTest::addColumn<bool>("bAncrageAuto");
        QTest::addColumn<QString>("commande");
        QTest::addColumn<int>("lXAncrage");
        QTest::addColumn<int>("lXLibelle");
        QTest::newRow("drawn by hand") << false << false << u"+C0"_qs << 420 << 430;
        QTest::newRow("stretched") << false << false << u"+C2"_qs << 240 << 430;
        QTest::newRow("automatic") << true << false << u"+C0"_qs << 420 << 430;
        QTest::newRow("automatic, stretched after it") << true << false << u"+C2"_qs << 240 << 430;
        QTest::newRow("label alone") << true << true << u"+C1"_qs << 330 << 430;
        QTest::newRow("after both") << false << false << u"+C3"_qs << 240 << 250;
    }
    void ancrageEtLibelle() {
        QFETCH(bool, bTraceAuto);
        QFETCH(bool, bAncrageAuto);
        QFETCH(QString, commande);
        Plan p = dessiner(u"A1>C1"_qs, bTraceAuto ? QString() : u"120,0 360,0"_qs);
        tFluxH &flux = p.modele.tabFluxH.modifier(1);
        flux.strLibelle = u"Appel"_qs;
        flux.nLargeurLibelle = 30;
        flux.nHauteurLibelle = 14;
        flux.bPosAutoLibelle = false;
        flux.fXLibelle = 250 / 180.0F;
        flux.fYLibelle = -30 / 65.0F;
        flux.nIndFluxILibelle = 1;
        if (!bAncrageAuto) {
            flux.bPosAutoAncrage = false;
            flux.fXAncrage = 240 / 180.0F;
            flux.fYAncrage = 0;
            flux.nIndFluxIAncrage = flux.nSegmentAncrage = 1;
        }
        executer(p.modele, commande);
        QTEST(p.modele.tabFluxH[1].lXAncrage, "lXAncrage");
        QTEST(p.modele.tabFluxH[1].lXLibelle, "lXLibelle");
        QCOMPARE(p.modele.tabFluxH[1].lYLibelle, -30);
    }

    // From row 2 to row 4, with a manual anchor and a label half a row above it.
    void fluxVertical_data() {
        QTest::addColumn<QString>("commande");
        QTest::addColumn<float>("fYAncrage");
        QTest::addColumn<float>("fYLibelle");
        QTest::newRow("above") << u"+L1"_qs << 3.25F << 2.75F;
        QTest::newRow("between the steps") << u"+L2"_qs << 3.25F << 1.75F;
        QTest::newRow("its row goes") << u"-L3"_qs << 87 / 65.0F << 1.75F;
        QTest::newRow("a row above goes") << u"-L1"_qs << 1.25F << 0.75F;
        QTest::newRow("a row below goes") << u"-L5"_qs << 2.25F << 1.75F;
    }
    void fluxVertical() {
        QFETCH(QString, commande);
        Plan p(u"A2 A4"_qs);
        tFluxV flux;
        flux.nIndEtapeAmont = 1;
        flux.nIndEtapeAval = 2;
        flux.bPosAutoAncrage = flux.bPosAutoLibelle = false;
        flux.fYAncrage = 2.25F;
        flux.fYLibelle = 1.75F;
        p.modele.tabFluxV.ajouter(flux);
        CAL_CalculerTraces(p.modele);
        executer(p.modele, commande);
        QTEST(p.modele.tabFluxV[1].fYAncrage, "fYAncrage");
        QTEST(p.modele.tabFluxV[1].fYLibelle, "fYLibelle");
    }

    void acteurs() {
        Plan p(u"A1"_qs);
        ModeleEtude &m = p.modele;
        for (int nLigne = 1; nLigne <= m.geometrie.nNbLignes; ++nLigne)
            m.tabActeurs[nLigne].lId = nLigne;
        const auto rangees = [&] {
            QList<int> ids;
            for (int i = 1; i <= m.geometrie.nNbLignes + 1; ++i)
                ids += m.tabActeurs[i].lId;
            return ids;
        };
        executer(m, u"+L2"_qs);
        QCOMPARE(rangees(), (QList<int>{1, 2, 0, 3, 4, 5, 6, 7, 8, 0}));
        executer(m, u"-L2"_qs);
        QCOMPARE(rangees(), (QList<int>{1, 0, 3, 4, 5, 6, 7, 8, 0}));
        QCOMPARE(m.tabActeurs.size(), ModeleEtude().tabActeurs.size());
        QCOMPARE(m.tabEtapes[1].strCoordonnees, u"A1"_qs);
        executer(m, u"+L0"_qs);
        QCOMPARE(m.tabEtapes[1].strCoordonnees, u"A2"_qs);
    }
};

QTEST_GUILESS_MAIN(TestGrille)
#include "grille.moc"
