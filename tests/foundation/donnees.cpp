#include <QProcess>
#include <QTest>

// What the shipped databases promise to the program. Each query lists what breaks a promise.
class TestDonnees : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void promesse_data();
    void promesse();
    void identifiantsEnregistres_data();
    void identifiantsEnregistres();
};

static const QString source = u"Base source VAREK.mdb"_qs;
static const QString modeles = u"Modèles pour l'application VAREK.mdb"_qs;
static const QString exemple = u"exemple/Incendie du quai aux Grains.mdb"_qs;

static QString interroger(const QString &base, const QString &requete) {
    QProcess sqlite;
    sqlite.start(u"sqlite3"_qs, {u"-batch"_qs, u"-readonly"_qs,
                                 qEnvironmentVariable("VAREK_DONNEES") + u'/' + base, requete});
    if (!sqlite.waitForFinished() || sqlite.exitCode() != 0)
        return u"sqlite3: "_qs + QString::fromUtf8(sqlite.readAllStandardError());
    return QString::fromUtf8(sqlite.readAllStandardOutput()).trimmed();
}

void TestDonnees::promesse_data() {
    QTest::addColumn<QString>("base");
    QTest::addColumn<QString>("requete");

    const QString uneDescription = u"SELECT count(*) FROM AFFAIRE HAVING count(*) <> 1"_qs;
    QTest::newRow("source: one description of the case") << source << uneDescription;
    QTest::newRow("example: one description of the case") << exemple << uneDescription;
    QTest::newRow("example: foreign keys") << exemple << u"PRAGMA foreign_key_check"_qs;
    QTest::newRow("example: no one holds the lock")
        << exemple
        << u"SELECT * FROM ETUDE WHERE NOM_CONNECTE_ETUDE IS NOT NULL OR ID_CONNECTE_ETUDE IS NOT NULL"_qs;
    QTest::newRow("example: steps within the grid, one a cell")
        << exemple
        << u"SELECT * FROM ETAPE JOIN ETUDE USING (ID_ETUDE) GROUP BY ID_ETUDE, POS_X_ETAPE, "
           u"POS_Y_ETAPE"
           " HAVING count(*) > 1 OR POS_X_ETAPE NOT BETWEEN 1 AND NB_COL_ETUDE"
           " OR POS_Y_ETAPE NOT BETWEEN 1 AND NB_LIG_ETUDE"_qs;
    QTest::newRow("example: vertical flows, and they alone, stay in a column")
        << exemple
        << u"SELECT 'H', ID_FLUXI FROM FLUXI JOIN ETAPE A ON A.ID_ETAPE = ID_AMONT_ETAPE"
           " JOIN ETAPE B ON B.ID_ETAPE = ID_AVAL_ETAPE WHERE A.POS_X_ETAPE = B.POS_X_ETAPE"
           " UNION ALL SELECT 'V', ID_FLUXV FROM FLUXV LEFT JOIN ETAPE A ON A.ID_ETAPE = "
           "ID_AMONT_ETAPE"
           " LEFT JOIN ETAPE B ON B.ID_ETAPE = ID_AVAL_ETAPE WHERE A.POS_X_ETAPE IS NOT B.POS_X_ETAPE"_qs;
    QTest::newRow("example: the tree holds the steps that say so")
        << exemple
        << u"SELECT * FROM ETAPE JOIN ELEMENT ON ID_ELEMENT = ID_ETAPE"
           " WHERE PRESENCE_HYPOTHESES_ETAPE <> (COORD_ELEMENT <> '0')"_qs;
    QTest::newRow("example: all but first children follow a sibling")
        << exemple
        << u"SELECT * FROM ELEMENT E WHERE COORD_ELEMENT <> '0' AND"
           " (SELECT count(*) FROM ELEMENT WHERE ID_SUIVANT_ELEMENT = E.ID_ELEMENT)"
           " <> (COORD_ELEMENT <> '1' AND COORD_ELEMENT NOT LIKE '%.1')"_qs;

    QTest::newRow("templates: 260 items, each worded in each template")
        << modeles
        << u"SELECT 'items', count(*), max(ID_ITEM) FROM ITEM HAVING count(*) <> 260 OR "
           u"max(ID_ITEM) <> 260"
           " UNION ALL SELECT 'modele', ID_MODELE, count(LIB_INSTANCIE) FROM MODELE"
           " LEFT JOIN R_MODELE_ITEM USING (ID_MODELE) GROUP BY ID_MODELE"
           " HAVING count(DISTINCT ID_ITEM) <> 260 OR count(nullif(LIB_INSTANCIE, '')) <> 260"_qs;
    QTest::newRow("templates: a renamed heading is found in the texts of its block")
        << modeles
        << u"WITH TEXTES AS (SELECT 0 AS M, ID_ITEM AS I, LIB_ITEM AS T FROM ITEM"
           " UNION ALL SELECT * FROM R_MODELE_ITEM)"
           " SELECT TEXTES.* FROM TEXTES JOIN TEXTES TITRE ON TITRE.M = TEXTES.M"
           " AND TITRE.I IN (1, 31, 61, 91) AND TEXTES.I BETWEEN TITRE.I AND TITRE.I + 29"
           " WHERE TEXTES.T <> '(réservé)' AND instr(replace(TEXTES.T, 'concepts', 'concept'), TITRE.T) = 0"_qs;
    QTest::newRow("templates: no outer blanks, no access keys")
        << modeles
        << u"SELECT * FROM (SELECT LIB_ITEM AS T FROM ITEM UNION ALL SELECT LIB_INSTANCIE FROM "
           u"R_MODELE_ITEM)"
           " WHERE T <> trim(T) OR T LIKE '%&%'"_qs;
}

void TestDonnees::promesse() {
    QFETCH(QString, base);
    QFETCH(QString, requete);
    QCOMPARE(interroger(base, requete), QString());
}

void TestDonnees::identifiantsEnregistres_data() {
    QTest::addColumn<int>("famille");
    const std::pair<const char *, int> familles[] = {
        {"ARGUMENT", 1}, {"CARACTERISTIQUE", 2}, {"CONTRE", 3},  {"ETAPE", 5},  {"ETUDE", 6},
        {"FICHIER", 7},  {"FLUXH", 8},           {"FLUXI", 9},   {"FLUXV", 10}, {"HYPOTHESE", 11},
        {"PIECE", 12},   {"TEMOIGNAGE", 13},     {"TEMOIN", 14}, {"ACTEUR", 15}};
    for (const auto &[table, famille] : familles)
        QTest::newRow(table) << famille;
}

// A key that the register doesn't hold would be issued again to a new row.
void TestDonnees::identifiantsEnregistres() {
    QFETCH(int, famille);
    const QString table = QString::fromLatin1(QTest::currentDataTag());
    QCOMPARE(interroger(exemple,
                        u"SELECT ID_%1, %2 FROM %1 EXCEPT SELECT ID, ID_FAMILLE FROM IDENTIFIANT"_qs
                            .arg(table)
                            .arg(famille)),
             QString());
}

QTEST_GUILESS_MAIN(TestDonnees)
#include "donnees.moc"
