#include "plans/steps/recherches.h"

#include <QtTest>

class TestActeurs : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void clic_data();
    void clic();
};

void TestActeurs::clic_data() {
    QTest::addColumn<int>("y");
    QTest::addColumn<int>("rangee");
    QTest::newRow("middle") << 0 << 1;
    QTest::newRow("lower edge") << 24 << 1;
    QTest::newRow("between two boxes") << 25 << 0;
    QTest::newRow("second lane") << 70 << 2;
    QTest::newRow("lane without an actor") << 140 << 0;
    QTest::newRow("above the plan") << -24 << 0;
    QTest::newRow("below the plan") << 280 << 0;
}

void TestActeurs::clic() {
    ModeleEtude modele;
    modele.geometrie.nNbLignes = 4;
    modele.geometrie.nHauteurElement = 40;
    modele.geometrie.nEntreElementsY = 16;
    modele.geometrie.nHauteurLigne = 70;
    for (int nLigne : {1, 2, 5})
        modele.tabActeurs[nLigne].lId = nLigne;
    QFETCH(int, y);
    QTEST(GES_RechercherActeurClic(modele, y), "rangee");
}

QTEST_GUILESS_MAIN(TestActeurs)
#include "acteurs.moc"
