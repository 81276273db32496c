#include "support/plan.h"

#include <QTest>

class TestTraces : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void tracer_data() {
        QTest::addColumn<QString>("plan");
        QTest::addColumn<QString>("traces");
        const auto cas = [](const char *plan, const char *traces) {
            QTest::newRow(plan) << QString::fromLatin1(plan) << QString::fromLatin1(traces);
        };
        cas("A1>B1", "120,0 180,0");
        cas("A1>C1 B1", "120,0 165,0 165,-32 330,-32 330,0 360,0");
        cas("A1>B2", "120,0 150,0 150,65 180,65");
        cas("B1>A1", "300,0 330,0 330,32 -15,32 -15,0 0,0");
        cas("B2>A1", "300,65 345,65 345,32 -15,32 -15,0 0,0");
        cas("B1>A2", "300,0 330,0 330,32 -30,32 -30,65 0,65");
        cas(">A1 A1>", "-30,0 0,0; 120,0 150,0");
        cas("A1>B2 C1>B2", "120,0 140,0 140,72 180,72; 480,0 510,0 510,32 160,32 160,58 180,58");
        cas("A1>B1,B2,B3", "120,0 180,0; 120,0 150,0 150,65 180,65; 120,0 150,0 150,130 180,130");
        cas("A1,A2,A3>B1", "120,0 180,0; 120,65 165,65 165,0 180,0; 120,130 165,130 165,0 180,0");
        // The nearer link joins the other one on its way back, not where that one begins.
        cas("H3,B2>A1",
            "1380,130 1425,130 1425,29 -10,29 -10,0 0,0; 300,65 345,65 345,29 -10,29 -10,0 0,0");
        cas("B1>B3", "300,0 330,0 330,98 150,98 150,130 180,130");
        cas("B1>B1", "300,0 330,0 330,32 165,32 165,0 180,0");
        // Ends outside the plan that would lie hidden on their flow turn off beside it.
        cas("A1,>B1", "120,0 180,0; 132,6 150,6 150,0 180,0");
        cas("A1>B2,,", "120,0 150,0 150,65 180,65; 120,0 150,0 150,6 168,6; "
                       "120,0 150,0 150,-6 168,-6");
        // The tracks of a band: exits going up, straight on and down, and returns into the next
        // column.
        cas("B2>C1 B3>C2 B4>C4 B5>C6", "300,65 318,65 318,0 360,0; 300,130 330,130 330,65 360,65; "
                                       "300,195 360,195; 300,260 348,260 348,325 360,325");
        cas("B2>C1 B3>C2 B4>C4 B5>C6 D7>C8 E7>C8",
            "300,65 318,65 318,0 360,0; 300,130 330,130 330,65 360,65; 300,195 360,195; 300,260 "
            "324,260 324,325 360,325; 660,390 690,390 690,419 336,419 336,462 360,462; 840,390 "
            "870,390 870,426 348,426 348,448 360,448");
        cas("B2>A1 B3>A1",
            "300,65 330,65 330,36 -30,36 -30,-7 0,-7; 300,130 350,130 350,29 -10,29 -10,7 0,7");
        cas("A1>C1 A1>B2", "120,-7 360,-7; 120,7 160,7 160,65 180,65");
        cas("A1>C2 B1>C2", "120,0 150,0 150,72 360,72; 300,0 330,0 330,58 360,58");
        cas("A1>C1 B2>C1 B3>C1 B1", "120,-11 165,-11 165,-32 315,-32 315,-11 360,-11; 300,65 "
                                    "322,65 322,0 360,0; 300,130 338,130 338,11 360,11");
        cas("A1,B2>D1 B1", "120,0 165,0 165,-32 510,-32 510,0 540,0; 300,65 345,65 345,0 540,0");
        cas("A1>A2", "120,0 150,0 150,32 -30,32 -30,65 0,65");
        cas("A2>C1 A2>B2 A2>C3 A2> >A2", "120,52 138,52 138,0 360,0; 120,69 180,69; 120,78 168,78 "
                                         "168,130 360,130; 120,61 150,61; -30,65 0,65");
        cas("B2>D1 B2>D2 B2>D3",
            "300,54 322,54 322,0 540,0; 300,65 540,65; 300,76 345,76 345,130 540,130");
    }
    void tracer() {
        QFETCH(QString, plan);
        QFETCH(QString, traces);
        Plan p(plan);
        CAL_CalculerTraces(p.modele);
        QCOMPARE(p.traces(), traces);
    }

    // The chain of a flow's links after it was read.
    void regrouper_data() {
        QTest::addColumn<QString>("plan");
        QTest::addColumn<QString>("chaines");
        QTest::newRow("alone") << "A1>B1"
                               << "1";
        QTest::newRow("divergent") << "A1>B1,B2,B3"
                                   << "divergent 1 3 2";
        QTest::newRow("convergent") << "A1,A2>B1"
                                    << "convergent 1 2";
        QTest::newRow("to the outside, from one step") << "A1,A1>"
                                                       << "divergent 1 2";
        QTest::newRow("to the outside, from two steps") << "A1,A2>"
                                                        << "convergent 1 2";
    }
    void regrouper() {
        QFETCH(QString, plan);
        const ModeleEtude m = Plan(plan).modele;
        const tFluxH &flux = m.tabFluxH[1];
        QStringList mots;
        if (flux.bDivergent || flux.bConvergent)
            mots += flux.bDivergent ? QStringLiteral("divergent") : QStringLiteral("convergent");
        for (int l = flux.nIndPremierFluxI; l != 0; l = m.tabFluxI[l].nIndFluxISuivant)
            mots += QString::number(l);
        QTEST(mots.join(u' '), "chaines");
    }

    void placerLibelle_data() {
        QTest::addColumn<QString>("plan");
        QTest::addColumn<int>("nLargeur");
        QTest::addColumn<int>("nHauteur");
        QTest::addColumn<QString>("place");
        const auto cas = [](const char *plan, int nLargeur, int nHauteur, const char *place) {
            QTest::newRow(plan) << QString::fromLatin1(plan) << nLargeur << nHauteur
                                << QString::fromLatin1(place);
        };
        // In the gap under the anchor's row, its right edge on that of the box.
        cas("A3>B3", 50, 14, "70,152");
        // Under a run in the gap, in the free row of boxes below it.
        cas("B1>A1", 50, 14, "250,40");
        // Higher than the gap: hanging into a free cell, or standing in one.
        cas("A3>B3 B4", 50, 28, "70,152");
        cas("A3>B3 A4 B4", 50, 28, "70,80");
    }
    void placerLibelle() {
        QFETCH(QString, plan);
        QFETCH(int, nLargeur);
        QFETCH(int, nHauteur);
        Plan p(plan);
        tFluxH &flux = p.modele.tabFluxH.modifier(1);
        flux.nLargeurLibelle = nLargeur;
        flux.nHauteurLibelle = nHauteur;
        CAL_CalculerTraces(p.modele);
        QTEST(ecrirePoints(std::array{PointLogique{flux.lXLibelle, flux.lYLibelle}}, 0, 0),
              "place");
    }

    // The box behind a step with proofs covers no label.
    void placerSousOmbre() {
        Plan p(QStringLiteral("A3>B3"));
        p.modele.tabEtapes.modifier(p.etape(QStringLiteral("A3"))).bPresencePreuves = true;
        tFluxH &flux = p.modele.tabFluxH.modifier(1);
        flux.nLargeurLibelle = 50;
        flux.nHauteurLibelle = 14;
        CAL_CalculerTraces(p.modele);
        QCOMPARE(flux.lYLibelle, 156);
    }

    // Where the plan is full, a label stands at its anchor.
    void placerSansPlace() {
        Plan p(QStringLiteral("A1> ").repeated(80), 1, 1);
        for (int f = 1; f <= 80; ++f) {
            p.modele.tabFluxH.modifier(f).nLargeurLibelle = 50;
            p.modele.tabFluxH.modifier(f).nHauteurLibelle = 14;
        }
        CAL_CalculerTraces(p.modele);
        const tFluxH &flux = p.modele.tabFluxH[80];
        QCOMPARE(QPoint(flux.lXLibelle, flux.lYLibelle), QPoint(flux.lXAncrage, flux.lYAncrage));
    }

    // Scrolling ends half a column before the far edge of an outermost one.
    void placerAPortee() {
        Plan p(QStringLiteral("B1> B1> B2> B2>"), 2, 4);
        const GeometrieEtude &g = p.modele.geometrie;
        for (int f = 1; f <= 4; ++f) {
            p.modele.tabFluxH.modifier(f).nLargeurLibelle = g.nLargeurElement;
            p.modele.tabFluxH.modifier(f).nHauteurLibelle = 14;
        }
        CAL_CalculerTraces(p.modele);
        for (const auto [f, flux] : p.modele.tabFluxH)
            QVERIFY(flux.boiteLibelle().droite <=
                    2 * g.nLargeurColonne + g.nLargeurElement - g.nLargeurColonne / 2);
    }

    // A link drawn far out of the plan leaves the other labels their places.
    void placerLoinDuPlan() {
        Plan p(QStringLiteral("A1> A3>B3"));
        poserTraces(p.modele, {Plan::lireTrace(1, QStringLiteral("120,0 90000,0"))});
        for (const int f : {1, 2}) {
            p.modele.tabFluxH.modifier(f).nLargeurLibelle = 50;
            p.modele.tabFluxH.modifier(f).nHauteurLibelle = 14;
        }
        CAL_CalculerTraces(p.modele);
        const tFluxH &flux = p.modele.tabFluxH[2];
        QCOMPARE(QPoint(flux.lXLibelle, flux.lYLibelle), QPoint(70, 152));
    }

    // Two flows that only cross would look joined if one ran through the anchor of the other.
    void ancrerHorsDesCroisements() {
        Plan p(QStringLiteral("A2>B2 A3>B1 D2>F2 F1>D1 E1 E3"));
        tFluxV flux;
        flux.nIndEtapeAmont = p.etape(QStringLiteral("E1"));
        flux.nIndEtapeAval = p.etape(QStringLiteral("E3"));
        p.modele.tabFluxV.ajouter(flux);
        CAL_CalculerTraces(p.modele);
        const auto ancrage = [](const tLibelleFlux &f) { return QPoint(f.lXAncrage, f.lYAncrage); };
        QCOMPARE(ancrage(p.modele.tabFluxH[1]), QPoint(135, 65));
        QCOMPARE(ancrage(p.modele.tabFluxH[3]), QPoint(720, 65));
        QCOMPARE(ancrage(p.modele.tabFluxV[1]), QPoint(780, 37));
    }

    // An anchor placed by hand comes back to the link that has left it, at the nearest place. The
    // label stays.
    void ramenerAncrage_data() {
        QTest::addColumn<int>("nSegment");
        QTest::addColumn<QString>("places");
        QTest::newRow("A1>B2") << 2 << "150,30 200,40 segment 2";
        QTest::newRow("A1>B1") << 3 << "160,0 200,40 segment 1";
        QTest::newRow("A1>B2 C1") << 1 << "150,30 200,40 segment 2"; // which was straight before
    }
    void ramenerAncrage() {
        QFETCH(int, nSegment);
        Plan p(QString::fromLatin1(QTest::currentDataTag()));
        tFluxH &flux = p.modele.tabFluxH.modifier(1);
        flux.bPosAutoAncrage = flux.bPosAutoLibelle = false;
        flux.nIndFluxIAncrage = flux.nIndFluxILibelle = 1;
        flux.nSegmentAncrage = nSegment;
        flux.fXAncrage = 160 / 180.f;
        flux.fYAncrage = 30 / 65.f;
        flux.fXLibelle = 200 / 180.f;
        flux.fYLibelle = 40 / 65.f;
        CAL_CalculerTraces(p.modele);
        QTEST(QString::asprintf("%d,%d %d,%d segment %d", flux.lXAncrage, flux.lYAncrage,
                                flux.lXLibelle, flux.lYLibelle, flux.nSegmentAncrage),
              "places");
    }

    // Two lines don't fit between neighbouring rows: they go beside the column, where it is free.
    void placerLibelleVerticalHaut() {
        for (const auto &[plan, x] : {std::pair("B1 B2", 306), {"B1 B2 C2", 74}}) {
            Plan p(QString::fromLatin1(plan));
            tFluxV flux;
            flux.nIndEtapeAmont = 1;
            flux.nIndEtapeAval = 2;
            flux.nLargeurLibelle = 100;
            flux.nHauteurLibelle = 28;
            p.modele.tabFluxV.ajouter(flux);
            CAL_CalculerTraces(p.modele);
            QCOMPARE(p.modele.tabFluxV[1].lXLibelle, x);
        }
    }

    // Nobody would take a label for that of another flow.
    void placerSansTromper() {
        Plan p(QStringLiteral("A1>C4 C4>D4 A4>D4 B6>C4 B7>C4 A3 A5 F1 F2"));
        const auto mesurer = [](tLibelleFlux &flux, int nLargeur) {
            flux.nLargeurLibelle = nLargeur;
            flux.nHauteurLibelle = 14;
        };
        mesurer(p.modele.tabFluxH.modifier(1), 24);
        mesurer(p.modele.tabFluxH.modifier(3), 96);
        const auto relier = [&](const QString &amont, const QString &aval, int nLargeur) {
            tFluxV flux;
            flux.nIndEtapeAmont = p.etape(amont);
            flux.nIndEtapeAval = p.etape(aval);
            mesurer(flux, nLargeur);
            return p.modele.tabFluxV.ajouter(flux);
        };
        relier(u"A1"_qs, u"A5"_qs, 0);
        const int nQuestion = relier(u"F1"_qs, u"F2"_qs, 84),
                  nReponse = relier(u"F2"_qs, u"F1"_qs, 84);
        CAL_CalculerTraces(p.modele);

        const RectLogique libelle = p.modele.tabFluxH[3].boiteLibelle().elargi(2, 2);
        for (const auto [l, lien] : p.modele.tabFluxI) {
            for (int k = 1; k < lien.nNbPoints && lien.nIndFluxH != 3; ++k)
                QVERIFY(!libelle.touche(entre(lien.tabPoints[k], lien.tabPoints[k + 1])));
        }
        const tFluxV &question = p.modele.tabFluxV[nQuestion];
        QVERIFY(question.boiteLibelle().droite < question.lX1);
        QVERIFY(p.modele.tabFluxV[nReponse].lXLibelle > question.lX1);
    }

    // They share the width of the boxes; anchors descend from the upper ends, and labels keep clear
    // of all boxes.
    void tracerFluxVerticaux() {
        Plan p(QStringLiteral("A1 A2 A3"));
        for (const auto &[nAmont, nAval] : {std::pair(1, 2), {3, 2}, {1, 3}}) {
            tFluxV flux;
            flux.nIndEtapeAmont = nAmont;
            flux.nIndEtapeAval = nAval;
            flux.nHauteurLibelle = 14;
            p.modele.tabFluxV.ajouter(flux);
        }
        CAL_CalculerTraces(p.modele);
        QStringList textes;
        for (const auto [f, v] : p.modele.tabFluxV)
            textes += QString::asprintf("%d,%d %d,%d anchor %d,%d label %d,%d", v.lX1, v.lY1, v.lX2,
                                        v.lY2, v.lXAncrage, v.lYAncrage, v.lXLibelle, v.lYLibelle);
        QCOMPARE(textes.join(QStringLiteral("; ")),
                 QStringLiteral("30,22 30,43 anchor 30,27 label 36,27; "
                                "60,108 60,87 anchor 60,98 label 66,95; "
                                "90,22 90,108 anchor 90,38 label 96,30"));

        // A label goes to the gap in which its anchor was put.
        p.modele.tabFluxV.modifier(3).bPosAutoAncrage = false;
        p.modele.tabFluxV.modifier(3).fYAncrage = 1.6F;
        CAL_CalculerTraces(p.modele);
        QCOMPARE(p.modele.tabFluxV[3].lYLibelle, 95);
    }
};

QTEST_GUILESS_MAIN(TestTraces)
#include "traces.moc"
