#include "clipboard/hypothesestexte.h"

#include <QRegularExpression>

#include <algorithm>

namespace {

void enumerer(const Liste<tElement> &elements, int nIndElement, QList<const tElement *> &liste) {
    const tElement &element = elements[nIndElement];
    liste.append(&element);
    if (!element.bDeploiement)
        return;
    for (int f = element.nIndPremierFils; f; f = elements[f].nIndFrereSuivant)
        enumerer(elements, f, liste);
}

// A label stays in its one cell.
QString cellule(const tElement &element, bool bCoordonnees) {
    static const QRegularExpression separateurs(u"[\t\r\n]+"_qs);
    const QString strLibelle = QString(element.strLibelle).replace(separateurs, u" "_qs);
    return bCoordonnees && element.nType != TypeElement::Racine
               ? element.strCoordonnees + u" - "_qs + strLibelle
               : strLibelle;
}

} // namespace

QString CopierHypothesesTexte(const ModeleEtude &modele, int nIndElement, bool bCoordonnees) {
    QList<const tElement *> elements;
    enumerer(modele.tabElements, nIndElement, elements);
    const int nTete = elements.first()->nType;
    const int nNbNiveaux = std::ranges::max(elements, {}, &tElement::nType)->nType - nTete + 1;
    // The root has a line, but shares the first cell with the steps.
    const int nNiveauDebut = std::max<int>(nTete, TypeElement::Etape);

    QStringList lignes;
    for (const tElement *element : elements) {
        QStringList cellules(nNbNiveaux);
        cellules[std::max(element->nType - nNiveauDebut, 0)] = cellule(*element, bCoordonnees);
        lignes.append(cellules.join(u'\t'));
    }
    return lignes.join(u"\r\n"_qs);
}
