#include "plans/drawing/disposition.h"

#include "study/arbre.h"
#include "study/grille.h"

#include <QtTest>

class TestDisposition : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void coordonnees_data();
    void coordonnees();
    void racineSeule();
    void arbre();
    void sousArbre();
};

void TestDisposition::coordonnees_data() {
    QTest::addColumn<int>("colonne");
    QTest::addColumn<int>("ligne");
    QTest::newRow("A1") << 1 << 1;
    QTest::newRow("Z3") << 26 << 3;
    QTest::newRow("AA1") << 27 << 1;
    QTest::newRow("AZ12") << 52 << 12;
    QTest::newRow("BA40") << 53 << 40;
    QTest::newRow("BH1") << 60 << 1;
}

void TestDisposition::coordonnees() {
    QFETCH(int, colonne);
    QFETCH(int, ligne);
    QCOMPARE(AFE_CalculerCoordonneesEtape(colonne, ligne),
             QString::fromLatin1(QTest::currentDataTag()));
}

void TestDisposition::racineSeule() {
    ModeleEtude modele;
    const EtendueArbre etendue = AFH_CalculerDisposition(modele);
    QCOMPARE(etendue.lHDessus, 0);
    QCOMPARE(etendue.lHDessous, 0);
    QCOMPARE(etendue.nNiveauMax, 1);
    QCOMPARE(modele.tabElements[1].lY, 0);
}

// Lines are 58 apart and columns 148.
void TestDisposition::arbre() {
    ModeleEtude modele;
    const int etape1 = ajouterFils(modele, ModeleEtude::nRacine);
    const int etape2 = ajouterFils(modele, ModeleEtude::nRacine);
    const int hypothese1 = ajouterFils(modele, etape1);
    const int hypothese2 = ajouterFils(modele, etape1);
    const int argument = ajouterFils(modele, hypothese2);
    const int replie = ajouterFils(modele, etape2);
    ajouterFils(modele, replie);
    ajouterFils(modele, replie);
    modele.tabElements.modifier(replie).bDeploiement = false;

    const EtendueArbre etendue = AFH_CalculerDisposition(modele);
    const auto position = [&](int place) {
        return std::pair(modele.tabElements[place].lX, modele.tabElements[place].lY);
    };
    // Lines 0, 1 and 2; the first step at 0.5, the root halfway to the second: 72.5, so at 72.
    QCOMPARE(position(ModeleEtude::nRacine), std::pair(0, 0));
    QCOMPARE(position(etape1), std::pair(148, 29 - 72));
    QCOMPARE(position(hypothese1), std::pair(296, 0 - 72));
    QCOMPARE(position(hypothese2), std::pair(296, 58 - 72));
    QCOMPARE(position(argument), std::pair(444, 58 - 72));
    QCOMPARE(position(etape2), std::pair(148, 116 - 72));
    QCOMPARE(position(replie), std::pair(296, 116 - 72));
    QCOMPARE(etendue.lHDessus, 72);
    QCOMPARE(etendue.lHDessous, 44);
    QCOMPARE(etendue.nNiveauMax, 4);
}

void TestDisposition::sousArbre() {
    ModeleEtude modele;
    const int hypothese = ajouterFils(modele, ajouterFils(modele, ModeleEtude::nRacine));
    const int argument1 = ajouterFils(modele, hypothese);
    ajouterFils(modele, hypothese);
    const EtendueArbre etendue = AFH_CalculerDisposition(modele, hypothese, -2 * 148, 10);
    QCOMPARE(modele.tabElements[hypothese].lX, 0);
    QCOMPARE(modele.tabElements[hypothese].lY, 10);
    QCOMPARE(modele.tabElements[argument1].lX, 148);
    QCOMPARE(modele.tabElements[argument1].lY, 10 - 29);
    QCOMPARE(etendue.lHDessus, 29);
    QCOMPARE(etendue.lHDessous, 29);
}

QTEST_GUILESS_MAIN(TestDisposition)
#include "disposition.moc"
