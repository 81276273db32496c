#include "reports/articles.h"

#include "study/arbre.h"

namespace {

QList<Article> articles(const QList<tObjetAffaire> &objets) {
    QList<Article> resultat;
    for (const tObjetAffaire &objet : objets)
        resultat.append({objet.strLibelle, objet.lId});
    return resultat;
}

} // namespace

QList<Article> listerArticles(Concept notion, const ModeleEtude &modele,
                              const ListesAffaire &listes) {
    if (notion == Concept::Temoin)
        return articles(listes.temoins);
    if (notion == Concept::Piece)
        return articles(listes.pieces);
    if (notion == Concept::Acteur)
        return articles(listes.acteurs);
    QList<Article> resultat;
    for (const int nIndElement : elementsDeployes(modele)) {
        const tElement &element = modele.tabElements[nIndElement];
        if (conceptElement(element.nType) == notion)
            resultat.append({texteElement(element), element.lId, nIndElement});
    }
    return resultat;
}
