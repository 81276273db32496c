#include "foundation/chaines.h"

#include <QtTest>

class TestChaines : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void remplacer();
    void messages();
    void libelles();
    void nomsDeFichier_data();
    void nomsDeFichier();
    void repertoireTemporaire();
    void blocs();
    void blocParIdentifiant();
    void blocsADeuxIdentifiants();
};

void TestChaines::remplacer() {
    QCOMPARE(STR_Remplacer(u"a%%b%%c"_qs, u"%%"_qs, u"x"_qs, true), u"axbxc"_qs);
    QCOMPARE(STR_Remplacer(u"a%%b%%c"_qs, u"%%"_qs, u"x"_qs, false), u"axb%%c"_qs);
    QCOMPARE(STR_Remplacer(u"l'a'b"_qs, u"'"_qs, u"''"_qs, true), u"l''a''b"_qs);
    QCOMPARE(STR_Remplacer(u"abc"_qs, u"A"_qs, u"x"_qs, false), u"abc"_qs);
}

void TestChaines::messages() {
    QCOMPARE(MSG_LireMessage(104, u"100%%"_qs), u"Connexion impossible avec le DSN [100%%]."_qs);
    QCOMPARE(MSG_LireMessage(999), u"Message inconnue"_qs);
}

void TestChaines::libelles() {
    QVERIFY(STR_MemeLibelle(u"ÉTAPE Œuvre"_qs, u"étape œuvre"_qs));
    QVERIFY(!STR_MemeLibelle(u"etape"_qs, u"étape"_qs));
    QStringList noms{u"zèbre"_qs, u"Eté"_qs, u"étage"_qs, u"abri"_qs, u"Œuf"_qs, u"ouest"_qs};
    std::sort(noms.begin(), noms.end(),
              [](const QString &a, const QString &b) { return STR_ComparerLibelles(a, b) < 0; });
    QCOMPARE(noms, QStringList(
                       {u"abri"_qs, u"étage"_qs, u"Eté"_qs, u"Œuf"_qs, u"ouest"_qs, u"zèbre"_qs}));
    QCOMPARE(STR_ComparerLibelles(u"ÉTÉ"_qs, u"été"_qs), 0);
}

void TestChaines::nomsDeFichier_data() {
    QTest::addColumn<QString>("nom");
    QTest::addColumn<bool>("accepte");
    QTest::newRow("plain") << u"Affaire 2.mdb"_qs << true;
    QTest::newRow("accent") << u"L'été.mdb"_qs << true;
    QTest::newRow("colon") << u"a:b.mdb"_qs << false;
    QTest::newRow("question mark") << u"x?.mdb"_qs << false;
    QTest::newRow("quote") << u"x\"y"_qs << false;
    QTest::newRow("line break") << u"x\ny.mdb"_qs << false;
}

void TestChaines::nomsDeFichier() {
    QFETCH(QString, nom);
    QTEST(FIC_VerifierNom(nom), "accepte");
}

void TestChaines::repertoireTemporaire() {
    qputenv("TEMP", "/essai/temp/");
    QCOMPARE(FIC_LireRepertoireTemporaire(), u"/essai/temp"_qs);
    qputenv("TEMP", "");
    qputenv("TMP", "/essai/tmp");
    QCOMPARE(FIC_LireRepertoireTemporaire(), u"/essai/tmp"_qs);
}

void TestChaines::blocs() {
    const QString strTexte = u"<LIB>Témoin 1</LIB><COM></COM>"_qs;
    auto bloc = FIC_LectureBloc(strTexte, u"LIB"_qs);
    QVERIFY(bloc);
    QCOMPARE(bloc->strContenu, u"Témoin 1"_qs);
    QCOMPARE(bloc->lId, -1);
    QCOMPARE(strTexte.mid(bloc->lPosition), u"<COM></COM>"_qs);
    QCOMPARE(FIC_LectureBloc(strTexte, u"COM"_qs)->strContenu, u""_qs);

    bloc = FIC_LectureBloc(u"<ETAPE ID=12><LIB>x</LIB></ETAPE>"_qs, u"ETAPE"_qs);
    QVERIFY(bloc);
    QCOMPARE(bloc->strContenu, u"<LIB>x</LIB>"_qs);
    QCOMPARE(bloc->lId, 12);
    QCOMPARE(bloc->lPosition, 33);

    QCOMPARE(FIC_LectureBloc(u"<A><A>x</A></A>"_qs, u"A"_qs)->strContenu, u"<A>x"_qs);
    for (const QString &strMauvais :
         {u"<lib>x</lib>"_qs, u"<LIB>x"_qs, u"<LIBS>x</LIBS>"_qs, u"<LIB ID=9999999999>x</LIB>"_qs})
        QVERIFY(!FIC_LectureBloc(strMauvais, u"LIB"_qs));
}

void TestChaines::blocParIdentifiant() {
    const QString strTexte = u"<A ID=15>x</A><A ID=05>y</A><A ID=5>z</A>"_qs;
    QCOMPARE(FIC_RechercherBloc(strTexte, u"A"_qs, 5), u"z"_qs);
    QVERIFY(!FIC_RechercherBloc(strTexte, u"A"_qs, 1));
}

void TestChaines::blocsADeuxIdentifiants() {
    // An earlier block of the same tag doesn't end the one that is read.
    const QString strTexte = u"<TP>a</TP><TP ID_TEMOIN=3 ID_PIECE=7><C>b</C></TP>reste"_qs;
    const auto bloc = FIC_LectureBloc2Ids(strTexte, u"TP"_qs, u"ID_TEMOIN"_qs, u"ID_PIECE"_qs);
    QVERIFY(bloc);
    QCOMPARE(bloc->lId, 3);
    QCOMPARE(bloc->lId2, 7);
    QCOMPARE(bloc->strContenu, u"<C>b</C>"_qs);
    QCOMPARE(strTexte.mid(bloc->lPosition), u"reste"_qs);
    QVERIFY(!FIC_LectureBloc2Ids(strTexte, u"TP"_qs, u"ID_TEMOIN"_qs, u"ID_AUTRE"_qs));
}

QTEST_GUILESS_MAIN(TestChaines)
#include "chaines.moc"
