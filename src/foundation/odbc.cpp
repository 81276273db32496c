#include "foundation/odbc.h"

#include "foundation/chaines.h"
#include "foundation/sources.h"

#include <QHash>
#include <QScopeGuard>

#include <cmath>
#include <vector>

#include <sql.h>
#include <sqlext.h>

namespace {

// The one ODBC environment; it lives as long as a connection needs it.
class Environnement {
public:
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

std::shared_ptr<Environnement> environnementODBC() {
    static const auto environnement = std::make_shared<Environnement>();
    return environnement;
}

// The calls for 8-bit characters carry UTF-8 unchanged whatever the locale is; those for wide
// characters don't even find a data source whose name has an accent.
SQLCHAR *versODBC(const QByteArray &utf8) {
    return reinterpret_cast<SQLCHAR *>(const_cast<char *>(utf8.constData()));
}

// A value as the driver takes it; it must stay in place until the statement has run.
struct ValeurLiee {
    QByteArray octets;
    double fReel = 0;
    qint64 lEntier = 0;
    SQLLEN lTaille = 0;
};

// Outer blanks are never stored, nor are NUL characters, at which other readers would stop.
QString texteStocke(QString strTexte) {
    strTexte.remove(QChar::Null);
    qsizetype debut = 0, fin = strTexte.size();
    while (debut < fin && strTexte.at(debut) == u' ')
        ++debut;
    while (fin > debut && strTexte.at(fin - 1) == u' ')
        --fin;
    return strTexte.mid(debut, fin - debut);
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

void lierValeur(SQLHSTMT hstmt, SQLUSMALLINT n, const QVariant &valeur, ValeurLiee &liee) {
    if (estReel(valeur)) {
        liee.fReel = reelStocke(valeur);
        SQLBindParameter(hstmt, n, SQL_PARAM_INPUT, SQL_C_DOUBLE, SQL_DOUBLE, 0, 0, &liee.fReel, 0,
                         nullptr);
    } else if (!valeur.isNull() && valeur.typeId() != QMetaType::QString) {
        liee.lEntier = valeur.toLongLong();
        SQLBindParameter(hstmt, n, SQL_PARAM_INPUT, SQL_C_SBIGINT, SQL_BIGINT, 0, 0, &liee.lEntier,
                         0, nullptr);
    } else {
        liee.octets = texteStocke(valeur.toString()).toUtf8();
        liee.lTaille = liee.octets.isEmpty() ? SQL_NULL_DATA : liee.octets.size();
        SQLBindParameter(hstmt, n, SQL_PARAM_INPUT, SQL_C_CHAR, SQL_LONGVARCHAR,
                         SQLULEN(liee.octets.size()), 0, liee.octets.data(), liee.octets.size(),
                         &liee.lTaille);
    }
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

// Puts the failures that a user can understand in his words, before the technical text.
QString expliquer(int nCode, const QString &strChemin, const QString &strTechnique) {
    static const QHash<int, QString> textes{
        {ErreurODBC::Verrouillee,
         u"La base de données [%1] est utilisée en ce moment par un autre utilisateur. "
         "Réessayez dans un instant."_qs},
        {ErreurODBC::LectureSeule,
         u"La base de données [%1] est en lecture seule : rien n'a été enregistré."_qs},
        {ErreurODBC::Endommagee, u"La base de données [%1] est endommagée."_qs},
        {ErreurODBC::Pleine,
         u"Le disque de la base de données [%1] est plein : rien n'a été enregistré."_qs},
        {ErreurODBC::Introuvable,
         u"La base de données [%1] n'existe pas ou ne peut pas être ouverte."_qs},
        {ErreurODBC::PasUneBase, u"Le fichier [%1] n'est pas une base de données."_qs},
    };
    const auto texte = textes.constFind(nCode);
    return texte == textes.constEnd() ? strTechnique
                                      : texte->arg(strChemin) + u"\n\n"_qs + strTechnique;
}

ErreurODBC erreurPilote(SQLSMALLINT nType, SQLHANDLE poignee, const QString &strChemin) {
    const Diagnostic cause = diagnostic(nType, poignee);
    return {expliquer(cause.nCode, strChemin, cause.strTexte), u"ODBC_Executer"_qs, cause.nCode};
}

ErreurODBC pasUnNombre(const QString &strTexte) {
    return {u"La base de données contient [%1] à la place d'un nombre."_qs.arg(strTexte),
            u"ODBC_SelectionnerDansLong"_qs};
}

// The whole part of a number.
int versEntier(const QString &strTexte) {
    bool bNombre = false;
    const int lValeur = strTexte.section(u'.', 0, 0).toInt(&bNombre);
    if (!bNombre)
        throw pasUnNombre(strTexte);
    return lValeur;
}

} // namespace

struct Connexion::Prive {
    std::shared_ptr<Environnement> environnement;
    QString strDSN;
    QString strChemin;
    SQLHDBC hdbc = SQL_NULL_HDBC;
    SQLHSTMT hstmt = SQL_NULL_HSTMT;
    QString strPreparee;    // the statement that hstmt holds ready
    int nTransactions = 0;  // begun and not ended; the first one carries the others
    bool bAAnnuler = false; // one of them ended without valider()

    Prive(QString dsn, QString chemin)
        : environnement(environnementODBC())
        , strDSN(std::move(dsn))
        , strChemin(std::move(chemin)) {}

    ~Prive() {
        if (hstmt != SQL_NULL_HSTMT)
            SQLFreeHandle(SQL_HANDLE_STMT, hstmt);
        if (hdbc != SQL_NULL_HDBC) {
            SQLDisconnect(hdbc);
            SQLFreeHandle(SQL_HANDLE_DBC, hdbc);
        }
    }

    void connecter();
    int executer(const QString &strSQL, const QVariantList &valeurs);
    TableResultat selectionner(const QString &strSQL, const QVariantList &valeurs);

private:
    void lancer(const QString &strSQL, const QVariantList &valeurs);
    void decrireColonnes(TableResultat &table);
    QString lireValeur(SQLUSMALLINT nColonne);
    void verifier(SQLRETURN nRetour) {
        if (!SQL_SUCCEEDED(nRetour))
            throw erreurPilote(SQL_HANDLE_STMT, hstmt, strChemin);
    }
};

void Connexion::Prive::connecter() {
    const auto exiger = [this](SQLRETURN nRetour, int nMessage) {
        if (SQL_SUCCEEDED(nRetour))
            return;
        const int nCode = hdbc == SQL_NULL_HDBC ? 0 : diagnostic(SQL_HANDLE_DBC, hdbc).nCode;
        throw ErreurODBC(expliquer(nCode, strChemin, MSG_LireMessage(nMessage, strDSN)),
                         u"ODBC_Connecter"_qs, nCode);
    };
    exiger(SQLAllocHandle(SQL_HANDLE_DBC, *environnement, &hdbc), 105);
    exiger(SQLConnect(hdbc, versODBC(strDSN.toUtf8()), SQL_NTS, nullptr, 0, nullptr, 0), 104);
    exiger(SQLAllocHandle(SQL_HANDLE_STMT, hdbc, &hstmt), 106);
    // The driver adds SQL functions that write files: nothing that a case file holds may call them.
    executer(u"PRAGMA trusted_schema=OFF"_qs, {});
    // A file that is no database, or a damaged one, shows only when it is read.
    selectionner(u"Select Count(*) From sqlite_master"_qs, {});
}

void Connexion::Prive::lancer(const QString &strSQL, const QVariantList &valeurs) {
    if (strSQL != strPreparee) {
        strPreparee.clear();
        verifier(SQLPrepare(hstmt, versODBC(strSQL.toUtf8()), SQL_NTS));
        strPreparee = strSQL;
    }
    std::vector<ValeurLiee> liees(size_t(valeurs.size()));
    for (size_t i = 0; i < liees.size(); ++i)
        lierValeur(hstmt, SQLUSMALLINT(i + 1), valeurs.at(qsizetype(i)), liees[i]);
    // "No data": an update that matches nothing.
    if (const SQLRETURN nRetour = SQLExecute(hstmt); nRetour != SQL_NO_DATA)
        verifier(nRetour);
}

int Connexion::Prive::executer(const QString &strSQL, const QVariantList &valeurs) {
    const auto curseur = qScopeGuard([this] { SQLFreeStmt(hstmt, SQL_CLOSE); });
    lancer(strSQL, valeurs);
    SQLLEN nLignes = 0;
    verifier(SQLRowCount(hstmt, &nLignes));
    return int(nLignes);
}

TableResultat Connexion::Prive::selectionner(const QString &strSQL, const QVariantList &valeurs) {
    const auto curseur = qScopeGuard([this] { SQLFreeStmt(hstmt, SQL_CLOSE); });
    lancer(strSQL, valeurs);
    TableResultat table;
    decrireColonnes(table);
    // Only "no data" ends the reading: rows cut off by an error must not pass for the whole.
    for (SQLRETURN nRetour; (nRetour = SQLFetch(hstmt)) != SQL_NO_DATA;) {
        verifier(nRetour);
        QStringList ligne;
        ligne.reserve(table.colonnes.size());
        for (int i = 1; i <= table.colonnes.size(); ++i)
            ligne.append(lireValeur(SQLUSMALLINT(i)));
        table.lignes.append(std::move(ligne));
    }
    return table;
}

void Connexion::Prive::decrireColonnes(TableResultat &table) {
    SQLSMALLINT nNombre = 0;
    verifier(SQLNumResultCols(hstmt, &nNombre));
    for (SQLSMALLINT i = 1; i <= nNombre; ++i) {
        SQLCHAR nom[1024] = {};
        verifier(SQLDescribeCol(hstmt, SQLUSMALLINT(i), nom, sizeof nom, nullptr, nullptr, nullptr,
                                nullptr, nullptr));
        table.colonnes.append(QString::fromUtf8(reinterpret_cast<const char *>(nom)));
    }
}

// A long text comes in pieces that may end inside a character: they are decoded together.
QString Connexion::Prive::lireValeur(SQLUSMALLINT nColonne) {
    QByteArray octets;
    char morceau[4096];
    for (;;) {
        SQLLEN lReste = 0;
        const SQLRETURN nRetour =
            SQLGetData(hstmt, nColonne, SQL_C_CHAR, morceau, sizeof morceau, &lReste);
        if (nRetour == SQL_NO_DATA || lReste == SQL_NULL_DATA)
            break;
        verifier(nRetour);
        const bool bCoupe = lReste == SQL_NO_TOTAL || lReste >= SQLLEN(sizeof morceau);
        octets.append(morceau, bCoupe ? qsizetype(sizeof morceau - 1) : qsizetype(lReste));
        if (!bCoupe)
            break;
    }
    return QString::fromUtf8(octets);
}

Connexion::Connexion(std::unique_ptr<Prive> prive) : m_prive(std::move(prive)) {}
Connexion::~Connexion() = default;

const QString &Connexion::chemin() const {
    return m_prive->strChemin;
}

int Connexion::executer(const QString &strSQL, const QVariantList &valeurs) {
    return m_prive->executer(strSQL, valeurs);
}

void Connexion::executerUneLigne(const QString &strSQL, const QVariantList &valeurs) {
    if (executer(strSQL, valeurs) != 1)
        throw ErreurLigneAbsente(
            u"Une donnée à modifier n'existe plus dans la base de données [%1] : un autre "
            "utilisateur l'a peut-être détruite."_qs.arg(chemin()),
            u"ODBC_Executer"_qs);
}

TableResultat Connexion::selectionner(const QString &strSQL, const QVariantList &valeurs) {
    return m_prive->selectionner(strSQL, valeurs);
}

QString Connexion::selectionnerTexte(const QString &strSQL, const QVariantList &valeurs) {
    const TableResultat table = selectionner(strSQL, valeurs);
    const int nMessage = table.nombre() == 0          ? 109
                         : table.nombre() > 1         ? 110
                         : table.colonnes.size() != 1 ? 111
                                                      : 0;
    if (nMessage)
        throw ErreurODBC(MSG_LireMessage(nMessage), u"ODBC_SelectionnerDansChaine"_qs);
    return table.texte(0, 0);
}

int Connexion::selectionnerEntier(const QString &strSQL, const QVariantList &valeurs) {
    return versEntier(selectionnerTexte(strSQL, valeurs));
}

int TableResultat::entier(int ligne, int colonne) const {
    return estNul(ligne, colonne) ? 0 : versEntier(texte(ligne, colonne));
}

float TableResultat::reel(int ligne, int colonne) const {
    if (estNul(ligne, colonne))
        return 0;
    bool bNombre = false;
    const float fValeur = texte(ligne, colonne).toFloat(&bNombre);
    if (!bNombre || !std::isfinite(fValeur))
        throw pasUnNombre(texte(ligne, colonne));
    return fValeur;
}

void ODBC_Initialiser() {
    environnementODBC();
}

std::shared_ptr<Connexion> ODBC_Connecter(const QString &strDSN, const QString &strChemin) {
    static QHash<std::pair<QString, QString>, std::weak_ptr<Connexion>> ouvertes;
    std::weak_ptr<Connexion> &place = ouvertes[{strDSN, strChemin}];
    if (std::shared_ptr<Connexion> connexion = place.lock())
        return connexion;
    if (ODBC_TesterExistenceDSN(strDSN))
        ODBC_ModifierDSN(strDSN, strChemin);
    else
        ODBC_AjouterDSN(strDSN, strChemin);
    auto prive = std::make_unique<Connexion::Prive>(strDSN, strChemin);
    prive->connecter();
    std::shared_ptr<Connexion> connexion(new Connexion(std::move(prive)));
    place = connexion;
    return connexion;
}

// The driver's own transactions are of no use here: they would lock the file for a mere reading,
// and they lose count after a full disk.
Transaction::Transaction(Connexion &connexion) : m_connexion(connexion) {
    Connexion::Prive &base = *m_connexion.m_prive;
    if (base.nTransactions == 0) {
        base.executer(u"BEGIN IMMEDIATE"_qs, {});
        base.bAAnnuler = false;
    }
    ++base.nTransactions;
    m_bOuverte = true;
}

Transaction::~Transaction() {
    if (!m_bOuverte)
        return;
    Connexion::Prive &base = *m_connexion.m_prive;
    base.bAAnnuler = true;
    if (--base.nTransactions > 0)
        return;
    try {
        base.executer(u"ROLLBACK"_qs, {});
    } catch (const ErreurODBC &) {
        // The database has already undone it by itself, as it does on a full disk.
    }
}

void Transaction::valider() {
    Connexion::Prive &base = *m_connexion.m_prive;
    if (base.nTransactions == 1) {
        if (base.bAAnnuler)
            throw ErreurODBC(
                u"Une partie de la modification a échoué : rien n'a été enregistré."_qs,
                u"ODBC_EtablirTransaction"_qs);
        base.executer(u"COMMIT"_qs, {});
    }
    --base.nTransactions;
    m_bOuverte = false;
}
