#include "study/grille.h"

Case caseDuPoint(const GeometrieEtude &g, PointLogique point) {
    const double x = point.x + g.nEntreEtapesX / 2.0;
    const double y = point.y + g.nHauteurLigne / 2.0;
    return {int(std::floor(x / g.nLargeurColonne)) + 1, int(std::floor(y / g.nHauteurLigne)) + 1};
}

bool estDansGrille(const GeometrieEtude &geometrie, Case place) {
    return place.nColonne >= 1 && place.nColonne <= geometrie.nNbColonnes && place.nLigne >= 1 &&
           place.nLigne <= geometrie.nNbLignes;
}

QString AFE_CalculerCoordonneesEtape(int nColonne, int nLigne) {
    const auto lettre = [](int rang) { return QChar(u'A' + rang); };
    QString strColonne = lettre((nColonne - 1) % 26);
    if (nColonne > 26)
        strColonne.prepend(lettre((nColonne - 1) / 26 - 1));
    return strColonne + QString::number(nLigne);
}

void placerEtape(const GeometrieEtude &geometrie, tEtape &etape, int nColonne, int nLigne) {
    etape.nColonne = nColonne;
    etape.nLigne = nLigne;
    etape.lX = (nColonne - 1) * geometrie.nLargeurColonne;
    etape.lY = (nLigne - 1) * geometrie.nHauteurLigne;
    etape.strCoordonnees = AFE_CalculerCoordonneesEtape(nColonne, nLigne);
}
