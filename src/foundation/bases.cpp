#include "foundation/odbc.h"

#include <QRegularExpression>

#include <optional>

namespace {

// What a report lists, by the word in its query. The first of these words that occurs counts.
std::optional<Famille> typeEtat(const QString &strSQL) {
    static const std::pair<QString, Famille> mots[] = {
        {u"Liste_Etapes"_qs, Famille::Etape},       {u"Liste_Hypotheses"_qs, Famille::Hypothese},
        {u"Liste_Arguments"_qs, Famille::Argument}, {u"Liste_Contre_Arguments"_qs, Famille::Contre},
        {u"Liste_Temoins"_qs, Famille::Temoin},     {u"Liste_Pieces"_qs, Famille::Piece},
    };
    for (const auto &[strMot, famille] : mots) {
        if (strSQL.contains(strMot, Qt::CaseInsensitive))
            return famille;
    }
    return {};
}

// The query of a view, from the statement that created it. The name is read as such: it could hold
// " As " too.
QString requeteDeVue(const QString &strCreation) {
    static const QRegularExpression entete(
        uR"(^\s*Create\s+View\s+("([^"]|"")*"|`([^`]|``)*`|\[[^\]]*\]|[^\s(]+)\s*(\([^)]*\)\s*)?As\b\s*)"_qs,
        QRegularExpression::CaseInsensitiveOption);
    const auto trouvee = entete.match(strCreation);
    return trouvee.hasMatch() ? strCreation.mid(trouvee.capturedEnd()) : QString();
}

} // namespace

int BAS_ObtenirIdentifiant(Connexion &connexion, Famille famille) {
    return BAS_ObtenirIdentifiants(connexion, {famille});
}

int BAS_ObtenirIdentifiants(Connexion &connexion, const QList<Famille> &familles) {
    const int lPremier =
        connexion.selectionnerEntier(u"Select IfNull(Max(ID),0)+1 From IDENTIFIANT"_qs);
    QVariantList valeurs;
    for (qsizetype n = 0; n < familles.size(); ++n)
        valeurs << lPremier + n << int(familles.at(n));
    connexion.executerLignes(u"Insert Into IDENTIFIANT (ID,ID_FAMILLE) Values ?"_qs, 2, valeurs);
    return lPremier;
}

bool BAS_VerifierBase(Connexion &connexion) {
    return BAS_TesterExistenceChamp(connexion, u"COUL_ARGUMENT_ETUDE"_qs, u"ETUDE"_qs);
}

bool BAS_TesterExistenceChamp(Connexion &connexion, const QString &strChamp,
                              const QString &strTable) {
    return connexion.selectionnerEntier(
               u"Select Count(*) From pragma_table_info(?) Where name=? Collate NOCASE"_qs,
               {strTable, strChamp}) > 0;
}

QList<tRequeteEtat> BAS_LireRequetes(Connexion &connexion) {
    const TableResultat vues = connexion.selectionner(
        u"Select name, sql From sqlite_master Where type='view' Order By rowid"_qs);
    QList<tRequeteEtat> requetes;
    for (int i = 0; i < vues.nombre(); ++i) {
        const QString strSQL = requeteDeVue(vues.texte(i, 1));
        if (const auto famille = typeEtat(strSQL))
            requetes.append({*famille, vues.texte(i, 0), strSQL});
    }
    return requetes;
}
