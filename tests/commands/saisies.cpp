#include "commands/saisiesetapes.h"

#include "dialogs/editeurlibelle.h"
#include "plans/steps/commandesetapes.h"
#include "support/dialogues.h"
#include "support/essaifenetre.h"
#include "support/pannes.h"
#include "support/reponses.h"

#include <QtTest>
#include <QtWidgets>

// The commands that ask for texts, in the window of a study.
class TestSaisiesEtapes : public EssaiFenetre {
    Q_OBJECT

private Q_SLOTS:
    void init();
    void creerEtape();
    void creerEtapeSurPlace();
    void renommerSurPlace_data();
    void renommerSurPlace();
    void flux();
    void traceRendue();
    void ecritureEnEchec();

private:
    // Types a label, a comment and a condition into the next dialog and presses its "OK".
    void repondre(const QStringList &textes) {
        QTimer::singleShot(0, this, [textes] {
            QWidget *dialogue = QApplication::activeModalWidget();
            if (textes.size() == 3)
                controle<QCheckBox>(dialogue, u"chkCondition"_qs)->setChecked(true);
            const QString champs[] = {u"ediLibelle"_qs, u"ediCommentaire"_qs, u"ediCondition"_qs};
            for (int i = 0; i < textes.size(); ++i) {
                QWidget *champ = controle(dialogue, champs[i]);
                QMetaObject::invokeMethod(champ, "selectAll");
                QTest::keyClicks(champ, textes[i]);
            }
            confirmer(dialogue);
        });
    }
    EditeurLibelle *editeur(const char16_t *nom) {
        return m_fenetre->findChild<EditeurLibelle *>(QString::fromUtf16(nom));
    }
    const ModeleEtude &modele() const { return m_fenetre->modele(); }
    QString etapeLue() {
        return lire(u"format('%s|%s',LIB_ELEMENT,COM_ELEMENT)"_qs, u"ELEMENT"_qs);
    }
    QString fluxLu() {
        return lire(u"format('%s|%s|%d|%s',LIB_FLUXH,COM_FLUXH,AVEC_COND_FLUXH,EXP_COND_FLUXH)"_qs,
                    u"FLUXH"_qs);
    }

    std::unique_ptr<wndEtude> m_fenetre;
};

void TestSaisiesEtapes::init() {
    m_fenetre.reset();
    preparer();
    m_fenetre = ouvrir();
    m_fenetre->show();
}

void TestSaisiesEtapes::creerEtape() {
    QVERIFY(!CreerEtape(*m_fenetre, {99, 1}, false));
    QCOMPARE(m_cadre->strDernierMessage, u"En dehors de la grille."_qs);
    repondre({u"Effraction"_qs, u"vue"_qs});
    QVERIFY(CreerEtape(*m_fenetre, {2, 1}, false));
    QCOMPARE(modele().tabEtapes[1].strLibelle, u"Effraction"_qs);
    QCOMPARE(etapeLue(), u"Effraction|vue"_qs);
}

void TestSaisiesEtapes::creerEtapeSurPlace() {
    QVERIFY(CreerEtape(*m_fenetre, {2, 1}, true));
    const QString strDefaut = u"Nouveau concept A"_qs;
    QCOMPARE(lire(u"LIB_ELEMENT"_qs, u"ELEMENT"_qs), strDefaut);
    EditeurLibelle *edi = editeur(u"ediModificationEtape");
    QVERIFY(edi->isVisible() && m_fenetre->estEnSaisie());
    QCOMPARE(edi->texte(), strDefaut);
    QTest::keyClicks(edi, u"Effraction"_qs);
    QTest::keyClick(edi, Qt::Key_Return);
    QVERIFY(!m_fenetre->estEnSaisie());
    QCOMPARE(lire(u"LIB_ELEMENT"_qs, u"ELEMENT"_qs), u"Effraction"_qs);
}

// A label that another step bears already.
void TestSaisiesEtapes::renommerSurPlace_data() {
    QTest::addColumn<QMessageBox::StandardButton>("bouton");
    QTest::addColumn<QString>("strLibelle");
    QTest::addColumn<bool>("bOuvert");
    QTest::newRow("yes") << QMessageBox::Yes << u"fuite"_qs << false;
    QTest::newRow("no") << QMessageBox::No << u"Entrée"_qs << false;
    QTest::newRow("cancel") << QMessageBox::Cancel << u"Entrée"_qs << true;
}

void TestSaisiesEtapes::renommerSurPlace() {
    QFETCH(QMessageBox::StandardButton, bouton);
    for (const auto &[nColonne, strLibelle] : {std::pair(1, u"Entrée"_qs), {2, u"Fuite"_qs}})
        m_fenetre->etude().executer(ajouterEtape(modele(), {nColonne, 1}, strLibelle));
    const Reponses reponses({bouton});
    ModifierEtape(*m_fenetre, 1, true);
    EditeurLibelle *edi = editeur(u"ediModificationEtape");
    QTest::keyClicks(edi, u"fuite"_qs);
    QTest::keyClick(edi, Qt::Key_Return);
    QCOMPARE(reponses.textes.size(), 1);
    QTEST(modele().tabEtapes[1].strLibelle, "strLibelle");
    QTEST(m_fenetre->estEnSaisie(), "bOuvert");
}

void TestSaisiesEtapes::flux() {
    for (int nColonne : {1, 3})
        m_fenetre->etude().executer(ajouterEtape(modele(), {nColonne, 1}, u"Étape"_qs));
    repondre({u"Appel"_qs, u"entendu"_qs, u"feu"_qs});
    QVERIFY(CreerFlux(*m_fenetre, {1}, {.nIndEtape = 2}, false));
    QCOMPARE(fluxLu(), u"Appel|entendu|1|feu"_qs);

    // In place on its label; by the dialog when the plan is enlarged.
    const tFluxH &flux = modele().tabFluxH[1];
    const etapes::ObjetClic clic{
        .point = {flux.lXLibelle + 2, flux.lYLibelle + 2}, .nIndFluxH = 1, .fluxI = {1}};
    ModifierFlux(*m_fenetre, clic, true);
    EditeurLibelle *edi = editeur(u"ediModificationFlux");
    QTest::keyClicks(edi, u"Courrier"_qs);
    QTest::keyClick(edi, Qt::Key_Return);
    QCOMPARE(fluxLu(), u"Courrier|entendu|1|feu"_qs);

    m_fenetre->planEtapes()->zoomer(3);
    repondre({u"Visite"_qs, u"vue"_qs, u"eau"_qs});
    QVERIFY(ModifierFlux(*m_fenetre, clic, true));
    QCOMPARE(fluxLu(), u"Visite|vue|1|eau"_qs);
}

void TestSaisiesEtapes::traceRendue() {
    for (int nColonne : {1, 2})
        m_fenetre->etude().executer(ajouterEtape(modele(), {nColonne, 1}, u"Étape"_qs));
    QVERIFY(CreerFlux(*m_fenetre, {1}, {.nIndEtape = 2}, true));
    Edition aLaMain;
    aLaMain.planifier = [](ModeleEtude &m) {
        tFluxI &lien = m.tabFluxI.modifier(1);
        lien.bTraceAuto = false;
        for (int i = 1; i <= lien.nNbPoints; ++i)
            lien.tabPointsGrille[i] = m.geometrie.grille(lien.tabPoints[i]);
    };
    QVERIFY(m_fenetre->etude().executer(aLaMain));
    QCOMPARE(lire(u"TRACE_AUTO_FLUXI"_qs, u"FLUXI"_qs), u"0"_qs);
    QVERIFY(ModifierFlux(*m_fenetre, {.nIndFluxH = 1, .fluxI = {1, 1}}, true));
    QCOMPARE(lire(u"TRACE_AUTO_FLUXI"_qs, u"FLUXI"_qs), u"1"_qs);
}

// A write that fails leaves what was typed where it was: in the dialog, and in the box.
void TestSaisiesEtapes::ecritureEnEchec() {
    const Reponses reponses;
    preparerPannes(*m_connexion);
    armerPanne(*m_connexion, 1);
    repondre({u"Effraction"_qs, u"vue"_qs});
    QTimer retour;
    connect(&retour, &QTimer::timeout, this, [&] {
        QWidget *dialogue = QApplication::activeModalWidget();
        if (reponses.textes.isEmpty() || !dialogue || dialogue->objectName() != u"dlgEtape")
            return;
        retour.stop();
        armerPanne(*m_connexion, 0);
        repondre({});
    });
    retour.start(1);
    QVERIFY(CreerEtape(*m_fenetre, {2, 1}, false));
    QCOMPARE(etapeLue(), u"Effraction|vue"_qs);

    armerPanne(*m_connexion, 1);
    ModifierEtape(*m_fenetre, 1, true);
    EditeurLibelle *edi = editeur(u"ediModificationEtape");
    QTest::keyClicks(edi, u"Bris"_qs);
    QTest::keyClick(edi, Qt::Key_Return);
    QCOMPARE(reponses.textes.size(), 2);
    QVERIFY(m_fenetre->estEnSaisie());
    QCOMPARE(edi->texte(), u"Bris"_qs);
}

QTEST_MAIN(TestSaisiesEtapes)
#include "saisies.moc"
