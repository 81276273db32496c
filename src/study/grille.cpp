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
    QString strColonne;
    for (int n = nColonne; n > 0; n = (n - 1) / 26)
        strColonne.prepend(QChar(u'A' + (n - 1) % 26));
    return strColonne + QString::number(nLigne);
}

void placerEtape(const GeometrieEtude &geometrie, tEtape &etape, int nColonne, int nLigne) {
    etape.nColonne = nColonne;
    etape.nLigne = nLigne;
    etape.lX = (nColonne - 1) * geometrie.nLargeurColonne;
    etape.lY = (nLigne - 1) * geometrie.nHauteurLigne;
    etape.strCoordonnees = AFE_CalculerCoordonneesEtape(nColonne, nLigne);
}

// Not the cell that a click finds: what stands in the gap after a box still belongs to its cell.
static Case caseOccupee(const GeometrieEtude &g, PointLogique point) {
    const double x = point.x + g.nEntreEtapesX / 2.0 - g.nLargeurElement / 2.0;
    const double y = point.y + g.nHauteurLigne / 2.0 - g.nHauteurElement / 2.0;
    return {int(std::floor(x / g.nLargeurColonne)) + 1, int(std::floor(y / g.nHauteurLigne)) + 1};
}

Case GEE_RechercherMinLigneColonne(const ModeleEtude &modele) {
    Case fin{1, 1};
    const auto inclure = [&fin](Case place) {
        fin = {std::max(fin.nColonne, place.nColonne), std::max(fin.nLigne, place.nLigne)};
    };
    const auto inclureLibelle = [&](const tLibelleFlux &flux) {
        const RectLogique boite = flux.boiteLibelle();
        if (!flux.strLibelle.isEmpty())
            inclure(caseOccupee(modele.geometrie, {boite.droite, boite.bas}));
    };

    for (auto [place, etape] : modele.tabEtapes)
        inclure({etape.nColonne, etape.nLigne});
    for (auto [place, flux] : modele.tabFluxH)
        inclureLibelle(flux);
    for (auto [place, flux] : modele.tabFluxV)
        inclureLibelle(flux);
    for (auto [place, lien] : modele.tabFluxI) {
        for (int i = 1; !lien.bTraceAuto && i <= lien.nNbPoints; ++i)
            inclure(caseOccupee(modele.geometrie, lien.tabPoints[i]));
    }
    for (int nLigne = 1; nLigne <= modele.geometrie.nNbLignes; ++nLigne) {
        if (modele.tabActeurs[nLigne].lId)
            inclure({1, nLigne});
    }
    return fin;
}
