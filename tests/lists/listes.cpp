#include "lists/saisiesfiches.h"

#include "casefile/tablesfiches.h"
#include "dialogs/editeurlibelle.h"
#include "foundation/menupopup.h"
#include "plans/steps/commandesgrille.h"
#include "support/dialogues.h"
#include "support/essaifenetre.h"
#include "support/pannes.h"
#include "support/reponses.h"

#include <QtTest>
#include <QtWidgets>

// The lists and the lanes in two windows of one study: Alice edits it, Bruno reads it.
class TestListes : public EssaiFenetre {
    Q_OBJECT
public Q_SLOTS:
    void recevoir(const QUrl &url) { m_ouverts.append(url.toLocalFile()); }

private Q_SLOTS:
    void init();
    void cleanup();
    void copierDUneListeVide();
    void ajouterEtDetruire();
    void coller_data();
    void coller();
    void doublons();
    void memeCorrection();
    void nomQuiEnTraverseUnAutre();
    void homonymes();
    void majuscules();
    void choixImpossibles();
    void autreUtilisateur();
    void ficheToutJusteEntree();
    void questionDepassee();
    void ecrituresEnEchec();
    void grilleDesFichiers();
    void menuDesFichiers();
    void placerActeurs();
    void renommerSurPlace();
    void acteurDetruitAilleurs();
    void rangeesDecaleesSansActeur();

private:
    SaisiesFiches temoins() { return {m_alice->etude(), TypeFiche::Temoin, m_alice.get()}; }
    // Another running program.
    std::shared_ptr<Connexion> ailleurs() {
        return ODBC_Connecter(u"Autre"_qs, m_connexion->chemin());
    }
    // The first file of Jean.
    QString creerDocument() const {
        QFile document(m_bac->chemin(u"D/a&b.txt"_qs));
        const bool bCree =
            QDir().mkpath(m_bac->chemin(u"D"_qs)) && document.open(QIODevice::WriteOnly);
        return bCree ? document.fileName() : QString();
    }
    void cliquerRangee(int nRangee, Outil outil, Qt::KeyboardModifiers touches = {}) {
        m_cadre->outilPresse = outil;
        ImagePlan *bande = m_alice->planEtapes()->titres();
        const int y = (nRangee - 1) * m_alice->modele().geometrie.nHauteurLigne;
        QVERIFY(QTest::qWaitFor([] { return !menuPopupOuvert(); }));
        QTest::mouseClick(bande, Qt::LeftButton, touches, bande->repere().pixel({50, y}));
    }

    std::unique_ptr<wndEtude> m_alice, m_bruno;
    QStringList m_ouverts;
};

namespace {

const tObjetAffaire jean{11, u"Jean"_qs};

// The labels from top to bottom, the selected one in brackets.
QString lignes(const std::unique_ptr<wndEtude> &fenetre,
               const QString &strGrille = u"griTemoins"_qs) {
    const auto *table = controle<QTableView>(fenetre.get(), strGrille);
    QStringList textes;
    for (int i = 0; i < table->model()->rowCount(); ++i) {
        const QString strTexte = table->model()->index(i, ListeAffaire::Libelle).data().toString();
        textes += table->selectionModel()->isRowSelected(i) ? u'[' + strTexte + u']' : strTexte;
    }
    return textes.join(u' ');
}

void ecrire(const QDialog *dialogue, const QString &strControle, const QString &strTexte) {
    if (auto *champ = dialogue->findChild<QPlainTextEdit *>(strControle))
        champ->setPlainText(strTexte);
    else
        controle<QLineEdit>(dialogue, strControle)->setText(strTexte);
}

// Key by key, over what the box of the label holds.
void nommer(const QDialog *dialogue, const QString &strTexte) {
    auto *cboLibelle = controle<QComboBox>(dialogue, u"cboLibelle"_qs);
    cboLibelle->lineEdit()->selectAll();
    QTest::keyClicks(cboLibelle, strTexte);
}

// The box stays open.
void taperChemin(const QDialog *dialogue, int nRangee, const QString &strTexte) {
    dialogue->findChild<QTabWidget *>()->setCurrentIndex(1);
    auto *table = controle<QTableWidget>(dialogue, u"griFichiers"_qs);
    table->setCurrentCell(nRangee, 0);
    table->edit(table->currentIndex());
    QWidget *boite = table->indexWidget(table->currentIndex());
    QTest::keyClick(boite, Qt::Key_Backspace);
    QTest::keyClicks(boite, strTexte);
}

QString commentaire(const QDialog *dialogue) {
    return controle<QPlainTextEdit>(dialogue, u"ediCommentaire"_qs)->toPlainText();
}

} // namespace

void TestListes::init() {
    preparer({"Insert Into IDENTIFIANT Values (100,1)",
              "Insert Into TEMOIN (ID_TEMOIN,LIB_TEMOIN,COM_TEMOIN,FAX_TEMOIN) Values "
              "(11,'Jean','voisin'||char(160)||'!','01'),(12,'Émile','père',NULL),(13,'Émile','"
              "fils',NULL)",
              "Insert Into FICHIER Values (21,'a&b.txt','D\\',1),(22,'perdu',NULL,1)",
              "Insert Into R_TEMOIN_FICHIER Values (11,22),(11,21)",
              "Insert Into ACTEUR Values (31,'Gardien','de nuit')",
              "Insert Into R_ETUDE_ACTEUR Values (31,1,1)",
              "Insert Into ELEMENT (ID_ELEMENT,ID_ETUDE,COORD_ELEMENT) Values (3,1,'0')",
              "Insert Into ETAPE (ID_ETAPE,ID_ETUDE,POS_X_ETAPE,POS_Y_ETAPE) Values (3,1,1,1)",
              "Insert Into R_ELEMENT_TEMOIN Values (3,11,NULL)"});
    m_alice = ouvrir();
    m_bruno = ouvrir({u"Bruno"_qs, u"2"_qs});
    m_alice->show();
    for (QTableView *table : m_alice->findChildren<QTableView *>())
        new QAbstractItemModelTester(table->model(), table);
}

void TestListes::cleanup() {
    m_alice.reset();
    m_bruno.reset();
}

void TestListes::copierDUneListeVide() {
    cleanup();
    preparer();
    m_alice = ouvrir();
    const QList<QTableView *> tables = m_alice->findChildren<QTableView *>();
    QCOMPARE(tables.size(), 3);
    for (QTableView *table : tables) {
        const QAbstractItemModelTester regles(table->model());
        QTest::keyClick(table, Qt::Key_C, Qt::ControlModifier);
    }
}

void TestListes::ajouterEtDetruire() {
    presser(m_bruno.get(), u"tobTrieTemoins_Descendant"_qs);
    QCOMPARE(lignes(m_bruno), u"Jean Émile [Émile]"_qs);
    QVERIFY(!estActif(m_bruno.get(), u"btnDetruireTemoins"_qs));

    dansDialogue(u"dlgTemoin"_qs, [](QDialog *dialogue) {
        ecrire(dialogue, u"ediLibelle"_qs, u" fanny "_qs);
        ecrire(dialogue, u"ediTelephone2"_qs, u"02"_qs);
        confirmer(dialogue);
    });
    presser(m_bruno.get(), u"btnAjouterTemoins"_qs);
    QCOMPARE(lire(u"LIB_TEMOIN"_qs, u"TEMOIN Where TEL_2_TEMOIN='02'"_qs), u"fanny"_qs);
    QCOMPARE(lignes(m_alice), u"Émile Émile [fanny] Jean"_qs);
    QCOMPARE(lignes(m_bruno), u"Jean [fanny] Émile Émile"_qs);

    const Reponses reponses({QMessageBox::Yes, QMessageBox::No, QMessageBox::Yes});
    presser(m_alice.get(), u"btnDetruireTemoins"_qs);
    QCOMPARE(lignes(m_alice), u"Émile [Émile] Jean"_qs);
    QCOMPARE(lignes(m_bruno), u"[Jean] Émile Émile"_qs);
    presser(m_bruno.get(), u"btnDetruireTemoins"_qs);
    QVERIFY(m_alice->modele().tabEtapes[1].bPresencePreuves);
    presser(m_bruno.get(), u"btnDetruireTemoins"_qs);
    QVERIFY(!m_alice->modele().tabEtapes[1].bPresencePreuves);
    QCOMPARE(reponses.textes.first(),
             u"Etes-vous sûr(e) de vouloir détruire le témoin [fanny] ?"_qs);
    QVERIFY(reponses.textes.last().startsWith(u"Le témoin [Jean] est un élément de preuve"_qs));
}

void TestListes::coller_data() {
    QTest::addColumn<QString>("texte");
    QTest::addColumn<QString>("liste"); // empty: refused
    const QString strLong(255, u'a');
    QTest::newRow("CR LF") << u"b\r\n a \r\n  "_qs << u"[a] b"_qs;
    QTest::newRow("LF, namesakes") << u"a\na\nl'eau\n"_qs << u"a a [l'eau]"_qs;
    QTest::newRow("the longest") << strLong << u"[%1]"_qs.arg(strLong);
    QTest::newRow("too long") << u"b\na%1"_qs.arg(strLong) << QString();
    QTest::newRow("tab") << u"a\tb"_qs << QString();
    QTest::newRow("cell of two lines") << u"\"a\nb\"\r\nc\r\n"_qs << QString();
    QTest::newRow("empty line") << u"a\n\n"_qs << QString();
    QTest::newRow("nothing") << QString() << QString();
}

void TestListes::coller() {
    QFETCH(QString, texte);
    QFETCH(QString, liste);
    QGuiApplication::clipboard()->setText(texte);
    const Reponses reponses({liste.isEmpty() ? QMessageBox::Ok : QMessageBox::Yes});
    presser(m_alice.get(), u"btnCollerPieces"_qs);
    QCOMPARE(lignes(m_bruno, u"griPieces"_qs), liste);
    QCOMPARE(lireListesAffaire(*m_connexion).pieces, m_bruno->etude().affaire().pieces.objets());
    QCOMPARE(reponses.textes == QStringList(u"Le format du coller n'est pas valide."_qs),
             liste.isEmpty());
}

void TestListes::doublons() {
    const Reponses reponses({QMessageBox::Cancel, QMessageBox::Ok});
    dansDialogue(u"dlgTemoin"_qs, [](QDialog *dialogue) {
        ecrire(dialogue, u"ediLibelle"_qs, u"émile"_qs);
        confirmer(dialogue);
        QVERIFY(dialogue->isVisible() && !okPossible(dialogue));
        ecrire(dialogue, u"ediLibelle"_qs, u"JEAN"_qs);
        confirmer(dialogue);
    });
    const Fiche avant = *temoins().lire(jean);
    QVERIFY(temoins().modifier(jean));
    Fiche apres = *temoins().lire(jean);
    QCOMPARE(std::exchange(apres.strLibelle, avant.strLibelle), u"JEAN"_qs);
    QVERIFY(apres == avant);
    QCOMPARE(lire(u"Max(ID_FICHIER)"_qs, u"FICHIER"_qs), u"22"_qs);

    // The list didn't know him yet.
    ailleurs()->executer(u"Insert Into ACTEUR Values (32,'Pompiers',NULL)"_qs);
    dansDialogue(u"dlgActeur"_qs, [](QDialog *dialogue) {
        ecrire(dialogue, u"ediLibelle"_qs, u"pompiers "_qs);
        confirmer(dialogue);
    });
    presser(m_alice.get(), u"btnAjouterActeurs"_qs);
    QCOMPARE(lignes(m_alice, u"griActeurs"_qs), u"[Gardien] Pompiers"_qs);
    QCOMPARE(reponses.textes,
             QStringList({u"Le libellé existe déjà pour un autre témoin. Souhaitez-vous modifier "
                          "tout de même le témoin ?"_qs,
                          u"Le libellé existe déjà pour un acteur."_qs}));
}

// A colleague has just corrected the same name: only somebody else who bears it is a namesake.
void TestListes::memeCorrection() {
    const Reponses reponses({QMessageBox::Cancel});
    dansDialogue(u"dlgTemoin"_qs, [&](QDialog *dialogue) {
        for (const QString &strLibelle : {u"Émile"_qs, u"Jeanne"_qs}) {
            ailleurs()->executer(u"Update TEMOIN Set LIB_TEMOIN=? Where ID_TEMOIN=11"_qs,
                                 {strLibelle});
            ecrire(dialogue, u"ediLibelle"_qs, strLibelle);
            ecrire(dialogue, u"ediCommentaire"_qs, u"voisine"_qs);
            confirmer(dialogue);
        }
    });
    const Fiche fiche = temoins().modifier(jean).value_or(Fiche());
    QCOMPARE(fiche.strLibelle + u' ' + fiche.strCommentaire, u"Jeanne voisine"_qs);
    QCOMPARE(reponses.textes.size(), 1);
}

void TestListes::nomQuiEnTraverseUnAutre() {
    dansDialogue(u"dlgTemoin"_qs, [](QDialog *dialogue) {
        ecrire(dialogue, u"ediCommentaire"_qs, u"facteur"_qs);
        nommer(dialogue, u"jean "_qs);
        QVERIFY(commentaire(dialogue).startsWith(u"voisin"_qs));
        QTest::keyClicks(controle(dialogue, u"cboLibelle"_qs), u"Roux"_qs);
        confirmer(dialogue);
    });
    QVERIFY(temoins().associer() == Fiche({101, u"jean Roux"_qs, u"facteur"_qs}));

    dansDialogue(u"dlgTemoin"_qs, [](QDialog *dialogue) {
        nommer(dialogue, u"JEAN"_qs);
        confirmer(dialogue);
    });
    QCOMPARE(temoins().associer().value_or(Fiche()).objet(), tObjetAffaire({11, u"Jean"_qs, true}));
}

void TestListes::homonymes() {
    dansDialogue(u"dlgTemoin"_qs, [](QDialog *dialogue) {
        auto *cboLibelle = controle<QComboBox>(dialogue, u"cboLibelle"_qs);
        QTest::keyClick(cboLibelle, Qt::Key_Down);
        QTest::keyClick(cboLibelle, Qt::Key_Down);
        QCOMPARE(commentaire(dialogue), u"fils"_qs);
        ecrire(dialogue, u"ediCommentaire"_qs, u"cadet"_qs);
        QTest::keyClick(cboLibelle, Qt::Key_End);
        QTest::keyClick(cboLibelle, Qt::Key_Space);
        QTest::keyClick(cboLibelle, Qt::Key_Return);
    });
    QVERIFY(temoins().associer() == Fiche({13, u"Émile"_qs, u"cadet"_qs}));
    QCOMPARE(lire(u"COM_TEMOIN"_qs, u"TEMOIN Where ID_TEMOIN=12"_qs), u"père"_qs);
}

// What the dialog shows once a label is pasted is what it cites.
void TestListes::majuscules() {
    m_connexion->executer(u"Insert Into TEMOIN (ID_TEMOIN,LIB_TEMOIN,COM_TEMOIN) Values "
                          "(14,'roux','a'),(15,'Roux','b')"_qs);
    const std::tuple<int, QString, int> cas[] = {{-1, u"roux"_qs, 14},
                                                 {-1, u"Roux"_qs, 15},
                                                 {-1, u"ROUX"_qs, 14},
                                                 {4, u"ROUX"_qs, 15},
                                                 {4, u"roux"_qs, 14}};
    for (const auto &[nChoisi, strColle, lIdAttendu] : cas) {
        dansDialogue(u"dlgTemoin"_qs, [&](QDialog *dialogue) {
            auto *cboLibelle = controle<QComboBox>(dialogue, u"cboLibelle"_qs);
            cboLibelle->setCurrentIndex(nChoisi);
            cboLibelle->lineEdit()->selectAll();
            cboLibelle->lineEdit()->insert(strColle);
            QCOMPARE(commentaire(dialogue), lIdAttendu == 14 ? u"a"_qs : u"b"_qs);
            QTest::keyClick(cboLibelle, Qt::Key_Return);
        });
        QCOMPARE(temoins().associer().value_or(Fiche()).lId, lIdAttendu);
    }
}

void TestListes::choixImpossibles() {
    const Reponses reponses;
    dansDialogue(u"dlgTemoin"_qs, [&](QDialog *dialogue) {
        nommer(dialogue, u"jean"_qs);
        confirmer(dialogue);
        QCOMPARE(reponses.textes, {u"Vous ne pouvez pas choisir ce témoin."_qs});

        ailleurs()->executer(u"Delete From TEMOIN Where ID_TEMOIN=12"_qs);
        controle<QComboBox>(dialogue, u"cboLibelle"_qs)->setCurrentIndex(0);
        QTRY_COMPARE(reponses.textes.size(), 2);
        ecrire(dialogue, u"ediCommentaire"_qs, u"x"_qs);
        QVERIFY(!okPossible(dialogue));
    });
    QVERIFY(!temoins().associer({jean.lId}));
}

void TestListes::autreUtilisateur() {
    const auto autre = ailleurs();
    autre->executer(u"Update TEMOIN Set LIB_TEMOIN='Albert' Where ID_TEMOIN=11"_qs);
    Reponses reponses({QMessageBox::Ok});
    dansDialogue(u"dlgTemoin"_qs, [&](QDialog *dialogue) {
        autre->executer(
            u"Update TEMOIN Set LIB_TEMOIN='Alban',COM_TEMOIN='avant' Where ID_TEMOIN=11"_qs);
        autre->executer(u"Delete From FICHIER"_qs);
        ecrire(dialogue, u"ediCommentaire"_qs, u"après"_qs);
        confirmer(dialogue); // both have written the comment
        QVERIFY(reponses.textes.value(0).contains(u"le commentaire : avant\n"));
        confirmer(dialogue);
    });
    const Fiche attendue{
        .lId = 11, .strLibelle = u"Alban"_qs, .strCommentaire = u"après"_qs, .strFax = u"01"_qs};
    QVERIFY(temoins().modifier(jean) == attendue);

    reponses.textes.clear();
    dansDialogue(u"dlgTemoin"_qs, [&](QDialog *dialogue) {
        autre->executer(u"Delete From TEMOIN Where ID_TEMOIN=11"_qs);
        ecrire(dialogue, u"ediCommentaire"_qs, u"trop tard"_qs);
        confirmer(dialogue);
        QVERIFY(dialogue->isVisible());
    });
    QVERIFY(!temoins().modifier(jean));
    QVERIFY(reponses.textes.value(0).startsWith(u"<Alban> n'existe plus"_qs));
    QCOMPARE(lignes(m_bruno), u"[Émile] Émile"_qs);

    autre->executer(u"Update TEMOIN Set LIB_TEMOIN='Alban'"_qs);
    presser(m_alice.get(), u"btnDetruireTemoins"_qs);
    QVERIFY(reponses.textes.value(1).contains(u"[Alban]"_qs));
    autre->executer(u"Delete From TEMOIN"_qs);
    presser(m_alice.get(), u"btnDetruireTemoins"_qs);
    QVERIFY(reponses.textes.value(2).startsWith(u"<Émile> n'existe plus"_qs));
    QCOMPARE(lignes(m_bruno), QString());
    QVERIFY(!estActif(m_alice.get(), u"btnModifierTemoins"_qs));
}

void TestListes::ficheToutJusteEntree() {
    const Reponses reponses;
    dansDialogue(u"dlgTemoin"_qs, [&](QDialog *dialogue) {
        ecrire(dialogue, u"ediCommentaire"_qs, u"facteur"_qs);
        nommer(dialogue, u"roux"_qs);
        ailleurs()->executer(
            u"Insert Into TEMOIN (ID_TEMOIN,LIB_TEMOIN,COM_TEMOIN) Values (14,'Roux','père')"_qs);
        controle(dialogue, u"btnOk"_qs)->setFocus();
        QTest::keyClick(dialogue->focusWidget(), Qt::Key_Return);
        QVERIFY(reponses.textes.value(0).startsWith(
            u"Le libellé existe déjà pour un témoin, qu'un autre"));
        QCOMPARE(commentaire(dialogue), u"père"_qs);
        QTest::keyClick(dialogue->focusWidget(), Qt::Key_Return);
    });
    QVERIFY(temoins().associer() == Fiche({14, u"Roux"_qs, u"père"_qs}));
    QCOMPARE(lignes(m_bruno), u"Émile Émile Jean [Roux]"_qs);
}

// While the question stands a colleague puts to use what it calls unused.
void TestListes::questionDepassee() {
    const std::pair<TypeFiche, QString> cas[] = {
        {TypeFiche::Temoin, u"Insert Into R_ELEMENT_TEMOIN Values (3,?,NULL)"_qs},
        {TypeFiche::Piece, u"Insert Into R_ELEMENT_PIECE Values (3,?,NULL,NULL)"_qs},
        {TypeFiche::Acteur, u"Insert Into R_ETUDE_ACTEUR Values (?,1,2)"_qs}};
    for (const auto &[type, strUsage] : cas) {
        const tObjetAffaire objet = insererFiche(*m_connexion, type, {0, u"Neuf"_qs}).objet();
        const Reponses reponses({QMessageBox::Yes, QMessageBox::No});
        QTimer::singleShot(
            0, this, [&, strUsage = strUsage] { ailleurs()->executer(strUsage, {objet.lId}); });
        SaisiesFiches(m_alice->etude(), type, m_alice.get()).detruire(objet);
        QCOMPARE(reponses.textes.size(), 2);
        QCOMPARE(lireFiches(*m_connexion, type, {objet.lId}).size(), 1);
    }
}

// Whichever write fails, the file and the lists stay as they were, and so does what was typed.
void TestListes::ecrituresEnEchec() {
    const AffaireOuverte &affaire = m_bruno->etude().affaire();
    const auto eprouver = [&](const std::function<void()> &commande) {
        const auto listes = [&] { return affaire.temoins.objets() + affaire.acteurs.objets(); };
        const QList<tObjetAffaire> avant = listes();
        QVERIFY(echouerAChaqueEcriture(*m_connexion, [&] {
                    commande();
                    return listes() != avant;
                }) > 2);
        QCOMPARE(lireListesAffaire(*m_connexion).temoins, affaire.temoins.objets());
        QCOMPARE(lireListesAffaire(*m_connexion).acteurs, affaire.acteurs.objets());
    };
    const auto confirmerOuRester = [](QDialog *dialogue) {
        const Reponses reponses;
        confirmer(dialogue);
        QCOMPARE(reponses.textes.size(), dialogue->isVisible() ? 1 : 0);
    };
    eprouver([&] {
        dansDialogue(u"dlgTemoin"_qs, [&](QDialog *dialogue) {
            ecrire(dialogue, u"ediLibelle"_qs, u"Jeanne"_qs);
            taperChemin(dialogue, 2, u"c"_qs);
            confirmerOuRester(dialogue);
        });
        temoins().modifier(jean);
    });
    eprouver([&] {
        dansDialogue(u"dlgActeur"_qs, [&](QDialog *dialogue) {
            nommer(dialogue, u"Pompiers"_qs);
            confirmerOuRester(dialogue);
        });
        cliquerRangee(2, Outil::Creation);
    });
    eprouver([&] {
        const Reponses reponses({QMessageBox::Yes});
        temoins().coller(u"a\nb"_qs);
    });
    eprouver([&] {
        const Reponses reponses({QMessageBox::Yes});
        temoins().detruire(jean);
    });
}

void TestListes::grilleDesFichiers() {
    creerDocument();
    const Reponses reponses;
    dansDialogue(u"dlgTemoin"_qs, [&](QDialog *dialogue) {
        const auto *consulter = controle<QAbstractButton>(dialogue, u"tobAcceder_Consulter"_qs);
        QVERIFY2(!consulter->isEnabled(), "a server that is gone would be waited for");
        // The buttons mean the current row: it has to be seen.
        dialogue->findChild<QTabWidget *>()->setCurrentIndex(1);
        QVERIFY(consulter->isEnabled());
        auto *table = controle<QTableWidget>(dialogue, u"griFichiers"_qs);
        QTest::mouseClick(table->viewport(), Qt::LeftButton, {},
                          table->viewport()->rect().bottomLeft() + QPoint(9, -9));
        QCOMPARE(table->selectedItems().size(), 1);

        // The cell is taken when the pointer goes to "OK", before the click.
        taperChemin(dialogue, 0, {});
        table->setCurrentCell(2, 0);
        confirmer(dialogue);
        QVERIFY(dialogue->isVisible());
        QTRY_COMPARE(reponses.textes.join(u'|'), u"Un nom de fichier ne peut pas être vide."_qs);
        QCOMPARE(table->currentRow(), 0);

        auto *detruire = controle<QAbstractButton>(dialogue, u"tobAcceder_Detruire"_qs);
        taperChemin(dialogue, 1, u"autre"_qs);
        taperChemin(dialogue, 2, u"encore"_qs);
        table->setCurrentCell(1, 0);
        cliquerSansPause(detruire);
        QCOMPARE(table->item(1, 0)->text(), u"encore"_qs);
        detruire->click();
        QVERIFY(!detruire->isEnabled());
        taperChemin(dialogue, 1, u" E/n*ote.txt"_qs);
        QTest::keyClick(table->indexWidget(table->currentIndex()), Qt::Key_Return);
        taperChemin(dialogue, table->currentRow(), {});
        // Two files that were copied together.
        QApplication::clipboard()->setText(u"file:///srv/Plan%20B.txt\r\nfile:///srv/C.txt\r\n"_qs);
        QTest::keySequence(table->indexWidget(table->currentIndex()), QKeySequence::Paste);
        confirmer(dialogue);
    });
    QVERIFY(temoins().modifier(jean).value_or(Fiche()).fichiers ==
            QList({CheminFichier(u"D\\a&b.txt"_qs), CheminFichier(u"E\\note.txt"_qs),
                   CheminFichier(u"/srv/Plan B.txt"_qs)}));
}

void TestListes::menuDesFichiers() {
    const QString strDocument = creerDocument();
    QDesktopServices::setUrlHandler(u"file"_qs, this, "recevoir");
    const auto fin = qScopeGuard([] { QDesktopServices::unsetUrlHandler(u"file"_qs); });
    m_alice->afficher(Onglet::Temoins);
    auto *table = controle<QTableView>(m_alice.get(), u"griTemoins"_qs);
    const auto choisir = [&](int nFichier) {
        QTimer::singleShot(0, this, [nFichier] {
            for (const Qt::Key touche : {Qt::Key_Up, Qt::Key_Right})
                QTest::keyClick(QApplication::activePopupWidget(), touche);
            auto *fichiers = static_cast<QMenu *>(QApplication::activePopupWidget());
            fichiers->setActiveAction(fichiers->actions().value(nFichier));
            QTest::keyClick(fichiers, Qt::Key_Return);
        });
        Q_EMIT table->customContextMenuRequested({50, table->rowViewportPosition(2) + 2});
    };
    const Reponses reponses;
    choisir(0);
    choisir(1);
    QCOMPARE(m_ouverts, {strDocument});
    QCOMPARE(reponses.textes, {u"Le fichier [perdu] n'existe pas."_qs});
}

void TestListes::placerActeurs() {
    cliquerRangee(1, Outil::Creation);
    QCOMPARE(m_cadre->strDernierRefus, u"Un acteur existe déjà à cet endroit."_qs);

    // The lists here don't know him yet.
    ailleurs()->executer(u"Insert Into ACTEUR Values (32,'Pompiers',NULL)"_qs);
    for (const int nRangee : {2, 3}) {
        dansDialogue(u"dlgActeur"_qs, [](QDialog *dialogue) {
            nommer(dialogue, u"pompiers"_qs);
            QVERIFY(controle<QPlainTextEdit>(dialogue, u"ediCommentaire"_qs)->isReadOnly());
            confirmer(dialogue);
        });
        cliquerRangee(nRangee, Outil::Creation);
    }
    QCOMPARE(lignes(m_bruno, u"griActeurs"_qs), u"Gardien [Pompiers]"_qs);

    const Reponses reponses({QMessageBox::Yes, QMessageBox::Yes});
    const QString strRangees = u"Group_Concat(ID_ACTEUR||':'||POS_Y_ACTEUR_REA)"_qs;
    cliquerRangee(2, Outil::Destruction);
    QCOMPARE(lire(strRangees, u"R_ETUDE_ACTEUR"_qs), u"31:1,32:3"_qs);
    presser(m_alice.get(), u"btnDetruireActeurs"_qs);
    QCOMPARE(lire(strRangees, u"R_ETUDE_ACTEUR"_qs), u"31:1"_qs);
    QCOMPARE(m_alice->modele().tabActeurs.at(3).lId, 0);
    QVERIFY(reponses.textes.last().startsWith(u"L'acteur [Pompiers] est utilisé"_qs));
}

void TestListes::renommerSurPlace() {
    preparerPannes(*m_connexion);
    ailleurs()->executer(u"Update ACTEUR Set LIB_ACTEUR='Garde'"_qs);
    cliquerRangee(1, Outil::Modification, Qt::ControlModifier);
    auto *boite = controle<EditeurLibelle>(m_alice.get(), u"ediModificationActeur"_qs);
    QCOMPARE(boite->texte(), u"Garde"_qs);
    QTest::keyClicks(boite, u"Veilleur"_qs);
    const Reponses reponses;
    ailleurs()->executer(u"Update ACTEUR Set LIB_ACTEUR='Vigile'"_qs);
    QTest::keyClick(boite, Qt::Key_Return);
    QVERIFY(reponses.textes.value(0).contains(u"le libellé : Vigile\n"));
    armerPanne(*m_connexion, 1);
    QTest::keyClick(boite, Qt::Key_Return);
    QVERIFY(m_alice->estEnSaisie());
    armerPanne(*m_connexion, 0);
    QTest::keyClick(boite, Qt::Key_Return);
    QCOMPARE(lire(u"LIB_ACTEUR||' '||COM_ACTEUR"_qs, u"ACTEUR"_qs), u"Veilleur de nuit"_qs);
    QCOMPARE(m_bruno->modele().tabActeurs.at(1).strLibelle, u"Veilleur"_qs);
}

void TestListes::acteurDetruitAilleurs() {
    detruireFiche(*ailleurs(), TypeFiche::Acteur, {31, {}});
    const Reponses reponses({QMessageBox::Yes});
    cliquerRangee(1, Outil::Destruction);
    QVERIFY(reponses.textes.last().startsWith(u"<Gardien> n'existe plus"_qs));
    QCOMPARE(m_alice->modele().tabActeurs.at(1).lId, 0);
    QVERIFY(m_alice->etude().bAdministration());
}

// The rows of the grid move all the same, with the actors who are left.
void TestListes::rangeesDecaleesSansActeur() {
    EtudeOuverte &etude = m_alice->etude();
    const auto placer = [&](int nRangee, const QString &strLibelle) {
        const Fiche acteur = insererFiche(*m_connexion, TypeFiche::Acteur, {0, strLibelle});
        etude.affaire().annoncer(TypeFiche::Acteur, {acteur.objet()});
        etude.executer(Edition::de([&](ModeleEtude &m) {
            m.tabActeurs[nRangee] = {acteur.lId, strLibelle};
        }));
        return acteur.objet();
    };
    const tObjetAffaire police = placer(2, u"Police"_qs);
    placer(3, u"Pompiers"_qs);
    const auto rangees = [&] {
        return lire(u"Group_Concat(POS_Y_ACTEUR_REA)"_qs, u"R_ETUDE_ACTEUR"_qs);
    };

    const Reponses reponses;
    detruireFiche(*ailleurs(), TypeFiche::Acteur, {31, {}});
    QVERIFY(etude.executer(AjouterLigne(etude.modele(), 0)));
    QCOMPARE(rangees(), u"3,4"_qs);
    detruireFiche(*ailleurs(), TypeFiche::Acteur, police);
    QVERIFY(etude.executer(DetruireLigne(etude.modele(), 1)));
    QCOMPARE(rangees(), u"3"_qs);
    QCOMPARE(etude.modele().tabActeurs.at(2).lId, 0);
    QCOMPARE(etude.modele().tabActeurs.at(3).strLibelle, u"Pompiers"_qs);
    QCOMPARE(reponses.textes.size(), 2);
    QVERIFY(reponses.textes.last().startsWith(u"<Police> n'existe plus"_qs));
}

QTEST_MAIN(TestListes)
#include "listes.moc"
