#include "foundation/sources.h"

#include "foundation/chaines.h"
#include "foundation/odbc.h"

#include <QDir>

#include <algorithm>

#include <odbcinst.h>
#include <pwd.h>
#include <unistd.h>

namespace {

constexpr char strFichierSources[] = "odbc.ini";

// unixODBC writes the whole file anew, and cuts it off when the disk is full.
void exigerPlace() {
    const passwd *compte = ::getpwuid(::getuid()); // it doesn't ask HOME
    const QDir dossier(QFile::decodeName(compte ? compte->pw_dir : "/home"));
    const QString strFichier = qEnvironmentVariable("ODBCINI", dossier.filePath(u".odbc.ini"_qs));
    if (!aLaPlace(strFichier, QFileInfo(strFichier).size() + 8192))
        throw ErreurODBC(MSG_LireMessage(206, strFichier), u"exigerPlace"_qs, ErreurODBC::Pleine);
}

QByteArray lireEntree(const QByteArray &strDSN, const char *strEntree) {
    QByteArray strValeur(5000, '\0');
    SQLGetPrivateProfileString(strDSN, strEntree, "", strValeur.data(), int(strValeur.size()),
                               strFichierSources);
    return strValeur.constData();
}

bool ecrireEntree(const QByteArray &strDSN, const char *strEntree, const QByteArray &strValeur) {
    if (lireEntree(strDSN, strEntree) == strValeur)
        return true;
    exigerPlace();
    return SQLWritePrivateProfileString(strDSN, strEntree, strValeur, strFichierSources);
}

// The file of data sources is made of lines: a control character in a value would write others.
bool estEcrivable(const QString &strTexte) {
    return std::none_of(strTexte.begin(), strTexte.end(),
                        [](QChar c) { return c.category() == QChar::Other_Control; });
}

bool diriger(const QByteArray &strDSN, const QByteArray &strBase) {
    // SyncPragma and FKSupport guard the data; NoCreat keeps a missing file missing; a short
    // Timeout (ms) answers the user instead of freezing the window on a locked file.
    return ecrireEntree(strDSN, "Database", strBase) && ecrireEntree(strDSN, "FKSupport", "1") &&
           ecrireEntree(strDSN, "SyncPragma", "FULL") && ecrireEntree(strDSN, "Timeout", "1000") &&
           ecrireEntree(strDSN, "NoCreat", "1") && ecrireEntree(strDSN, "ShortNames", "1") &&
           lireEntree(strDSN, "Database") == strBase;
}

} // namespace

bool ODBC_TesterExistenceDSN(const QString &strDSN) {
    SQLSetConfigMode(ODBC_USER_DSN);
    return !lireEntree(strDSN.toUtf8(), "Driver").isEmpty();
}

void ODBC_AjouterDSN(const QString &strDSN, const QString &strBase) {
    const QByteArray strNom = strDSN.toUtf8();
    SQLSetConfigMode(ODBC_USER_DSN);
    exigerPlace();
    if (!estEcrivable(strBase) || !SQLWriteDSNToIni(strNom, "SQLite3") ||
        !ecrireEntree(strNom, "Description", strNom) || !diriger(strNom, strBase.toUtf8()))
        throw ErreurODBC(MSG_LireMessage(113), u"ODBC_AjouterDSN"_qs);
}

void ODBC_ModifierDSN(const QString &strDSN, const QString &strBase) {
    SQLSetConfigMode(ODBC_USER_DSN);
    if (!estEcrivable(strBase) || !diriger(strDSN.toUtf8(), strBase.toUtf8()))
        throw ErreurODBC(MSG_LireMessage(114), u"ODBC_ModifierDSN"_qs);
}
