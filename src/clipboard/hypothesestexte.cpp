#include "clipboard/hypothesestexte.h"

#include "foundation/chaines.h"
#include "study/arbre.h"

#include <algorithm>

namespace {

// A label stays in its one cell.
QString cellule(const tElement &element, bool bCoordonnees) {
    const bool bNumero = bCoordonnees && element.nType != TypeElement::Racine;
    return STR_SurUneLigne(bNumero ? texteElement(element) : element.strLibelle);
}

} // namespace

QString CopierHypothesesTexte(const ModeleEtude &modele, int nIndElement, bool bCoordonnees) {
    QList<const tElement *> elements{&modele.tabElements[nIndElement]};
    for (const int e : elementsDeployes(modele, nIndElement))
        elements.append(&modele.tabElements[e]);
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
