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

// Whether it has these columns, "TABLE.COLUMN" with blanks between, and a new row of their tables
// takes no computing.
static bool contient(Connexion &connexion, const QString &strColonnes) {
    const Instantane instantane(connexion);
    return !connexion.selectionnerEntier(
               u"Select Count(*) From main.sqlite_master T,pragma_table_info(T.name) C "
               "Where T.type='table' And InStr(' '||?,' '||Upper(T.name)||'.') "
               "And (C.dflt_value Like '%(%' Or Length(C.dflt_value)>100)"_qs,
               {strColonnes}) &&
           std::ranges::all_of(strColonnes.split(u' '), [&](const QString &strColonne) {
               return BAS_TesterExistenceChamp(connexion, strColonne.section(u'.', 1),
                                               strColonne.section(u'.', 0, 0));
           });
}

bool BAS_VerifierBase(Connexion &connexion) {
    return contient(connexion, QStringLiteral(VAREK_COLONNES));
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

static std::shared_ptr<Connexion> connecter(const QString &strDSN, const QString &strChemin,
                                            bool (*estAdaptee)(Connexion &)) {
    return ODBC_Connecter(strDSN, strChemin, [&](Connexion &connexion) {
        if (!estAdaptee(connexion))
            throw ErreurODBC(texteBaseInadaptee(strChemin), u"BAS_VerifierBase"_qs,
                             ErreurODBC::PasUneBase);
        if (connexion.selectionnerTexte(u"PRAGMA integrity_check(1)"_qs) != u"ok")
            throw ErreurODBC(u"La base de données [%1] est endommagée."_qs.arg(strChemin),
                             u"BAS_VerifierBase"_qs, ErreurODBC::Endommagee);
    });
}

std::shared_ptr<Connexion> connecterAffaire(const QString &strChemin, const QString &strDSN) {
    return connecter(strDSN, strChemin, BAS_VerifierBase);
}

std::shared_ptr<Connexion> connecterModeles(const QString &strChemin) {
    return connecter(u"Modèles VAREK"_qs, strChemin, [](Connexion &connexion) {
        return contient(connexion, QStringLiteral(VAREK_COLONNES_MODELES));
    });
}
