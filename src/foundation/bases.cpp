#include "foundation/odbc.h"

#include <algorithm>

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
    const Instantane instantane(connexion);
    const auto existe = [&](const QString &strColonne) {
        return BAS_TesterExistenceChamp(connexion, strColonne.section(u'.', 1),
                                        strColonne.section(u'.', 0, 0));
    };
    return !connexion.selectionnerEntier(
               u"Select Count(*) From main.sqlite_master Where type Like 'trigger'"_qs) &&
           std::ranges::all_of(QStringLiteral(VAREK_COLONNES).split(u' '), existe);
}

// Views and virtual tables have no page of their own.
bool BAS_TesterExistenceChamp(Connexion &connexion, const QString &strChamp,
                              const QString &strTable) {
    return connexion.selectionnerEntier(
               u"Select Count(*) From main.sqlite_master T,pragma_table_info(T.name) C "
               "Where T.name=? Collate NOCASE And T.type='table' And T.rootpage>0 "
               "And C.name=? Collate NOCASE"_qs,
               {strTable, strChamp}) > 0;
}

QString texteBaseInadaptee(const QString &strChemin) {
    return u"La base de données [%1] n'est pas une base adaptée."_qs.arg(strChemin);
}

std::shared_ptr<Connexion> connecterAffaire(const QString &strChemin, const QString &strDSN) {
    return ODBC_Connecter(strDSN, strChemin, [&](Connexion &connexion) {
        if (!BAS_VerifierBase(connexion))
            throw ErreurODBC(texteBaseInadaptee(strChemin), u"BAS_VerifierBase"_qs,
                             ErreurODBC::PasUneBase);
        if (connexion.selectionnerTexte(u"PRAGMA quick_check(1)"_qs) != u"ok")
            throw ErreurODBC(u"La base de données [%1] est endommagée."_qs.arg(strChemin),
                             u"BAS_VerifierBase"_qs, ErreurODBC::Endommagee);
    });
}
