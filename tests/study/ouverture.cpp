#include "study/chargement.h"

#include "plans/routing/routage.h"
#include "study/basemodeles.h"
#include "study/lignes.h"
#include "support/bac.h"
#include "support/controle.h"
#include "support/disqueplein.h"
#include "support/mesurefixe.h"

#include <QtTest>

#include <sys/xattr.h>

namespace {

const Utilisateur alice{u"Alice"_qs, u"A-1"_qs};
const Utilisateur bruno{u"Bruno"_qs, u"B-2"_qs};

} // namespace

class TestOuverture : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void init();
    void nouvelleAffaire();
    void verrou();
    void verrouApresEchec();
    void fichierRefuse_data();
    void fichierRefuse();
    void fichierDeplace();
    void lectureSeule_data();
    void lectureSeule();
    void deuxALaFois();
    void modeleInconnu();
    void etudeAbsente();
    void destruction();
    void destructionRefusee();
    void vocabulaire();
    void listes();
    void exemple();

private:
    void partagerDossier() const;
    EtudeChargee ouvrir(const std::shared_ptr<Connexion> &base, const Utilisateur &utilisateur) {
        return chargerEtude(base, *m_modeles, {m_lIdEtude, u"Incendie"_qs, utilisateur},
                            MesureFixe(), [](int) {});
    }
    QString detenteur() {
        return m_base->selectionnerTexte(u"Select ID_CONNECTE_ETUDE From ETUDE Where ID_ETUDE=?"_qs,
                                         {m_lIdEtude});
    }

    Bac m_bac;
    int m_nNumero = 0;
    int m_lIdEtude = 0;
    std::shared_ptr<Connexion> m_base;
    std::shared_ptr<Connexion> m_autre; // a second user's connection to the same file
    std::shared_ptr<Connexion> m_modeles;
};

void TestOuverture::init() {
    const QString strNumero = QString::number(++m_nNumero);
    const QString strBase = m_bac.creerAffaire(u"Affaire "_qs + strNumero + u".mdb"_qs);
    m_base = ODBC_Connecter(u"Base Etudes VAREK"_qs, strBase);
    m_autre = ODBC_Connecter(u"Autre poste"_qs, strBase);
    m_modeles =
        ODBC_Connecter(u"Modèles VAREK"_qs, m_bac.copier(u"Modèles pour l'application VAREK.mdb"_qs,
                                                         u"Modèles "_qs + strNumero + u".mdb"_qs));
    m_lIdEtude = creerEtude(*m_base, u"Incendie"_qs, 1, alice);
}

// What the folder gives to each new file in it: here, a colleague may write.
void TestOuverture::partagerDossier() const {
    struct [[gnu::packed]] Entree {
        quint16 nGenre, nDroits;
        quint32 lId;
    };
    constexpr quint32 lAucun = 0xffffffff;
    const struct [[gnu::packed]] {
        quint32 nVersion = 2;
        Entree entrees[5]{
            {1, 7, lAucun}, {2, 7, 12345}, {4, 7, lAucun}, {16, 7, lAucun}, {32, 5, lAucun}};
    } droits;
    ::setxattr(QFile::encodeName(m_bac.chemin({})).constData(), "system.posix_acl_default", &droits,
               sizeof droits, 0);
}

void TestOuverture::nouvelleAffaire() {
    const QString strSource = m_bac.chemin(u"source.mdb"_qs);
    const QString strBase = m_bac.chemin(u"nouvelle.mdb"_qs);
    QVERIFY_THROWS_EXCEPTION(Erreur, creerBaseAffaire(strBase, strSource));
    partagerDossier();
    m_bac.creerAffaire(u"source.mdb"_qs);
    QFile::setPermissions(strSource, QFile::ReadOwner);
    const auto fichiers = [&] {
        return QDir(m_bac.chemin({})).entryList(QDir::AllEntries | QDir::Hidden);
    };
    const QStringList avant = fichiers();
    {
        const PlaceLimitee place(4096);
        QVERIFY_THROWS_EXCEPTION(Erreur, creerBaseAffaire(strBase, strSource));
    }
    QCOMPARE(fichiers(), avant);
    // Left over from a case of that name.
    QFile reste(strBase + u"-journal"_qs);
    QVERIFY(reste.open(QFile::WriteOnly) && reste.write("x") == 1 && reste.flush());
    QVERIFY_THROWS_EXCEPTION(Erreur, creerBaseAffaire(strBase, strSource));
    QVERIFY(reste.resize(0));
    creerBaseAffaire(strBase, strSource);
    QVERIFY(reste.remove());
    QCOMPARE(fichiers().size(), avant.size() + 1);
    QFile nouveau(m_bac.chemin(u"nouveau.txt"_qs));
    QVERIFY(nouveau.open(QFile::WriteOnly));
    QCOMPARE(QFile::permissions(strBase), nouveau.permissions());
    const auto base = ODBC_Connecter(u"Nouvelle"_qs, strBase);
    QCOMPARE(creerEtude(*base, u"Une"_qs, 0, alice), 1);
    creerBaseAffaire(strBase, strSource);
    QCOMPARE(creerEtude(*base, u"Deux"_qs, 0, alice), 2);
    const QString strLien = m_bac.chemin(u"lien.mdb"_qs);
    QVERIFY(QFile::link(strSource, strLien));
    QVERIFY_THROWS_EXCEPTION(Erreur, creerBaseAffaire(strLien, strSource));
    QVERIFY_THROWS_EXCEPTION(Erreur, creerEtude(*base, u"DEUX"_qs, 0, bruno));
    QCOMPARE(base->selectionner(u"Select ID_MODELE From ETUDE"_qs).texte(1, 0), QString());
}

void TestOuverture::verrou() {
    {
        const EtudeChargee etude = ouvrir(m_base, alice);
        QVERIFY(etude.verrou);
        QCOMPARE(etude.messages, QStringList());
        QCOMPARE(etude.modele.strLibelleModele, u"Enquête"_qs);

        const QString strAvant = m_autre->selectionnerTexte(u"PRAGMA data_version"_qs);
        const EtudeChargee consultee = ouvrir(m_autre, bruno);
        QVERIFY(!consultee.verrou);
        QCOMPARE(consultee.messages,
                 QStringList{u"L'étude <Incendie> est déjà ouverte par l'utilisateur Alice [A-1]. "
                             "Vous ne pouvez que la consulter."_qs});
        QCOMPARE(m_autre->selectionnerTexte(u"PRAGMA data_version"_qs), strAvant);
    }
    QCOMPARE(detenteur(), QString());
    QVERIFY(ouvrir(m_autre, bruno).verrou);
    QVERIFY(!ouvrir(m_autre, {u"Sans numéro"_qs, {}}).verrou);
    // Held by another run of his, on another computer or one that has ended badly.
    m_base->executer(u"Update ETUDE Set ID_CONNECTE_ETUDE='B-2/7914'"_qs);
    const EtudeChargee reprise = ouvrir(m_autre, bruno);
    QVERIFY(reprise.verrou);
    QCOMPARE(detenteur(), bruno.marque());
}

// A study that is refused while it is read leaves no mark, not even that of its lock.
void TestOuverture::verrouApresEchec() {
    m_base->executer(u"Update ETUDE Set ID_CONNECTE_ETUDE=NULL"_qs);
    m_base->executer(u"Insert Into FLUXV (ID_ETUDE,ID_AMONT_ETAPE) Values (?,'rien')"_qs,
                     {m_lIdEtude});
    const QString strAvant = m_autre->selectionnerTexte(u"PRAGMA data_version"_qs);
    QVERIFY_THROWS_EXCEPTION(ErreurODBC, ouvrir(m_base, alice));
    QCOMPARE(m_autre->selectionnerTexte(u"PRAGMA data_version"_qs), strAvant);
}

void TestOuverture::fichierRefuse_data() {
    QTest::addColumn<QString>("strSQL");
    QTest::addColumn<int>("code");
    const auto cas = [](const char *strNom, const char *strSQL,
                        int nCode = ErreurODBC::PasUneBase) {
        QTest::newRow(strNom) << QString::fromUtf8(strSQL) << nCode;
    };
    cas("trigger", "Create Trigger T After Update On ETUDE Begin Delete From TEMOIN; End");
    cas("table missing", "Drop Table CONTRE");
    cas("column missing", "Alter Table TEMOIN Drop Column FAX_TEMOIN");
    cas("view for a table", "Drop Table AFFAIRE|Create View AFFAIRE As Select 1 As DESC_AFFAIRE");
    cas("virtual table",
        "Drop Table AFFAIRE|Create Virtual Table AFFAIRE Using fts4(DESC_AFFAIRE)");
    cas("pages lost", "PRAGMA writable_schema=ON|Delete From sqlite_master Where name='I_RET'",
        ErreurODBC::Endommagee);
    cas("row missing from an index",
        "PRAGMA writable_schema=ON|Create Index I On ETUDE(LIB_ETUDE) Where 0|"
        "Update sqlite_master Set sql='Create Index I On ETUDE(LIB_ETUDE)' Where name='I'",
        ErreurODBC::Endommagee);
    cas("older, with a report",
        "Drop Index I_RTF_TEMOIN|Create View E As Select 1 From TEMOIN Where Liste_Temoins", -1);
}

void TestOuverture::fichierRefuse() {
    QFETCH(QString, strSQL);
    for (const QString &strOrdre : strSQL.split(u'|'))
        m_base->executer(strOrdre);
    int nCode = -1;
    try {
        connecterAffaire(m_base->chemin(), u"Nouvelle"_qs);
    } catch (const ErreurODBC &erreur) {
        nCode = erreur.code();
    }
    QTEST(nCode, "code");
}

void TestOuverture::fichierDeplace() {
    const QString strIci = m_bac.chemin(u"Ailleurs.mdb"_qs);
    QVERIFY(QFile::rename(m_base->chemin(), strIci));
    QString strTexte;
    try {
        creerEtude(*m_base, u"Autre"_qs, 0, alice);
    } catch (const Erreur &erreur) {
        strTexte = erreur.texte();
    }
    QVERIFY2(strTexte.contains(u"renommée"_qs), qPrintable(strTexte));
    QVERIFY(!m_base->aPourFichier(strIci)); // there it takes another connection
}

// What can't be written can still be read.
void TestOuverture::lectureSeule_data() {
    QTest::addColumn<QString>("strPragma");
    QTest::addColumn<QString>("strRaison");
    QTest::newRow("read-only") << u"query_only=ON"_qs
                               << u"La base de données [%1] est en lecture seule."_qs;
    QTest::newRow("full disk") << u"max_page_count=1"_qs
                               << u"Le disque de la base de données [%1] est plein."_qs;
}

void TestOuverture::lectureSeule() {
    QFETCH(QString, strPragma);
    QFETCH(QString, strRaison);
    m_autre->executer(u"PRAGMA "_qs + strPragma);
    // A name that needs a page of its own.
    const EtudeChargee etude = ouvrir(m_autre, {QString(9000, u'x'), alice.strNumero});
    QVERIFY(!etude.verrou);
    QCOMPARE(etude.messages, QStringList{strRaison.arg(m_autre->chemin()) +
                                         u" Vous ne pouvez que consulter l'étude <Incendie>."_qs});
}

// Both read that the study is free; one gets it.
void TestOuverture::deuxALaFois() {
    const Detenteur libre;
    m_base->executer(u"Update ETUDE Set ID_CONNECTE_ETUDE=NULL"_qs);
    QVERIFY(ecrireDetenteur(*m_base, m_lIdEtude, alice, libre));
    QVERIFY(!ecrireDetenteur(*m_autre, m_lIdEtude, bruno, libre));
    QCOMPARE(detenteur(), alice.marque());
}

// It may be known to a colleague.
void TestOuverture::modeleInconnu() {
    m_modeles->executer(u"Delete From MODELE"_qs);
    const EtudeChargee etude = ouvrir(m_base, alice);
    QVERIFY(etude.verrou);
    QCOMPARE(etude.modele.strLibelleModele, u"Générique"_qs);
    QCOMPARE(etude.modele.Chaines[1], u"concept A"_qs);
    QCOMPARE(etude.modele.lIdModele, 1);
    QCOMPARE(m_base->selectionnerTexte(u"Select ID_MODELE From ETUDE"_qs), u"1"_qs);
}

void TestOuverture::etudeAbsente() {
    detruireEtude(*m_autre, m_lIdEtude, u"Incendie"_qs, alice, [](int) {});
    QVERIFY_THROWS_EXCEPTION(ErreurEtudeAbsente, ouvrir(m_base, alice));
    QVERIFY_THROWS_EXCEPTION(ErreurEtudeAbsente,
                             detruireEtude(*m_base, m_lIdEtude, u"Incendie"_qs, alice, [](int) {}));
}

// All of the study goes, and the complements that only it cited; what the case shares stays.
void TestOuverture::destruction() {
    const int lReste = creerEtude(*m_base, u"Autre"_qs, 0, alice);
    for (const int lId : {m_lIdEtude, lReste}) {
        const int n = lId * 100;
        m_base->executer(u"Insert Into ELEMENT (ID_ELEMENT,ID_ETUDE) Values (?,?)"_qs, {n, lId});
        m_base->executer(u"Insert Into ETAPE (ID_ETAPE,ID_ETUDE) Values (?,?)"_qs, {n, lId});
        m_base->executer(u"Insert Into FLUXH (ID_FLUXH) Values (?)"_qs, {n});
        m_base->executer(u"Insert Into FLUXI (ID_FLUXI,ID_FLUXH,ID_ETUDE) Values (?,?,?)"_qs,
                         {n, n, lId});
        m_base->executer(u"Insert Into TEMOIN (ID_TEMOIN) Values (?)"_qs, {n});
        m_base->executer(u"Insert Into TEMOIGNAGE (ID_TEMOIGNAGE) Values (?)"_qs, {n});
        m_base->executer(u"Insert Into R_ELEMENT_TEMOIN Values (?,?,?)"_qs, {n, n, n});
    }
    detruireEtude(*m_base, m_lIdEtude, u"Incendie"_qs, alice, [](int) {});
    for (const char *strTable :
         {"ETUDE", "ELEMENT", "ETAPE", "FLUXH", "FLUXI", "TEMOIGNAGE", "R_ELEMENT_TEMOIN"})
        QCOMPARE(m_base->selectionnerEntier(u"Select Count(*) From "_qs + QLatin1String(strTable)),
                 1);
    QCOMPARE(m_base->selectionnerEntier(u"Select Count(*) From TEMOIN"_qs), 2);
}

void TestOuverture::destructionRefusee() {
    QVERIFY_THROWS_EXCEPTION(
        Erreur, detruireEtude(*m_autre, m_lIdEtude, u"Incendie"_qs, bruno, [](int) {}));
    QCOMPARE(detenteur(), alice.marque());
    m_autre->executer(u"PRAGMA query_only=ON"_qs);
    QVERIFY_THROWS_EXCEPTION(
        Erreur, verifierDestruction(*m_autre, m_lIdEtude, u"Incendie"_qs, alice)); // nor asked
}

void TestOuverture::vocabulaire() {
    // A pattern names each text as an enquiry words it.
    const Vocabulaire enquete = lireVocabulaire(*m_modeles, 1);
    for (int item = 1; item <= Vocabulaire::nNbChaines; ++item) {
        if (enquete[item] != u"(réservé)")
            QCOMPARE(composer(u'[' + enquete[item] + u']', enquete), enquete[item]);
    }

    m_modeles->executer(u"Update R_MODELE_ITEM Set LIB_INSTANCIE='étape' Where ID_ITEM=1"_qs);
    m_modeles->executer(u"Update R_MODELE_ITEM Set LIB_INSTANCIE=NULL Where ID_ITEM=31"_qs);
    m_modeles->executer(u"Delete From R_MODELE_ITEM Where ID_ITEM=61"_qs);
    const Vocabulaire vocabulaire = lireVocabulaire(*m_modeles, 1);
    QCOMPARE(vocabulaire[1], u"étape"_qs);
    QCOMPARE(vocabulaire[31], u"concept B"_qs);
    QCOMPARE(vocabulaire[61], u"concept C"_qs);
    QCOMPARE(lireVocabulaire(*m_modeles, 0)[1], u"concept A"_qs);
}

void TestOuverture::listes() {
    m_base->executer(u"Insert Into TEMOIN (ID_TEMOIN,LIB_TEMOIN) Values "
                     "(11,'Zoé'),(12,'Émile'),(13,'eric'),(14,'Zoé')"_qs);
    m_base->executer(u"Insert Into FICHIER (ID_FICHIER) Values (20),(21)"_qs);
    m_base->executer(u"Insert Into R_TEMOIN_FICHIER Values (12,20),(12,21)"_qs);
    m_base->executer(u"Insert Into ACTEUR (ID_ACTEUR,LIB_ACTEUR) Values (30,'Police')"_qs);
    const ListesAffaire listes = lireListesAffaire(*m_base);
    const QList<tObjetAffaire> attendus{{12, u"Émile"_qs, true},
                                        {13, u"eric"_qs, false},
                                        {11, u"Zoé"_qs, false},
                                        {14, u"Zoé"_qs, false}};
    QCOMPARE(listes.temoins, attendus);
    QCOMPARE(listes.acteurs, (QList<tObjetAffaire>{{30, u"Police"_qs}}));
}

// Every row of the example case finds its place, and every flow its way.
void TestOuverture::exemple() {
    m_base = ODBC_Connecter(
        u"Base Etudes VAREK"_qs,
        m_bac.copier(u"exemple/Incendie du quai aux Grains.mdb"_qs, u"Exemple.mdb"_qs));
    const TableResultat etudes = m_base->selectionner(u"Select ID_ETUDE From ETUDE"_qs);
    QVERIFY(etudes.nombre() > 0);
    for (int l = 0; l < etudes.nombre(); ++l) {
        m_lIdEtude = etudes.entier(l, 0);
        const EtudeChargee etude = ouvrir(m_base, alice);
        QCOMPARE(etude.messages, QStringList());
        const LignesEtude lignes = etablirLignes(etude.modele);
        const auto compter = [&](const QString &strTable) {
            return size_t(m_base->selectionnerEntier(
                u"Select Count(*) From %1 Where ID_ETUDE=?"_qs.arg(strTable), {m_lIdEtude}));
        };
        QCOMPARE(lignes.elements.size(), compter(u"ELEMENT"_qs));
        QCOMPARE(lignes.fluxI.size(), compter(u"FLUXI"_qs));
        QCOMPARE(lignes.fluxV.size(), compter(u"FLUXV"_qs));
        QCOMPARE(lignes.rangees.size(), compter(u"R_ETUDE_ACTEUR"_qs));

        ModeleEtude modele = etude.modele;
        CAL_CalculerTraces(modele);
        const Defauts d = Controle(modele).defauts();
        QVERIFY2(d.nTraversees + d.nObliques + d.nSuperpositions + d.nLibellesCaches == 0,
                 d.strDetails.c_str());
    }
}

QTEST_GUILESS_MAIN(TestOuverture)
#include "ouverture.moc"
