#include "reports/requetes.h"

#include "foundation/chaines.h"
#include "foundation/examen.h"
#include "foundation/journal.h"

#include <QDateTime>
#include <QLocale>
#include <QRegularExpression>

#include <sqlite3.h>

namespace {

// The word that stands for the chosen items of one kind, and the key that they are known by.
struct Marque {
    Concept notion;
    QStringView strMot;
    QStringView strCle;
};
// In a query that has several, the first of these counts.
constexpr Marque marques[] = {
    {Concept::Etape, u"Liste_Etapes", u"ETAPE.ID_ETAPE"},
    {Concept::Hypothese, u"Liste_Hypotheses", u"HYPOTHESE.ID_HYPOTHESE"},
    {Concept::Argument, u"Liste_Arguments", u"ARGUMENT.ID_ARGUMENT"},
    {Concept::Contre, u"Liste_Contre_Arguments", u"CONTRE.ID_CONTRE"},
    {Concept::Temoin, u"Liste_Temoins", u"TEMOIN.ID_TEMOIN"},
    {Concept::Piece, u"Liste_Pieces", u"PIECE.ID_PIECE"},
};

constexpr int nOctetsParValeur = 1'000'000;
constexpr qsizetype lCellulesMaximales = 2'000'000;
constexpr qsizetype lCaracteresMaximaux = 50'000'000;
constexpr qsizetype lCaracteresRequete = 10'000'000;

// The query of a view, from the statement that created it. The name is read as such: it could hold
// " As " too.
QString requeteDeVue(const QString &strCreation) {
    static const QRegularExpression entete(
        uR"(^\s*Create\s+View\s+("([^"]|"")*"|`([^`]|``)*`|\[[^\]]*\]|[^\s(]+)\s*(\([^)]*\)\s*)?As\b\s*)"_qs,
        QRegularExpression::CaseInsensitiveOption);
    const auto trouvee = entete.match(strCreation);
    return trouvee.hasMatch() ? strCreation.mid(trouvee.capturedEnd()) : QString();
}

// Nothing when the query would grow out of all bounds: it can hold the word any number of times.
QString remplacerMarque(const tRequeteEtat &requete, Articles articles) {
    const Marque &marque = *std::ranges::find(marques, requete.nType, &Marque::notion);
    QStringList ids;
    for (const Article &article : articles)
        ids.append(QString::number(article.lId));
    const QRegularExpression mot(u"\\b%1\\b"_qs.arg(marque.strMot),
                                 QRegularExpression::CaseInsensitiveOption |
                                     QRegularExpression::UseUnicodePropertiesOption);
    const QString strCondition = u"%1 In (%2)"_qs.arg(marque.strCle, ids.join(u','));
    if (requete.strSQL.count(marque.strMot, Qt::CaseInsensitive) * strCondition.size() >
        lCaracteresRequete)
        return {};
    return QString(requete.strSQL).replace(mot, strCondition);
}

// It is asked so often that it can also stop a query that takes long to prepare.
int autoriser(void *base, int nAction, const char *, const char *, const char *, const char *) {
    const bool bLecture = nAction == SQLITE_SELECT || nAction == SQLITE_READ ||
                          nAction == SQLITE_FUNCTION || nAction == SQLITE_RECURSIVE;
    const bool bATemps = !static_cast<const BaseSurveillee *>(base)->expiree();
    return bLecture && bATemps ? SQLITE_OK : SQLITE_DENY;
}

// Reals with the locale's decimal mark and without a needless ".0", dates as they are written in
// French; all other values stay as they are.
QString valeurLisible(sqlite3_stmt *ordre, int nColonne) {
    const bool bReel = sqlite3_column_type(ordre, nColonne) == SQLITE_FLOAT;
    QString strValeur =
        QString::fromUtf8(reinterpret_cast<const char *>(sqlite3_column_text(ordre, nColonne)));
    if (bReel) {
        if (strValeur.endsWith(u".0"_qs))
            strValeur.chop(2);
        return STR_Remplacer(strValeur, u"."_qs, QLocale().decimalPoint(), false);
    }
    const auto estDeType = [&](const char *strType) {
        return qstricmp(sqlite3_column_decltype(ordre, nColonne), strType) == 0;
    };
    const bool bHeure = estDeType("DATETIME") || estDeType("TIMESTAMP");
    if (!bHeure && !estDeType("DATE"))
        return strValeur;
    const QDateTime date = QDateTime::fromString(strValeur.left(19), Qt::ISODate);
    return date.isValid() ? date.toString(bHeure ? u"dd/MM/yyyy HH:mm:ss" : u"dd/MM/yyyy")
                          : strValeur;
}

// The library numbers the namesakes among the columns of a subquery: "LIB_ELEMENT:1".
QStringList nomsColonnes(sqlite3_stmt *ordre) {
    static const QRegularExpression numero(u":\\d+$"_qs);
    QStringList noms;
    for (int c = 0; c < sqlite3_column_count(ordre); ++c)
        noms.append(QString::fromUtf8(sqlite3_column_name(ordre, c)).remove(numero));
    return noms;
}

// One query, with the right to read and nothing else.
class LectureSurveillee {
public:
    LectureSurveillee(const QString &strChemin, const QString &strEtat)
        : m_strEtat(strEtat), m_base(strChemin, SQLITE_OPEN_READONLY, nOctetsParValeur) {
        verifier(sqlite3_errcode(m_base));
        verifier(sqlite3_db_config(m_base, SQLITE_DBCONFIG_TRUSTED_SCHEMA, 0, nullptr));
        verifier(sqlite3_db_config(m_base, SQLITE_DBCONFIG_ENABLE_FTS3_TOKENIZER, 0, nullptr));
        verifier(sqlite3_db_config(m_base, SQLITE_DBCONFIG_ENABLE_LOAD_EXTENSION, 0, nullptr));
        verifier(sqlite3_set_authorizer(m_base, autoriser, &m_base));
    }

    Tableau lire(const QString &strSQL) {
        if (strSQL.isEmpty())
            verifier(SQLITE_TOOBIG);
        sqlite3_stmt *ordre = nullptr;
        verifier(sqlite3_prepare_v2(m_base, strSQL.toUtf8().constData(), -1, &ordre, nullptr));
        const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> fin(ordre,
                                                                             sqlite3_finalize);
        // A statement without columns, such as VACUUM, isn't always shown to the authorizer.
        if (sqlite3_column_count(ordre) == 0)
            verifier(SQLITE_AUTH);

        Tableau tableau = nouveauTableau(nomsColonnes(ordre));
        qsizetype lCellules = 0, lCaracteres = 0;
        for (int nCode; (nCode = sqlite3_step(ordre)) != SQLITE_DONE;) {
            verifier(nCode);
            for (int c = 0, l = tableau.nNbLignes(); c < tableau.nNbColonnes(); ++c) {
                const QString strValeur = valeurLisible(ordre, c);
                lCaracteres += strValeur.size();
                if (++lCellules > lCellulesMaximales || lCaracteres > lCaracteresMaximaux)
                    verifier(SQLITE_TOOBIG);
                TAB_Ecrire(tableau, c, l, strValeur);
            }
        }
        return tableau;
    }

private:
    QString cause(int nCode) const {
        switch (nCode) {
        case SQLITE_AUTH:
            if (!m_base.expiree())
                return u"Sa requête ne se borne pas à lire l'affaire."_qs;
            [[fallthrough]];
        case SQLITE_INTERRUPT:
            return u"Sa requête a été arrêtée au bout de %1 secondes."_qs.arg(
                BaseSurveillee::dureeMaximale.count());
        case SQLITE_NOMEM:
        case SQLITE_TOOBIG:
            return u"Le résultat de sa requête est trop volumineux."_qs;
        case SQLITE_BUSY:
            return u"L'affaire est utilisée en ce moment par un autre utilisateur. Réessayez dans "
                   "un instant."_qs;
        }
        return QString::fromUtf8(sqlite3_errmsg(m_base));
    }

    void verifier(int nCode) const {
        if (nCode != SQLITE_OK && nCode != SQLITE_ROW)
            throw Erreur(
                u"L'état [%1] ne peut pas être établi.\n\n%2"_qs.arg(m_strEtat, cause(nCode)),
                u"executerRequete"_qs);
    }

    QString m_strEtat;
    BaseSurveillee m_base;
};

} // namespace

QList<tRequeteEtat> BAS_LireRequetes(Connexion &connexion) {
    const TableResultat vues = connexion.selectionner(
        u"Select name, sql From sqlite_master Where type='view' Order By rowid"_qs);
    QList<tRequeteEtat> requetes;
    for (int i = 0; i < vues.nombre(); ++i) {
        const QString strSQL = requeteDeVue(vues.texte(i, 1));
        const auto marque = std::ranges::find_if(marques, [&](const Marque &m) {
            return strSQL.contains(m.strMot, Qt::CaseInsensitive);
        });
        if (marque != std::end(marques))
            requetes.append({marque->notion, vues.texte(i, 0), strSQL});
    }
    return requetes;
}

Tableau executerRequete(const QString &strChemin, const tRequeteEtat &requete, Articles articles) {
    const QString strSQL = remplacerMarque(requete, articles);
    MSG_EcrireJournal(u"Requete        -> "_qs + strSQL);
    Tableau tableau = LectureSurveillee(strChemin, requete.strNom).lire(strSQL);
    TAB_Formater(tableau, 0, 0, tableau.nNbLignes() - 1);
    return tableau;
}
