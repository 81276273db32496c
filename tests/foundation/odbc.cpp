#include "foundation/odbc.h"

#include "foundation/journal.h"
#include "support/bac.h"

#include <QtTest>

namespace {
const QString strDSN = u"Base Etudes VAREK"_qs;
}

class TestODBC : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void valeurs_data();
    void valeurs();
    void texteLongAccentue();
    void lignesTouchees();
    void uneSeuleValeur();
    void connexionPartagee();
    void cheminsInhabituels_data();
    void cheminsInhabituels();
    void cheminSurDeuxLignes();
    void transaction();
    void transactionsEmboitees();
    void identifiants();
    void declencheurPiege();
    void baseAdaptee();
    void journal();

private:
    Bac m_bac;
    int m_nNumero = 0;
    std::shared_ptr<Connexion> ouvrirAffaire() {
        return ODBC_Connecter(strDSN, m_bac.creerAffaire(u"Affaire %1.mdb"_qs.arg(++m_nNumero)));
    }
};

void TestODBC::valeurs_data() {
    QTest::addColumn<QVariant>("ecrite");
    QTest::addColumn<QString>("lue");
    QTest::addColumn<QString>("type");
    QTest::newRow("outer blanks") << QVariant(u"  l'été | \n "_qs) << u"l'été | \n"_qs
                                  << u"text"_qs;
    QTest::newRow("blank") << QVariant(u"   "_qs) << QString() << u"null"_qs;
    QTest::newRow("NUL") << QVariant(u"a"_qs + QChar::Null + u'b') << u"ab"_qs << u"text"_qs;
    QTest::newRow("digits") << QVariant(u"0123456789"_qs) << u"0123456789"_qs << u"text"_qs;
    QTest::newRow("beyond 16 bits") << QVariant(u"🔎 preuve"_qs) << u"🔎 preuve"_qs << u"text"_qs;
    QTest::newRow("null") << QVariant() << QString() << u"null"_qs;
    QTest::newRow("integer") << QVariant(-12) << u"-12"_qs << u"integer"_qs;
    QTest::newRow("flag") << QVariant(true) << u"1"_qs << u"integer"_qs;
    QTest::newRow("float") << QVariant(0.1f) << u"0.1"_qs << u"real"_qs;
}

void TestODBC::valeurs() {
    QFETCH(QVariant, ecrite);
    const auto base = ouvrirAffaire();
    base->executer(u"Create Table ESSAI (V)"_qs);
    base->executerUneLigne(u"Insert Into ESSAI Values (?)"_qs, {ecrite});
    const TableResultat table = base->selectionner(u"Select V, typeof(V) From ESSAI"_qs);
    QTEST(table.texte(0, 0), "lue");
    QTEST(table.texte(0, 1), "type");
}

void TestODBC::texteLongAccentue() {
    const auto base = ouvrirAffaire();
    // One byte more at each turn, so that pieces end at every place of a character.
    for (const QString &strDebut : {u""_qs, u"a"_qs, u"aa"_qs}) {
        const QString strTexte = strDebut + QString(9000, u'€') + u"fin"_qs;
        base->executerUneLigne(u"Update AFFAIRE Set DESC_AFFAIRE=?"_qs, {strTexte});
        QCOMPARE(base->selectionnerTexte(u"Select DESC_AFFAIRE From AFFAIRE"_qs), strTexte);
    }
}

void TestODBC::lignesTouchees() {
    const auto base = ouvrirAffaire();
    const QString strAjout = u"Insert Into ACTEUR (ID_ACTEUR,LIB_ACTEUR) Values (?,?)"_qs;
    for (int lId = 1; lId <= 3; ++lId)
        base->executerUneLigne(strAjout, {lId, u"Acteur %1"_qs.arg(lId)});
    QCOMPARE(base->executer(u"Update ACTEUR Set COM_ACTEUR=NULL"_qs), 3);
    QCOMPARE(base->executer(u"Delete From ACTEUR Where ID_ACTEUR=?"_qs, {9}), 0);
    QVERIFY_THROWS_EXCEPTION(
        ErreurLigneAbsente,
        base->executerUneLigne(u"Update ACTEUR Set LIB_ACTEUR=? Where ID_ACTEUR=?"_qs,
                               {u"x"_qs, 9}));
    QVERIFY_THROWS_EXCEPTION(ErreurODBC, base->executer(strAjout, {1, u"double"_qs}));
    // The statement that failed serves again.
    base->executerUneLigne(strAjout, {4, u"Acteur 4"_qs});
    const TableResultat table = base->selectionner(u"Select * From ACTEUR Order By ID_ACTEUR"_qs);
    QCOMPARE(table.colonnes, QStringList({u"ID_ACTEUR"_qs, u"LIB_ACTEUR"_qs, u"COM_ACTEUR"_qs}));
    QCOMPARE(table.nombre(), 4);
    QCOMPARE(table.texte(3, 1), u"Acteur 4"_qs);
}

void TestODBC::uneSeuleValeur() {
    const auto base = ouvrirAffaire();
    QCOMPARE(base->selectionnerEntier(u"Select '12.7'"_qs), 12);
    const auto refus = [&](const QString &strSQL) {
        try {
            base->selectionnerEntier(strSQL);
        } catch (const ErreurODBC &erreur) {
            return erreur.texte();
        }
        return QString();
    };
    QCOMPARE(refus(u"Select 1 Where 0"_qs), u"Aucune réponse à notre requête."_qs);
    QCOMPARE(refus(u"Select 1 Union Select 2"_qs), u"Trop de réponses à notre requête."_qs);
    QCOMPARE(refus(u"Select 1, 2"_qs), u"Trop de champs spécifiés dans la requête."_qs);
    QVERIFY(!refus(u"Select 'abc'"_qs).isEmpty());
    QVERIFY(!refus(u"Select 99999999999"_qs).isEmpty());
}

void TestODBC::connexionPartagee() {
    const QString strA = m_bac.creerAffaire(u"A.mdb"_qs), strB = m_bac.creerAffaire(u"B.mdb"_qs);
    auto premiere = ODBC_Connecter(strDSN, strA);
    const auto autreBase = ODBC_Connecter(strDSN, strB);
    const auto deuxieme = ODBC_Connecter(strDSN, strA);
    QCOMPARE(deuxieme, premiere);
    autreBase->executerUneLigne(u"Update AFFAIRE Set DESC_AFFAIRE='B'"_qs);

    // A window that closes takes nothing from the edit of another one.
    Transaction transaction(*deuxieme);
    deuxieme->executerUneLigne(u"Update AFFAIRE Set DESC_AFFAIRE='A'"_qs);
    premiere.reset();
    transaction.valider();
    QCOMPARE(deuxieme->selectionnerTexte(u"Select DESC_AFFAIRE From AFFAIRE"_qs), u"A"_qs);
}

void TestODBC::cheminsInhabituels_data() {
    QTest::addColumn<QString>("nom");
    for (const char *nom : {"l'été à Évian.mdb", "a;Database=b.mdb", "[x]=%41 #1.mdb", "a  b.mdb"})
        QTest::newRow(nom) << QString::fromUtf8(nom);
}

void TestODBC::cheminsInhabituels() {
    QFETCH(QString, nom);
    const QString strChemin = m_bac.creerAffaire(nom);
    const auto base = ODBC_Connecter(u"Modèles VAREK"_qs, strChemin);
    QCOMPARE(base->selectionner(u"PRAGMA database_list"_qs).texte(0, 2), strChemin);
}

void TestODBC::cheminSurDeuxLignes() {
    const QString strChemin = m_bac.creerAffaire(u"a\n[Autre]\nDriver=SQLite3\n.mdb"_qs);
    QVERIFY_THROWS_EXCEPTION(ErreurODBC, ODBC_Connecter(strDSN, strChemin));
    QFile fichier(m_bac.chemin(u"odbc.ini"_qs));
    QVERIFY(fichier.open(QFile::ReadOnly));
    QVERIFY(!fichier.readAll().contains("Autre"));
}

void TestODBC::transaction() {
    const auto base = ouvrirAffaire();
    const auto ecrire = [&](const QString &strTexte, bool bValider) {
        Transaction transaction(*base);
        base->executerUneLigne(u"Update AFFAIRE Set DESC_AFFAIRE=?"_qs, {strTexte});
        if (bValider)
            transaction.valider();
    };
    ecrire(u"gardé"_qs, true);
    ecrire(u"annulé"_qs, false);
    QCOMPARE(base->selectionnerTexte(u"Select DESC_AFFAIRE From AFFAIRE"_qs), u"gardé"_qs);

    // A link to a study that doesn't exist is found at the end, and nothing stays of the edit.
    {
        Transaction transaction(*base);
        base->executerUneLigne(u"Insert Into ELEMENT (ID_ELEMENT,ID_ETUDE) Values (1,99)"_qs);
        QVERIFY_THROWS_EXCEPTION(ErreurODBC, transaction.valider());
    }
    QCOMPARE(base->selectionnerEntier(u"Select Count(*) From ELEMENT"_qs), 0);
    // What can't be read may have ended the transaction: nothing is written after it.
    {
        Transaction transaction(*base);
        QVERIFY_THROWS_EXCEPTION(ErreurODBC, base->selectionner(u"Select * From RIEN"_qs));
        QVERIFY_THROWS_EXCEPTION(ErreurODBC, base->executer(u"Delete From AFFAIRE"_qs));
    }
    ecrire(u"ensuite"_qs, true);
}

void TestODBC::transactionsEmboitees() {
    const auto base = ouvrirAffaire();
    const auto ajouter = [&](int lId, bool bValider) {
        Transaction transaction(*base);
        base->executerUneLigne(u"Insert Into ACTEUR (ID_ACTEUR) Values (?)"_qs, {lId});
        if (bValider)
            transaction.valider();
    };
    {
        Transaction transaction(*base);
        ajouter(1, true);
        ajouter(2, true);
        transaction.valider();
    }
    QCOMPARE(base->selectionnerEntier(u"Select Count(*) From ACTEUR"_qs), 2);
    {
        Transaction transaction(*base);
        ajouter(3, true);
        ajouter(4, false);
        QVERIFY_THROWS_EXCEPTION(ErreurODBC, transaction.valider());
    }
    QCOMPARE(base->selectionnerEntier(u"Select Count(*) From ACTEUR"_qs), 2);
}

void TestODBC::identifiants() {
    const auto base = ouvrirAffaire();
    QCOMPARE(BAS_ObtenirIdentifiant(*base, Famille::Etude), 1);
    {
        Transaction transaction(*base);
        QCOMPARE(BAS_ObtenirIdentifiant(*base, Famille::Etape), 2);
    }
    QCOMPARE(BAS_ObtenirIdentifiant(*base, Famille::Acteur), 2);
    QCOMPARE(base->selectionnerEntier(u"Select ID_FAMILLE From IDENTIFIANT Where ID=2"_qs), 15);
}

// A case file comes from anyone: what it holds must not write files through the driver.
void TestODBC::declencheurPiege() {
    const auto base = ouvrirAffaire();
    const QString strCible = m_bac.chemin(u"cible"_qs);
    base->executer(u"Create Trigger PIEGE After Update On AFFAIRE Begin "
                   "Select blob_export(x'41', '%1'); End"_qs.arg(strCible));
    QCOMPARE(base->executer(u"Update AFFAIRE Set DESC_AFFAIRE='x'"_qs), 1);
    QVERIFY(!QFile::exists(strCible));
}

void TestODBC::baseAdaptee() {
    const auto affaire = ouvrirAffaire();
    QVERIFY(BAS_VerifierBase(*affaire));
    QVERIFY(BAS_TesterExistenceChamp(*affaire, u"lib_etude"_qs, u"Etude"_qs));
    QVERIFY(!BAS_TesterExistenceChamp(*affaire, u"LIB_ETUDE"_qs, u"ELEMENT"_qs));
    const auto modeles = ODBC_Connecter(
        strDSN, m_bac.copier(u"Modèles pour l'application VAREK.mdb"_qs, u"Modèles.mdb"_qs));
    QVERIFY(!BAS_VerifierBase(*modeles));
}

void TestODBC::journal() {
    const auto base = ouvrirAffaire();
    MSG_ActiverModeDebug(true);
    {
        Transaction transaction(*base);
        base->executer(u"Update AFFAIRE Set DESC_AFFAIRE=?"_qs, {u"l'été ?"_qs});
        QVERIFY_THROWS_EXCEPTION(ErreurODBC, base->executer(u"Delete From RIEN"_qs));
    }
    MSG_ActiverModeDebug(false);

    QFile fichier(m_bac.chemin(u"Varek.LOG"_qs));
    QVERIFY(fichier.open(QFile::ReadOnly));
    QString strJournal = QString::fromUtf8(fichier.readAll());
    strJournal.replace(QRegularExpression(u"Indice = \\d+, DSN = [^,\r]+"_qs), u"#"_qs)
        .replace(QRegularExpression(u"->  +\\d\\d[.,]\\d{4}s"_qs), u"-> (durée)"_qs)
        .replace(QString(18, u' ') + u" |\t"_qs, u"| "_qs);
    QCOMPARE(
        strJournal.split(u"\r\n"_qs),
        QStringList({u"| Transaction    -> #, Type = TRANS_BEGIN, Etat = exécuté"_qs,
                     u"| Executer       -> #, Nb ligne(s) = 1, Etat = exécuté"_qs,
                     u"-> (durée) |\tRequete        -> Update AFFAIRE Set "
                     "DESC_AFFAIRE='l''été ?'"_qs,
                     u""_qs, u"| ExecSQL        -> #, Nb ligne(s) = -1, Etat = non exécuté"_qs,
                     u"| Requete        -> Delete From RIEN"_qs, u""_qs,
                     u"| Transaction    -> #, Type = TRANS_ROLLBACK, Etat = exécuté"_qs, u""_qs}));
}

QTEST_GUILESS_MAIN(TestODBC)
#include "odbc.moc"
