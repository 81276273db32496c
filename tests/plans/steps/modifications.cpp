#include "plans/steps/modifications.h"
#include "plans/hypotheses/textes.h"

#include "support/plan.h"

#include <QTest>

class TestModifications : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void rendreTraces_data();
    void rendreTraces();
    void textesFlux();
    void libelleEtape();
    void libelleFlux();
};

// Traces drawn by hand before, and those left after the first link was given back.
void TestModifications::rendreTraces_data() {
    QTest::addColumn<QString>("plan");
    QTest::addColumn<int>("nRestent");
    QTest::addColumn<bool>("bVerrouille");
    QTest::newRow("one link") << u"A1>B1"_qs << 0 << false;
    QTest::newRow("its neighbour") << u"A1>B1 A2>B2"_qs << 1 << false;
    QTest::newRow("divergent") << u"A1>B1,B2,B3"_qs << 0 << false;
    QTest::newRow("from outside") << u">A1"_qs << 0 << false;
    QTest::newRow("group from outside") << u"A1,>B2"_qs << 0 << true;
}

void TestModifications::rendreTraces() {
    QFETCH(QString, plan);
    ModeleEtude modele = Plan(plan).modele;
    for (int k = 0; (k = modele.tabFluxI.suivante(k));)
        modele.tabFluxI.modifier(k).bTraceAuto = false;
    QTEST(estTraceVerrouille(modele, 1), "bVerrouille");
    rendreTraceAuto(1).planifier(modele);
    int nRestent = 0;
    for (const auto [k, lien] : modele.tabFluxI)
        nRestent += !lien.bTraceAuto;
    QTEST(nRestent, "nRestent");
}

void TestModifications::textesFlux() {
    ModeleEtude modele = Plan(u"A1>B1"_qs).modele;
    tFluxH &flux = modele.tabFluxH.modifier(1);
    flux.bPosAutoLibelle = flux.bPosAutoAncrage = false;
    flux.nIndFluxILibelle = flux.nIndFluxIAncrage = 1;

    SaisieFlux saisie{{u"Appel"_qs, u"Vers minuit"_qs}, true, u"sans réponse"_qs};
    saisie.bPosAutoLibelle = true;
    appliquerEdition(modele, changerFlux({1, 1}, saisie));
    const tFluxH &apres = modele.tabFluxH[1];
    QCOMPARE(apres.strCondition, u"sans réponse"_qs);
    QCOMPARE(QSize(apres.nLargeurLibelle, apres.nHauteurLibelle), QSize(14 * 6, 28));
    QVERIFY(apres.bPosAutoLibelle && !apres.nIndFluxILibelle);
    QVERIFY(!apres.bPosAutoAncrage && apres.nIndFluxIAncrage == 1);
}

void TestModifications::libelleEtape() {
    ModeleEtude modele = Plan(u"A1 B1"_qs).modele;
    modele.tabEtapes.modifier(1).strLibelle = u"Départ"_qs;
    modele.tabEtapes.modifier(2).strLibelle = u"Arrivée"_qs;
    modele.tabEtapes.modifier(2).nIndElement = modele.tabElements.ajouter({});
    modele.Chaines.definir(5, u"une étape"_qs);
    const auto modifier = [&](const QString &strTexte) {
        return renommerSujet(modele, sujetEtape(modele, 2), strTexte);
    };
    QVERIFY(!modifier(u"Arrivée"_qs).planifier);
    QCOMPARE(modifier({}).strRefus, u"Une étape possède un libellé."_qs);
    QCOMPARE(modifier(u"départ"_qs).questions.size(), 1);
    const Edition edition = modifier(u"ARRIVÉE"_qs);
    QVERIFY(edition.questions.isEmpty());
    edition.planifier(modele);
    QCOMPARE(modele.tabEtapes[2].strLibelle, u"ARRIVÉE"_qs);
    QCOMPARE(modele.tabElements[modele.tabEtapes[2].nIndElement].strLibelle, u"ARRIVÉE"_qs);
}

// A flow may have no label; then its condition alone takes room.
void TestModifications::libelleFlux() {
    ModeleEtude modele = Plan(u"A1>B1"_qs).modele;
    modele.tabFluxH.modifier(1).strLibelle = u"Appel"_qs;
    modele.tabFluxH.modifier(1).strCondition = u"si"_qs;
    const Edition edition = renommerFlux(modele, {1, 1}, {});
    QVERIFY(edition.strRefus.isEmpty() && edition.questions.isEmpty());
    appliquerEdition(modele, edition);
    QCOMPARE(modele.tabFluxH[1].nLargeurLibelle, 4 * 6);
}

QTEST_GUILESS_MAIN(TestModifications)
#include "modifications.moc"
