#include "foundation/chaines.h"

#include "foundation/blocs.h"

#include <QtTest>

class TestChaines : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void remplacer();
    void abreger();
    void messages();
    void libelles();
    void nomsDeFichier_data();
    void nomsDeFichier();
    void cheminsSaisis();
    void repertoireTemporaire();
    void blocs();
    void blocsADeuxIdentifiants();
};

void TestChaines::remplacer() {
    QCOMPARE(STR_Remplacer(u"a%%b%%c"_qs, u"%%"_qs, u"x"_qs, true), u"axbxc"_qs);
    QCOMPARE(STR_Remplacer(u"a%%b%%c"_qs, u"%%"_qs, u"x"_qs, false), u"axb%%c"_qs);
    QCOMPARE(STR_Remplacer(u"l'a'b"_qs, u"'"_qs, u"''"_qs, true), u"l''a''b"_qs);
    QCOMPARE(STR_Remplacer(u"abc"_qs, u"A"_qs, u"x"_qs, false), u"abc"_qs);
}

// Never half of a character that takes two units.
void TestChaines::abreger() {
    QCOMPARE(STR_Abreger(u"abcdefg"_qs, 7), u"abcdefg"_qs);
    QCOMPARE(STR_Abreger(u"abcdefgh"_qs, 7), u"abc…fgh"_qs);
    QCOMPARE(STR_Abreger(u"ab🔥cd🔥ef"_qs, 7), u"ab…ef"_qs);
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
    QTest::newRow("backslash") << u"a\\b.mdb"_qs << false;
    QTest::newRow("quote") << u"x\"y"_qs << false;
    QTest::newRow("line break") << u"x\ny.mdb"_qs << false;
}

void TestChaines::nomsDeFichier() {
    QFETCH(QString, nom);
    QTEST(FIC_VerifierNom(nom), "accepte");
}

void TestChaines::cheminsSaisis() {
    QCOMPARE(cheminSaisi(u" Docs/100%20.txt "_qs), u"Docs/100%20.txt"_qs);
    for (const QString &strURL :
         {u"file:///srv/%C3%89t%C3%A9 %231%3F.txt\n"_qs, u"file:///srv/Été #1?.txt"_qs,
          u"file://localhost/srv/Été%20%231?.txt"_qs, u"FILE:/srv/Été #1?.txt"_qs})
        QCOMPARE(cheminSaisi(strURL), u"/srv/Été #1?.txt"_qs);
}

void TestChaines::repertoireTemporaire() {
    qputenv("TEMP", "/essai/temp/");
    QCOMPARE(FIC_LireRepertoireTemporaire(), u"/essai/temp"_qs);
    qputenv("TEMP", "");
    qputenv("TMP", "/essai/tmp");
    QCOMPARE(FIC_LireRepertoireTemporaire(), u"/essai/tmp"_qs);
}

void TestChaines::blocs() {
    QStringView strTexte = u"<LIB>Témoin 1</LIB><COM></COM><ETAPE ID=12><LIB>x</LIB></ETAPE>reste";
    QVERIFY(!FIC_LectureBloc(strTexte, u"COM")); // it is not the first
    QCOMPARE(FIC_LectureBloc(strTexte, u"LIB").value().strContenu, u"Témoin 1");
    QCOMPARE(FIC_LectureBloc(strTexte, u"COM").value().strContenu, u"");
    QVERIFY(!FIC_LectureBloc(strTexte, u"ETAPE"));
    const Bloc bloc = FIC_LectureBloc(strTexte, u"ETAPE", u"ID").value();
    QCOMPARE(bloc.strContenu, u"<LIB>x</LIB>");
    QCOMPARE(bloc.lId, 12);
    QCOMPARE(strTexte, u"reste");

    strTexte = u"<A><A>x</A></A>";
    QCOMPARE(FIC_LectureBloc(strTexte, u"A").value().strContenu, u"<A>x");
    for (const QStringView strMauvais :
         {u"<a ID=1>x</a>", u"<A ID=1>x", u"<AS ID=1>x</AS>", u"<A>x</A>", u"<A ID=>x</A>",
          u"<A ID=-1>x</A>", u"<A ID=1x>x</A>", u"<A ID=9999999999>x</A>", u"<A ID=1"}) {
        strTexte = strMauvais;
        QVERIFY(!FIC_LectureBloc(strTexte, u"A", u"ID"));
        QCOMPARE(strTexte, strMauvais);
    }
}

void TestChaines::blocsADeuxIdentifiants() {
    QStringView strTexte = u"<TP ID_TEMOIN=3 ID_PIECE=7><C>b</C></TP>reste";
    QVERIFY(!FIC_LectureBloc(strTexte, u"TP", u"ID_TEMOIN", u"ID_AUTRE"));
    const Bloc bloc = FIC_LectureBloc(strTexte, u"TP", u"ID_TEMOIN", u"ID_PIECE").value();
    QCOMPARE(bloc.lId, 3);
    QCOMPARE(bloc.lId2, 7);
    QCOMPARE(bloc.strContenu, u"<C>b</C>");
    QCOMPARE(strTexte, u"reste");
}

QTEST_GUILESS_MAIN(TestChaines)
#include "chaines.moc"
