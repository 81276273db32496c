#include "foundation/odbc.h"
#include "support/bac.h"

#include <QtTest>

#include <sqlite3.h>
#include <sys/stat.h>

// Databases that do something by themselves, as a hostile sender could prepare them: opening one
// and writing to it touches no other file, and ends.
class TestPieges : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void base_data();
    void base();
    void journal();
    void affaireOuverte();

private:
    void poserJournal(const QString &strChemin) const;
    void preparer(const QString &strChemin, const QString &strSQL) const;
    void ecrire(const QString &strChemin, const QByteArray &octets) const {
        QFile fichier(strChemin);
        QVERIFY(fichier.open(QFile::WriteOnly));
        fichier.write(octets);
    }
    QByteArray lire(const QString &strChemin) const {
        QFile fichier(strChemin);
        return fichier.open(QFile::ReadOnly) ? fichier.readAll() : QByteArray();
    }

    Bac m_bac;
    int m_nNumero = 0;
    const QString m_strCible = m_bac.chemin(u"cible"_qs);
    const QString m_strPrive = m_bac.chemin(u"privé"_qs);
};

// Runs the statements where the functions of the driver and the slow one do nothing.
void TestPieges::preparer(const QString &strChemin, const QString &strSQL) const {
    sqlite3 *base = nullptr;
    QCOMPARE(sqlite3_open(strChemin.toUtf8().constData(), &base), SQLITE_OK);
    for (const auto &[strNom, nArguments] :
         {std::pair("blob_export", 2), std::pair("blob_import", 1), std::pair("instr", 2)})
        sqlite3_create_function(
            base, strNom, nArguments, SQLITE_UTF8 | SQLITE_DETERMINISTIC, nullptr,
            [](sqlite3_context *contexte, int, sqlite3_value **) {
                sqlite3_result_int(contexte, 1);
            },
            nullptr, nullptr);
    QString strTout = strSQL;
    strTout.replace(u"EXPORTER"_qs, u"blob_export(x'41','%1')"_qs.arg(m_strCible))
        .replace(u"IMPORTER"_qs, u"blob_import('%1')"_qs.arg(m_strPrive))
        .replace(u"CLES"_qs, u"References ETAPE "_qs.repeated(51))
        .replace(u"LENTE"_qs, u"instr(hex(zeroblob(10000000)),hex(zeroblob(5000000))||1)"_qs)
        .replace(u"SANS_FIN"_qs,
                 u"With Recursive N(I) As (Select 1 Union All Select I+1 From N) "
                 "Select I As ID_MODELE,I As LIB_MODELE,I As DESC_MODELE From N"_qs);
    const int nCode = sqlite3_exec(base, strTout.toUtf8().constData(), nullptr, nullptr, nullptr);
    QVERIFY2(nCode == SQLITE_OK, sqlite3_errmsg(base));
    sqlite3_close(base);
}

void TestPieges::base_data() {
    QTest::addColumn<bool>("modeles");
    QTest::addColumn<QString>("strSQL");
    QTest::addColumn<bool>("refusee");
    const auto affaire = [](const char *strNom, const char *strSQL, bool bRefusee = true) {
        QTest::newRow(strNom) << false << QString::fromUtf8(strSQL) << bRefusee;
    };
    const auto modeles = [](const char *strNom, const char *strSQL, bool bRefusee = true) {
        QTest::newRow(strNom) << true << QString::fromUtf8(strSQL) << bRefusee;
    };
    constexpr bool bOuverte = false;
    affaire("check of the rows", "Create Table A(B Check(EXPORTER)); Insert Into A Values(1)",
            bOuverte);
    affaire("check of an edit",
            "Drop Table AFFAIRE; Create Table AFFAIRE(DESC_AFFAIRE Check(EXPORTER));"
            "Insert Into AFFAIRE Values(1)",
            bOuverte);
    affaire("slow check", "Create Table A(B Check(LENTE)); Insert Into A Values(1)", bOuverte);
    affaire("computed column",
            "Create Table A(B,C As (EXPORTER)); Create Index I On A(C); Insert Into A Values(1)");
    affaire("stored column", "Drop Table AFFAIRE;"
                             "Create Table AFFAIRE(DESC_AFFAIRE,A As (IMPORTER) Stored);"
                             "Insert Into AFFAIRE Values(1)");
    affaire("partial index", "Create Index I On AFFAIRE(DESC_AFFAIRE) Where EXPORTER");
    affaire("index on an expression", "Create Index I On ETUDE(LENTE)");
    affaire("default", "Alter Table ETUDE Add Column A Default (LENTE)");
    affaire("default of a table of the user's own", "Create Table A(B,C Default (LENTE))",
            bOuverte);
    affaire("default of a foreign key",
            "Create Table A(B Default (LENTE) References ETAPE On Delete Set Default)");
    affaire("many foreign keys", "Create Table A(B CLES)");
    affaire("statistics", "Analyze; Insert Into sqlite_stat1 Values('AFFAIRE',NULL,'1');"
                          "PRAGMA writable_schema=ON; Update sqlite_master Set "
                          "sql='Create Table sqlite_stat1(tbl,idx,A,stat As (LENTE))' "
                          "Where name='sqlite_stat1'");
    affaire("trigger in disguise",
            "Create Trigger T After Insert On ETUDE Begin Delete From AFFAIRE; End;"
            "PRAGMA writable_schema=ON;"
            "Update sqlite_master Set type=Cast(type As Blob) Where name='T'");
    affaire("false pragma", "Create Virtual Table pragma_table_xinfo Using fts4(hidden,dflt_value);"
                            "Alter Table ETUDE Add Column A Default (LENTE)");
    affaire("false pragma in disguise",
            "Create Virtual Table pragma_table_xinfo Using fts4(hidden);"
            "Create Virtual Table pragma_index_list Using fts4(name,partial);"
            "Create Virtual Table pragma_index_xinfo Using fts4(cid);"
            "Create Index I On ETUDE(LENTE); PRAGMA writable_schema=ON;"
            "Update sqlite_master Set rootpage=2 Where name Like 'pragma_%info' Or "
            "name='pragma_index_list'");
    modeles("templates: endless view", "Drop Table MODELE; Create View MODELE As SANS_FIN");
    modeles("templates: endless trigger", "Create Trigger T After Insert On MODELE Begin "
                                          "Insert Into MODELE SANS_FIN; End");
    modeles("templates: check",
            "Drop Table MODELE; Create Table MODELE(ID_MODELE Integer Primary Key,LIB_MODELE,"
            "DESC_MODELE,Check(EXPORTER))",
            bOuverte);
    modeles("templates: computed column",
            "Drop Table MODELE; Create Table MODELE(ID_MODELE,DESC_MODELE,A,"
            "LIB_MODELE As (EXPORTER)); Insert Into MODELE Values(1,1,1)");
    modeles("templates: table missing", "Drop Table ITEM");
}

void TestPieges::base() {
    QFETCH(bool, modeles);
    QFETCH(QString, strSQL);
    ecrire(m_strCible, "précieux");
    ecrire(m_strPrive, "secret");
    const QString strChemin = m_bac.copier(modeles ? u"Modèles pour l'application VAREK.mdb"_qs
                                                   : u"Base source VAREK.mdb"_qs,
                                           u"%1.mdb"_qs.arg(++m_nNumero));
    preparer(strChemin, strSQL);
    bool bRefusee = false;
    try {
        const auto connexion = modeles ? connecterModeles(strChemin) : connecterAffaire(strChemin);
        if (modeles) {
            connexion->selectionner(u"Select LIB_MODELE From MODELE"_qs);
            connexion->executer(u"Insert Into MODELE (LIB_MODELE) Values ('x')"_qs);
        } else {
            connexion->executer(u"Insert Into ETUDE (LIB_ETUDE) Values ('x')"_qs);
            connexion->executerUneLigne(u"Update AFFAIRE Set DESC_AFFAIRE='x'"_qs);
        }
    } catch (const ErreurODBC &erreur) {
        bRefusee = erreur.code() == ErreurODBC::PasUneBase;
        QCOMPARE(erreur.texte(), texteBaseInadaptee(strChemin));
    }
    QTEST(bRefusee, "refusee");
    QCOMPARE(lire(m_strCible), QByteArray("précieux"));
    QVERIFY(!lire(strChemin).contains("secret"));
}

// The journal of a broken edit may name a file, to be deleted once the edit is undone.
void TestPieges::poserJournal(const QString &strChemin) const {
    const QByteArray marque = QByteArray::fromHex("d9d505f920a163d7"), cible = m_strCible.toUtf8();
    const auto nombre = [](quint32 n) {
        n = qToBigEndian(n);
        return QByteArray(reinterpret_cast<const char *>(&n), sizeof n);
    };
    constexpr quint32 nSecteur = 512, nPage = 4096, nPageReservee = 0x40000000 / nPage + 1;
    const QByteArray entete = marque + nombre(0) + nombre(0) +
                              nombre(quint32(QFileInfo(strChemin).size()) / nPage) +
                              nombre(nSecteur) + nombre(nPage);
    const int nSomme = std::accumulate(cible.begin(), cible.end(), 0);
    ecrire(strChemin + u"-journal"_qs,
           entete.leftJustified(nSecteur, '\0') + nombre(nPageReservee) + cible +
               nombre(quint32(cible.size())) + nombre(quint32(nSomme)) + marque);
}

void TestPieges::journal() {
    ecrire(m_strCible, "précieux");
    const QString strChemin = m_bac.creerAffaire(u"journal.mdb"_qs);
    poserJournal(strChemin);
    QVERIFY_THROWS_EXCEPTION(ErreurODBC, connecterAffaire(strChemin));
    QCOMPARE(lire(m_strCible), QByteArray("précieux"));

    const QString strTube = m_bac.creerAffaire(u"tube.mdb"_qs);
    QCOMPARE(::mkfifo(QFile::encodeName(strTube + u"-journal"_qs).constData(), 0600), 0);
    QVERIFY_THROWS_EXCEPTION(ErreurODBC, connecterAffaire(strTube));
}

// A colleague can write to the case, and beside it, while it is open here.
void TestPieges::affaireOuverte() {
    ecrire(m_strCible, "précieux");
    const QString strChemin = m_bac.creerAffaire(u"ouverte.mdb"_qs);
    const auto connexion = connecterAffaire(strChemin);
    preparer(strChemin,
             u"Create Trigger T After Insert On ETUDE Begin Delete From AFFAIRE; End"_qs);
    connexion->executer(u"Insert Into ETUDE (LIB_ETUDE) Values ('x')"_qs);
    QCOMPARE(connexion->selectionnerEntier(u"Select Count(*) From AFFAIRE"_qs), 1);

    poserJournal(strChemin);
    QVERIFY_THROWS_EXCEPTION(ErreurODBC, connexion->selectionner(u"Select * From ETUDE"_qs));
    QCOMPARE(lire(m_strCible), QByteArray("précieux"));
    QCOMPARE(connexion->selectionnerEntier(u"Select Count(*) From ETUDE"_qs), 1);
}

QTEST_GUILESS_MAIN(TestPieges)
#include "pieges.moc"
