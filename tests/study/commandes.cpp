#include "study/commandes.h"

#include <QtTest>

// The states as a row of flags: tools, copy, search, zoom in, normal view, zoom out,
// deploy, fold.
static QString resumer(const EtatCommandes &e) {
    QString strResume;
    for (bool b : {e.bOutils, e.bCopier, e.bRechercher, e.bZoomAvant, e.bZoomNormal, e.bZoomArriere,
                   e.bDeployerTout, e.bReplierTout})
        strResume += b ? u'1' : u'0';
    return strResume;
}

class TestCommandes : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void etats_data() {
        QTest::addColumn<Onglet>("onglet");
        QTest::addColumn<bool>("bAdministration");
        QTest::addColumn<EtatPlan>("plan"); // the shown plan; the other one is empty
        QTest::addColumn<QString>("strAttendu");

        const EtatPlan plein{.bVide = false};
        const auto zoom = [](int n) { return EtatPlan{.bVide = false, .nIndiceZoom = n}; };
        QTest::newRow("steps") << Onglet::Etapes << true << plein << "11110100";
        QTest::newRow("steps, empty") << Onglet::Etapes << true << EtatPlan{} << "10010100";
        QTest::newRow("steps, read-only") << Onglet::Etapes << false << plein << "01110100";
        QTest::newRow("greatest zoom") << Onglet::Etapes << true << zoom(19) << "11101100";
        QTest::newRow("one below") << Onglet::Etapes << true << zoom(18) << "11111100";
        QTest::newRow("smallest zoom") << Onglet::Etapes << true << zoom(-9) << "11111000";
        QTest::newRow("one above") << Onglet::Etapes << true << zoom(-8) << "11111100";
        QTest::newRow("overview") << Onglet::Etapes << true
                                  << EtatPlan{.bVide = false, .bVue = true, .nIndiceZoom = 3}
                                  << "11100000";
        QTest::newRow("tree") << Onglet::Hypotheses << true << plein << "11110111";
        QTest::newRow("tree, only the root")
            << Onglet::Hypotheses << true << EtatPlan{} << "10010111";
        for (Onglet onglet : {Onglet::Temoins, Onglet::Pieces, Onglet::Acteurs})
            QTest::addRow("grid %d", int(onglet)) << onglet << true << plein << "00000000";
    }
    void etats() {
        QFETCH(Onglet, onglet);
        QFETCH(bool, bAdministration);
        QFETCH(EtatPlan, plan);
        EtatEtude etude{.onglet = onglet, .bAdministration = bAdministration};
        (onglet == Onglet::Hypotheses ? etude.hypotheses : etude.etapes) = plan;
        const EtatCommandes etat = GES_EtablirEtatBoutons(etude);
        QTEST(resumer(etat), "strAttendu");
        QVERIFY(etat.bEtude);
        QCOMPARE(etat.bModifiable, bAdministration);
    }

    void sansEtude() { QCOMPARE(GES_EtablirEtatBoutons(std::nullopt), EtatCommandes{}); }

    void arbreDeployeOuReplie() {
        EtatEtude etude{.onglet = Onglet::Hypotheses, .bToutDeploye = true};
        QVERIFY(!GES_EtablirEtatBoutons(etude).bDeployerTout);
        QVERIFY(GES_EtablirEtatBoutons(etude).bReplierTout);
    }
};

QTEST_GUILESS_MAIN(TestCommandes)
#include "commandes.moc"
