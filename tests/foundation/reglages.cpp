#include "foundation/reglages.h"

#include "foundation/erreur.h"
#include "support/bac.h"
#include "support/disqueplein.h"

#include <QSettings>
#include <QtTest>

class TestReglages : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void init();
    void premierDemarrage();
    void valeursEcrites();
    void dossierDeplace();
    void presentationAdministrateur();
    void listes();
    void fichierInaccessible();
    void disquePresquePlein();

private:
    std::unique_ptr<Bac> m_bac;
};

void TestReglages::init() {
    m_bac = std::make_unique<Bac>();
    // QSettings reads its environment once: only these calls lead it to another folder.
    QSettings::setPath(QSettings::NativeFormat, QSettings::UserScope, m_bac->chemin(u"soi"_qs));
    QSettings::setPath(QSettings::NativeFormat, QSettings::SystemScope, m_bac->chemin(u"tous"_qs));
}

void TestReglages::premierDemarrage() {
    const Reglages premiers = INI_LireRegistration();
    QVERIFY(QRegularExpression(u"^0[0-9]{9}$"_qs).match(premiers.strNumeroUtilisateur).hasMatch());
    QVERIFY(premiers.strNomUtilisateur != u"Nom inconnu"); // the account's
    QCOMPARE(premiers.lCouleurPartiellementValide, 0x60A4F4);
    QCOMPARE(premiers.strBaseSource,
             QCoreApplication::applicationDirPath() + u"/Base source VAREK.mdb"_qs);
    INI_EcrireDefauts(premiers);

    QCOMPARE(INI_LireRegistration().strNumeroUtilisateur, premiers.strNumeroUtilisateur);
    const QSettings fichier(u"Drevian"_qs, u"Varek"_qs);
    QVERIFY(fichier.contains(u"Base des modèles"_qs));
    QVERIFY(fichier.contains(
        u"Mémorisation de l'architecture lors des phases déploiement/repliement"_qs));
    QVERIFY(!fichier.contains(u"Aide en ligne"_qs));

    // The next start leaves what was chosen since.
    QCOMPARE(fichier.value(u"Editeur utilisé"_qs).toString(), u"Notepad.exe"_qs);
    SYS_EcrireChaineRegistration(reglage::EditeurUtilise, u"nano"_qs);
    INI_EcrireDefauts(INI_LireRegistration());
    QCOMPARE(SYS_LireChaineRegistration(reglage::EditeurUtilise), u"nano"_qs);
}

void TestReglages::valeursEcrites() {
    SYS_EcrireLongRegistration(reglage::MemorisationArchitecture, 5);
    SYS_EcrireLongRegistration(reglage::PresenceGrille, 0);
    SYS_EcrireChaineRegistration(reglage::Titre, u"  Été, 100 % | \"sûr\"  "_qs);
    SYS_EcrireChaineRegistration(reglage::BaseSource, u""_qs);
    const Reglages reglages = INI_LireRegistration();
    QVERIFY(reglages.bMemorisationArchitecture);
    QVERIFY(!reglages.bPresenceGrille);
    QCOMPARE(SYS_LireChaineRegistration(reglage::Titre), u"Été, 100 % | \"sûr\""_qs);
    QCOMPARE(reglages.strBaseSource, u""_qs);
}

void TestReglages::dossierDeplace() {
    // The defaults that were written follow the program; a path that was chosen stays.
    INI_EcrireDefauts(INI_LireRegistration());
    SYS_EcrireChaineRegistration(reglage::BaseModeles, u"/partage/Modèles.mdb"_qs);
    const QSettings fichier(u"Drevian"_qs, u"Varek"_qs);
    QVERIFY(QDir::isRelativePath(fichier.value(u"Base source"_qs).toString()));
    QCOMPARE(INI_LireRegistration().strBaseModeles, u"/partage/Modèles.mdb"_qs);
}

void TestReglages::presentationAdministrateur() {
    QSettings tous(QSettings::SystemScope, u"Drevian"_qs, u"Varek"_qs);
    tous.setValue(u"Base des modèles"_qs, u"/partage/Modèles.mdb"_qs);
    tous.setValue(u"Utilisateur/Number"_qs, u"0000000001"_qs);
    tous.setValue(u"Utilisateur/Company"_qs, QStringList{u"Aubin"_qs, u"Renaud"_qs}); // a comma
    tous.sync();
    const Reglages reglages = INI_LireRegistration();
    QCOMPARE(reglages.strBaseModeles, u"/partage/Modèles.mdb"_qs);
    QCOMPARE(reglages.strSocieteUtilisateur, u"Aubin, Renaud"_qs);
    // One number for all would give everybody the locks of the others.
    QVERIFY(reglages.strNumeroUtilisateur != u"0000000001"_qs);
}

void TestReglages::listes() {
    const QString strCle = u"Etudes récentes"_qs;
    const QStringList valeurs{u"12|Générique|/a, b/c.mdb|Étude"_qs, u"2|x|y|z"_qs};
    SYS_EcrireListeRegistration(strCle, valeurs + QStringList{u"de trop"_qs});
    SYS_EcrireListeRegistration(strCle, valeurs);
    QCOMPARE(SYS_LireListeRegistration(strCle), valeurs);
    SYS_EcrireListeRegistration(strCle, {});
    QVERIFY(SYS_LireListeRegistration(strCle).isEmpty());
}

void TestReglages::fichierInaccessible() {
    QFile obstacle(m_bac->chemin(u"soi"_qs));
    QVERIFY(obstacle.open(QFile::WriteOnly));
    QVERIFY_THROWS_EXCEPTION(Erreur, INI_EcrireDefauts(INI_LireRegistration()));
}

// A part of the file, for which there is room, must not take its place.
void TestReglages::disquePresquePlein() {
    INI_EcrireDefauts(INI_LireRegistration());
    const auto lire = [this] {
        QFile fichier(m_bac->chemin(u"soi/Drevian/Varek.conf"_qs));
        return fichier.open(QFile::ReadOnly) ? fichier.readAll() : QByteArray();
    };
    const QByteArray avant = lire();
    {
        const PlaceLimitee place(rlim_t(avant.size() / 2));
        QVERIFY_THROWS_EXCEPTION(Erreur, SYS_EcrireLongRegistration(reglage::PresenceGrille, 0));
        QVERIFY_THROWS_EXCEPTION(Erreur, SYS_EcrireListeRegistration(u"Essai"_qs, {u"un"_qs}));
    }
    QCOMPARE(lire(), avant);
}

QTEST_GUILESS_MAIN(TestReglages)
#include "reglages.moc"
