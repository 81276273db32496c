#include "plans/drawing/retourhypotheses.h"

#include "plans/drawing/boite.h"

Figure AFH_DessinerElementSouris(const ModeleEtude &modele, int nIndElement) {
    const tElement &element = modele.tabElements[nIndElement];
    return cadre(cadreBoite(modele.geometrie, element.lX, element.lY));
}

// The left end of the mark's centre line: in the column of the moved element's kind, halfway
// between its new neighbours or just outside the one that there is.
static PointLogique placeMarque(const ModeleEtude &modele, int nType, int nPrecedent,
                                int nSuivant) {
    const GeometrieEtude &g = modele.geometrie;
    const tElement &voisin = modele.tabElements[nPrecedent ? nPrecedent : nSuivant];
    const int pas = g.pasElements();
    const double ecart = (g.nHauteurElement + g.nEntreElementsY) / 2.0;
    double y;
    if (nPrecedent && nSuivant)
        y = (voisin.lY + modele.tabElements[nSuivant].lY) / 2.0;
    else
        y = nPrecedent ? voisin.lY + ecart : voisin.lY - ecart;
    return {voisin.lX - (voisin.nType - nType) * pas, arrondir(y)};
}

Retour AFH_DessinerDeplacementSouris(const ModeleEtude &modele, int nIndElement,
                                     int nIndNouveauPrecedent, int nIndNouveauSuivant) {
    const GeometrieEtude &g = modele.geometrie;
    const tElement &element = modele.tabElements[nIndElement];
    const tElement &pere = modele.tabElements[element.nIndPere];
    const auto [x, y] =
        placeMarque(modele, element.nType, nIndNouveauPrecedent, nIndNouveauSuivant);
    const int depart = pere.lX + g.nLargeurElement;
    const int coude = arrondir(depart + g.nEntreElementsX / 2.0);
    const int demi = arrondir(g.nEntreElementsY / 3.0);
    return {{Figure::Polyligne, {{depart, pere.lY}, {coude, pere.lY}, {coude, y}, {x, y}}},
            cadre({x, y - demi, x + g.nLargeurElement, y + demi})};
}
