#include "foundation/odbc.h"
#include "support/bac.h"
#include "support/disqueplein.h"

#include <QCryptographicHash>
#include <QProcess>
#include <QtTest>

#include <cerrno>
#include <cstdarg>
#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

// Several users on one file, files that are damaged, disks that are full. This program also serves
// as the other user: it is then started with what he does.

namespace {

const QString strDSN = u"Base Etudes VAREK"_qs;
const QString strAjout = u"Insert Into ACTEUR (ID_ACTEUR,LIB_ACTEUR) Values (?,?)"_qs;

// One edit of two rows.
void ajouterDeuxActeurs(Connexion &base) {
    Transaction transaction(base);
    for (int i = 0; i < 2; ++i)
        base.executerUneLigne(strAjout, {BAS_ObtenirIdentifiant(base, Famille::Acteur), u"x"_qs});
    transaction.valider();
}

int ecrireVingtFois(Connexion &base) {
    for (int i = 0; i < 20; ++i)
        ajouterDeuxActeurs(base);
    return 0;
}

// An edit so long that a part of it is in the file already when the user's machine stops.
int resterAuMilieu(Connexion &base) {
    base.executer(u"PRAGMA cache_size=2"_qs);
    const Transaction transaction(base);
    for (int i = 1; i <= 200; ++i)
        base.executerUneLigne(strAjout, {i, QString(2000, u'x')});
    puts("au milieu");
    fflush(stdout);
    return pause();
}

// On an SMB server, who has locked a file to read it gets no lock to write.
int refuserCommeSMB(int nFichier, int nCommande, ...) {
    va_list arguments;
    va_start(arguments, nCommande);
    void *argument = va_arg(arguments, void *);
    va_end(arguments);
    const auto *verrou = static_cast<struct flock *>(argument);
    if (nCommande != F_SETLK || (verrou->l_len != 510 && verrou->l_len != 0))
        return ::fcntl(nFichier, nCommande, argument);
    static bool bLecture = false;
    if (bLecture && verrou->l_type == F_WRLCK) {
        errno = EACCES;
        return -1;
    }
    const int nResultat = ::fcntl(nFichier, nCommande, argument);
    bLecture = verrou->l_type == F_RDLCK && nResultat == 0;
    return nResultat;
}

int autreUtilisateur(const QString &strAction, const QString &strChemin) {
    sqlite3_vfs *fichiers = sqlite3_vfs_find(nullptr);
    fichiers->xSetSystemCall(fichiers, "fcntl",
                             reinterpret_cast<sqlite3_syscall_ptr>(refuserCommeSMB));
    const Bac bac;
    const auto base = ODBC_Connecter(strDSN, strChemin);
    return strAction == u"ecrire" ? ecrireVingtFois(*base) : resterAuMilieu(*base);
}

QByteArray empreinte(const QString &strChemin) {
    QFile fichier(strChemin);
    if (!fichier.open(QFile::ReadOnly))
        return {};
    return QCryptographicHash::hash(fichier.readAll(), QCryptographicHash::Sha256);
}

// While it lives the user may only read the file. The administrator may write everywhere: he tries
// it as somebody else.
class DroitDeLecture {
public:
    DroitDeLecture(const Bac &bac, const QString &strChemin)
        : m_strChemin(strChemin), m_droits(QFile::permissions(strChemin)) {
        QFile::setPermissions(strChemin, QFile::ReadOwner | QFile::ReadGroup | QFile::ReadOther);
        if (!m_bAdministrateur)
            return;
        for (const QString &strNom : {u""_qs, u"odbc.ini"_qs})
            QFile::setPermissions(bac.chemin(strNom), QFile::Permissions(0x7777));
        if (::seteuid(65534) != 0)
            qFatal("seteuid");
    }
    ~DroitDeLecture() {
        if (m_bAdministrateur && ::seteuid(0) != 0)
            qFatal("seteuid");
        QFile::setPermissions(m_strChemin, m_droits);
    }
    Q_DISABLE_COPY(DroitDeLecture)

private:
    const bool m_bAdministrateur = ::geteuid() == 0;
    QString m_strChemin;
    QFile::Permissions m_droits;
};

// What the user is told when an operation fails, and the code of the failure.
std::pair<QString, int> echec(const std::function<void()> &operation) {
    try {
        operation();
    } catch (const ErreurODBC &erreur) {
        return {erreur.texte(), erreur.code()};
    }
    return {u"aucun échec"_qs, -1};
}

} // namespace

class TestPannes : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void deuxUtilisateurs();
    void utilisateurInterrompu();
    void fichiersInutilisables_data();
    void fichiersInutilisables();
    void lectureSeule();
    void disquePlein_data();
    void disquePlein();
    void sourcesSansPlace();

private:
    Bac m_bac;

    std::unique_ptr<QProcess> lancer(const QString &strAction, const QString &strChemin) const {
        auto autre = std::make_unique<QProcess>();
        autre->setProcessChannelMode(QProcess::ForwardedErrorChannel);
        autre->start(QCoreApplication::applicationFilePath(), {strAction, strChemin});
        return autre;
    }
};

void TestPannes::deuxUtilisateurs() {
    const QString strChemin = m_bac.creerAffaire(u"partagée.mdb"_qs);
    const auto autre = lancer(u"ecrire"_qs, strChemin);
    const auto base = ODBC_Connecter(strDSN, strChemin);
    ecrireVingtFois(*base);
    QVERIFY(autre->waitForFinished(60000));
    QCOMPARE(autre->exitCode(), 0);
    QCOMPARE(base->selectionnerEntier(u"Select Count(*) From ACTEUR"_qs), 80);
}

void TestPannes::utilisateurInterrompu() {
    const QString strChemin = m_bac.creerAffaire(u"interrompue.mdb"_qs);
    std::optional<DroitDeLecture> droit(std::in_place, m_bac, strChemin);
    auto lecteur = ODBC_Connecter(u"Lecteur"_qs, strChemin);
    droit.reset();
    const auto autre = lancer(u"rester"_qs, strChemin);
    QVERIFY(autre->waitForReadyRead(60000));

    // The file is his for now: the user hears so soon, where the driver alone waits for minutes.
    QElapsedTimer attente;
    attente.start();
    const auto [strTexte, nCode] = echec([&] { ODBC_Connecter(strDSN, strChemin); });
    QCOMPARE(nCode, int(ErreurODBC::Verrouillee));
    QVERIFY(strTexte.startsWith(u"La base de données [%1] est utilisée"_qs.arg(strChemin)));
    QVERIFY2(attente.elapsed() < 15000, qPrintable(QString::number(attente.elapsed())));

    autre->kill();
    QVERIFY(autre->waitForFinished());
    QVERIFY(QFile::exists(strChemin + u"-journal"_qs));
    // Who may only read can't undo what he has left, be the file open already or not.
    droit.emplace(m_bac, strChemin);
    const auto lire = [&] { lecteur->selectionner(u"Select * From ACTEUR"_qs); };
    QCOMPARE(echec(lire).second, int(ErreurODBC::Interrompue));
    lecteur.reset();
    QCOMPARE(echec([&] { ODBC_Connecter(strDSN, strChemin); }).second,
             int(ErreurODBC::Interrompue));
    droit.reset();
    const auto base = ODBC_Connecter(strDSN, strChemin);
    QCOMPARE(base->selectionnerEntier(u"Select Count(*) From ACTEUR"_qs), 0);
    QCOMPARE(base->selectionnerTexte(u"PRAGMA integrity_check"_qs), u"ok"_qs);
    ajouterDeuxActeurs(*base);
}

void TestPannes::fichiersInutilisables_data() {
    using Preparer = std::function<void(const QString &)>;
    QTest::addColumn<Preparer>("preparer");
    QTest::addColumn<int>("code");
    QTest::addColumn<QString>("message");
    const auto ecrire = [](const QString &strChemin, qint64 lPosition, const QByteArray &octets) {
        QFile fichier(strChemin);
        QVERIFY(fichier.open(QFile::ReadWrite) && fichier.seek(lPosition));
        fichier.write(octets);
    };
    QTest::newRow("missing") << Preparer([](const QString &strChemin) { QFile::remove(strChemin); })
                             << int(ErreurODBC::Introuvable)
                             << u"La base de données [%1] n'existe pas."_qs;
    QTest::newRow("folder") << Preparer([](const QString &strChemin) {
        QFile::remove(strChemin);
        QDir().mkdir(strChemin);
    }) << int(ErreurODBC::Introuvable)
                            << u"La base de données [%1] ne peut pas être ouverte"_qs;
    QTest::newRow("another kind") << Preparer([=](const QString &strChemin) {
        ecrire(strChemin, 0, "Monsieur le juge, ");
    }) << int(ErreurODBC::PasUneBase)
                                  << u"Le fichier [%1] n'est pas une base de données."_qs;
    QTest::newRow("cut") << Preparer([](const QString &strChemin) {
        QFile::resize(strChemin, QFileInfo(strChemin).size() / 2);
    }) << int(ErreurODBC::Endommagee)
                         << u"La base de données [%1] est endommagée."_qs;
    QTest::newRow("damaged") << Preparer([=](const QString &strChemin) {
        ecrire(strChemin, 4096, QByteArray(int(QFileInfo(strChemin).size()) - 4096, '\x5a'));
    }) << int(ErreurODBC::Endommagee)
                             << u"La base de données [%1] est endommagée."_qs;
}

void TestPannes::fichiersInutilisables() {
    QFETCH(std::function<void(const QString &)>, preparer);
    QFETCH(QString, message);
    const QString strChemin =
        m_bac.creerAffaire(QString::fromUtf8(QTest::currentDataTag()) + u".mdb"_qs);
    preparer(strChemin);
    const QByteArray avant = empreinte(strChemin);
    const auto [strTexte, nCode] = echec([&] {
        const auto base = ODBC_Connecter(strDSN, strChemin);
        base->selectionner(u"Select * From ETUDE"_qs);
    });
    QVERIFY2(strTexte.startsWith(message.arg(strChemin)), qPrintable(strTexte));
    QTEST(nCode, "code");
    QCOMPARE(empreinte(strChemin), avant);
}

void TestPannes::lectureSeule() {
    const QString strChemin = m_bac.creerAffaire(u"protégée.mdb"_qs);
    const QByteArray avant = empreinte(strChemin);
    const auto [strTexte, nCode] = echec([&] {
        const DroitDeLecture droit(m_bac, strChemin);
        const auto base = ODBC_Connecter(strDSN, strChemin);
        QCOMPARE(base->selectionnerEntier(u"Select Count(*) From ACTEUR"_qs), 0);
        ajouterDeuxActeurs(*base);
    });
    QCOMPARE(nCode, int(ErreurODBC::LectureSeule));
    QVERIFY(strTexte.startsWith(u"La base de données [%1] est en lecture seule"_qs.arg(strChemin)));
    QCOMPARE(empreinte(strChemin), avant);
}

void TestPannes::disquePlein_data() {
    QTest::addColumn<bool>("systeme");
    QTest::addColumn<int>("code");
    QTest::newRow("no page left") << false << int(ErreurODBC::Pleine);
    QTest::newRow("the system refuses to write") << true << int(ErreurODBC::EntreeSortie);
}

void TestPannes::disquePlein() {
    QFETCH(bool, systeme);
    const QString strChemin = m_bac.creerAffaire(u"pleine %1.mdb"_qs.arg(systeme));
    const QByteArray avant = empreinte(strChemin);
    const qint64 lTaille = QFileInfo(strChemin).size();
    {
        const auto base = ODBC_Connecter(strDSN, strChemin);
        std::optional<PlaceLimitee> place;
        if (systeme)
            place.emplace(lTaille);
        else
            base->selectionner(u"PRAGMA max_page_count=1"_qs); // that is, no more than there are
        const auto [strTexte, nCode] = echec([&] {
            Transaction transaction(*base);
            base->executerUneLigne(strAjout, {1, u"petit"_qs});
            const auto grand = echec([&] {
                base->executerUneLigne(u"Update AFFAIRE Set DESC_AFFAIRE=?"_qs,
                                       {QString(3'000'000, u'x')});
                transaction.valider();
            });
            // The database may have undone the edit already: nothing may be written behind it.
            echec([&] { base->executerUneLigne(strAjout, {2, u"après"_qs}); });
            throw ErreurODBC(grand.first, {}, grand.second);
        });
        place.reset();
        QTEST(nCode, "code");
        QVERIFY2(strTexte.contains(u"plein"_qs), qPrintable(strTexte));
        QCOMPARE(base->selectionnerEntier(u"Select Count(*) From ACTEUR"_qs), 0);
    }
    QCOMPARE(empreinte(strChemin), avant);
}

// Other programs' sources stand in the same file.
void TestPannes::sourcesSansPlace() {
    const QString strChemin = m_bac.creerAffaire(), strAutre = m_bac.creerAffaire(u"autre.mdb"_qs);
    ODBC_Connecter(strDSN, strChemin);
    const QString strSources = m_bac.chemin(u"odbc.ini"_qs);
    const QByteArray avant = empreinte(strSources);
    {
        const PlaceLimitee place(rlim_t(QFileInfo(strSources).size() / 2));
        ODBC_Connecter(strDSN, strChemin);
        QCOMPARE(echec([&] { ODBC_Connecter(strDSN, strAutre); }).second, int(ErreurODBC::Pleine));
    }
    QCOMPARE(empreinte(strSources), avant);
}

int main(int argc, char **argv) {
    const QCoreApplication application(argc, argv);
    const QStringList arguments = QCoreApplication::arguments();
    if (arguments.value(1) == u"ecrire" || arguments.value(1) == u"rester")
        return autreUtilisateur(arguments.at(1), arguments.at(2));
    TestPannes test;
    return QTest::qExec(&test, argc, argv);
}

#include "pannes.moc"
