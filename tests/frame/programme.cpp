#include "foundation/odbc.h"
#include "foundation/reglages.h"
#include "support/bac.h"

#include <QProcess>
#include <QtTest>

// The program as installed, started by its link, on the example case that it offers on its first
// start.
class TestProgramme : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void initTestCase();
    void exemple();

private:
    // Answers what the program said.
    QString lancer(const QString &strPilote, QProcess::ExitStatus fin) {
        QProcess varek;
        QProcessEnvironment environnement = QProcessEnvironment::systemEnvironment();
        const QString strConstruction = qEnvironmentVariable("VAREK_DONNEES");
        environnement.insert(u"QT_PLUGIN_PATH"_qs, strConstruction + u"/tests"_qs);
        environnement.insert(u"QT_QPA_GENERIC_PLUGINS"_qs, strPilote);
        varek.setProcessEnvironment(environnement);
        varek.setProcessChannelMode(QProcess::MergedChannels);
        varek.start(m_bac.chemin(u"usr/bin/varek"_qs), QStringList());
        const bool bFini = varek.waitForFinished(60000);
        const QString strSortie = QString::fromUtf8(varek.readAll());
        if (!bFini || varek.exitStatus() != fin ||
            (fin == QProcess::NormalExit && varek.exitCode()))
            return u"ended badly: "_qs + strSortie;
        return strSortie;
    }

    Bac m_bac;
};

void TestProgramme::initTestCase() {
    QCOMPARE(QProcess::execute(u"cmake"_qs, {u"--install"_qs, qEnvironmentVariable("VAREK_DONNEES"),
                                             u"--prefix"_qs, m_bac.chemin(u"usr"_qs)}),
             0);
    // What the program asks for only later.
    const QDir dossier = QFileInfo(m_bac.chemin(u"usr/bin/varek"_qs)).canonicalPath();
    for (const char16_t *strNom :
         {reglage::BaseSource.strDefaut, reglage::AideEnLigne.strDefaut, u"libpigmora.so"})
        QVERIFY2(dossier.exists(QString::fromUtf16(strNom)),
                 qUtf8Printable(QString::fromUtf16(strNom)));
}

void TestProgramme::exemple() {
    const QString strBase = m_bac.chemin(u"Documents/Varek/Incendie du quai aux Grains.mdb"_qs);
    const QString strTitre = u"[Incendie du quai aux Grains.mdb]"_qs;
    const auto verrou = [&] {
        return ODBC_Connecter(u"Essai"_qs, strBase)
            ->selectionnerTexte(u"Select ID_CONNECTE_ETUDE From ETUDE"_qs);
    };
    // Killed, it leaves the study marked as the user's, who gets it back without a word. The mark
    // tells its runs apart.
    QString strSortie = lancer(u"pilote:tuer"_qs, QProcess::CrashExit);
    QVERIFY2(strSortie.contains(strTitre), qUtf8Printable(strSortie));
    QVERIFY2(QRegularExpression(u"^\\d{10}/\\d+$"_qs).match(verrou()).hasMatch(),
             qUtf8Printable(verrou()));
    strSortie = lancer(u"pilote"_qs, QProcess::NormalExit);
    QVERIFY2(strSortie.contains(strTitre) && !strSortie.startsWith(u"ended badly"),
             qUtf8Printable(strSortie));
    QCOMPARE(verrou(), QString());

    // Whoever has lost his settings is offered the example again: his own copy, not a new one.
    ODBC_Connecter(u"Essai"_qs, strBase)->executer(u"Update ETUDE Set LIB_ETUDE='Ma copie'"_qs);
    // So it is with his templates.
    ODBC_Connecter(u"Essai"_qs,
                   m_bac.chemin(u"donnees/Drevian/Varek/Modèles pour l'application VAREK.mdb"_qs))
        ->executer(u"Update MODELE Set LIB_MODELE='Mes mots'"_qs);
    QVERIFY(QFile::remove(m_bac.chemin(u"config/Drevian/Varek.conf"_qs)));
    strSortie = lancer(u"pilote"_qs, QProcess::NormalExit);
    QVERIFY2(strSortie.contains(u"Mes mots : Ma copie"_qs), qUtf8Printable(strSortie));
}

QTEST_GUILESS_MAIN(TestProgramme)
#include "programme.moc"
