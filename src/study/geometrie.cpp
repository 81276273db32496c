#include "study/geometrie.h"

void GeometrieEtude::calculer(int nHauteurTexte) {
    nHauteurLibelle = nHauteurTexte;
    nHauteurElement = nNbLignesElement * nHauteurLibelle + 2;
    nEntreEtapesY = arrondir(nHauteurLibelle * 1.5);
    nEntreEtapesX = arrondir(nLargeurElement / 2.0);
    nLargeurColonne = nLargeurElement + nEntreEtapesX;
    nHauteurLigne = nHauteurElement + nEntreEtapesY;
    nEntreElementsY = nHauteurTexte;
    nEntreElementsX = 2 * nHauteurTexte;
}
