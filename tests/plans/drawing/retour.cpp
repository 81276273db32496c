#include "plans/drawing/retouretapes.h"
#include "plans/drawing/retourhypotheses.h"
#include "support/plan.h"

#include <QtTest>

class TestRetour : public QObject {
    Q_OBJECT

    static QStringList ecrire(const Retour &retour) {
        QStringList figures;
        for (const Figure &figure : retour)
            figures.append(ecrirePoints(figure.points, 0, int(figure.points.size()) - 1));
        return figures;
    }

private Q_SLOTS:
    void traces_data() {
        QTest::addColumn<QStringList>("traces");
        QTest::addColumn<QStringList>("figures");
        QTest::newRow("a single link")
            << QStringList{u"0,0 50,0 50,20 90,20"_qs} << QStringList{u"0,0 50,0 50,20 90,20"_qs};
        QTest::newRow("common end")
            << QStringList{u"0,0 50,0 50,40 90,40"_qs, u"0,80 50,80 50,40 90,40"_qs}
            << QStringList{u"50,0 50,80"_qs, u"0,0 50,0"_qs, u"50,40 90,40"_qs, u"0,80 50,80"_qs};
        QTest::newRow("a later segment contains an earlier one")
            << QStringList{u"20,0 30,0"_qs, u"0,0 90,0"_qs} << QStringList{u"0,0 90,0"_qs};
        QTest::newRow("a later segment joins two that were apart")
            << QStringList{u"0,0 20,0"_qs, u"40,0 60,0"_qs, u"10,0 50,0"_qs}
            << QStringList{u"0,0 60,0"_qs};
        QTest::newRow("apart on one line, and without length")
            << QStringList{u"20,0 0,0"_qs, u"40,0 60,0 60,0 60,0"_qs}
            << QStringList{u"20,0 0,0"_qs, u"40,0 60,0"_qs};
    }
    void traces() {
        QFETCH(QStringList, traces);
        QFETCH(QStringList, figures);
        QList<TraceFluxI> lues;
        for (const QString &trace : traces)
            lues.append(Plan::lireTrace(1, trace));
        QCOMPARE(ecrire(AFE_DessinerTracesSouris(lues)), figures);
    }

    void ancrageEtLibelle() {
        GeometrieEtude geometrie;
        geometrie.nHauteurLibelle = 20;
        tFluxH flux;
        flux.nLargeurLibelle = 41;
        flux.nHauteurLibelle = 10;
        flux.lXAncrage = 20;
        flux.lYAncrage = 50;
        // Tied to the nearest corner or middle; the lower middle is at 20.5, so at 20.
        QCOMPARE(ecrire(AFE_DessinerAncrageSouris(geometrie, flux, {20, 50})),
                 (QStringList{u"16,46 24,54"_qs, u"20,10 20,50"_qs}));
        QCOMPARE(ecrire(AFE_DessinerLibelleSouris(flux, {100, 0})),
                 (QStringList{u"100,10 20,50"_qs, u"100,0 141,10"_qs}));

        flux.bAvecCondition = true;
        QCOMPARE(ecrire(AFE_DessinerAncrageSouris(geometrie, flux, {41, 10})),
                 QStringList{u"36,10 41,5 46,10 41,15"_qs}); // on the box's corner: nothing to tie
        flux.nLargeurLibelle = 0;
        QCOMPARE(AFE_DessinerAncrageSouris(geometrie, flux, {200, 50}).size(), 1);
    }

    void etape() {
        GeometrieEtude geometrie;
        geometrie.nHauteurElement = 45;
        QCOMPARE(ecrire({AFE_DessinerEtapeSouris(geometrie, 2, 1)}),
                 QStringList{u"180,-22 300,22"_qs});
    }

    // Among the hypotheses of a step: columns of 148, boxes of 120 by 44, texts 14 high.
    void placeParmiLesFreres() {
        ModeleEtude modele;
        const auto element = [&](TypeElement type, int nIndPere, int lX, int lY) {
            tElement e;
            e.nType = type;
            e.nIndPere = nIndPere;
            e.lX = lX;
            e.lY = lY;
            return modele.tabElements.ajouter(e);
        };
        const int pere = element(TypeElement::Etape, ModeleEtude::nRacine, 0, 100);
        const int un = element(TypeElement::Hypothese, pere, 148, 0);
        const int deux = element(TypeElement::Hypothese, pere, 148, 75);
        const int moi = element(TypeElement::Hypothese, pere, 148, 200);
        const auto placer = [&](int nPrecedent, int nSuivant) {
            return ecrire(AFH_DessinerDeplacementSouris(modele, moi, nPrecedent, nSuivant));
        };
        QCOMPARE(placer(0, un),
                 (QStringList{u"120,100 134,100 134,-29 148,-29"_qs, u"148,-34 268,-24"_qs}));
        QCOMPARE(placer(un, deux),
                 (QStringList{u"120,100 134,100 134,38 148,38"_qs, u"148,33 268,43"_qs}));
        QCOMPARE(placer(deux, 0),
                 (QStringList{u"120,100 134,100 134,104 148,104"_qs, u"148,99 268,109"_qs}));
    }
};

QTEST_GUILESS_MAIN(TestRetour)
#include "retour.moc"
