#include "casefile/tablesfiches.h"

#include "casefile/tablespreuves.h"
#include "support/bac.h"
#include "support/preuves.h"

#include <QtTest>

namespace {

// Adds, changes and destroys witnesses, whose one file is always called like them.
void travailler(Connexion &base, const QString &strNom) {
    constexpr TypeFiche type = TypeFiche::Temoin;
    for (int n = 0; n < 60; ++n) {
        const QString strLibelle = strNom + QString::number(n);
        Fiche fiche{.strLibelle = strLibelle, .fichiers = {CheminFichier(strLibelle)}};
        try {
            fiche.lId = lireFiches(base, type).value(0).lId;
            Transaction transaction(base);
            if (n % 5 < 2) {
                insererFiche(base, type, fiche);
            } else if (n % 5 < 4) {
                modifierFiche(base, type, fiche);
                remplacerFichiers(base, type, fiche);
            } else {
                detruireFiche(base, type, fiche.objet());
            }
            transaction.valider();
        } catch (const ErreurFicheAbsente &) {
            // The other program was quicker.
        } catch (const ErreurODBC &erreur) {
            if (erreur.code() != ErreurODBC::Verrouillee)
                throw;
        }
    }
}

} // namespace

class TestFiches : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void init();
    void cheminsStockes_data();
    void cheminsStockes();
    void cheminsLocaux();
    void allerRetour();
    void retouche();
    void destruction();
    void pieceDUnTemoin();
    void deuxProgrammes();

private:
    Fiche inserer(TypeFiche type, const Fiche &fiche) { return insererFiche(*m_base, type, fiche); }
    int compter(const QString &strTable) {
        return m_base->selectionnerEntier(u"Select Count(*) From "_qs + strTable);
    }

    Bac m_bac;
    int m_nNumero = 0;
    std::shared_ptr<Connexion> m_base;
};

void TestFiches::init() {
    m_base = ODBC_Connecter(u"Essai"_qs, m_bac.creerAffaire(u"%1.mdb"_qs.arg(++m_nNumero)));
}

void TestFiches::cheminsStockes_data() {
    QTest::addColumn<QString>("tape");
    QTest::addColumn<QString>("stocke"); // folder|name|relative
    QTest::newRow("bare name") << "a"
                               << "|a|1";
    QTest::newRow("short folder") << R"(D\note.txt)"
                                  << R"(D\|note.txt|1)";
    QTest::newRow("slashes") << "Pièces/2/a.pdf"
                             << R"(Pièces\2\|a.pdf|1)";
    QTest::newRow("inner blanks") << "  D / a.txt "
                                  << R"(D \| a.txt|1)";
    QTest::newRow("drive") << R"(C:\Docs\a.txt)"
                           << R"(C:\Docs\|a.txt|0)";
    QTest::newRow("share") << R"(\\srv\doc\a.txt)"
                           << R"(\\srv\doc\|a.txt|0)";
    QTest::newRow("root") << "/srv/doc/a.txt"
                          << "/srv/doc/|a.txt|0";
    const QString strLong = u"dossier\\"_qs.repeated(120);
    QTest::newRow("long") << strLong + u'a' << strLong + u"|a|1"_qs;
}

void TestFiches::cheminsStockes() {
    QFETCH(QString, tape);
    QFETCH(QString, stocke);
    const Fiche piece =
        inserer(TypeFiche::Piece, {.strLibelle = u"P"_qs, .fichiers = {CheminFichier(tape)}});
    const TableResultat table = m_base->selectionner(
        u"Select LOCALISATION_FICHIER,NOM_FICHIER,LOCALISATION_RELATIVE_FICHIER From FICHIER"_qs);
    QCOMPARE(table.lignes.value(0).join(u'|'), stocke);
    QVERIFY(lireFiche(*m_base, TypeFiche::Piece, piece.objet()) == piece);
}

void TestFiches::cheminsLocaux() {
    const QString strBase = m_bac.chemin(u"Affaire"_qs);
    const std::pair<QString, QString> cas[] = {
        {u"Affaire/a"_qs, u"a"_qs},   {u"Affaire/D/note.txt"_qs, u"D\\note.txt"_qs},
        {u"affaire/a.txt"_qs, {}},    {u"Affaire 2/a.txt"_qs, {}},
        {u"Affaire/a\\b.txt"_qs, {}}, {u"Affaire/c:d.txt"_qs, {}}};
    for (const auto &[strNom, strRelatif] : cas) {
        QFile fichier(m_bac.chemin(strNom));
        QVERIFY(QDir().mkpath(QFileInfo(fichier).path()) && fichier.open(QIODevice::WriteOnly));
        const CheminFichier chemin = CheminFichier::depuisLocal(fichier.fileName(), strBase);
        QCOMPARE(chemin.texte(), strRelatif.isEmpty() ? fichier.fileName() : strRelatif);
        QCOMPARE(chemin.local(strBase), fichier.fileName());
        QVERIFY(chemin.TesterExistenceFichier(strBase));
    }
    const QString strLien = m_bac.chemin(u"Lien"_qs);
    QVERIFY(QFile::link(strBase, strLien));
    QCOMPARE(CheminFichier::depuisLocal(strLien + u"/D/note.txt"_qs, strBase).texte(),
             u"D\\note.txt"_qs);
    QCOMPARE(CheminFichier(u'/' + strBase + u"/a"_qs).local({}), strBase + u"/a"_qs);
    // Neither a folder nor a share that is spelt like a file of this machine.
    for (const QString &strTexte : {u"D"_qs, QString(), u"\\\\"_qs + strBase.mid(1) + u"/a"_qs})
        QVERIFY(!CheminFichier(strTexte).TesterExistenceFichier(strBase));
}

void TestFiches::allerRetour() {
    const Fiche zoe =
        inserer(TypeFiche::Temoin, {.strLibelle = u" Zoé "_qs,
                                    .strCommentaire = u"l'a vu"_qs,
                                    .strAdresse = u"1, rue\r\nLyon"_qs,
                                    .strTelephone1 = u"01"_qs,
                                    .strTelephone2 = u"02"_qs,
                                    .strFax = u"03"_qs,
                                    .strEMail = u"z@exemple.fr"_qs,
                                    .fichiers = {CheminFichier(u"b"_qs), CheminFichier(u"a"_qs)}});
    Fiche emile =
        inserer(TypeFiche::Temoin, {.strLibelle = u"x"_qs, .fichiers = {CheminFichier(u"c"_qs)}});
    emile.strLibelle = u"Émile"_qs;
    emile.fichiers = {CheminFichier(u"d"_qs)};
    modifierFiche(*m_base, TypeFiche::Temoin, emile);
    remplacerFichiers(*m_base, TypeFiche::Temoin, emile);
    QVERIFY(lireFiches(*m_base, TypeFiche::Temoin) == QList({emile, zoe}));
    QCOMPARE(compter(u"FICHIER"_qs), 3);
    QCOMPARE(rechercherFicheLibelle(*m_base, TypeFiche::Temoin, u"éMILE"_qs), emile.lId);
    QCOMPARE(rechercherFicheLibelle(*m_base, TypeFiche::Temoin, u"Emile"_qs), 0);
}

// Two people change the same record, each another part of it.
void TestFiches::retouche() {
    const auto fichiers = [](const QString &strNoms) {
        QList<CheminFichier> chemins;
        for (const QChar c : strNoms)
            chemins.emplaceBack(QString(c));
        return chemins;
    };
    const Fiche lue = inserer(
        TypeFiche::Piece,
        {.strLibelle = u"Clé"_qs, .strCommentaire = u"neuve"_qs, .fichiers = fichiers(u"abc"_qs)});
    Fiche autre = lue, saisie = lue;
    autre.strLibelle = u"Clef"_qs;
    autre.fichiers = fichiers(u"bcd"_qs);
    saisie.strCommentaire = u"usée"_qs;
    saisie.fichiers = fichiers(u"aebd"_qs);
    Concurrence autres;
    QVERIFY(retoucherFiche(*m_base, TypeFiche::Piece, lue, autre, autres) == autre);
    const Fiche ensemble = retoucherFiche(*m_base, TypeFiche::Piece, lue, saisie, autres);
    QVERIFY(ensemble == Fiche({.lId = lue.lId,
                               .strLibelle = u"Clef"_qs,
                               .strCommentaire = u"usée"_qs,
                               .fichiers = fichiers(u"bde"_qs)}));
    QVERIFY(lireFiche(*m_base, TypeFiche::Piece, lue.objet()) == ensemble);

    // Both have changed the label. Whoever comes second may still leave the other's.
    const auto libeller = [&](const QString &strLibelle) {
        saisie.strLibelle = strLibelle;
        return retoucherFiche(*m_base, TypeFiche::Piece, lue, saisie, autres).strLibelle;
    };
    QVERIFY_THROWS_EXCEPTION(Erreur, libeller(u"Passe"_qs));
    QCOMPARE(libeller(lue.strLibelle), u"Clef"_qs);
    QCOMPARE(libeller(u"Passe"_qs), u"Passe"_qs);
}

void TestFiches::destruction() {
    m_base->executer(u"Insert Into ELEMENT (ID_ELEMENT) Values (900),(901)"_qs);
    const Fiche temoin =
        inserer(TypeFiche::Temoin, {.strLibelle = u"Zoé"_qs, .fichiers = {CheminFichier(u"a"_qs)}});
    const Fiche piece =
        inserer(TypeFiche::Piece, {.strLibelle = u"Clé"_qs, .fichiers = {CheminFichier(u"a"_qs)}});
    QVERIFY(!estFicheUtilisee(*m_base, TypeFiche::Temoin, temoin.lId));
    ajouterPreuves(*m_base, 900, {{{{temoin.lId}, {{piece.lId}}}}});
    QVERIFY(estFicheUtilisee(*m_base, TypeFiche::Temoin, temoin.lId));
    ajouterPreuves(*m_base, 901, {{{{.lId = temoin.lId, .complements = {{0, u"dit"_qs}}}}}});

    detruireFiche(*m_base, TypeFiche::Temoin, temoin.objet());
    QCOMPARE(lirePreuves(*m_base, 900).pieces.size(), 1);
    QCOMPARE(compter(u"TEMOIGNAGE"_qs), 0);
    QCOMPARE(compter(u"FICHIER"_qs), 1);
    QVERIFY_THROWS_EXCEPTION(ErreurFicheAbsente, modifierFiche(*m_base, TypeFiche::Temoin, temoin));
    QVERIFY_THROWS_EXCEPTION(ErreurFicheAbsente,
                             detruireFiche(*m_base, TypeFiche::Temoin, temoin.objet()));
}

// Whoever produced it stays cited, as if it had been taken off in the proofs.
void TestFiches::pieceDUnTemoin() {
    m_base->executer(u"Insert Into TEMOIN (ID_TEMOIN,LIB_TEMOIN) Values (11,'Zoé')"_qs);
    m_base->executer(u"Insert Into PIECE (ID_PIECE,LIB_PIECE) Values (21,'Clé'),(22,'Sac')"_qs);
    const QStringList avant{u"Zoé#11{Clé#21(tordue,usée)}"_qs, u"Zoé#11{Clé#21}{Sac#22}"_qs,
                            u"Zoé#11(dit){Clé#21}"_qs, u"{Clé#21}"_qs};
    for (int i = 0; i < avant.size(); ++i) {
        m_base->executer(u"Insert Into ELEMENT (ID_ELEMENT) Values (?)"_qs, {900 + i});
        ajouterPreuves(*m_base, 900 + i, preuvesDe(avant[i]));
    }
    detruireFiche(*m_base, TypeFiche::Piece, {21, {}});
    QStringList apres;
    for (int i = 0; i < avant.size(); ++i)
        apres += ecrire(lirePreuves(*m_base, 900 + i));
    QCOMPARE(apres.join(u'|'), u"Zoé#11|Zoé#11{Sac#22}|Zoé#11(dit)|"_qs);
    QCOMPARE(compter(u"R_ELEMENT_TEMOIN"_qs), 2);
}

void TestFiches::deuxProgrammes() {
    QProcess autre;
    autre.start(QCoreApplication::applicationFilePath(), {u"--travailler"_qs, m_base->chemin()});
    QVERIFY(autre.waitForReadyRead(60000));
    travailler(*m_base, u"a"_qs);
    QVERIFY(autre.waitForFinished(120000));
    QVERIFY(autre.exitStatus() == QProcess::NormalExit && autre.exitCode() == 0);

    const QList<Fiche> fiches = lireFiches(*m_base, TypeFiche::Temoin);
    QVERIFY(!fiches.isEmpty());
    for (const Fiche &fiche : fiches)
        QVERIFY(fiche.fichiers == QList{CheminFichier(fiche.strLibelle)});
    QCOMPARE(compter(u"FICHIER"_qs), fiches.size());
    QCOMPARE(compter(u"R_TEMOIN_FICHIER"_qs), fiches.size());
}

int main(int argc, char **argv) {
    const QCoreApplication application(argc, argv);
    if (application.arguments().value(1) == u"--travailler") {
        const Bac bac;
        const auto base = ODBC_Connecter(u"Essai"_qs, application.arguments().value(2));
        QTextStream(stdout) << "ready" << Qt::endl;
        travailler(*base, u"b"_qs);
        return 0;
    }
    TestFiches test;
    return QTest::qExec(&test, argc, argv);
}

#include "fiches.moc"
