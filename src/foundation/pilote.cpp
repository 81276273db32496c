#include "foundation/pilote.h"

#include "foundation/chaines.h"
#include "foundation/litteraux.h"

#include <QFileInfo>
#include <QHash>
#include <QScopeGuard>

#include <sql.h>
#include <sqlext.h>
#include <sys/stat.h>

namespace {

// The calls for 8-bit characters carry UTF-8 unchanged whatever the locale is; those for wide
// characters don't even find a data source whose name has an accent.
SQLCHAR *versODBC(const QByteArray &utf8) {
    return reinterpret_cast<SQLCHAR *>(const_cast<char *>(utf8.constData()));
}

bool estReel(const QVariant &valeur) {
    return valeur.typeId() == QMetaType::Float || valeur.typeId() == QMetaType::Double;
}

// 0.1f is stored as 0.1, not as the double nearest to the float.
double reelStocke(const QVariant &valeur) {
    if (valeur.typeId() == QMetaType::Float)
        return QString::number(valeur.toFloat(), 'g', 7).toDouble();
    return valeur.toDouble();
}

// Its device and its number there tell a file from all others; zeros when there is none.
std::pair<quint64, quint64> numeroFichier(const QString &strChemin) {
    struct stat etat {};
    ::stat(QFile::encodeName(strChemin).constData(), &etat);
    return {etat.st_dev, etat.st_ino};
}

struct Diagnostic {
    QString strTexte;
    int nCode = ErreurODBC::Autre;
};

// The diagnostic of the last call on the handle: to be read before any other call.
Diagnostic diagnostic(SQLSMALLINT nType, SQLHANDLE poignee) {
    SQLCHAR etat[6] = {};
    SQLCHAR message[2000] = {};
    SQLINTEGER nCode = 0;
    if (!SQL_SUCCEEDED(
            SQLGetDiagRec(nType, poignee, 1, etat, &nCode, message, sizeof message, nullptr)))
        return {u"Le contexte ne permet pas de récupérer le message d'erreur de l'environnement "
                "ODBC."_qs};
    return {QString::fromUtf8(reinterpret_cast<const char *>(message)) + u" [SQLETAT="_qs +
                QString::fromLatin1(reinterpret_cast<const char *>(etat)) + u']',
            nCode};
}

} // namespace

QString expliquerEchec(int nCode, const QString &strChemin, const QString &strTechnique) {
    static const QHash<int, QString> textes{
        {ErreurODBC::Verrouillee,
         u"La base de données [%1] est utilisée en ce moment par un autre utilisateur. "
         "Réessayez dans un instant."_qs},
        {ErreurODBC::LectureSeule, u"La base de données [%1] est en lecture seule. "
                                   "Cette modification n'a pas été enregistrée."_qs},
        {ErreurODBC::Deplacee,
         u"La base de données [%1] a été renommée, déplacée ou détruite depuis son ouverture. "
         "Cette modification n'a pas été enregistrée."_qs},
        {ErreurODBC::Interrompue,
         u"Une modification de la base de données [%1] a été interrompue. Quelqu'un qui a le droit "
         "d'écrire dans ce fichier doit d'abord l'ouvrir."_qs},
        {ErreurODBC::Endommagee, u"La base de données [%1] est endommagée."_qs},
        {ErreurODBC::Pleine, u"Le disque de la base de données [%1] est plein. "
                             "Cette modification n'a pas été enregistrée."_qs},
        {ErreurODBC::EntreeSortie,
         u"La base de données [%1] ne peut pas être lue ou écrite. Le disque est peut-être plein, "
         "ou le réseau interrompu."_qs},
        {ErreurODBC::Introuvable,
         u"La base de données [%1] ne peut pas être ouverte. Vérifiez vos droits sur ce fichier "
         "et sur son dossier."_qs},
        {ErreurODBC::PasUneBase, u"Le fichier [%1] n'est pas une base de données."_qs},
    };
    if (nCode == ErreurODBC::Introuvable && !QFileInfo::exists(strChemin))
        return u"La base de données [%1] n'existe pas."_qs.arg(strChemin) + u"\n\n"_qs +
               strTechnique;
    const auto texte = textes.constFind(nCode);
    return texte == textes.constEnd()
               ? strTechnique
               : (texte->arg(strChemin) + u"\n\n"_qs + strTechnique).trimmed();
}

// The one ODBC environment.
class Pilote::Environnement {
public:
    static std::shared_ptr<Environnement> obtenir() {
        static const auto environnement = std::make_shared<Environnement>();
        return environnement;
    }
    Environnement() {
        if (!SQL_SUCCEEDED(SQLAllocHandle(SQL_HANDLE_ENV, SQL_NULL_HANDLE, &m_henv)))
            throw ErreurODBC(MSG_LireMessage(102), u"ODBC_Initialiser"_qs);
        SQLSetEnvAttr(m_henv, SQL_ATTR_ODBC_VERSION, reinterpret_cast<SQLPOINTER>(SQL_OV_ODBC3), 0);
    }
    ~Environnement() { SQLFreeHandle(SQL_HANDLE_ENV, m_henv); }
    Environnement(const Environnement &) = delete;
    Environnement &operator=(const Environnement &) = delete;
    operator SQLHENV() const { return m_henv; }

private:
    SQLHENV m_henv = SQL_NULL_HENV;
};

// A value as the driver takes it; it must stay in place until the statement is closed.
struct Pilote::ValeurLiee {
    QByteArray octets;
    double fReel = 0;
    qint64 lEntier = 0;
    SQLLEN lTaille = 0;

    void lier(SQLHSTMT hstmt, SQLUSMALLINT n, const QVariant &valeur) {
        const auto attacher = [&](SQLSMALLINT nTypeC, SQLSMALLINT nTypeSQL, SQLPOINTER donnee) {
            SQLBindParameter(hstmt, n, SQL_PARAM_INPUT, nTypeC, nTypeSQL, SQLULEN(octets.size()), 0,
                             donnee, octets.size(), &lTaille);
        };
        if (estReel(valeur)) {
            fReel = reelStocke(valeur);
            attacher(SQL_C_DOUBLE, SQL_DOUBLE, &fReel);
        } else if (!valeur.isNull() && valeur.typeId() != QMetaType::QString) {
            lEntier = valeur.toLongLong();
            attacher(SQL_C_SBIGINT, SQL_BIGINT, &lEntier);
        } else {
            octets = texteStocke(valeur.toString()).toUtf8();
            lTaille = octets.isEmpty() ? SQL_NULL_DATA : octets.size();
            attacher(SQL_C_CHAR, SQL_LONGVARCHAR, octets.data());
        }
    }
};

void Pilote::initialiser() {
    Environnement::obtenir();
}

Pilote::Pilote(const QString &strDSN, const QString &strChemin)
    : m_environnement(Environnement::obtenir())
    , m_strChemin(strChemin)
    , m_fichier(numeroFichier(strChemin)) {
    try {
        connecter(strDSN);
    } catch (...) {
        fermer();
        throw;
    }
}

Pilote::~Pilote() {
    fermer();
}

// The other path is looked at first: when it leads here, the server of this file answers. A file
// that is no longer where it was opened has to be opened anew, as nothing can be written here any
// more.
bool Pilote::aPourFichier(const QString &strChemin) const {
    return strChemin == m_strChemin ||
           (numeroFichier(strChemin) == m_fichier && numeroFichier(m_strChemin) == m_fichier);
}

void Pilote::fermer() {
    if (m_hstmt)
        SQLFreeHandle(SQL_HANDLE_STMT, m_hstmt);
    if (m_hdbc) {
        SQLDisconnect(m_hdbc);
        SQLFreeHandle(SQL_HANDLE_DBC, m_hdbc);
    }
}

void Pilote::connecter(const QString &strDSN) {
    const auto exiger = [&](SQLRETURN nRetour, int nMessage) {
        if (SQL_SUCCEEDED(nRetour))
            return;
        const int nCode = m_hdbc ? diagnostic(SQL_HANDLE_DBC, m_hdbc).nCode : ErreurODBC::Autre;
        throw ErreurODBC(expliquerEchec(nCode, m_strChemin, MSG_LireMessage(nMessage, strDSN)),
                         u"ODBC_Connecter"_qs, nCode);
    };
    exiger(SQLAllocHandle(SQL_HANDLE_DBC, *m_environnement, &m_hdbc), 105);
    exiger(SQLConnect(m_hdbc, versODBC(strDSN.toUtf8()), SQL_NTS, nullptr, 0, nullptr, 0), 104);
    exiger(SQLAllocHandle(SQL_HANDLE_STMT, m_hdbc, &m_hstmt), 106);
    // The driver adds SQL functions that write files: nothing that a database holds may call them.
    // It has read the schema before it added them, so that is read again.
    executer(u"PRAGMA trusted_schema=OFF"_qs);
    executer(u"PRAGMA ignore_check_constraints=ON"_qs);
    executer(u"PRAGMA writable_schema=RESET"_qs);
    // A file that is no database, or a damaged one, shows only when it is read.
    selectionner(u"Select Count(*) From sqlite_master"_qs);
    // The data source may lead elsewhere by now: another machine can share the user's folder.
    if (QFileInfo(selectionner(u"PRAGMA database_list"_qs).texte(0, 2)) != QFileInfo(m_strChemin))
        throw ErreurODBC(MSG_LireMessage(104, strDSN), u"ODBC_Connecter"_qs);
}

void Pilote::verifier(SQLRETURN nRetour) {
    if (SQL_SUCCEEDED(nRetour))
        return;
    Diagnostic cause = diagnostic(SQL_HANDLE_STMT, m_hstmt);
    // The driver also calls a file read-only that is no longer where it was, and one in which an
    // edit was cut short, which has to be undone before anything is read.
    if (cause.nCode == ErreurODBC::LectureSeule && numeroFichier(m_strChemin) != m_fichier)
        cause = {{}, ErreurODBC::Deplacee};
    else if (cause.nCode == ErreurODBC::LectureSeule && m_bLecture)
        cause = {{}, ErreurODBC::Interrompue};
    throw ErreurODBC(expliquerEchec(cause.nCode, m_strChemin, cause.strTexte), u"ODBC_Executer"_qs,
                     cause.nCode);
}

void Pilote::lancer(const QString &strSQL, const QVariantList &valeurs) {
    if (strSQL != m_strPreparee) {
        m_strPreparee.clear();
        verifier(SQLPrepare(m_hstmt, versODBC(strSQL.toUtf8()), SQL_NTS));
        m_strPreparee = strSQL;
    }
    m_liees = std::vector<ValeurLiee>(size_t(valeurs.size()));
    for (size_t i = 0; i < m_liees.size(); ++i)
        m_liees[i].lier(m_hstmt, SQLUSMALLINT(i + 1), valeurs.at(qsizetype(i)));
    // "No data": an update that matches nothing.
    if (const SQLRETURN nRetour = SQLExecute(m_hstmt); nRetour != SQL_NO_DATA)
        verifier(nRetour);
}

int Pilote::executer(const QString &strSQL, const QVariantList &valeurs) {
    const auto curseur = qScopeGuard([this] { SQLFreeStmt(m_hstmt, SQL_CLOSE); });
    m_bLecture = false;
    lancer(strSQL, valeurs);
    SQLLEN nLignes = 0;
    verifier(SQLRowCount(m_hstmt, &nLignes));
    return int(nLignes);
}

TableResultat Pilote::selectionner(const QString &strSQL, const QVariantList &valeurs) {
    const auto curseur = qScopeGuard([this] { SQLFreeStmt(m_hstmt, SQL_CLOSE); });
    m_bLecture = true;
    lancer(strSQL, valeurs);
    TableResultat table{nomsColonnes(), {}};
    // Only "no data" ends the reading: rows cut off by an error must not pass for the whole.
    for (SQLRETURN nRetour; (nRetour = SQLFetch(m_hstmt)) != SQL_NO_DATA;) {
        verifier(nRetour);
        QStringList ligne;
        ligne.reserve(table.colonnes.size());
        for (int i = 1; i <= table.colonnes.size(); ++i)
            ligne.append(lireValeur(i));
        table.lignes.append(std::move(ligne));
    }
    return table;
}

QStringList Pilote::nomsColonnes() {
    SQLSMALLINT nNombre = 0;
    verifier(SQLNumResultCols(m_hstmt, &nNombre));
    QStringList colonnes;
    for (SQLSMALLINT i = 1; i <= nNombre; ++i) {
        SQLCHAR nom[1024] = {};
        verifier(SQLDescribeCol(m_hstmt, SQLUSMALLINT(i), nom, sizeof nom, nullptr, nullptr,
                                nullptr, nullptr, nullptr));
        colonnes.append(QString::fromUtf8(reinterpret_cast<const char *>(nom)));
    }
    return colonnes;
}

// The driver measures the whole text at each call: the first one tells how long it is, and the
// second takes all the rest. The first may end inside a character, so both are decoded together.
QString Pilote::lireValeur(int nColonne) {
    char debut[4096];
    constexpr qsizetype lDebut = sizeof debut - 1; // a NUL follows
    SQLLEN lReste = 0;
    const auto lire = [&](char *place, qsizetype lPlace) {
        verifier(SQLGetData(m_hstmt, SQLUSMALLINT(nColonne), SQL_C_CHAR, place, lPlace, &lReste));
    };
    lire(debut, sizeof debut);
    if (lReste == SQL_NULL_DATA)
        return {};
    if (lReste <= lDebut)
        return QString::fromUtf8(debut, lReste);
    QByteArray octets(debut, lDebut);
    octets.resize(lReste);
    lire(octets.data() + lDebut, octets.size() - lDebut + 1);
    return QString::fromUtf8(octets);
}
