#include "casefile/tablesfiches.h"

#include "foundation/chaines.h"
#include "foundation/litteraux.h"
#include "study/enregistrement.h"
#include "study/tables.h"

#include <QHash>

#include <algorithm>

namespace {

// The table of one kind. In statements, %1 is its name.
struct Table {
    QString strNom;
    Famille famille;
    QStringList usages; // the tables by which studies use its rows
    std::span<const ChampFiche> champs;

    QString sql(QString strSQL) const { return strSQL.replace(u"%1"_qs, strNom); }
    bool bFichiers() const { return famille != Famille::Acteur; }

    QString colonnes(const QString &strSuffixe = {}) const {
        QStringList liste;
        for (const ChampFiche &champ : champs)
            liste.append(champ.strColonne.toString() + strSuffixe);
        return liste.join(u',');
    }

    // Those of colonnes(), then the identifier.
    QVariantList valeurs(const Fiche &fiche) const {
        QVariantList liste;
        for (const ChampFiche &champ : champs)
            liste.append(fiche.*champ.membre);
        return liste << fiche.lId;
    }
};

const Table &tableDe(TypeFiche type) {
    static const Table tables[] = {
        {u"TEMOIN"_qs,
         Famille::Temoin,
         {u"R_ELEMENT_TEMOIN"_qs, u"R_ELEMENT_PIECE"_qs},
         champsFiche(TypeFiche::Temoin)},
        {u"PIECE"_qs, Famille::Piece, {u"R_ELEMENT_PIECE"_qs}, champsFiche(TypeFiche::Piece)},
        {u"ACTEUR"_qs, Famille::Acteur, {u"R_ETUDE_ACTEUR"_qs}, champsFiche(TypeFiche::Acteur)}};
    return tables[int(type)];
}

QHash<int, QList<CheminFichier>> lireFichiers(Connexion &connexion, const Table &table,
                                              const QString &strCondition,
                                              const QVariantList &valeurs) {
    if (!table.bFichiers())
        return {};
    const TableResultat lignes = connexion.selectionner(
        table.sql(u"Select ID_%1,LOCALISATION_FICHIER,NOM_FICHIER From R_%1_FICHIER "
                  "Inner Join FICHIER Using (ID_FICHIER)"_qs +
                  strCondition + u" Order By ID_FICHIER"_qs),
        valeurs);
    QHash<int, QList<CheminFichier>> fichiers;
    for (int l = 0; l < lignes.nombre(); ++l)
        fichiers[lignes.entier(l, 0)].emplaceBack(lignes.texte(l, 1) + lignes.texte(l, 2));
    return fichiers;
}

// By identifier.
QList<Fiche> lire(Connexion &connexion, const Table &table, const QString &strCondition = {},
                  const QVariantList &valeurs = {}) {
    const Instantane instantane(connexion);
    const TableResultat lignes =
        connexion.selectionner(table.sql(u"Select ID_%1,"_qs + table.colonnes() + u" From %1"_qs +
                                         strCondition + u" Order By ID_%1"_qs),
                               valeurs);
    const auto fichiers = lireFichiers(connexion, table, strCondition, valeurs);
    QList<Fiche> fiches(lignes.nombre());
    for (int l = 0; l < lignes.nombre(); ++l) {
        Fiche &fiche = fiches[l];
        fiche.lId = lignes.entier(l, 0);
        int nColonne = 0;
        for (const ChampFiche &champ : table.champs)
            fiche.*champ.membre = lignes.texte(l, ++nColonne);
        fiche.fichiers = fichiers.value(fiche.lId);
    }
    return fiches;
}

void insererFichiers(Connexion &connexion, const Table &table, const Fiche &fiche) {
    for (const CheminFichier &chemin : fiche.fichiers) {
        const int lIdFichier = BAS_ObtenirIdentifiant(connexion, Famille::Fichier);
        // A name may begin with a blank, which a text loses when it is bound: the "/" shields it.
        connexion.executerUneLigne(
            u"Insert Into FICHIER (ID_FICHIER,NOM_FICHIER,LOCALISATION_FICHIER,"
            "LOCALISATION_RELATIVE_FICHIER) Values (?,NullIf(Substr(?,2),''),?,?)"_qs,
            {lIdFichier, QString(u'/' + chemin.nom()), chemin.dossier(), int(chemin.estRelatif())});
        connexion.executerUneLigne(
            table.sql(u"Insert Into R_%1_FICHIER (ID_%1,ID_FICHIER) Values (?,?)"_qs),
            {fiche.lId, lIdFichier});
    }
}

// The stored files with what was changed between the two lists.
QList<CheminFichier> retoucherFichiers(QList<CheminFichier> stockes,
                                       const QList<CheminFichier> &avant,
                                       const QList<CheminFichier> &apres) {
    if (stockes == avant)
        return apres;
    stockes.removeIf([&](const CheminFichier &chemin) {
        return avant.contains(chemin) && !apres.contains(chemin);
    });
    std::ranges::copy_if(apres, std::back_inserter(stockes), [&](const CheminFichier &chemin) {
        return !avant.contains(chemin) && !stockes.contains(chemin);
    });
    return stockes;
}

void detruireFichiers(Connexion &connexion, const Table &table, int lId) {
    connexion.executer(table.sql(u"Delete From FICHIER Where ID_FICHIER In "
                                 "(Select ID_FICHIER From R_%1_FICHIER Where ID_%1=?)"_qs),
                       {lId});
}

// A witness whom only this exhibit names gets a row of his own. Elements and witnesses that are
// gone from a file of another program are left out, as the new row would be refused.
void garderTemoins(Connexion &connexion, int lIdPiece) {
    connexion.executer(
        u"Insert Into R_ELEMENT_TEMOIN (ID_ELEMENT,ID_TEMOIN) Select ID_ELEMENT,ID_TEMOIN "
        "From R_ELEMENT_PIECE Inner Join ELEMENT Using (ID_ELEMENT) "
        "Inner Join TEMOIN Using (ID_TEMOIN) Where ID_PIECE=? "
        "Except Select ID_ELEMENT,ID_TEMOIN From R_ELEMENT_TEMOIN "
        "Except Select ID_ELEMENT,ID_TEMOIN From R_ELEMENT_PIECE Where ID_PIECE<>?"_qs,
        {lIdPiece, lIdPiece});
}

} // namespace

ErreurFicheAbsente::ErreurFicheAbsente(const QStringList &libelles)
    : ErreurLigneAbsente((libelles.size() == 1
                              ? u"<%1> n'existe plus dans la base de données : un autre "
                                "utilisateur a dû détruire cette fiche."_qs
                              : u"<%1> n'existent plus dans la base de données : un autre "
                                "utilisateur a dû détruire ces fiches."_qs)
                             .arg(libelles.join(u">, <")),
                         u"lireFiche"_qs) {}

QList<Fiche> lireFiches(Connexion &connexion, TypeFiche type) {
    QList<Fiche> fiches = lire(connexion, tableDe(type));
    std::ranges::stable_sort(fiches, STR_PrecedeLibelle, &Fiche::strLibelle);
    return fiches;
}

QList<Fiche> lireFiches(Connexion &connexion, TypeFiche type, const QList<int> &identifiants) {
    return lire(connexion, tableDe(type), u" Where "_qs + tables::parmi(u"ID_%1"_qs),
                {tables::ensemble(identifiants)});
}

Fiche lireFiche(Connexion &connexion, TypeFiche type, const tObjetAffaire &objet) {
    const QList<Fiche> fiches = lire(connexion, tableDe(type), u" Where ID_%1=?"_qs, {objet.lId});
    if (fiches.isEmpty())
        throw ErreurFicheAbsente(objet.strLibelle);
    return fiches.first();
}

// The database knows the case of unaccented letters only.
int rechercherFicheLibelle(Connexion &connexion, TypeFiche type, const QString &strLibelle,
                           int lIdSauf) {
    const TableResultat lignes = connexion.selectionner(
        tableDe(type).sql(u"Select ID_%1,LIB_%1 From %1 Where ID_%1<>? Order By ID_%1"_qs),
        {lIdSauf});
    for (int l = 0; l < lignes.nombre(); ++l) {
        if (STR_MemeLibelle(lignes.texte(l, 1), strLibelle))
            return lignes.entier(l, 0);
    }
    return 0;
}

QStringList lireValeursFiches(Connexion &connexion, TypeFiche type, QString Fiche::*membre) {
    const Table &table = tableDe(type);
    const auto champ = std::ranges::find(table.champs, membre, &ChampFiche::membre);
    const TableResultat lignes = connexion.selectionner(
        table.sql(u"Select Distinct "_qs + champ->strColonne.toString() + u" From %1"_qs));
    QStringList valeurs;
    for (int l = 0; l < lignes.nombre(); ++l) {
        if (!lignes.estNul(l, 0))
            valeurs.append(lignes.texte(l, 0));
    }
    std::ranges::sort(valeurs, STR_PrecedeLibelle);
    return valeurs;
}

int compterAccords(TypeFiche type, const Fiche &a, const Fiche &b) {
    const auto accord = [&](const ChampFiche &champ) {
        const QString strTexte = texteStocke(a.*champ.membre);
        return champ.membre != &Fiche::strLibelle && !strTexte.isEmpty() &&
               strTexte == texteStocke(b.*champ.membre);
    };
    return int(std::ranges::count_if(champsFiche(type), accord)) +
           (!a.fichiers.isEmpty() && a.fichiers == b.fichiers);
}

bool estFicheUtilisee(Connexion &connexion, TypeFiche type, int lId) {
    const Table &table = tableDe(type);
    return std::ranges::any_of(table.usages, [&](const QString &strUsage) {
        return connexion.selectionnerEntier(
                   table.sql(u"Select Count(*) From "_qs + strUsage + u" Where ID_%1=?"_qs),
                   {lId}) > 0;
    });
}

Fiche insererFiche(Connexion &connexion, TypeFiche type, Fiche fiche) {
    const Table &table = tableDe(type);
    fiche.lId = BAS_ObtenirIdentifiant(connexion, table.famille);
    for (const ChampFiche &champ : table.champs)
        fiche.*champ.membre = texteStocke(fiche.*champ.membre);
    connexion.executerUneLigne(
        table.sql(u"Insert Into %1 ("_qs + table.colonnes() + u",ID_%1) Values ("_qs +
                  u"?,"_qs.repeated(qsizetype(table.champs.size())) + u"?)"_qs),
        table.valeurs(fiche));
    insererFichiers(connexion, table, fiche);
    return fiche;
}

void modifierFiche(Connexion &connexion, TypeFiche type, const Fiche &fiche) {
    const Table &table = tableDe(type);
    if (!connexion.executer(
            table.sql(u"Update %1 Set "_qs + table.colonnes(u"=?"_qs) + u" Where ID_%1=?"_qs),
            table.valeurs(fiche)))
        throw ErreurFicheAbsente(fiche.strLibelle);
}

void remplacerFichiers(Connexion &connexion, TypeFiche type, const Fiche &fiche) {
    if (lireFiche(connexion, type, fiche.objet()).objet().bFichiers)
        detruireFichiers(connexion, tableDe(type), fiche.lId);
    insererFichiers(connexion, tableDe(type), fiche);
}

Fiche retoucherFiche(Connexion &connexion, TypeFiche type, const Fiche &avant, const Fiche &apres,
                     Concurrence &autres) {
    const Fiche stockee = lireFiche(connexion, type, apres.objet());
    Fiche fiche = stockee;
    for (const auto &[membre, strColonne, strBalise, strIntitule] : champsFiche(type)) {
        if (autres.remplace(strIntitule.toString(), avant.*membre, apres.*membre, stockee.*membre))
            fiche.*membre = apres.*membre;
    }
    autres.verifier();
    fiche.fichiers = retoucherFichiers(stockee.fichiers, avant.fichiers, apres.fichiers);
    if (fiche != stockee)
        modifierFiche(connexion, type, fiche);
    if (fiche.fichiers != stockee.fichiers)
        remplacerFichiers(connexion, type, fiche);
    return fiche;
}

void detruireFiche(Connexion &connexion, TypeFiche type, const tObjetAffaire &objet) {
    const Table &table = tableDe(type);
    if (table.bFichiers())
        detruireFichiers(connexion, table, objet.lId);
    else
        connexion.executer(u"Delete From R_ETUDE_ACTEUR Where ID_ACTEUR=?"_qs, {objet.lId});
    if (type == TypeFiche::Piece)
        garderTemoins(connexion, objet.lId);
    if (!connexion.executer(table.sql(u"Delete From %1 Where ID_%1=?"_qs), {objet.lId}))
        throw ErreurFicheAbsente(objet.strLibelle);
    if (type != TypeFiche::Acteur)
        DetruireTemoignagesCaracteristiquesNonUtilises(connexion);
}
