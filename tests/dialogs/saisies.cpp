#include "dialogs/dialoguesujet.h"
#include "dialogs/dlgflux.h"
#include "dialogs/editeurlibelle.h"
#include "support/dialogues.h"

#include "support/mesurefixe.h"
#include "support/plan.h"
#include "support/reponses.h"

#include <QCheckBox>
#include <QClipboard>
#include <QLineEdit>
#include <QtTest>

// The dialogs of steps and flows and the editor in place, as a user works with them.
class TestSaisies : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void creerEtape();
    void modifierEtape();
    void libelleExistant_data();
    void libelleExistant();
    void creerFlux();
    void clavierFlux();
    void dessinFlux_data();
    void dessinFlux();
    void collerRien();
    void surPlace_data();
    void surPlace();
    void surPlaceRefuse();
    void surPlaceGrandit();
};

// A1 is called "Départ", B1 "Arrivée".
static ModeleEtude deuxEtapes() {
    Plan plan(u"A1>B1"_qs);
    plan.modele.tabEtapes.modifier(1).strLibelle = u"Départ"_qs;
    plan.modele.tabEtapes.modifier(2).strLibelle = u"Arrivée"_qs;
    plan.modele.Chaines.definir(3, u"l'étape"_qs);
    plan.modele.Chaines.definir(4, u"de l'étape"_qs);
    plan.modele.Chaines.definir(5, u"une étape"_qs);
    plan.modele.Chaines.definir(6, u"une autre étape"_qs);
    return plan.modele;
}

void TestSaisies::creerEtape() {
    dlgEtape dialogue(deuxEtapes(), 0, nullptr);
    QCOMPARE(dialogue.windowTitle(), u"Création d'une étape"_qs);
    auto *ediLibelle = controle<QLineEdit>(&dialogue, u"ediLibelle"_qs);
    auto *ediCommentaire = controle<ChampTexte>(&dialogue, u"ediCommentaire"_qs);
    ediLibelle->setText(u"  "_qs);
    ediCommentaire->setPlainText(u" Vu.\nEntendu. "_qs);
    QVERIFY(!okPossible(&dialogue));
    ediLibelle->setText(u" Constat "_qs);
    confirmer(&dialogue);
    QCOMPARE(dialogue.result(), int(QDialog::Accepted));
    QCOMPARE(dialogue.texte(), (TexteObjet{u"Constat"_qs, u"Vu.\r\nEntendu."_qs}));
}

void TestSaisies::modifierEtape() {
    const Reponses reponses;
    dlgEtape dialogue(deuxEtapes(), 1, nullptr);
    QCOMPARE(dialogue.windowTitle(), u"Modification de l'étape"_qs);
    QVERIFY(!okPossible(&dialogue));
    controle<QLineEdit>(&dialogue, u"ediLibelle"_qs)->setText(u"DÉPART"_qs);
    confirmer(&dialogue);
    QCOMPARE(dialogue.result(), int(QDialog::Accepted));
    QVERIFY(reponses.textes.isEmpty());
}

void TestSaisies::libelleExistant_data() {
    QTest::addColumn<QMessageBox::StandardButton>("bouton");
    QTest::addColumn<bool>("bReste");
    QTest::addColumn<int>("nResultat");
    QTest::newRow("yes") << QMessageBox::Yes << false << int(QDialog::Accepted);
    QTest::newRow("no") << QMessageBox::No << false << int(QDialog::Rejected);
    QTest::newRow("cancel") << QMessageBox::Cancel << true << int(QDialog::Rejected);
}

void TestSaisies::libelleExistant() {
    QFETCH(QMessageBox::StandardButton, bouton);
    QFETCH(bool, bReste);
    const Reponses reponses({bouton});
    dlgEtape dialogue(deuxEtapes(), 2, nullptr);
    dialogue.show();
    auto *ediLibelle = controle<QLineEdit>(&dialogue, u"ediLibelle"_qs);
    ediLibelle->setText(u"départ"_qs);
    confirmer(&dialogue);
    QCOMPARE(reponses.textes, QStringList(u"Le libellé existe déjà pour une autre étape. "
                                          "Souhaitez-vous modifier tout de même l'étape ?"_qs));
    QTEST(dialogue.result(), "nResultat");
    QCOMPARE(dialogue.isVisible(), bReste);
    if (bReste) {
        QVERIFY(!okPossible(&dialogue));
        QTest::keyClicks(ediLibelle, u"Autre"_qs);
        QCOMPARE(ediLibelle->text(), u"Autre"_qs);
        QVERIFY(okPossible(&dialogue));
    }
}

void TestSaisies::creerFlux() {
    dlgFlux vide(deuxEtapes(), true, nullptr);
    QCOMPARE(vide.windowTitle(), u"Création d'un flux vertical"_qs);
    confirmer(&vide);
    QCOMPARE(vide.saisie(), SaisieFlux());

    dlgFlux dialogue(deuxEtapes(), false, nullptr);
    auto *chkCondition = controle<QCheckBox>(&dialogue, u"chkCondition"_qs);
    chkCondition->click();
    controle<QLineEdit>(&dialogue, u"ediCondition"_qs)->setText(u" si vent d'est "_qs);
    QCOMPARE(dialogue.saisie().strCondition, u"si vent d'est"_qs);
    chkCondition->click();
    QCOMPARE(dialogue.saisie(), SaisieFlux());
}

void TestSaisies::clavierFlux() {
    const ModeleEtude modele = deuxEtapes();
    dlgFlux dialogue(modele, {1, 1}, nullptr);
    dialogue.show();
    auto *onglets = controle<QTabWidget>(&dialogue, u"tabFlux"_qs);
    onglets->setCurrentIndex(1); // all of its boxes are locked
    QCOMPARE(dialogue.focusWidget()->objectName(), u"btnAnnuler"_qs);
    onglets->setCurrentIndex(0);
    QWidget *ediLibelle = dialogue.focusWidget();
    QTest::keyClicks(ediLibelle, u"a"_qs);
    QTest::keyClick(ediLibelle, Qt::Key_Return, Qt::ControlModifier);
    QTest::keyClicks(ediLibelle, u"b"_qs);
    QTest::keyClick(ediLibelle, Qt::Key_Return);
    QCOMPARE(dialogue.result(), int(QDialog::Accepted));
    QCOMPARE(dialogue.saisie().strLibelle, u"a\r\nb"_qs);
}

// The boxes of the tab "Dessin" in the order trace, label, anchor: ticked (x), not (-) or grey (~),
// in brackets when locked.
void TestSaisies::dessinFlux_data() {
    QTest::addColumn<QString>("plan");
    QTest::addColumn<bool>("bParLibelle");
    QTest::addColumn<bool>("bTraceAuto");
    QTest::addColumn<QString>("cases");
    QTest::newRow("automatic") << u"A1>B1"_qs << false << true << u"[x]-[x]"_qs;
    QTest::newRow("by hand") << u"A1>B1"_qs << false << false << u"--[x]"_qs;
    QTest::newRow("label of one link") << u"A1>B1"_qs << true << false << u"--[x]"_qs;
    QTest::newRow("label of two links") << u"A1>B1,B2"_qs << true << false << u"[~]-[x]"_qs;
    QTest::newRow("link of two") << u"A1>B1,B2"_qs << false << false << u"--[x]"_qs;
    QTest::newRow("group from outside") << u"A1,>B1"_qs << false << false << u"[-]-[x]"_qs;
}

void TestSaisies::dessinFlux() {
    QFETCH(QString, plan);
    QFETCH(bool, bParLibelle);
    QFETCH(bool, bTraceAuto);
    ModeleEtude modele = Plan(plan).modele;
    const int nLien = modele.tabFluxI.suivante(0);
    modele.tabFluxI.modifier(nLien).bTraceAuto = bTraceAuto;
    const int nFlux = modele.tabFluxI[nLien].nIndFluxH;
    modele.tabFluxH.modifier(nFlux).bPosAutoLibelle = false;

    const etapes::ObjetClic clic{.nIndFluxH = nFlux, .fluxI = {nLien, bParLibelle ? 0 : 1}};
    const dlgFlux dialogue(modele, choisirFlux(modele, clic), nullptr);
    QString cases;
    for (const char16_t *nom : {u"chkTrace", u"chkLibelle", u"chkAncrage"}) {
        const auto *caseACocher = controle<QCheckBox>(&dialogue, QString::fromUtf16(nom));
        const QString etat = QStringLiteral("-~x").mid(caseACocher->checkState(), 1);
        cases += caseACocher->isEnabled() ? etat : u'[' + etat + u']';
    }
    QTEST(cases, "cases");
    QVERIFY(!okPossible(&dialogue));
}

void TestSaisies::collerRien() {
    ChampTexte champ(u"champ"_qs);
    QApplication::clipboard()->setMimeData(new QMimeData);
    champ.paste();
    QCOMPARE(champ.texte(), QString());
}

void TestSaisies::surPlace_data() {
    QTest::addColumn<QString>("geste");
    QTest::addColumn<QString>("strRecu");
    QTest::newRow("Enter") << u"entree"_qs << u"Neuf"_qs;
    QTest::newRow("Shift+Enter") << u"majEntree"_qs << u"Neuf"_qs;
    QTest::newRow("Escape") << u"echap"_qs << QString();
    QTest::newRow("press on the plan") << u"plan"_qs << u"Neuf"_qs;
    QTest::newRow("press on a button") << u"bouton"_qs << u"Neuf"_qs;
}

void TestSaisies::surPlace() {
    QFETCH(QString, geste);
    QWidget fenetre;
    fenetre.resize(400, 300);
    QWidget image(&fenetre);
    image.resize(300, 300);
    QPushButton bouton(&fenetre);
    bouton.move(320, 0);
    EditeurLibelle editeur(u"ediModificationEtape"_qs, &image);
    fenetre.show();
    fenetre.activateWindow();

    QString strRecu;
    editeur.ouvrirBoite({10, 10, 122, 46}, Qt::white, u"Ancien"_qs, [&](const QString &strTexte) {
        strRecu += strTexte;
        return true;
    });
    const int nLigne = editeur.viewport()->y() + editeur.cursorRect().center().y();
    QVERIFY(std::abs(nLigne - editeur.height() / 2) <= 1); // in the middle, as in the plan
    QTest::keyClicks(&editeur, u"Neuf"_qs);
    // No press inside the box ends it, not even in the margin above its text.
    QTest::mouseClick(&editeur, Qt::LeftButton, {}, {60, 3});
    QTest::mouseClick(&editeur, Qt::MiddleButton, {}, {60, 3});
    QCoreApplication::processEvents();
    QVERIFY(editeur.estOuvert());
    if (geste == u"entree")
        QTest::keyClick(&editeur, Qt::Key_Return);
    else if (geste == u"majEntree")
        QTest::keyClick(&editeur, Qt::Key_Return, Qt::ShiftModifier);
    else if (geste == u"echap")
        QTest::keyClick(&editeur, Qt::Key_Escape);
    else
        QTest::mousePress(geste == u"plan" ? &image : static_cast<QWidget *>(&bouton),
                          Qt::LeftButton);
    QCoreApplication::processEvents();
    QTEST(strRecu, "strRecu");
    QVERIFY(!editeur.isVisible() && !editeur.estOuvert());
    QVERIFY(!bouton.isDown());
}

void TestSaisies::surPlaceRefuse() {
    QWidget image;
    EditeurLibelle editeur(u"ediModificationEtape"_qs, &image);
    image.show();
    editeur.ouvrirBoite({0, 0, 122, 46}, Qt::white, u"Ancien"_qs,
                        [](const QString &strTexte) { return strTexte == u"Bon"; });
    QTest::keyClicks(&editeur, u"Pris"_qs);
    QTest::keyClick(&editeur, Qt::Key_Return);
    QVERIFY(editeur.isVisible());
    QTest::keyClicks(&editeur, u"Bon"_qs); // takes the place of all that was there
    // The box may close while a question is still in front of its window.
    QWidget question;
    question.show();
    question.activateWindow();
    QTest::keyClick(&editeur, Qt::Key_Return);
    QVERIFY(!editeur.isVisible());
    QCOMPARE(image.focusWidget(), &image);
}

void TestSaisies::surPlaceGrandit() {
    const MesureFixe mesure;
    QWidget image;
    image.resize(500, 300);
    EditeurLibelle editeur(u"ediModificationFlux"_qs, &image);
    QString strRecu;
    editeur.ouvrirTexte({0, 0, 44, 16}, u"Appel"_qs, mesure, [&](const QString &strTexte) {
        strRecu = strTexte;
        return true;
    });
    QTest::keyClicks(&editeur, u"0123456789"_qs);
    QCOMPARE(editeur.size(), QSize(70, 30));
    QTest::keyClick(&editeur, Qt::Key_Return, Qt::ControlModifier);
    QTest::keyClicks(&editeur, u"ab"_qs);
    QCOMPARE(editeur.size(), QSize(70, 44));
    QTest::keyClick(&editeur, Qt::Key_Return);
    QCOMPARE(strRecu, u"0123456789\r\nab"_qs);
}

QTEST_MAIN(TestSaisies)
#include "saisies.moc"
