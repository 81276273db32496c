#include "plans/steps/recherches.h"

#include "plans/routing/ancrage.h"
#include "support/plan.h"

#include <QTest>

class TestRecherches : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void cases_data() {
        QTest::addColumn<PointLogique>("point");
        QTest::addColumn<Case>("place");
        QTest::newRow("left of the grid") << PointLogique{-31, 0} << Case{0, 1};
        QTest::newRow("above the grid") << PointLogique{-30, -33} << Case{1, 0};
        QTest::newRow("first cell") << PointLogique{149, -32} << Case{1, 1};
        QTest::newRow("boundaries") << PointLogique{150, 33} << Case{2, 2};
    }
    void cases() {
        QFETCH(PointLogique, point);
        QTEST(caseDuPoint(GeometrieEtude(), point), "place");
    }

    // A1 and C2 joined by a link, a vertical flow from A1 to A3, labels of 40 by 14 on both.
    void sousLePointeur() {
        Plan p(u"A1 C2 A3 A1>C2"_qs);
        poserTraces(p.modele, {Plan::lireTrace(1, u"120,0 250,0 250,65 360,65"_qs)});
        const auto etiqueter = [](tLibelleFlux &flux, int lX, int lY) {
            flux.strLibelle = u"x"_qs;
            flux.nLargeurLibelle = 40;
            flux.nHauteurLibelle = 14;
            flux.lXLibelle = lX;
            flux.lYLibelle = lY;
        };
        etiqueter(p.modele.tabFluxH.modifier(1), 200, -40);
        p.modele.tabFluxH.modifier(1).lXAncrage = 250;
        tFluxV vertical;
        etiqueter(vertical, 70, 60);
        vertical.lX1 = vertical.lX2 = 60;
        vertical.lY1 = 22;
        vertical.lY2 = 108;
        p.modele.tabFluxV.ajouter(vertical);

        using Recherche = int (*)(const ModeleEtude &, PointLogique);
        const auto point = [](const ModeleEtude &m, PointLogique s) {
            return GEE_RechercherPointFluxISouris(m, s).nNumero;
        };
        const auto segment = [](const ModeleEtude &m, PointLogique s) {
            return GEE_RechercherSegmentFluxISouris(m, s).nNumero;
        };
        const struct {
            const char *nom;
            Recherche chercher;
            PointLogique souris;
            int attendu;
        } tabCas[] = {
            {"corner of a box", GEE_RechercherEtapeClic, {120, -22}, 1},
            {"beside a box", GEE_RechercherEtapeClic, {121, 0}, 0},
            {"point from 2 away", point, {252, 67}, 3},
            {"point from 3 away", point, {253, 65}, 0},
            {"segment from beside", segment, {300, 63}, 3},
            {"segment from 3 away", segment, {300, 62}, 0},
            {"vertical segment", segment, {248, 30}, 2},
            {"beyond the end", segment, {361, 65}, 0},
            {"corner of a label", GEE_RechercherLibelleFluxHSouris, {240, -26}, 1},
            {"under a label", GEE_RechercherLibelleFluxHSouris, {240, -25}, 0},
            {"anchor", GEE_RechercherAncrageFluxHSouris, {248, 2}, 1},
            {"vertical line", GEE_RechercherFluxVClic, {62, 22}, 1},
            {"its label", GEE_RechercherFluxVClic, {110, 74}, 1},
            {"above the line", GEE_RechercherFluxVClic, {60, 21}, 0},
        };
        for (const auto &cas : tabCas)
            QVERIFY2(cas.chercher(p.modele, cas.souris) == cas.attendu, cas.nom);
    }

    void ancrageTire() {
        Plan p(u"A1 C2 A3 A1>C2"_qs);
        poserTraces(p.modele, {Plan::lireTrace(1, u"120,0 250,0 250,65 360,65"_qs)});
        const auto place = [&](PointLogique souris) {
            return GEE_RechercherPositionAncrageFluxH(p.modele, 1, souris);
        };
        QCOMPARE(place({200, -9}), (PlaceAncrage{1, 1, {200, 0}}));
        QCOMPARE(place({20, 0}), (PlaceAncrage{1, 1, {120, 0}}));
        QCOMPARE(place({240, 30}), (PlaceAncrage{1, 2, {250, 30}}));
        QCOMPARE(place({300, 33}), (PlaceAncrage{1, 3, {300, 65}}));

        // Onto the line and not behind a box, but never beyond the line.
        tFluxV vertical;
        vertical.nIndEtapeAmont = 1;
        vertical.nIndEtapeAval = 3;
        p.modele.tabFluxV.ajouter(vertical);
        CAL_CalculerTraces(p.modele);
        const auto hauteur = [&](PointLogique souris) {
            const PointLogique a = GEE_RechercherPositionAncrageFluxV(p.modele, 1, souris);
            return a.x == 60 ? a.y : -1000;
        };
        QCOMPARE(hauteur({500, 50}), 50);
        QCOMPARE(hauteur({60, -90}), 22);
        QCOMPARE(hauteur({60, 130}), 108);
        QCOMPARE(hauteur({400, 60}), 43); // over C2
    }

    void etendueUtilisee() {
        Plan p;
        ModeleEtude &m = p.modele;
        QCOMPARE(GEE_RechercherMinLigneColonne(m), (Case{1, 1}));
        m.tabActeurs[7].lId = 1;
        QCOMPARE(GEE_RechercherMinLigneColonne(m), (Case{1, 7}));
        p = Plan(u"A1>B2"_qs);
        QCOMPARE(GEE_RechercherMinLigneColonne(m), (Case{2, 2}));
        poserTraces(m, {Plan::lireTrace(1, u"120,0 150,0 150,150 170,150 170,65 180,65"_qs)});
        QCOMPARE(GEE_RechercherMinLigneColonne(m), (Case{2, 3}));
        m.tabFluxI.modifier(1).bTraceAuto = true;
        QCOMPARE(GEE_RechercherMinLigneColonne(m), (Case{2, 2}));
    }
};

QTEST_GUILESS_MAIN(TestRecherches)
#include "recherches.moc"
