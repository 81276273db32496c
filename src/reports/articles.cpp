#include "reports/articles.h"

#include "study/arbre.h"

namespace {

void ajouterDescendants(const ModeleEtude &modele, int nIndPere, QList<int> &elements) {
    for (const int nIndFils : filsDeployes(modele, nIndPere)) {
        elements.append(nIndFils);
        ajouterDescendants(modele, nIndFils, elements);
    }
}

QList<Article> articles(const QList<tObjetAffaire> &objets) {
    QList<Article> resultat;
    for (const tObjetAffaire &objet : objets)
        resultat.append({objet.strLibelle, objet.lId});
    return resultat;
}

} // namespace

QString texteElement(const tElement &element) {
    return element.strCoordonnees + u" - "_qs + element.strLibelle;
}

QList<int> filsDeployes(const ModeleEtude &modele, int nIndElement) {
    const bool bDeploye =
        nIndElement == ModeleEtude::nRacine || modele.tabElements[nIndElement].bDeploiement;
    return bDeploye ? listerFils(modele, nIndElement) : QList<int>();
}

QList<int> elementsDeployes(const ModeleEtude &modele) {
    QList<int> elements;
    ajouterDescendants(modele, ModeleEtude::nRacine, elements);
    return elements;
}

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
