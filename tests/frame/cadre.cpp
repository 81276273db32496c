#include "frame/wndmdi.h"

#include "foundation/menupopup.h"
#include "foundation/odbc.h"
#include "foundation/reglages.h"
#include "frame/recentes.h"
#include "support/bac.h"
#include "support/dialogues.h"
#include "support/pannes.h"
#include "support/reponses.h"
#include "window/wndetude.h"

#include <QtTest>
#include <QtWidgets>

#include <filesystem>

// The main window, as a user works with it: by its menus and dialogs.
class TestCadre : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void init();
    void cleanup();
    void vieDUneEtude();
    void etudesReduites();
    void finAvecEtudeReduite();
    void recenteRenommee();
    void recenteAffichee();
    void recenteDisparue_data();
    void recenteDisparue();
    void consultation();
    void duplication();
    void destruction_data();
    void destruction();
    void destructionAbandonnee();
    void destructionDUneAutre();
    void sansModeles();
    void menusSuiventLEtude();
    void entreesMontrees();
    void premierClicActive();
    void fermetureSansPause();
    void touchesSousMenu();
    void libelleATerminer();
    void clicsPendantUneSaisie();
    void retourApresUneSaisie();
    void dispositions_data();
    void dispositions();
    void messages();

private:
    QAction *entree(const QString &strNom) {
        auto *action = m_cadre->findChild<QAction *>(strNom);
        if (!action)
            qFatal("no %s", qUtf8Printable(strNom));
        return action;
    }
    QList<QMdiSubWindow *> fenetres() { return m_cadre->findChild<QMdiArea *>()->subWindowList(); }
    // A press that Qt finds the control for.
    void cliquer(const QWidget *controle, QPoint lieu) {
        QTest::mouseClick(m_cadre->windowHandle(), Qt::LeftButton, {},
                          controle->mapTo(m_cadre.get(), lieu));
    }
    void taperSurLePlan(const QMdiSubWindow *fenetre, const QString &strLibelle, QPoint lieu = {}) {
        QTest::mouseClick(controle(fenetre, u"picEtapes"_qs), Qt::LeftButton, Qt::ControlModifier,
                          lieu);
        QTest::keyClicks(controle(fenetre, u"ediModificationEtape"_qs), strLibelle);
    }
    // Chooses an entry that opens a dialog, and does there what a user would.
    template <typename Gestes> void choisir(const QString &strNom, Gestes gestes) {
        QTimer::singleShot(0, this, [gestes] { gestes(QApplication::activeModalWidget()); });
        entree(strNom)->trigger();
    }
    void creer(const QString &strBase, const QString &strLibelle);
    // Names a new study in the dialog of this entry, and answers the messages that came.
    QStringList nommer(const QString &strEntree, const QString &strBase, const QString &strLibelle);
    // The studies that somebody holds.
    int nombreVerrous(const QString &strBase) {
        return ODBC_Connecter(u"Essai"_qs, strBase)
            ->selectionnerEntier(
                u"Select Count(*) From ETUDE Where ID_CONNECTE_ETUDE Is Not Null"_qs);
    }

    std::unique_ptr<Bac> m_bac;
    Reglages m_reglages;
    std::unique_ptr<wndMDI> m_cadre;
};

void TestCadre::init() {
    m_bac = std::make_unique<Bac>();
    for (const tEtudeRecente &etude : LireEtudesRecentes())
        EnleverRegistration(etude);
    m_reglages = INI_LireRegistration();
    m_reglages.strNomUtilisateur = u"Alice"_qs;
    m_reglages.strBaseSource = m_bac->creerAffaire(u"Source.mdb"_qs);
    m_reglages.strBaseModeles =
        m_bac->copier(u"Modèles pour l'application VAREK.mdb"_qs, u"Modèles.mdb"_qs);
    m_cadre = std::make_unique<wndMDI>(m_reglages);
    m_cadre->resize(900, 700);
    m_cadre->show();
}

void TestCadre::cleanup() {
    m_cadre.reset();
}

void TestCadre::creer(const QString &strBase, const QString &strLibelle) {
    nommer(u"mnuFichier_1"_qs, strBase, strLibelle);
}

QStringList TestCadre::nommer(const QString &strEntree, const QString &strBase,
                              const QString &strLibelle) {
    // The case file may have to be made.
    const Reponses reponses(
        QList<QMessageBox::StandardButton>(QFile::exists(strBase) ? 0 : 1, QMessageBox::Yes));
    choisir(strEntree, [&](QWidget *dialogue) {
        auto *cboBases = dialogue->findChild<QComboBox *>(u"cboBases"_qs);
        cboBases->setEditText(strBase);
        QTest::keyClick(cboBases, Qt::Key_Return);
        dialogue->findChild<QLineEdit *>(u"ediLibelle"_qs)->setText(strLibelle);
        dialogue->findChild<QPushButton *>(u"btnOk"_qs)->click();
    });
    return reponses.textes;
}

// The copy takes the place and the lock of the original; a failure leaves it both.
void TestCadre::duplication() {
    const QString strDupliquer = u"mnuFichier_5"_qs;
    const QString strBase = m_bac->chemin(u"Neuve.mdb"_qs);
    const QString strDossier = m_bac->chemin(u"dossier"_qs);
    const QString strAutre = strDossier + u"/Autre.mdb"_qs;
    QVERIFY(QDir().mkdir(strDossier));
    creer(strBase, u"Vol"_qs);
    const auto titre = [this] {
        return fenetres().size() == 1 ? fenetres().constFirst()->windowTitle() : QString();
    };
    const auto base = ODBC_Connecter(u"Base Etudes VAREK"_qs, strBase);
    preparerPannes(*base);
    armerPanne(*base, 2);
    // The dialog comes back, and is given up.
    std::optional<Reponses> echec(std::in_place);
    choisir(strDupliquer, [](QWidget *dialogue) {
        controle<QLineEdit>(dialogue, u"ediLibelle"_qs)->setText(u"Recel"_qs);
        confirmer(dialogue);
        dansDialogue(u"dlgNouveau"_qs, [](QDialog *) {});
    });
    QCOMPARE(echec->textes.size(), 1);
    echec.reset();
    QCOMPARE(titre(), u"Générique : Vol [Neuve.mdb]"_qs);
    QCOMPARE(nombreVerrous(strBase), 1);

    // Another path of the same file.
    armerPanne(*base, 0);
    const QString strLien = m_bac->chemin(u"Lien.mdb"_qs);
    std::filesystem::create_hard_link(strBase.toStdString(), strLien.toStdString());
    QCOMPARE(nommer(strDupliquer, strLien, u"Recel"_qs), QStringList());
    QCOMPARE(titre(), u"Générique : Recel [Neuve.mdb]"_qs);
    QVERIFY(fenetres().constFirst()->isMaximized());
    QCOMPARE(nombreVerrous(strBase), 1);

    fenetres().constFirst()->showNormal();
    const QRect place(40, 30, 700, 450);
    fenetres().constFirst()->setGeometry(place);
    nommer(strDupliquer, strAutre, u"Suites"_qs);
    QCOMPARE(titre(), u"Générique : Suites [Autre.mdb]"_qs);
    QCOMPARE(fenetres().constFirst()->geometry(), place);
    QCOMPARE(nombreVerrous(strBase), 0);
    QCOMPARE(nombreVerrous(strAutre), 1);
    QCOMPARE(LireEtudesRecentes().constFirst().strLibelleEtude, u"Suites"_qs);

    // The folder has moved, and a link leads there.
    const QString strIci = m_bac->chemin(u"ailleurs"_qs);
    QVERIFY(QDir().rename(strDossier, strIci) && QFile::link(strIci, strDossier));
    nommer(strDupliquer, strAutre, u"Fin"_qs);
    QCOMPARE(titre(), u"Générique : Fin [Autre.mdb]"_qs);
}

void TestCadre::vieDUneEtude() {
    const QString strBase = m_bac->chemin(u"Neuve.mdb"_qs);
    creer(strBase, u"Vol & recel"_qs);
    QCOMPARE(fenetres().size(), 1);
    QCOMPARE(fenetres().constFirst()->windowTitle(), u"Générique : Vol & recel [Neuve.mdb]"_qs);
    QCOMPARE(nombreVerrous(strBase), 1);
    QCOMPARE(m_cadre->focusWidget()->objectName(), u"picEtapes"_qs);
    QCOMPARE(entree(u"mnuFichier_16"_qs)->text(), u"&1 Vol && recel [%1]"_qs.arg(strBase));

    entree(u"mnuFichier_3"_qs)->trigger();
    QCOMPARE(fenetres().size(), 0);
    QCOMPARE(nombreVerrous(strBase), 0);

    entree(u"mnuFichier_16"_qs)->trigger();
    creer(strBase, u"Suites"_qs);
    QCOMPARE(nombreVerrous(strBase), 2);
    entree(u"mnuFichier_17"_qs)->trigger(); // it is open already
    QCOMPARE(fenetres().size(), 2);
    QCOMPARE(LireEtudesRecentes().constFirst().strLibelleEtude, u"Vol & recel"_qs);

    // Another path of the same file.
    const QList<tEtudeRecente> recentes = LireEtudesRecentes();
    tEtudeRecente parLien = recentes.constFirst();
    parLien.strBase = m_bac->chemin(u"Lien.mdb"_qs);
    std::filesystem::create_hard_link(strBase.toStdString(), parLien.strBase.toStdString());
    // The study is open, or else another one of its case.
    for (const bool bFermer : {false, true}) {
        if (bFermer)
            entree(u"mnuFichier_3"_qs)->trigger();
        StockerRegistration(parLien);
        m_cadre->lireRecentes();
        entree(u"mnuFichier_16"_qs)->trigger();
        QCOMPARE(fenetres().size(), 2);
        QCOMPARE(LireEtudesRecentes(), recentes);
    }

    entree(u"mnuFichier_30"_qs)->trigger();
    QVERIFY(!m_cadre->isVisible());
    QCOMPARE(nombreVerrous(strBase), 0);
}

// The commands act on a study that shows, as long as one does.
void TestCadre::etudesReduites() {
    const QString strBase = m_bac->chemin(u"Neuve.mdb"_qs);
    for (const QString &strLibelle : {u"Un"_qs, u"Deux"_qs, u"Trois"_qs, u"Quatre"_qs})
        creer(strBase, strLibelle);
    entree(u"mnuFenetre_3"_qs)->trigger();
    const auto *zone = m_cadre->findChild<QMdiArea *>();
    for (int nReste = 3; nReste > 1; --nReste) {
        zone->currentSubWindow()->showMinimized();
        QCOMPARE(std::ranges::count_if(fenetres(), &QMdiSubWindow::isMinimized), 4 - nReste);
        QVERIFY(!zone->currentSubWindow()->isMinimized());
    }
    for (const int nRang : {0, 1, 0}) {
        QTest::keyClick(m_cadre->focusWidget(), Qt::Key_Tab, Qt::ControlModifier);
        QCOMPARE(fenetres().indexOf(zone->currentSubWindow()), nRang);
    }
    fenetres().at(3)->showNormal();
    fenetres().at(3)->showMinimized();
    entree(u"mnuFichier_3"_qs)->trigger();
    QVERIFY(!zone->currentSubWindow()->isMinimized());
    zone->currentSubWindow()->showMinimized();
    QVERIFY(std::ranges::all_of(fenetres(), &QMdiSubWindow::isMinimized));
}

// The main window can go with a study still open in it.
void TestCadre::finAvecEtudeReduite() {
    const QString strBase = m_bac->chemin(u"Neuve.mdb"_qs);
    creer(strBase, u"Vol"_qs);
    fenetres().constFirst()->showMinimized();
    m_cadre.reset();
    QCOMPARE(nombreVerrous(strBase), 0);
}

void TestCadre::recenteRenommee() {
    const QString strBase = m_bac->chemin(u"Neuve.mdb"_qs);
    creer(strBase, u"Vol"_qs);
    auto *etude = qobject_cast<wndEtude *>(fenetres().constFirst()->widget());
    Edition edition;
    edition.planifier = [](ModeleEtude &modele) { modele.strLibelleEtude = u"Recel"_qs; };
    QVERIFY(etude->etude().executer(edition));
    QCOMPARE(LireEtudesRecentes().size(), 1);
    QCOMPARE(entree(u"mnuFichier_16"_qs)->text(), u"&1 Recel [%1]"_qs.arg(strBase));

    // Renamed by what was still being typed when another one was chosen, it comes before that.
    creer(strBase, u"Fuite"_qs);
    entree(u"mnuFichier_3"_qs)->trigger();
    edition.planifier = [](ModeleEtude &modele) { modele.strLibelleEtude = u"Vol"_qs; };
    etude->ouvrirBoite({u"ediEssai"_qs, etude->planEtapes()->image(), {}, {80, 20}, {}},
                       [&](const QString &) { return etude->etude().executer(edition); });
    entree(u"mnuFichier_16"_qs)->trigger();
    QCOMPARE(fenetres().size(), 2);
}

// The program may run on another machine too, with the same settings.
void TestCadre::recenteAffichee() {
    const QString strBase = m_bac->chemin(u"Neuve.mdb"_qs);
    creer(strBase, u"Vol"_qs);
    entree(u"mnuFichier_3"_qs)->trigger();
    StockerRegistration({7, u"Ailleurs"_qs, m_bac->chemin(u"Autre.mdb"_qs), u"Générique"_qs});
    const Reponses reponses;
    entree(u"mnuFichier_16"_qs)->trigger();
    QCOMPARE(reponses.textes, QStringList());
    QCOMPARE(fenetres().size(), 1);
}

void TestCadre::recenteDisparue_data() {
    QTest::addColumn<QString>("strFichier");
    QTest::addColumn<QString>("strMessage");
    QTest::newRow("file") << QString() << u"La base <%1> n'existe plus."_qs;
    QTest::newRow("study") << u"Base source VAREK.mdb"_qs << u"L'étude <Vol> n'existe plus."_qs;
    QTest::newRow("no case file any more")
        << u"Modèles pour l'application VAREK.mdb"_qs
        << u"La base de données [%1] n'est pas une base adaptée."_qs;
}

void TestCadre::recenteDisparue() {
    QFETCH(QString, strFichier);
    QFETCH(QString, strMessage);
    const QString strBase = m_bac->chemin(u"Affaire.mdb"_qs);
    if (!strFichier.isEmpty())
        m_bac->copier(strFichier, u"Affaire.mdb"_qs);
    StockerRegistration({7, u"Vol"_qs, strBase, u"Générique"_qs});
    m_cadre->lireRecentes();
    const Reponses reponses;
    entree(u"mnuFichier_16"_qs)->trigger();
    QCOMPARE(reponses.textes, QStringList(strMessage.replace(u"%1"_qs, strBase)));
    QVERIFY(LireEtudesRecentes().isEmpty());
    QVERIFY(!entree(u"mnuFichier_16"_qs)->isVisible());
    QCOMPARE(fenetres().size(), 0);
}

void TestCadre::consultation() {
    const QString strBase = m_bac->creerAffaire();
    const auto base = ODBC_Connecter(u"Autre poste"_qs, strBase);
    const int lIdEtude = creerEtude(*base, u"Vol"_qs, 0, {u"Bruno"_qs, u"B-2"_qs});
    base->executer(u"Insert Into FLUXV (ID_FLUXV,ID_ETUDE) Values (50,?)"_qs, {lIdEtude});
    StockerRegistration({lIdEtude, u"Vol"_qs, strBase, u"Générique"_qs});
    m_cadre->lireRecentes();
    const QString strVersion = u"PRAGMA data_version"_qs;
    const QString strAvant = base->selectionnerTexte(strVersion);
    Reponses reponses;
    // A study whose file is busy for a moment is still offered.
    base->executer(u"BEGIN EXCLUSIVE"_qs);
    entree(u"mnuFichier_16"_qs)->trigger();
    base->executer(u"ROLLBACK"_qs);
    QCOMPARE(LireEtudesRecentes().size(), 1);
    reponses.textes.clear();
    entree(u"mnuFichier_16"_qs)->trigger();
    QCOMPARE(reponses.textes,
             QStringList(u"L'étude <Vol> est déjà ouverte par l'utilisateur Bruno [B-2]. Vous ne "
                         "pouvez que la consulter.\n\nL'étape amont d'identifiant [0] n'existe pas "
                         "pour le flux vertical d'identifiant [50]."_qs));
    QVERIFY(!fenetres().constFirst()->windowIcon().isNull()); // the test has none of its own
    QVERIFY(!entree(u"mnuAffichage_15"_qs)->isEnabled());
    QVERIFY(!m_cadre->findChild<QToolButton *>(u"tobOutils_Flux"_qs)->isEnabled());
    entree(u"mnuFichier_3"_qs)->trigger();
    QCOMPARE(base->selectionnerTexte(strVersion), strAvant);
}

void TestCadre::destruction_data() {
    QTest::addColumn<bool>("bAutre"); // another user edits the study
    QTest::addColumn<bool>("bOui");   // the answer; else the default one
    QTest::addColumn<QString>("strMessage");
    const QString strQuestion = u"Etes-vous sûr(e) de vouloir détruire l'étude [Vol] ?"_qs;
    QTest::newRow("open here") << false << true << strQuestion;
    QTest::newRow("kept by Enter") << false << false << strQuestion;
    QTest::newRow("open elsewhere") << true << false
                                    << u"L'étude <Vol> est ouverte par l'utilisateur Bruno [B-2]. "
                                       "Vous ne pouvez pas la détruire."_qs;
}

void TestCadre::destruction() {
    QFETCH(bool, bAutre);
    QFETCH(bool, bOui);
    const QString strBase = m_bac->chemin(u"Affaire.mdb"_qs);
    creer(strBase, u"Vol"_qs);
    if (bAutre)
        ODBC_Connecter(u"Essai"_qs, strBase)
            ->executer(u"Update ETUDE Set NOM_CONNECTE_ETUDE='Bruno',ID_CONNECTE_ETUDE='B-2'"_qs);
    const Reponses reponses(QList<QMessageBox::StandardButton>(bOui ? 1 : 0, QMessageBox::Yes));
    // The current study is the chosen one from the start.
    choisir(u"mnuFichier_6"_qs, [](QWidget *dialogue) { confirmer(dialogue); });
    QTEST(reponses.textes.join(u'|'), "strMessage");
    const int nReste = bOui ? 0 : 1;
    QCOMPARE(fenetres().size(), nReste);
    QCOMPARE(LireEtudesRecentes().size(), nReste);
    QCOMPARE(
        ODBC_Connecter(u"Essai"_qs, strBase)->selectionnerEntier(u"Select Count(*) From ETUDE"_qs),
        nReste);
}

// While what is being typed in its window has to go on, a study stays, and so does the program with
// all others.
void TestCadre::destructionAbandonnee() {
    const QString strBase = m_bac->chemin(u"Affaire.mdb"_qs);
    creer(strBase, u"Recel"_qs);
    creer(strBase, u"Vol"_qs);
    auto *etude = qobject_cast<wndEtude *>(fenetres().constLast()->widget());
    choisir(u"mnuFichier_6"_qs, [etude](QWidget *dialogue) {
        etude->ouvrirBoite({u"ediEssai"_qs, etude->planEtapes()->image(), {}, {80, 20}, {}},
                           [](const QString &) { return false; });
        confirmer(dialogue);
    });
    QVERIFY(!m_cadre->close());
    QCOMPARE(fenetres().size(), 2);
    QCOMPARE(nombreVerrous(strBase), 2);
    QCOMPARE(LireEtudesRecentes().size(), 2);
}

// The recent studies may name one that has another label by now, or has made room for another.
void TestCadre::destructionDUneAutre() {
    const QString strBase = m_bac->chemin(u"Affaire.mdb"_qs);
    creer(strBase, u"Vol"_qs);
    fenetres().constFirst()->close();
    const auto base = ODBC_Connecter(u"Essai"_qs, strBase);
    base->executer(u"Update ETUDE Set LIB_ETUDE='Recel'"_qs);
    const Reponses reponses;
    choisir(u"mnuFichier_6"_qs, [](QWidget *dialogue) {
        controle<QTabWidget>(dialogue, u"tabOuvrir"_qs)->setCurrentIndex(1);
        controle<QTableView>(dialogue, u"griRecent"_qs)->selectRow(0);
        confirmer(dialogue);
    });
    QVERIFY(reponses.textes.value(0).contains(u"c'est maintenant <Recel>"));
    QCOMPARE(base->selectionnerEntier(u"Select Count(*) From ETUDE"_qs), 1);
}

// Not even a generic study would have its words.
void TestCadre::sansModeles() {
    creer(m_bac->chemin(u"Neuve.mdb"_qs), u"Vol"_qs);
    m_cadre.reset();
    m_reglages.strBaseModeles = m_bac->chemin(u"absente/Modèles.mdb"_qs);
    Reponses reponses;
    m_cadre = std::make_unique<wndMDI>(m_reglages);
    m_cadre->show();
    QCOMPARE(reponses.textes.size(), 1);
    reponses.textes.clear();
    for (const QString &strEntree : {u"mnuFichier_2"_qs, u"mnuFichier_16"_qs})
        entree(strEntree)->trigger();
    QCOMPARE(reponses.textes,
             QStringList(2, u"La base des modèles n'est pas accessible. Dès qu'elle le sera, "
                            "relancez Varek."_qs));
}

void TestCadre::menusSuiventLEtude() {
    const auto visibles = [&] {
        return entree(u"mnuFichier_3"_qs)->isVisible() &&
               m_cadre->findChild<QMenu *>(u"mnuAffichagePopup"_qs)->menuAction()->isVisible();
    };
    const auto *tobZoom = m_cadre->findChild<QToolButton *>(u"tobBoutons_Zoom_Avant"_qs);
    QVERIFY(!visibles() && !tobZoom->isEnabled());
    ODBC_Connecter(u"Essai"_qs, m_reglages.strBaseModeles)
        ->executer(u"Update ITEM Set LIB_ITEM='<b>traces</b>' Where ID_ITEM=232"_qs);
    creer(m_bac->chemin(u"Affaire.mdb"_qs), u"Vol"_qs);
    QVERIFY(visibles() && tobZoom->isEnabled());
    // A word of the templates stays as it is, whatever it looks like.
    const auto *tobPreuves = m_cadre->findChild<QToolButton *>(u"tobOutils_Preuves"_qs);
    QCOMPARE(QTextDocumentFragment::fromHtml(tobPreuves->toolTip()).toPlainText(),
             u"<b>traces</b>"_qs);
    QVERIFY(entree(u"mnuAffichage_1"_qs)->isChecked());
    entree(u"mnuAffichage_3"_qs)->trigger();
    QVERIFY(entree(u"mnuAffichage_3"_qs)->isChecked() && !tobZoom->isEnabled());
    entree(u"mnuAffichage_3"_qs)->trigger(); // chosen again it stays checked
    QVERIFY(entree(u"mnuAffichage_3"_qs)->isChecked());

    // The study stays the current one while the program is in the background.
    Q_EMIT m_cadre->findChild<QMdiArea *>()->subWindowActivated(nullptr);
    QVERIFY(visibles());
}

// Separators come from gaps in the numbers, and must go with the entries that they part.
void TestCadre::entreesMontrees() {
    m_cadre.reset();
    m_reglages.bModeDebug = true;
    m_cadre = std::make_unique<wndMDI>(m_reglages);
    m_cadre->show();
    // The entries by their numbers, grey ones in brackets.
    const auto lire = [this](const QString &strMenu) {
        const auto *menu = m_cadre->findChild<QMenu *>(strMenu + u"Popup"_qs);
        QStringList lignes;
        for (QAction *action : menu->actions()) {
            if (!menu->menuAction()->isVisible() || menu->actionGeometry(action).isEmpty())
                continue;
            const QString strIndex = action->objectName().section(u'_', 1);
            lignes << (action->isSeparator() ? u"-"_qs
                       : action->isEnabled() ? strIndex
                                             : u'(' + strIndex + u')');
        }
        return lignes.join(u' ');
    };
    QCOMPARE(lire(u"mnuFichier"_qs), u"1 2 - 6 - 14 - 30"_qs);
    QCOMPARE(lire(u"mnuEdition"_qs), QString());
    QCOMPARE(lire(u"mnuDebug"_qs), u"1"_qs);

    creer(m_bac->chemin(u"Affaire.mdb"_qs), u"Vol"_qs);
    QCOMPARE(lire(u"mnuFichier"_qs), u"1 2 3 - 5 6 - 8 - 10 - 12 - 14 - 16 - 30"_qs);
    QCOMPARE(lire(u"mnuEdition"_qs), u"(1) - (3) (4)"_qs);
    QCOMPARE(lire(u"mnuAffichage"_qs), u"1 2 3 4 - (6) (7) - 9 (10) 11 - 13 - 15"_qs);
    entree(u"mnuAffichage_4"_qs)->trigger();
    QCOMPARE(lire(u"mnuAffichage"_qs), u"1 2 3 4 - (6) (7) - (9) (10) (11) - (13) - 15"_qs);

    entree(u"mnuFichier_3"_qs)->trigger();
    QCOMPARE(lire(u"mnuFichier"_qs), u"1 2 - 6 - 14 - 16 - 30"_qs);
}

// A press that leads to another study's window does nothing there. It ends a flow that was begun.
void TestCadre::premierClicActive() {
    const QString strBase = m_bac->chemin(u"Affaire.mdb"_qs);
    creer(strBase, u"Un"_qs);
    creer(strBase, u"Deux"_qs);
    entree(u"mnuFenetre_2"_qs)->trigger();
    QMdiSubWindow *premiere = fenetres().constFirst();
    auto *onglets = premiere->findChild<QTabBar *>();
    const QPoint onglet = onglets->tabRect(1).center();
    m_cadre->findChild<QToolButton *>(u"tobOutils_Flux"_qs)->click();
    auto *plan = fenetres().constLast()->findChild<QWidget *>(u"picEtapes"_qs);
    QTest::mouseClick(plan, Qt::LeftButton);
    QCOMPARE(plan->cursor().shape(), Qt::BitmapCursor);
    cliquer(onglets, onglet);
    QCOMPARE(plan->cursor().shape(), Qt::ArrowCursor);
    QCOMPARE(m_cadre->findChild<QMdiArea *>()->currentSubWindow(), premiere);
    QCOMPARE(onglets->currentIndex(), 0);
    cliquer(onglets, onglet);
    QCOMPARE(onglets->currentIndex(), 1);
}

// The next study has its cross at the same place.
void TestCadre::fermetureSansPause() {
    const QString strBase = m_bac->chemin(u"Affaire.mdb"_qs);
    for (const QString &strLibelle : {u"Un"_qs, u"Deux"_qs, u"Trois"_qs})
        creer(strBase, strLibelle);
    const QWidget *boutons = m_cadre->menuBar()->cornerWidget();
    const QPoint croix(boutons->width() - 5, boutons->height() / 2);
    cliquerSansPause(m_cadre->windowHandle(), boutons->mapTo(m_cadre.get(), croix));
    QCOMPARE(fenetres().size(), 2);
    for (QMdiSubWindow *fenetre : fenetres())
        fenetre->showNormal();
    for (QMdiSubWindow *fenetre : fenetres())
        fenetre->showMinimized();
    const QWidget *icone = fenetres().constFirst();
    cliquerSansPause(m_cadre->windowHandle(),
                     icone->mapTo(m_cadre.get(), QPoint(icone->width() - 14, icone->height() / 2)));
    QCOMPARE(fenetres().size(), 1);

    // Nor does the rest of a double click press what lies where a study was made larger.
    QMdiSubWindow *restante = fenetres().constFirst();
    restante->showMaximized();
    auto *btnVue = controle<QAbstractButton>(restante, u"btnVueEtapes"_qs);
    const QPoint lieu = btnVue->mapTo(m_cadre.get(), btnVue->rect().center());
    restante->showMinimized();
    const QPoint agrandir(restante->width() - 32, restante->height() / 2);
    restante->move(restante->pos() + lieu - restante->mapTo(m_cadre.get(), agrandir));
    const QSignalSpy clique(btnVue, &QAbstractButton::clicked);
    cliquerSansPause(m_cadre->windowHandle(), lieu);
    QVERIFY(restante->isMaximized() && clique.isEmpty());
}

// What a menu is about stays in sight as long as it is open.
void TestCadre::touchesSousMenu() {
    const QString strBase = m_bac->chemin(u"Affaire.mdb"_qs);
    creer(strBase, u"Un"_qs);
    creer(strBase, u"Deux"_qs);
    QMdiSubWindow *courante = fenetres().constLast();
    dansPopup([this](QMenu *popup) {
        QTest::keyClick(m_cadre->windowHandle(), Qt::Key_PageDown, Qt::ControlModifier);
        QTest::keyClick(popup, Qt::Key_Tab, Qt::ControlModifier);
    });
    QTest::mouseClick(controle(courante, u"picEtapes"_qs), Qt::RightButton);
    QCOMPARE(m_cadre->findChild<QMdiArea *>()->currentSubWindow(), courante);
    QCOMPARE(courante->findChild<QTabBar *>()->currentIndex(), 0);
    QTRY_VERIFY(!menuPopupOuvert());
}

// Another study is not shown while the label that is typed in this one can't be stored.
void TestCadre::libelleATerminer() {
    const QString strBase = m_bac->chemin(u"Affaire.mdb"_qs);
    creer(strBase, u"Un"_qs);
    creer(strBase, u"Deux"_qs);
    taperSurLePlan(fenetres().constLast(), u"Effraction"_qs);

    auto *menu = controle<QMenu>(m_cadre.get(), u"mnuFenetrePopup"_qs);
    const auto passerALaPremiere = [&] {
        Q_EMIT menu->aboutToShow();
        menu->actions().at(menu->actions().size() - 2)->trigger();
        return m_cadre->findChild<QMdiArea *>()->currentSubWindow() == fenetres().constFirst();
    };
    const auto base = ODBC_Connecter(u"Base Etudes VAREK"_qs, strBase);
    preparerPannes(*base);
    armerPanne(*base, 1);
    const Reponses reponses;
    QVERIFY(!passerALaPremiere());
    QCOMPARE(reponses.textes.size(), 1);
    armerPanne(*base, 0);
    QVERIFY(passerALaPremiere());
    QCOMPARE(base->selectionnerTexte(u"Select LIB_ELEMENT From ELEMENT"_qs), u"Effraction"_qs);
}

// What is clicked then is meant, and so is what was typed.
void TestCadre::clicsPendantUneSaisie() {
    const QString strBase = m_bac->chemin(u"Affaire.mdb"_qs);
    creer(strBase, u"Un"_qs);
    const auto base = ODBC_Connecter(u"Base Etudes VAREK"_qs, strBase);
    const auto libelle = [&] {
        return base->selectionnerTexte(u"Select LIB_ELEMENT From ELEMENT"_qs);
    };
    entree(u"mnuFenetre_3"_qs)->trigger(); // a maximised study has no title bar
    const QMdiSubWindow *etude = fenetres().constFirst();
    taperSurLePlan(etude, u"Effraction"_qs);
    const QPoint titre = etude->mapTo(m_cadre.get(), QPoint(100, 10));
    const QPoint pas(30, 20);
    const QPoint place = etude->pos();
    QTest::mouseMove(m_cadre->windowHandle(), titre);
    QTest::mousePress(m_cadre->windowHandle(), Qt::LeftButton, {}, titre);
    QTest::mouseMove(m_cadre->windowHandle(), titre + pas);
    QTest::mouseRelease(m_cadre->windowHandle(), Qt::LeftButton, {}, titre + pas);
    QCOMPARE(etude->pos(), place + pas);
    const auto *outil = controle<QToolButton>(m_cadre.get(), u"tobOutils_Modification"_qs);
    cliquer(outil, outil->rect().center());
    QVERIFY(outil->isChecked());
    QCOMPARE(libelle(), u"Effraction"_qs);

    // What can't be stored is shown again.
    taperSurLePlan(etude, u"Vol"_qs,
                   controle(etude, u"ediModificationEtape"_qs)->geometry().center());
    preparerPannes(*base);
    armerPanne(*base, 1);
    const Reponses reponses;
    const auto *btnVue = controle<QToolButton>(etude, u"btnVueEtapes"_qs);
    cliquer(btnVue, btnVue->rect().center());
    QTRY_COMPARE(reponses.textes.size(), 1);
    QVERIFY(!btnVue->isChecked());
    QCOMPARE(m_cadre->focusWidget()->objectName(), u"ediModificationEtape"_qs);
    armerPanne(*base, 0);
    const auto *onglets = etude->findChild<QTabBar *>();
    cliquer(onglets, onglets->tabRect(1).center());
    QCOMPARE(onglets->currentIndex(), 1);
    QTRY_COMPARE(libelle(), u"Vol"_qs);
}

// The box that had the keys of a study is gone when the user comes back.
void TestCadre::retourApresUneSaisie() {
    const QString strBase = m_bac->chemin(u"Affaire.mdb"_qs);
    creer(strBase, u"Un"_qs);
    creer(strBase, u"Deux"_qs);
    entree(u"mnuFenetre_1"_qs)->trigger();
    taperSurLePlan(fenetres().constLast(), u"Effraction"_qs);
    const QPoint titre(100, 10);
    cliquer(fenetres().constFirst(), titre);
    cliquer(fenetres().constLast(), titre);
    QTRY_COMPARE(m_cadre->focusWidget(), controle(fenetres().constLast(), u"picEtapes"_qs));
}

void TestCadre::dispositions_data() {
    QTest::addColumn<int>("nIndex");
    QTest::addColumn<bool>("bSepares");
    QTest::newRow("rows") << 1 << true;
    QTest::newRow("columns") << 2 << true;
    QTest::newRow("cascade") << 3 << false;
}

// Wherever the windows were, minimised ones stay so and are not covered.
void TestCadre::dispositions() {
    QFETCH(int, nIndex);
    const QString strBase = m_bac->chemin(u"Affaire.mdb"_qs);
    for (const QString &strLibelle : {u"Un"_qs, u"Deux"_qs, u"Trois"_qs})
        creer(strBase, strLibelle);
    entree(u"mnuFenetre_3"_qs)->trigger();
    auto *zone = m_cadre->findChild<QMdiArea *>();
    QMdiSubWindow *reduite = fenetres().at(0);
    reduite->showMinimized();
    QVERIFY(zone->currentSubWindow() != reduite);
    zone->setActiveSubWindow(fenetres().at(1));
    entree(u"mnuFenetre_%1"_qs.arg(nIndex))->trigger();
    QCOMPARE(zone->currentSubWindow(), fenetres().at(1));
    const QRect a = fenetres().at(1)->geometry();
    const QRect b = fenetres().at(2)->geometry();
    QTEST(!a.intersects(b), "bSepares");
    QVERIFY(!a.intersects(b) ||
            zone->subWindowList(QMdiArea::StackingOrder).constLast() == zone->currentSubWindow());
    QVERIFY(reduite->isMinimized());
    QVERIFY(!reduite->geometry().intersects(a | b));
    QVERIFY(zone->viewport()->rect().contains(a | b));
    QVERIFY(a.topLeft() != b.topLeft());
}

// A short-lived message is protected against hints, not against what lasts.
void TestCadre::messages() {
    m_cadre->findChild<QTimer *>(u"timMessage"_qs)->setInterval(50);
    const auto *staMessage = m_cadre->findChild<QLabel *>(u"stbBarre_Message"_qs);
    const auto *icone = m_cadre->findChild<QLabel *>(u"stbBarre_Interdiction"_qs);
    QVERIFY(m_cadre->GES_AfficherMessageStatus(u"Non."_qs, Genre::Interdiction, true, false));
    QVERIFY(!m_cadre->GES_AfficherMessageStatus(u"Glissez."_qs, Genre::Information, false, false));
    QVERIFY(staMessage->text() == u"Non." && icone->isVisible());
    QTRY_COMPARE(staMessage->text(), QString());
    QVERIFY(!icone->isVisible());

    m_cadre->GES_AfficherMessageStatus(u"Non."_qs, Genre::Interdiction, true, false);
    QVERIFY(m_cadre->GES_AfficherMessageStatus(u"50%"_qs, Genre::Information, false, true));
    QTest::qWait(80);
    QCOMPARE(staMessage->text(), u"50%"_qs);

    // The hint of an overview comes back after a message, but not over a list.
    creer(m_bac->chemin(u"Affaire.mdb"_qs), u"Vol"_qs);
    m_cadre->findChild<QAbstractButton *>(u"btnVueEtapes"_qs)->click();
    m_cadre->GES_AfficherMessageStatus(u"Non."_qs, Genre::Interdiction, true, false);
    QTRY_COMPARE(staMessage->text(), strIndicationVue.toString());
    entree(u"mnuAffichage_3"_qs)->trigger();
    m_cadre->GES_AfficherMessageStatus(u"Non."_qs, Genre::Interdiction, true, false);
    QTRY_COMPARE(staMessage->text(), QString());
}

QTEST_MAIN(TestCadre)
#include "cadre.moc"
