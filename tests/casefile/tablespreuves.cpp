#include "casefile/tablespreuves.h"

#include "support/bac.h"
#include "support/preuves.h"

#include <QtTest>

class TestTablesPreuves : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init();
    void allerRetour();
    void chaines_data();
    void chaines();
    void ficheDetruite();
    void complementPurge();

private:
    void remplacer(const Preuves &preuves) {
        Transaction transaction(*m_base);
        remplacerPreuves(*m_base, 2, preuves);
        transaction.valider();
    }

    Bac m_bac;
    int m_nNumero = 0;
    std::shared_ptr<Connexion> m_base;
};

void TestTablesPreuves::init() {
    m_base = ODBC_Connecter(u"Essai"_qs, m_bac.creerAffaire(u"%1.mdb"_qs.arg(++m_nNumero)));
    for (const char *strSQL :
         {"Insert Into IDENTIFIANT Values (100,1)", "Insert Into ETUDE (ID_ETUDE) Values (1)",
          "Insert Into ELEMENT (ID_ELEMENT,ID_ETUDE) Values (2,1),(3,1)",
          "Insert Into TEMOIN (ID_TEMOIN,LIB_TEMOIN) Values (11,'Zoé'),(12,'Émile'),(13,'Émile')",
          "Insert Into PIECE (ID_PIECE,LIB_PIECE) Values (21,'Clé'),(22,'bidon')"})
        m_base->executer(QString::fromUtf8(strSQL));
}

void TestTablesPreuves::allerRetour() {
    const QList<Complement> dits{{0, u"b"_qs, u"sûr"_qs}, {0, u"a"_qs}};
    remplacer({{{{.lId = 11, .complements = dits}},
                {{13}, {{21}, {.lId = 22, .complements = {{0, u"vide"_qs}}}}},
                {{12}}},
               {{.lId = 21, .complements = {{0, u"tordue"_qs}}}}});
    Preuves lues = lirePreuves(*m_base, 2);
    QCOMPARE(ecrire(lues),
             u"Émile#12 Émile#13{bidon#22(vide)}{Clé#21} Zoé#11(b,a) {Clé#21(tordue)}"_qs);
    QCOMPARE(lues.temoins[2].complements[0].strCommentaire, u"sûr"_qs);
    QCOMPARE(
        m_base->selectionnerEntier(u"Select Count(*) From R_ELEMENT_TEMOIN Where ID_TEMOIN=13"_qs),
        0);

    lues.temoins[2].complements.swapItemsAt(0, 1);
    remplacer(lues);
    QVERIFY(lirePreuvesEtude(*m_base, 1) == (QHash<int, Preuves>{{2, lues}}));
    remplacer({});
    QVERIFY(lirePreuves(*m_base, 2).estVide());
}

void TestTablesPreuves::chaines_data() {
    QTest::addColumn<QString>("temoignages");
    QTest::addColumn<QString>("ordre");
    QTest::newRow("whole") << "(31,'a',32),(32,'b',NULL),(33,'c',31)"
                           << "c,a,b";
    QTest::newRow("broken") << "(31,'a',33),(32,'b',NULL),(33,'c',99)"
                            << "a,c,b";
    QTest::newRow("two that became one") << "(31,'a',NULL),(32,'b',NULL),(33,'c',32)"
                                         << "a,c,b";
    QTest::newRow("a ring") << "(31,'a',33),(32,'b',31),(33,'c',32)"
                            << "a,c,b";
    QTest::newRow("ends in a ring") << "(31,'a',32),(32,'b',31),(33,'c',32)"
                                    << "c,b,a";
    QTest::newRow("one is gone") << "(31,'a',32),(33,'c',31)"
                                 << "c,a";
}

void TestTablesPreuves::chaines() {
    QFETCH(QString, temoignages);
    QFETCH(QString, ordre);
    m_base->executer(
        u"Insert Into TEMOIGNAGE (ID_TEMOIGNAGE,LIB_TEMOIGNAGE,ID_SUIVANT_TEMOIGNAGE) Values "_qs +
        temoignages);
    m_base->executer(
        u"Insert Into R_ELEMENT_TEMOIN Values (2,11,NULL),(2,11,31),(2,11,32),(2,11,33)"_qs);
    QCOMPARE(ecrire(lirePreuves(*m_base, 2)), u"Zoé#11(%1)"_qs.arg(ordre));
}

void TestTablesPreuves::ficheDetruite() {
    remplacer({{{{11}, {{21}}}}});
    const Preuves lues = lirePreuves(*m_base, 2);
    m_base->executer(u"Delete From TEMOIN Where ID_TEMOIN=11"_qs);
    try {
        remplacer(lues);
        QFAIL("stored");
    } catch (const ErreurLigneAbsente &erreur) {
        QVERIFY(erreur.texte().contains(u"Zoé"_qs));
    }
    QCOMPARE(ecrire(lirePreuves(*m_base, 2)), u"{Clé#21}"_qs);
}

void TestTablesPreuves::complementPurge() {
    Complement dit{0, u"a"_qs};
    dit.lId = ecrireComplement(*m_base, Famille::Temoignage, dit);
    m_base->executer(u"Delete From TEMOIGNAGE"_qs);
    remplacer({{{{.lId = 11, .complements = {dit, {0, u"b"_qs}}}}}});
    dit.strLibelle = u"c"_qs;
    QCOMPARE(ecrireComplement(*m_base, Famille::Temoignage, dit), dit.lId);
    QCOMPARE(ecrire(lirePreuves(*m_base, 2)), u"Zoé#11(c,b)"_qs);
}

QTEST_GUILESS_MAIN(TestTablesPreuves)
#include "tablespreuves.moc"
