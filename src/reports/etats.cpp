#include "reports/etats.h"

#include "casefile/tablesfiches.h"
#include "casefile/tablespreuves.h"
#include "reports/requetes.h"

#include <QFileInfo>

namespace {

// The records of the chosen items, where these aren't elements. Anybody may have destroyed one.
QHash<int, Fiche> lireFichesChoisies(const ChoixEtat &choix, Connexion &connexion) {
    constexpr TypeFiche types[] = {TypeFiche::Temoin, TypeFiche::Piece, TypeFiche::Acteur};
    const auto type = std::ranges::find(types, choix.etat.liste, conceptFiche);
    if (type == std::end(types))
        return {};
    QHash<int, Fiche> fiches;
    for (const Fiche &fiche : lireFiches(connexion, *type))
        fiches.insert(fiche.lId, fiche);
    for (const Article &article : choix.articles) {
        if (!fiches.contains(article.lId))
            throw ErreurFicheAbsente(article.strTexte);
    }
    return fiches;
}

Matiere lireMatiere(const ChoixEtat &choix, const EtatPredefini &etat, const ModeleEtude &modele,
                    const QHash<int, Fiche> &fiches, Connexion &connexion) {
    using Besoin = Forme::Besoin;
    const Besoin besoin = etat.forme.besoin;
    Matiere matiere{
        .modele = modele, .liste = choix.etat.liste, .niveau = etat.niveau, .fiches = fiches};
    if (besoin == Besoin::Preuves || besoin == Besoin::Citations)
        matiere.preuves = lirePreuvesEtude(connexion, modele.lIdEtude);
    if (besoin == Besoin::Citations)
        matiere.citations = indexerCitations(matiere);
    return matiere;
}

QList<Etat> elaborer(const ChoixEtat &choix, const ModeleEtude &modele, Connexion &connexion) {
    const QString &strTitre = choix.etat.strTitre;
    const QHash<int, Fiche> fiches = lireFichesChoisies(choix, connexion);
    if (const auto *requete = std::get_if<tRequeteEtat>(&choix.etat.definition))
        return {{strTitre, {}, executerRequete(connexion.chemin(), *requete, choix.articles)}};

    const auto &predefini = std::get<EtatPredefini>(choix.etat.definition);
    const Matiere matiere = lireMatiere(choix, predefini, modele, fiches, connexion);
    if (!choix.bSelectionDansTitre)
        return {{strTitre, {}, predefini.forme.elaborer(matiere, choix.articles)}};
    QList<Etat> etats;
    for (const Article &article : choix.articles) {
        etats.append(
            {strTitre, article.strTexte, predefini.forme.elaborer(matiere, {&article, 1})});
        retirerPremiereColonne(etats.last().tableau);
    }
    return etats;
}

} // namespace

QList<Etat> elaborerEtats(const ChoixEtat &choix, const ModeleEtude &modele, Connexion &connexion) {
    QList<Etat> etats = elaborer(choix, modele, connexion);
    if (choix.bTableauInverse) {
        for (Etat &etat : etats)
            TAB_Inverser(etat.tableau);
    }
    return etats;
}

QString origineEtat(const ModeleEtude &modele, const Connexion &connexion) {
    return u"%1 [%2]"_qs.arg(modele.strLibelleEtude, QFileInfo(connexion.chemin()).fileName());
}
