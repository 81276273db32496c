#include "reports/etats.h"
#include "casefile/tablespreuves.h"
#include "reports/requetes.h"
#include "study/arbre.h"
#include "support/bac.h"
#include "support/disqueplein.h"

#include <QtTest>

namespace {

// The titles, then a text for each row. "|" is a line between two cells and ":" none; a cell with
// no line above it begins with "^".
QStringList dessiner(const Tableau &tableau) {
    const Bordures bordures(tableau);
    QStringList lignes{tableau.titres.join(u'|')};
    for (int l = 0; l < tableau.nNbLignes(); ++l) {
        QString &strLigne = lignes.emplaceBack();
        for (int c = 0; c < tableau.nNbColonnes(); ++c) {
            const int cotes = bordures.cotes(c, l);
            if (c > 0)
                strLigne += cotes & Bordures::Gauche ? u'|' : u':';
            if (!(cotes & Bordures::Haut))
                strLigne += u'^';
            strLigne += tableau.lignes.at(l).at(c);
        }
    }
    return lignes;
}

bool estFerme(const Tableau &tableau) {
    const Bordures bordures(tableau);
    const int droite = tableau.nNbColonnes() - 1, bas = tableau.nNbLignes() - 1;
    bool bFerme = true;
    for (int l = 0; l <= bas; ++l)
        bFerme &= (bordures.cotes(0, l) & Bordures::Gauche) &&
                  (bordures.cotes(droite, l) & Bordures::Droite);
    for (int c = 0; c <= droite; ++c)
        bFerme &=
            (bordures.cotes(c, 0) & Bordures::Haut) && (bordures.cotes(c, bas) & Bordures::Bas);
    return bFerme;
}

} // namespace

class TestEtats : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void initTestCase();
    void catalogue();
    void tableaux_data();
    void tableaux();
    void tousLesModes();
    void articleDetruit();
    void requeteDeLAffaire();
    void requeteDeLExemple();
    void requetePiegee_data();
    void requetePiegee();

private:
    void planterArbre();
    void citer();
    void executer(const QString &strSQL) { m_connexion->executer(strSQL); }
    // Applied to all its items.
    ChoixEtat choisir(const QString &strDebut) const;
    QList<Etat> elaborer(const ChoixEtat &c) { return elaborerEtats(c, m_modele, *m_connexion); }

    Bac m_bac;
    std::shared_ptr<Connexion> m_connexion;
    ModeleEtude m_modele;
    ListesAffaire m_listes{{{21, u"Ana"_qs}, {22, u"Bob"_qs}, {23, u"Cid"_qs}},
                           {{32, u"clé"_qs}, {31, u"Vis"_qs}, {33, u"Zip"_qs}},
                           {{41, u"Tom"_qs}}};
};

void TestEtats::initTestCase() {
    m_connexion = ODBC_Connecter(u"Base Etudes VAREK"_qs, m_bac.creerAffaire());
    for (int n = 1; n <= Vocabulaire::nNbChaines; ++n)
        m_modele.Chaines.definir(n, u"v%1"_qs.arg(n));
    m_modele.lIdEtude = 1;
    m_modele.strLibelleModele = u"enquête"_qs;
    executer(u"Insert Into ETUDE (ID_ETUDE) Values (1)"_qs);
    executer(
        u"Insert Into TEMOIN (ID_TEMOIN,LIB_TEMOIN,COM_TEMOIN,TEL_1_TEMOIN,TEL_2_TEMOIN) Values "
        "(21,'Ana','sûre','01','02'),(22,'Bob',NULL,NULL,'03'),(23,'Cid',NULL,NULL,NULL)"_qs);
    executer(u"Insert Into PIECE (ID_PIECE,LIB_PIECE,COM_PIECE,DOSSIER_PIECE) Values "
             "(31,'Vis','a\r\nb','D'),(32,'clé',NULL,NULL),(33,'Zip',NULL,NULL)"_qs);
    executer(u"Insert Into ACTEUR Values (41,'Tom','chef')"_qs);
    executer(u"Insert Into FICHIER Values (51,'f.png','/x/',0),(52,'g.png',NULL,1)"_qs);
    executer(u"Insert Into R_PIECE_FICHIER Values (31,51),(31,52)"_qs);
    planterArbre();
    citer();
}

// 1 S: 1.1 H (1.1.1 A (1.1.1.1 C)), 1.2 I, folded over 1.2.1 B. 2 T.
void TestEtats::planterArbre() {
    int lId = 10;
    const auto ajouter = [&](int nIndPere, const QString &strLibelle) {
        const int n = ajouterFils(m_modele, nIndPere, strLibelle, strLibelle.toLower());
        m_modele.tabElements.modifier(n).lId = ++lId;
        executer(u"Insert Into ELEMENT (ID_ELEMENT,ID_ETUDE) Values (%1,1)"_qs.arg(lId));
        return n;
    };
    const int s = ajouter(ModeleEtude::nRacine, u"S"_qs);
    const int h = ajouter(s, u"H"_qs);
    ajouter(ajouter(h, u"A"_qs), u"C"_qs);
    const int i = ajouter(s, u"I"_qs);
    ajouter(i, u"B"_qs);
    ajouter(ModeleEtude::nRacine, u"T"_qs);
    m_modele.tabElements.modifier(i).deployer(false);
    m_modele.tabElements.modifier(s).nJugement = 2;
    m_modele.tabElements.modifier(s).strJustification = u"car"_qs;
    m_modele.tabElements.modifier(h).nJugement = 3;
    m_modele.tabElements.modifier(i).nJugement = 4;
    GEH_CalculerCoordonnees(m_modele);
}

void TestEtats::citer() {
    const auto cite = [](int lId, const QStringList &libelles = {}) {
        Citation citation{lId};
        for (const QString &strLibelle : libelles)
            citation.complements.append({0, strLibelle, strLibelle + u'!'});
        return citation;
    };
    Transaction transaction(*m_connexion);
    ajouterPreuves(*m_connexion, 11,
                   {{{cite(21, {u"z"_qs, u"y"_qs, u"x"_qs}), {cite(31, {u"p"_qs})}},
                     {cite(22), {cite(31), cite(32, {u"q"_qs, u"r"_qs})}}},
                    {cite(31, {u"l"_qs})}});
    ajouterPreuves(*m_connexion, 13, {{{cite(22, {u"w"_qs})}}, {cite(32)}});
    ajouterPreuves(*m_connexion, 14, {{}, {cite(32, {u"m"_qs})}});
    ajouterPreuves(*m_connexion, 16, {{{cite(23)}}, {cite(33)}});
    transaction.valider();
}

ChoixEtat TestEtats::choisir(const QString &strDebut) const {
    for (const EntreeCatalogue &etat : catalogueEtats(m_modele, BAS_LireRequetes(*m_connexion))) {
        if (etat.strTitre.startsWith(strDebut))
            return {etat, listerArticles(etat.liste, m_modele, m_listes)};
    }
    qFatal("no report %s", qUtf8Printable(strDebut));
}

void TestEtats::catalogue() {
    const auto etats = catalogueEtats(
        m_modele, {{Concept::Piece, u"à lire"_qs, {}}, {Concept::Piece, u"00 d'abord"_qs, {}}});
    QCOMPARE(etats.size(), 53 + 2);
    QCOMPARE(etats.at(0).strTitre, u"00 d'abord"_qs);
    QCOMPARE(etats.at(1).strTitre, u"01 - Enquête"_qs);
    QCOMPARE(etats.at(8).strTitre, u"08 - V232 des v104 à v35 (v182)"_qs);
    QCOMPARE(etats.last().strTitre, u"à lire"_qs);
}

void TestEtats::tableaux_data() {
    QTest::addColumn<QString>("strAttendu");
    const auto cas = [](const char *strNumero, const char *strLignes) {
        QTest::newRow(strNumero) << QString::fromUtf8(strLignes);
    };
    cas("01", "V1|V31|V61|V91 / 1 - S|1.1 - H|1.1.1 - A|1.1.1.1 - C / ^|1.2 - I|: / 2 - T|::");
    cas("02", "V1|V181|V211 / 1 - S|clé|q / ^|^|r / ^|Vis|l / ^|Vis|p / ^|Vis| / 2 - T|:");
    cas("03", "V1|V121|V151 / 1 - S|Ana|z / ^|^|y / ^|^|x / ^|Bob| / 2 - T|:");
    cas("06", "V1|V31|V61|V181|V211 / 1 - S|1.1 - H|1.1.1 - A|clé| / ^|1.2 - I|:: / 2 - T|:::");
    cas("10", "V1|V181|V121 / 1 - S|clé|Bob / ^|Vis|Ana / ^|^|Bob / 2 - T|:");
    cas("11", "V1|V121|V181|V211 / 1 - S|Ana|Vis|p / ^|Bob|clé|q / ^|^|^|r / ^|^|Vis| / 2 - T|::");
    cas("18", "V1|Jugement|Justification|V31|Jugement|Justification / 1 - S|V11|car|1.1 - H|V42| / "
              "^|^|^|1.2 - I|Autre| / 2 - T|Aucun||::");
    cas("19", "V1|V151|V121|V181|V211 / 1 - S|z|Ana|Vis|p / ^|y|^|: / ^|x|^|^:^ / ^||Bob|clé|q / "
              "^|^|^|^|r / ^|^|^|Vis| / ^|:|Vis|l / 2 - T|:::");
    cas("24", "V31|Commentaire / 1.1 - H|h / 1.2 - I|i");
    cas("29", "V121|Adresse|Téléphone|Fax|E. Mail|Commentaire|Fichiers associés / "
              "Ana||01\n02|||sûre| / Bob||03|||| / Cid||||||");
    cas("30", "V121|V91|V61|V31|V1 / Ana|::|1 - S / Bob||1.1.1 - A|1.1 - H|1 - S / ^|::|1 - S / "
              "Cid|:::");
    cas("31", "V181|Dossier|Localisation physique|Commentaire|Fichiers associés / clé|||| / "
              "Vis|D||a\nb|/x/f.png\ng.png / Zip||||");
    cas("32", "V181|V91|V61|V31|V1 / clé|1.1.1.1 - C|1.1.1 - A|1.1 - H|1 - S / "
              "^||1.1.1 - A|1.1 - H|1 - S / ^|::|1 - S / Vis|::|1 - S / Zip|:::");
    cas("35", "V1|V181|Commentaire / 1 - S|clé| / ^|Vis|a\nb / 2 - T|:");
    cas("36", "V1|V121|Commentaire / 1 - S|Ana|sûre / ^|Bob| / 2 - T|:");
    cas("45", "V1|V31|V61|Commentaire / 1 - S|1.1 - H|1.1.1 - A|a / ^|1.2 - I|: / 2 - T|::");
    cas("47", "V251|Commentaire / Tom|chef");
    cas("52", "V61|V181|V211|Commentaire / 1.1.1 - A|clé||");
    cas("53", "V61|V121|V151|Commentaire / 1.1.1 - A|Bob|w|w!");
    cas("54", "V91|V181|V211|Commentaire / 1.1.1.1 - C|clé|m|m!");
}

void TestEtats::tableaux() {
    QFETCH(QString, strAttendu);
    const QList<Etat> etats = elaborer(choisir(QString::fromUtf8(QTest::currentDataTag())));
    QCOMPARE(etats.size(), 1);
    QCOMPARE(dessiner(etats.first().tableau), strAttendu.split(u" / "_qs));
}

// Every report, mirrored and item by item, says what its plain table says.
void TestEtats::tousLesModes() {
    for (const EntreeCatalogue &etat : catalogueEtats(m_modele, {})) {
        ChoixEtat choix = choisir(etat.strTitre);
        const Tableau simple = elaborer(choix).first().tableau;
        const Bordures bordures(simple);
        QVERIFY2(estFerme(simple), qUtf8Printable(etat.strTitre));

        choix.bSelectionDansTitre = choix.bTableauInverse = true;
        const QList<Etat> etats = elaborer(choix);
        QCOMPARE(etats.size(), choix.articles.size());
        int nLigne = 0;
        for (const auto &[strTitre, strArticle, miroir] : etats) {
            QCOMPARE(strArticle, simple.lignes.at(nLigne).first());
            QCOMPARE(miroir.nNbColonnes(), simple.nNbColonnes() - 1);
            const Bordures reflets(miroir);
            for (int l = 0; l < miroir.nNbLignes(); ++l, ++nLigne) {
                for (int c = 0, o = miroir.nNbColonnes(); o > 0; ++c, --o) {
                    QCOMPARE(miroir.titres.at(c), simple.titres.at(o));
                    QCOMPARE(miroir.parts.at(c), simple.parts.at(o));
                    QCOMPARE(miroir.lignes.at(l).at(c), simple.lignes.at(nLigne).at(o));
                    QCOMPARE(bool(reflets.cotes(c, l) & Bordures::Gauche),
                             bool(bordures.cotes(o, nLigne) & Bordures::Droite));
                }
            }
        }
        QCOMPARE(nLigne, simple.nNbLignes());
    }
    QCOMPARE(elaborer(choisir(u"35"_qs)).first().tableau.largeur(2, 10000), 5000);
}

void TestEtats::articleDetruit() {
    executer(u"Create View Voisins As Select 1 From TEMOIN Where Liste_Temoins"_qs);
    for (const QString &strEtat : {u"27"_qs, u"30"_qs, u"Voisins"_qs}) {
        ChoixEtat choix = choisir(strEtat);
        choix.articles.append({u"Dan"_qs, 24});
        QVERIFY_THROWS_EXCEPTION(ErreurLigneAbsente, elaborer(choix));
    }
    executer(u"Drop View Voisins"_qs);
}

void TestEtats::requeteDeLAffaire() {
    executer(u"Create View Autre As Select 1"_qs);
    executer(u"create view Double(A) as select 1 where liste_pieces or LISTE_ETAPES"_qs);
    executer(
        u"Create View \"Qui As quoi\" As Select * From (Select LIB_TEMOIN As Nom, LIB_PIECE As "
        "Nom, 1.5 As Liste_Temoins_2, 2.0 As Total From TEMOIN, PIECE "
        "Where LISTE_TEMOINS And liste_temoins And ID_PIECE<33 Order By 1, 2)"_qs);
    const QList<tRequeteEtat> requetes = BAS_LireRequetes(*m_connexion);
    QCOMPARE(requetes.size(), 2);
    QCOMPARE(requetes.first().nType, Concept::Etape);

    QLocale::setDefault(QLocale(QLocale::French));
    ChoixEtat choix = choisir(u"Qui As quoi"_qs);
    choix.articles.removeAt(1);
    choix.bSelectionDansTitre = true;
    const QList<Etat> etats = elaborer(choix);
    QCOMPARE(etats.size(), 1);
    QVERIFY(!etats.first().strArticle);
    QCOMPARE(dessiner(etats.first().tableau),
             u"Nom|Nom|Liste_Temoins_2|Total / Ana|clé|1,5|2 / ^|Vis|1,5|2 / Cid|clé|1,5|2 / "
             "^|Vis|1,5|2"_qs.split(u" / "_qs));
}

// It sees all studies of the case, and tells them apart.
void TestEtats::requeteDeLExemple() {
    const auto exemple = ODBC_Connecter(
        u"Exemple"_qs, m_bac.copier(u"exemple/Incendie du quai aux Grains.mdb"_qs, u"E.mdb"_qs));
    exemple->executer(u"Insert Into ETUDE (ID_ETUDE,LIB_ETUDE) Values (2,'Autre lecture')"_qs);
    exemple->executer(u"Update ELEMENT Set ID_ETUDE=2 Where LIB_ELEMENT Like 'Départ%'"_qs);
    const Article claire{u"Claire Aubin"_qs, 131};
    const QStringList lignes = dessiner(
        executerRequete(exemple->chemin(), BAS_LireRequetes(*exemple).first(), {&claire, 1}));
    QCOMPARE(lignes.size(), 3);
    QVERIFY(lignes[1].startsWith(u"Claire Aubin|Autre lecture|Départ"));
    QVERIFY(lignes[2].startsWith(u"^|La nuit du 14 novembre|Habitude"));
}

void TestEtats::requetePiegee_data() {
    QTest::addColumn<QString>("strSQL");
    QTest::addColumn<QString>("strCause");
    const QString strCible = m_bac.chemin(u"cible"_qs);
    const QString strSansFin = u"With Recursive N(I) As (Select 1 Union All Select I+1 From N) "_qs;
    QTest::newRow("driver") << u"Select blob_export(x'41','%1')"_qs.arg(strCible)
                            << "no such function";
    QTest::newRow("extension") << u"Select load_extension('%1')"_qs.arg(strCible)
                               << "not authorized";
    QTest::newRow("write") << "Delete From AFFAIRE Returning 1"
                           << "à lire";
    QTest::newRow("attach") << u"Attach '%1' As A"_qs.arg(strCible) << "à lire";
    QTest::newRow("vacuum") << u"Vacuum Into '%1'"_qs.arg(strCible) << "à lire";
    QTest::newRow("endless text") << u"Select 1 Where "_qs + u"Liste_Pieces,"_qs.repeated(700'000)
                                  << "volumineux";
    QTest::newRow("long value") << "Select zeroblob(1e9)"
                                << "volumineux";
    QTest::newRow("endless rows") << strSansFin + u"Select hex(zeroblob(1e5)) From N"_qs
                                  << "volumineux";
    QTest::newRow("endless sort") << strSansFin + u"Select I From N Order By zeroblob(900000-I)"_qs
                                  << "volumineux|arrêtée";
    QString strEmboitee = u"With A0 As (Select 1 I)"_qs;
    for (int i = 1; i <= 20; ++i)
        strEmboitee +=
            u",A%1 As Not Materialized (Select * From A%2 Union All Select * From A%2)"_qs.arg(i)
                .arg(i - 1);
    QTest::newRow("endless to prepare")
        << strEmboitee + u" Select * From A20"_qs << "volumineux|arrêtée";
    QTest::newRow("endless") << strSansFin + u"Select Count(*) From N"_qs << "arrêtée";
    QTest::newRow("late error") << strSansFin + u"Select abs(-9223372036854775805-I) From N"_qs
                                << "overflow";
}

void TestEtats::requetePiegee() {
    QFETCH(QString, strSQL);
    QFETCH(QString, strCause);
    const PlaceLimitee place(1'000'000);
    sqlite3_memory_highwater(true);
    try {
        executerRequete(m_connexion->chemin(), {Concept::Piece, u"Piège"_qs, strSQL}, {});
        QFAIL("it ran");
    } catch (const Erreur &erreur) {
        QVERIFY2(erreur.texte().contains(QRegularExpression(strCause)), erreur.what());
    }
    QVERIFY(sqlite3_memory_highwater(false) < 300'000'000);
    QVERIFY(!QFile::exists(m_bac.chemin(u"cible"_qs)));
    QCOMPARE(sqlite3_hard_heap_limit64(-1), 0); // lifted
    QCOMPARE(m_connexion->executer(u"Update AFFAIRE Set DESC_AFFAIRE='x'"_qs), 1);
}

QTEST_GUILESS_MAIN(TestEtats)
#include "etats.moc"
