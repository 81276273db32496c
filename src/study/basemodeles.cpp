#include "study/basemodeles.h"

#include "foundation/chaines.h"
#include "foundation/odbc.h"

#include <QRandomGenerator>

#include <algorithm>
#include <limits>

namespace {

// Without their words, in the order of their labels.
QList<FicheModele> lireFichesModeles(Connexion &modeles) {
    const TableResultat table = modeles.selectionner(
        u"Select ID_MODELE,LIB_MODELE,DESC_MODELE From MODELE Order By ID_MODELE"_qs);
    QList<FicheModele> fiches;
    for (int l = 0; l < table.nombre(); ++l)
        fiches.append({table.entier(l, 0), table.texte(l, 1), table.texte(l, 2)});
    // The database would put "École" after "Vol".
    std::ranges::stable_sort(fiches, STR_PrecedeLibelle, &FicheModele::strLibelle);
    return fiches;
}

// strTexte: what to read of each item, in SQL.
Vocabulaire lireTextes(Connexion &modeles, int lIdModele, const QString &strTexte) {
    const TableResultat table =
        modeles.selectionner(u"Select ITEM.ID_ITEM,%1 From ITEM Left Join R_MODELE_ITEM "
                             "On ITEM.ID_ITEM=R_MODELE_ITEM.ID_ITEM And ID_MODELE=? "
                             "Where ITEM.ID_ITEM Between 1 And ?"_qs.arg(strTexte),
                             {lIdModele, Vocabulaire::nNbChaines});
    Vocabulaire textes;
    for (int l = 0; l < table.nombre(); ++l)
        textes.definir(table.entier(l, 0), table.texte(l, 1));
    return textes;
}

// Returns its identifier. At random, it is neither that of a template that is gone nor one in the
// database of a colleague: studies that name these would take the new one for theirs.
int insererModele(Connexion &modeles, const QString &strLibelle) {
    int lIdModele = 0;
    do
        lIdModele = QRandomGenerator::global()->bounded(1, std::numeric_limits<int>::max());
    while (lireLibelleModele(modeles, lIdModele));
    modeles.executerUneLigne(u"Insert Into MODELE (ID_MODELE,LIB_MODELE) Values (?,?)"_qs,
                             {lIdModele, strLibelle});
    return lIdModele;
}

// Afterwards the template has a row for every item, whatever it had before.
void ecrireTextes(Connexion &modeles, int lIdModele, const Vocabulaire &avant,
                  const Vocabulaire &apres) {
    modeles.executer(
        u"Insert Into R_MODELE_ITEM (ID_MODELE,ID_ITEM) Select ?,ID_ITEM From ITEM Where ID_ITEM "
        "Not In (Select ID_ITEM From R_MODELE_ITEM Where ID_MODELE=? And ID_ITEM Is Not Null)"_qs,
        {lIdModele, lIdModele});
    for (int item = 1; item <= Vocabulaire::nNbChaines; ++item) {
        if (avant[item] != apres[item])
            modeles.executer(
                u"Update R_MODELE_ITEM Set LIB_INSTANCIE=? Where ID_MODELE=? And ID_ITEM=?"_qs,
                {apres[item], lIdModele, item});
    }
}

// Writes what differs between the two.
void modifierModele(Connexion &modeles, const FicheModele &avant, const FicheModele &apres) {
    if (apres.strLibelle != avant.strLibelle)
        modeles.executer(u"Update MODELE Set LIB_MODELE=? Where ID_MODELE=?"_qs,
                         {apres.strLibelle, avant.lId});
    if (apres.strDescription != avant.strDescription)
        modeles.executer(u"Update MODELE Set DESC_MODELE=? Where ID_MODELE=?"_qs,
                         {apres.strDescription, avant.lId});
    ecrireTextes(modeles, avant.lId, avant.traductions, apres.traductions);
}

// The stored template with what the user has made of the one that he read.
FicheModele retoucherModele(const FicheModele &stocke, const FicheModele &lu,
                            const FicheModele &nouveau, const Vocabulaire &generique,
                            Concurrence &autres) {
    FicheModele modele = stocke;
    const QString strModele = u" du modèle [%1]"_qs.arg(stocke.strLibelle);
    if (autres.remplace(u"le libellé"_qs + strModele, lu.strLibelle, nouveau.strLibelle,
                        stocke.strLibelle))
        modele.strLibelle = nouveau.strLibelle;
    if (autres.remplace(u"la description"_qs + strModele, lu.strDescription, nouveau.strDescription,
                        stocke.strDescription))
        modele.strDescription = nouveau.strDescription;
    for (int item = 1; item <= Vocabulaire::nNbChaines; ++item) {
        if (autres.remplace(u"l'item [%1]"_qs.arg(generique[item]) + strModele,
                            lu.traductions[item], nouveau.traductions[item],
                            stocke.traductions[item]))
            modele.traductions.definir(item, nouveau.traductions[item]);
    }
    return modele;
}

QHash<int, FicheModele> parIdentifiant(const QList<FicheModele> &fiches) {
    QHash<int, FicheModele> table;
    for (const FicheModele &fiche : fiches)
        table.insert(fiche.lId, fiche);
    return table;
}

// Once all is written, since two templates may exchange their labels.
void verifierLibelles(Connexion &modeles, const QStringList &nouveaux) {
    const QList<FicheModele> fiches = lireFichesModeles(modeles);
    for (const QString &strLibelle : nouveaux) {
        const auto lePorte = [&](const FicheModele &fiche) {
            return STR_MemeLibelle(fiche.strLibelle, strLibelle);
        };
        if (std::ranges::count_if(fiches, lePorte) > 1)
            throw Erreur(u"Le libellé du modèle doit être unique. Un autre utilisateur vient "
                         "d'enregistrer un modèle [%1]."_qs.arg(strLibelle),
                         u"enregistrerRecueil"_qs);
    }
}

} // namespace

QList<tModele> lireModeles(Connexion &modeles) {
    QList<tModele> liste{tModele()};
    for (const FicheModele &fiche : lireFichesModeles(modeles))
        liste.append({fiche.lId, fiche.strLibelle});
    return liste;
}

std::optional<QString> lireLibelleModele(Connexion &modeles, int lIdModele) {
    const TableResultat table =
        modeles.selectionner(u"Select LIB_MODELE From MODELE Where ID_MODELE=?"_qs, {lIdModele});
    return table.nombre() ? std::optional(table.texte(0, 0)) : std::nullopt;
}

Vocabulaire lireVocabulaire(Connexion &modeles, int lIdModele) {
    return lireTextes(modeles, lIdModele, u"IfNull(NullIf(LIB_INSTANCIE,''),LIB_ITEM)"_qs);
}

RecueilModeles lireRecueil(Connexion &modeles) {
    const Instantane instantane(modeles);
    RecueilModeles recueil{lireVocabulaire(modeles, 0), lireFichesModeles(modeles)};
    for (FicheModele &fiche : recueil.modeles)
        fiche.traductions = lireTextes(modeles, fiche.lId, u"LIB_INSTANCIE"_qs);
    return recueil;
}

QStringList enregistrerRecueil(Connexion &modeles, const RecueilModeles &avant,
                               const RecueilModeles &apres, Concurrence &autres) {
    if (avant == apres)
        return {};
    Transaction transaction(modeles);
    const QHash<int, FicheModele> stockes = parIdentifiant(lireRecueil(modeles).modeles);
    QHash<int, FicheModele> anciennes = parIdentifiant(avant.modeles);
    QStringList nouveauxLibelles;
    for (const FicheModele &fiche : apres.modeles) {
        const FicheModele ancienne = anciennes.take(fiche.lId);
        if (fiche == ancienne)
            continue;
        if (!STR_MemeLibelle(fiche.strLibelle, ancienne.strLibelle))
            nouveauxLibelles.append(fiche.strLibelle);
        const FicheModele stocke = stockes.value(fiche.lId);
        if (!fiche.lId) {
            const int lIdModele = insererModele(modeles, fiche.strLibelle);
            modifierModele(modeles, {lIdModele, fiche.strLibelle}, fiche);
        } else if (stocke.lId) {
            modifierModele(modeles, stocke,
                           retoucherModele(stocke, ancienne, fiche, avant.generique, autres));
        } else {
            throw Erreur(u"Un autre utilisateur a détruit le modèle [%1]. Pour garder vos "
                         "modifications, dupliquez-le, puis détruisez-le."_qs.arg(fiche.strLibelle),
                         u"enregistrerRecueil"_qs);
        }
    }
    QStringList gardes;
    for (const FicheModele &fiche : std::as_const(anciennes)) {
        const FicheModele stocke = stockes.value(fiche.lId);
        if (stocke == fiche)
            detruireModele(modeles, fiche.lId);
        else if (stocke.lId)
            gardes.append(stocke.strLibelle);
    }
    autres.verifier();
    verifierLibelles(modeles, nouveauxLibelles);
    transaction.valider();
    return gardes;
}

int reformulerModele(Connexion &modeles, int lIdModele,
                     const std::function<Vocabulaire(const Vocabulaire &)> &reformuler) {
    Transaction transaction(modeles);
    if (!lireLibelleModele(modeles, lIdModele)) {
        const RecueilModeles existants{{}, lireFichesModeles(modeles)};
        lIdModele = insererModele(modeles, libelleNouveauModele(existants.libelles()));
    }
    const Vocabulaire avant = lireVocabulaire(modeles, lIdModele);
    ecrireTextes(modeles, lIdModele, avant, reformuler(avant));
    transaction.valider();
    return lIdModele;
}

// The file deletes its words with it.
void detruireModele(Connexion &modeles, int lIdModele) {
    modeles.executer(u"Delete From MODELE Where ID_MODELE=?"_qs, {lIdModele});
}
