#include "support/dialogues.h"
#include "frame/dlgnouveau.h"
#include "frame/dlgouvrir.h"

#include "foundation/odbc.h"
#include "frame/grilleetudes.h"
#include "support/bac.h"
#include "support/reponses.h"

#include <QComboBox>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QTabWidget>
#include <QtTest>

// Both dialogs, as a user works with them.
class TestDialogues : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void initTestCase();
    void ordreDesChamps();
    void ouvrirEtudeCourante();
    void ouvrirSansEtude();
    void changerDeBase();
    void ouvrirRecente();
    void trier();
    void choixVisible();
    void nouvelleEtude();
    void libelleExistant();
    void baseACreer_data();
    void baseACreer();

private:
    Bac m_bac;
    QString m_strBase;
    const QList<tModele> m_modeles{{0, u"Générique"_qs}, {3, u"Enquête"_qs}};
};

// Types a path and confirms it with Enter, which must leave the dialog open.
static void saisirBase(QDialog &dialogue, const QString &strBase) {
    dialogue.show();
    auto *cboBases = controle<QComboBox>(&dialogue, u"cboBases"_qs);
    cboBases->setFocus();
    cboBases->clearEditText();
    QTest::keyClicks(cboBases, strBase);
    QTest::keyClick(cboBases, Qt::Key_Return);
    QVERIFY(dialogue.isVisible());
}

void TestDialogues::initTestCase() {
    m_strBase = m_bac.creerAffaire();
    ODBC_Connecter(u"Essai"_qs, m_strBase)
        ->executer(u"Insert Into ETUDE (ID_ETUDE,ID_MODELE,LIB_ETUDE) Values "
                   "(1,3,'Zones'),(2,Null,'Étapes'),(3,Null,'Faits')"_qs);
}

// The keyboard goes through the fields as the eye does, and begins where the user has to.
void TestDialogues::ordreDesChamps() {
    const auto parcourir = [](QDialog &dialogue) {
        dialogue.show();
        const bool bActif = QTest::qWaitForWindowActive(&dialogue);
        QStringList strNoms;
        while (bActif && !strNoms.contains(dialogue.focusWidget()->objectName())) {
            strNoms.append(dialogue.focusWidget()->objectName());
            QTest::keyClick(&dialogue, Qt::Key_Tab);
        }
        return strNoms.join(u' ');
    };
    dlgNouveau nouveau(dlgNouveau::Creation, m_modeles, {}, nullptr);
    QCOMPARE(parcourir(nouveau),
             u"cboBases tobAcceder ediLibelle cboModeles griExistant btnAnnuler"_qs);
    dlgOuvrir ouvrir(dlgOuvrir::Ouverture, m_modeles, {}, nullptr);
    QCOMPARE(parcourir(ouvrir), u"cboBases tobAcceder griExistant btnAnnuler"_qs);
}

void TestDialogues::ouvrirEtudeCourante() {
    dlgOuvrir dialogue(dlgOuvrir::Destruction, m_modeles, tEtudeRecente{3, {}, m_strBase, {}},
                       nullptr);
    QCOMPARE(dialogue.windowTitle(), u"Détruire..."_qs);
    confirmer(&dialogue);
    QCOMPARE(dialogue.result(), int(QDialog::Accepted));
    QCOMPARE(dialogue.etudeChoisie(), (tEtudeRecente{3, u"Faits"_qs, m_strBase, u"Générique"_qs}));
}

void TestDialogues::ouvrirSansEtude() {
    dlgOuvrir dialogue(dlgOuvrir::Ouverture, m_modeles, {}, nullptr);
    QVERIFY(!okPossible(&dialogue));
    saisirBase(dialogue, m_strBase);
    QVERIFY(okPossible(&dialogue));
    QCOMPARE(dialogue.etudeChoisie()->strLibelleEtude, u"Étapes"_qs);
}

// What was listed must not be chosen once the path names something else.
void TestDialogues::changerDeBase() {
    dlgOuvrir dialogue(dlgOuvrir::Ouverture, m_modeles, tEtudeRecente{3, {}, m_strBase, {}},
                       nullptr);
    QTest::keyClick(controle<QComboBox>(&dialogue, u"cboBases"_qs), Qt::Key_Backspace);
    QVERIFY(!okPossible(&dialogue));
    QVERIFY(!dialogue.etudeChoisie());
    saisirBase(dialogue, m_bac.chemin(u"rien/Affaire.mdb"_qs));
    QVERIFY(!okPossible(&dialogue));
    const auto *staInformation = controle<QLabel>(&dialogue, u"staInformation"_qs);
    QVERIFY(staInformation->isVisible() &&
            staInformation->text().startsWith(u"Le répertoire ["_qs));
    saisirBase(dialogue, m_bac.chemin(QString(240, u'W') + u"/Affaire.mdb"_qs));
    QCoreApplication::processEvents();
    QVERIFY(dialogue.width() <= dialogue.screen()->availableSize().width());
}

void TestDialogues::ouvrirRecente() {
    const tEtudeRecente recente{8, u"Ailleurs"_qs, u"/autre/Affaire.mdb"_qs, u"Enquête"_qs};
    StockerRegistration(recente);
    dlgOuvrir dialogue(dlgOuvrir::Ouverture, m_modeles, tEtudeRecente{3, {}, m_strBase, {}},
                       nullptr);
    QCOMPARE(controle<QComboBox>(&dialogue, u"cboBases"_qs)->findText(recente.strBase), 0);
    controle<QTabWidget>(&dialogue, u"tabOuvrir"_qs)->setCurrentIndex(1);
    QCOMPARE(dialogue.etudeChoisie(), recente);
    EnleverRegistration(recente);
}

void TestDialogues::trier() {
    dlgOuvrir dialogue(dlgOuvrir::Ouverture, m_modeles, tEtudeRecente{1, {}, m_strBase, {}},
                       nullptr);
    dialogue.show();
    auto *griExistant = controle<GrilleEtudes>(&dialogue, u"griExistant"_qs);
    const auto ordre = [&] {
        QStringList strLibelles;
        for (const tEtudeRecente &etude : griExistant->etudes())
            strLibelles.append(etude.strLibelleEtude.left(1));
        return strLibelles.join(QString());
    };
    QHeaderView *entete = griExistant->horizontalHeader();
    const auto cliquer = [&](int nColonne) {
        QTest::mouseClick(entete->viewport(), Qt::LeftButton, {},
                          {entete->sectionPosition(nColonne) + 9, 9});
    };
    QCOMPARE(ordre(), u"ÉFZ"_qs);
    cliquer(0);
    QCOMPARE(ordre(), u"ZFÉ"_qs);
    QCOMPARE(dialogue.etudeChoisie()->lIdEtude, 1); // sorting chooses nothing else
    cliquer(1);
    QCOMPARE(ordre().left(1), u"Z"_qs);
}

// "OK" takes the chosen study, also to destroy it: it has to be seen.
void TestDialogues::choixVisible() {
    dlgOuvrir dialogue(dlgOuvrir::Destruction, m_modeles, tEtudeRecente{1, {}, m_strBase, {}},
                       nullptr);
    dialogue.show();
    auto *griExistant = controle<GrilleEtudes>(&dialogue, u"griExistant"_qs);
    QWidget *zone = griExistant->viewport();
    const QPoint choisie = griExistant->visualItemRect(griExistant->currentItem()).center();
    QTest::mouseClick(zone, Qt::LeftButton, {}, zone->rect().bottomLeft() + QPoint(9, -9));
    QCOMPARE(griExistant->selectedItems().size(), 2);
    QTest::mouseClick(zone, Qt::LeftButton, Qt::ControlModifier, choisie);
    QCOMPARE(griExistant->selectedItems().size(), 2);
    QCOMPARE(dialogue.etudeChoisie()->lIdEtude, 1);
}

void TestDialogues::nouvelleEtude() {
    const tModele modeleLong{4, QString(255, u'W')};
    dlgNouveau dialogue(dlgNouveau::Creation, m_modeles + QList{modeleLong}, {}, nullptr);
    auto *ediLibelle = controle<QLineEdit>(&dialogue, u"ediLibelle"_qs);
    ediLibelle->setText(u" Suites "_qs);
    QVERIFY(!okPossible(&dialogue));
    saisirBase(dialogue, m_strBase);
    QVERIFY(dialogue.width() <= dialogue.screen()->availableSize().width());
    QVERIFY(okPossible(&dialogue));
    ediLibelle->setText(u"  "_qs);
    QVERIFY(!okPossible(&dialogue));
    ediLibelle->setText(u" Suites "_qs);
    controle<QComboBox>(&dialogue, u"cboModeles"_qs)->setCurrentIndex(1);
    confirmer(&dialogue);
    QCOMPARE(dialogue.result(), int(QDialog::Accepted));
    QCOMPARE(dialogue.etude().strBase, m_strBase);
    QCOMPARE(dialogue.etude().strLibelleEtude, u"Suites"_qs);
    QCOMPARE(dialogue.etude().modele.lIdModele, 3);
}

void TestDialogues::libelleExistant() {
    const Reponses reponses;
    dlgNouveau dialogue(dlgNouveau::Creation, m_modeles, tEtudeRecente{3, {}, m_strBase, {}},
                        nullptr);
    dialogue.show();
    controle<QLineEdit>(&dialogue, u"ediLibelle"_qs)->setText(u" étapes"_qs);
    confirmer(&dialogue);
    QCOMPARE(reponses.textes, QStringList(u"Une étude comporte déjà ce libellé."_qs));
    QVERIFY(dialogue.isVisible() && !okPossible(&dialogue));
}

void TestDialogues::baseACreer_data() {
    QTest::addColumn<QMessageBox::StandardButton>("bouton");
    QTest::addColumn<bool>("bReste");
    QTest::addColumn<int>("nResultat");
    QTest::newRow("yes") << QMessageBox::Yes << false << int(QDialog::Accepted);
    QTest::newRow("no") << QMessageBox::No << false << int(QDialog::Rejected);
    QTest::newRow("cancel") << QMessageBox::Cancel << true << int(QDialog::Rejected);
}

void TestDialogues::baseACreer() {
    QFETCH(QMessageBox::StandardButton, bouton);
    const Reponses reponses({bouton});
    dlgNouveau dialogue(dlgNouveau::Creation, m_modeles, {}, nullptr);
    saisirBase(dialogue, m_bac.chemin(u"Neuve.mdb"_qs));
    controle<QLineEdit>(&dialogue, u"ediLibelle"_qs)->setText(u"Faits"_qs);
    confirmer(&dialogue);
    QCOMPARE(reponses.textes,
             QStringList(u"La base de données [%1] n'existe pas. Souhaitez-vous la "
                         "créer ?"_qs.arg(m_bac.chemin(u"Neuve.mdb"_qs))));
    QTEST(dialogue.isVisible(), "bReste");
    QTEST(dialogue.result(), "nResultat");
}

QTEST_MAIN(TestDialogues)
#include "dialogues.moc"
