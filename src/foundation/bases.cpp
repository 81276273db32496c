#include "foundation/odbc.h"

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
