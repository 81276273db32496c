#include "foundation/odbc.h"

#include "foundation/chaines.h"
#include "foundation/examen.h"
#include "foundation/journal.h"
#include "foundation/litteraux.h"
#include "foundation/pilote.h"
#include "foundation/sources.h"

#include <QHash>
#include <QScopeGuard>

#include <cmath>

namespace {

ErreurODBC pasUnNombre(const QString &strTexte) {
    return {u"La base de données contient [%1] à la place d'un nombre."_qs.arg(strTexte),
            u"ODBC_SelectionnerDansLong"_qs};
}

// The whole part of a number.
int versEntier(const QString &strTexte) {
    bool bNombre = false;
    const int lValeur = QStringView(strTexte).left(strTexte.indexOf(u'.')).toInt(&bNombre);
    if (!bNombre)
        throw pasUnNombre(strTexte);
    return lValeur;
}

ErreurLigneAbsente ligneAbsente(const QString &strChemin) {
    return {u"Une donnée à modifier n'existe plus dans la base de données [%1]. Un autre "
            "utilisateur l'a peut-être détruite."_qs.arg(strChemin),
            u"ODBC_Executer"_qs};
}

QString repeter(const QString &strTexte, qsizetype nFois) {
    return QStringList(nFois, strTexte).join(u',');
}

QString etat(bool bExecute) {
    return bExecute ? u", Etat = exécuté"_qs : u", Etat = non exécuté"_qs;
}

} // namespace

struct Connexion::Prive {
    Prive(const QString &dsn, const QString &strChemin) : strDSN(dsn), pilote(dsn, strChemin) {}

    QString strDSN;
    Pilote pilote;
    int nIndice = ++nDernierIndice; // tells connections apart in the log
    int nTransactions = 0;          // begun and not ended; the first one carries the others
    bool bInstantane = false;       // a reading is under way outside them
    bool bAAnnuler = false;         // something in them failed

    template <typename Operation>
    auto noter(const QString &strReussite, const QString &strEchec, const QString &strSQL,
               const QVariantList &valeurs, Operation operation);
    void transiger(const QString &strOrdre, const QString &strType);
    void exigerTransactionSaine() const;

private:
    static inline int nDernierIndice = 0;
    QString identite() const { return u"Indice = %1, DSN = %2"_qs.arg(nIndice).arg(strDSN); }
};

// Runs a statement and writes it to the log, with the time that it took when it succeeded. One that
// failed, be it a mere reading, spoils the transaction that it stands in.
template <typename Operation>
auto Connexion::Prive::noter(const QString &strReussite, const QString &strEchec,
                             const QString &strSQL, const QVariantList &valeurs,
                             Operation operation) {
    int nLignes = -1;
    std::optional<std::chrono::nanoseconds> duree;
    const auto note = qScopeGuard([&] {
        bAAnnuler |= !duree;
        if (!MSG_ModeDebug())
            return;
        const QString &strMotCle = duree ? strReussite : strEchec;
        MSG_EcrireJournal(strMotCle.leftJustified(15) + u"-> "_qs + identite() +
                          u", Nb ligne(s) = "_qs + QString::number(nLignes) +
                          etat(duree.has_value()));
        MSG_EcrireJournal(u"Requete        -> "_qs + requeteLisible(strSQL, valeurs), duree);
        MSG_EcrireJournal({});
    });
    const auto debut = std::chrono::steady_clock::now();
    auto resultat = operation(nLignes);
    duree = std::chrono::steady_clock::now() - debut;
    return resultat;
}

void Connexion::Prive::transiger(const QString &strOrdre, const QString &strType) {
    bool bExecute = false;
    const auto note = qScopeGuard([&] {
        MSG_EcrireJournal(u"Transaction    -> "_qs + identite() + u", Type = "_qs + strType +
                          etat(bExecute));
    });
    pilote.executer(strOrdre);
    bExecute = true;
}

// Some failures, such as a full disk, make the database undo the transaction by itself. What is
// written next would then stay.
void Connexion::Prive::exigerTransactionSaine() const {
    if (nTransactions > 0 && bAAnnuler)
        throw ErreurODBC(u"Une partie de la modification a échoué. Rien n'a été enregistré."_qs,
                         u"ODBC_EtablirTransaction"_qs);
}

Connexion::Connexion(std::unique_ptr<Prive> prive) : m_prive(std::move(prive)) {}
Connexion::~Connexion() = default;

const QString &Connexion::chemin() const {
    return m_prive->pilote.chemin();
}

bool Connexion::aPourFichier(const QString &strChemin) const {
    return m_prive->pilote.aPourFichier(strChemin);
}

int Connexion::executer(const QString &strSQL, const QVariantList &valeurs) {
    m_prive->exigerTransactionSaine();
    return m_prive->noter(u"Executer"_qs, u"ExecSQL"_qs, strSQL, valeurs, [&](int &nLignes) {
        return nLignes = m_prive->pilote.executer(strSQL, valeurs);
    });
}

void Connexion::executerUneLigne(const QString &strSQL, const QVariantList &valeurs) {
    if (executer(strSQL, valeurs) != 1)
        throw ligneAbsente(chemin());
}

// The driver compiles a statement anew each time that it runs, prepared or not.
void Connexion::executerLignes(const QString &strSQL, int nNbColonnes,
                               const QVariantList &valeurs) {
    constexpr int nNbLignesParLot = 100;
    const QString strLigne = u'(' + repeter(u"?"_qs, nNbColonnes) + u')';
    for (qsizetype n = 0; n < valeurs.size(); n += nNbLignesParLot * nNbColonnes) {
        const QVariantList lot = valeurs.mid(n, nNbLignesParLot * nNbColonnes);
        const qsizetype nNbLignes = lot.size() / nNbColonnes;
        if (executer(QString(strSQL).replace(u'?', repeter(strLigne, nNbLignes)), lot) != nNbLignes)
            throw ligneAbsente(chemin());
    }
}

TableResultat Connexion::selectionner(const QString &strSQL, const QVariantList &valeurs) {
    return m_prive->noter(u"Lecture"_qs, u"Lecture"_qs, strSQL, valeurs, [&](int &nLignes) {
        TableResultat table = m_prive->pilote.selectionner(strSQL, valeurs);
        nLignes = table.nombre();
        return table;
    });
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
    Pilote::initialiser();
}

std::shared_ptr<Connexion> ODBC_Connecter(const QString &strDSN, const QString &strChemin,
                                          const std::function<void(Connexion &)> &examiner) {
    static QHash<std::pair<QString, QString>, std::weak_ptr<Connexion>> ouvertes;
    std::weak_ptr<Connexion> &place = ouvertes[{strDSN, strChemin}];
    if (std::shared_ptr<Connexion> connexion = place.lock())
        return connexion;
    examinerFichier(strChemin);
    if (ODBC_TesterExistenceDSN(strDSN))
        ODBC_ModifierDSN(strDSN, strChemin);
    else
        ODBC_AjouterDSN(strDSN, strChemin);
    std::shared_ptr<Connexion> connexion(
        new Connexion(std::make_unique<Connexion::Prive>(strDSN, strChemin)));
    if (examiner)
        examiner(*connexion);
    place = connexion;
    return connexion;
}

// The driver's own transactions are of no use here: they would lock the file for a mere reading,
// and they lose count after a full disk.
Transaction::Transaction(Connexion &connexion) : m_connexion(connexion) {
    Connexion::Prive &base = *m_connexion.m_prive;
    if (base.nTransactions == 0) {
        base.transiger(u"BEGIN IMMEDIATE"_qs, u"TRANS_BEGIN"_qs);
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
        base.transiger(u"ROLLBACK"_qs, u"TRANS_ROLLBACK"_qs);
    } catch (const ErreurODBC &) {
        // The database has already undone it by itself, as it does on a full disk.
    }
}

void Transaction::valider() {
    Connexion::Prive &base = *m_connexion.m_prive;
    base.exigerTransactionSaine();
    if (base.nTransactions == 1)
        base.transiger(u"COMMIT"_qs, u"TRANS_COMMIT"_qs);
    --base.nTransactions;
    m_bOuverte = false;
}

Instantane::Instantane(Connexion &connexion)
    : m_connexion(connexion)
    , m_bPremier(connexion.m_prive->nTransactions == 0 && !connexion.m_prive->bInstantane) {
    if (!m_bPremier)
        return;
    m_connexion.executer(u"BEGIN"_qs);
    m_connexion.m_prive->bInstantane = true;
}

Instantane::~Instantane() {
    if (!m_bPremier)
        return;
    m_connexion.m_prive->bInstantane = false;
    try {
        m_connexion.executer(u"ROLLBACK"_qs);
    } catch (const ErreurODBC &) {
        // Nothing was written, and a failed reading may have ended it already.
    }
}
