#include "plans/steps/recherches.h"

#include "foundation/chaines.h"

static constexpr int nTolerance = 2;

template <typename T, typename Condition>
static int premier(const Liste<T> &liste, Condition convient) {
    for (auto [place, enregistrement] : liste) {
        if (convient(enregistrement))
            return place;
    }
    return 0;
}

// Segments are found from beside them, not from beyond their ends.
static bool estSurSegment(PointLogique a, PointLogique b, PointLogique souris) {
    const bool bVertical = a.x == b.x;
    return entre(a, b)
        .elargi(bVertical ? nTolerance : 0, bVertical ? 0 : nTolerance)
        .contient(souris);
}

static bool estPres(PointLogique p, PointLogique souris) {
    return entre(p, p).elargi(nTolerance, nTolerance).contient(souris);
}

static bool estSurLibelle(const tLibelleFlux &flux, PointLogique souris) {
    return !(flux.strLibelle.isEmpty() && flux.strCondition.isEmpty()) &&
           flux.boiteLibelle().contient(souris);
}

static bool estSurAncrage(const tLibelleFlux &flux, PointLogique souris) {
    return (!flux.strLibelle.isEmpty() || flux.bAvecCondition) && estPres(flux.ancrage(), souris);
}

int GEE_RechercherEtapeClic(const ModeleEtude &modele, PointLogique souris) {
    const GeometrieEtude &g = modele.geometrie;
    return premier(modele.tabEtapes, [&](const tEtape &etape) {
        return etape.lX <= souris.x && souris.x <= etape.lX + g.nLargeurElement &&
               2 * std::abs(souris.y - etape.lY) <= g.nHauteurElement;
    });
}

int GEE_RechercherLibelleFluxHSouris(const ModeleEtude &modele, PointLogique souris) {
    return premier(modele.tabFluxH,
                   [&](const tFluxH &flux) { return estSurLibelle(flux, souris); });
}

int GEE_RechercherLibelleFluxVSouris(const ModeleEtude &modele, PointLogique souris) {
    return premier(modele.tabFluxV,
                   [&](const tFluxV &flux) { return estSurLibelle(flux, souris); });
}

int GEE_RechercherAncrageFluxHSouris(const ModeleEtude &modele, PointLogique souris) {
    return premier(modele.tabFluxH,
                   [&](const tFluxH &flux) { return estSurAncrage(flux, souris); });
}

int GEE_RechercherAncrageFluxVSouris(const ModeleEtude &modele, PointLogique souris) {
    return premier(modele.tabFluxV,
                   [&](const tFluxV &flux) { return estSurAncrage(flux, souris); });
}

int GEE_RechercherFluxVClic(const ModeleEtude &modele, PointLogique souris) {
    return premier(modele.tabFluxV, [&](const tFluxV &flux) {
        return estSurSegment({flux.lX1, flux.lY1}, {flux.lX2, flux.lY2}, souris) ||
               estSurLibelle(flux, souris);
    });
}

int GES_RechercherActeurClic(const ModeleEtude &modele, int lY) {
    const GeometrieEtude &g = modele.geometrie;
    const double rangee =
        (g.nHauteurElement / 2.0 + lY + g.nEntreElementsY / 8.0) / g.nHauteurLigne;
    const int nLigne = int(std::floor(rangee)) + 1;
    if (nLigne < 1 || nLigne > g.nNbLignes || !modele.tabActeurs[nLigne].lId)
        return 0;
    const int milieu = (nLigne - 1) * g.nHauteurLigne;
    return std::abs(lY - milieu) <= g.nHauteurElement / 2.0 + g.nEntreElementsY / 4.0 ? nLigne : 0;
}

int rechercherRangeeClic(const ModeleEtude &modele, int lY) {
    const GeometrieEtude &g = modele.geometrie;
    const double rangee =
        (g.nHauteurElement / 2.0 + lY + g.nEntreElementsY / 4.0) / g.nHauteurLigne;
    return rangee >= 0 && rangee < g.nNbLignes ? int(rangee) + 1 : 0;
}

PartieFluxI GEE_RechercherPointFluxISouris(const ModeleEtude &modele, PointLogique souris) {
    for (auto [place, lien] : modele.tabFluxI) {
        for (int i = 1; i <= lien.nNbPoints; ++i) {
            if (estPres(lien.tabPoints[i], souris))
                return {place, i};
        }
    }
    return {};
}

PartieFluxI GEE_RechercherSegmentFluxISouris(const ModeleEtude &modele, PointLogique souris) {
    for (auto [place, lien] : modele.tabFluxI) {
        for (int i = 1; i < lien.nNbPoints; ++i) {
            if (estSurSegment(lien.tabPoints[i], lien.tabPoints[i + 1], souris))
                return {place, i};
        }
    }
    return {};
}

etapes::ObjetClic rechercherObjetClic(const ModeleEtude &modele, PointLogique souris) {
    etapes::ObjetClic clic{souris};
    if ((clic.nIndEtape = GEE_RechercherEtapeClic(modele, souris)))
        return clic;
    if ((clic.nIndFluxH = GEE_RechercherLibelleFluxHSouris(modele, souris)))
        clic.fluxI.nIndFluxI = modele.tabFluxH[clic.nIndFluxH].nIndPremierFluxI;
    else if ((clic.fluxI = GEE_RechercherSegmentFluxISouris(modele, souris)).nIndFluxI)
        clic.nIndFluxH = modele.tabFluxI[clic.fluxI.nIndFluxI].nIndFluxH;
    else
        clic.nIndFluxV = GEE_RechercherFluxVClic(modele, souris);
    return clic;
}

int GEE_RechercherEtapeCase(const ModeleEtude &modele, Case place) {
    return premier(modele.tabEtapes, [&](const tEtape &etape) {
        return Case{etape.nColonne, etape.nLigne} == place;
    });
}

bool GEE_RechercherPresenceEtapeLigne(const ModeleEtude &modele, int nLigne) {
    return premier(modele.tabEtapes, [&](const tEtape &e) { return e.nLigne == nLigne; });
}

bool GEE_RechercherPresenceEtapeColonne(const ModeleEtude &modele, int nColonne) {
    return premier(modele.tabEtapes, [&](const tEtape &e) { return e.nColonne == nColonne; });
}

template <typename T> static int premierLibelle(const Liste<T> &liste, const QString &strLibelle) {
    return premier(liste, [&](const T &e) { return STR_MemeLibelle(e.strLibelle, strLibelle); });
}

int GEE_RechercherEtapeLibelle(const ModeleEtude &modele, const QString &strLibelle) {
    return premierLibelle(modele.tabEtapes, strLibelle);
}

int GEE_RechercherFluxHLibelle(const ModeleEtude &modele, const QString &strLibelle) {
    return premierLibelle(modele.tabFluxH, strLibelle);
}

int GEE_RechercherFluxVLibelle(const ModeleEtude &modele, const QString &strLibelle) {
    return premierLibelle(modele.tabFluxV, strLibelle);
}

bool GEE_RechercherPresenceFluxVEntreEtapes(const ModeleEtude &modele, int nIndAmont,
                                            int nIndAval) {
    return premier(modele.tabFluxV, [&](const tFluxV &flux) {
        return flux.nIndEtapeAmont == nIndAmont && flux.nIndEtapeAval == nIndAval;
    });
}

bool GEE_RechercherPresenceFluxVEtape(const ModeleEtude &modele, int nIndEtape) {
    return premier(modele.tabFluxV, [&](const tFluxV &flux) {
        return flux.nIndEtapeAmont == nIndEtape || flux.nIndEtapeAval == nIndEtape;
    });
}

bool GEE_RechercherConflitFluxIEtape(const ModeleEtude &modele, int nIndEtape, int nColonne) {
    return premier(modele.tabFluxI, [&](const tFluxI &lien) {
        int autre = 0;
        if (lien.nIndEtapeAmont == nIndEtape)
            autre = lien.nIndEtapeAval;
        else if (lien.nIndEtapeAval == nIndEtape)
            autre = lien.nIndEtapeAmont;
        return autre && modele.tabEtapes[autre].nColonne == nColonne;
    });
}

PlaceAncrage GEE_RechercherPositionAncrageFluxH(const ModeleEtude &modele, int nIndFluxH,
                                                PointLogique souris) {
    PlaceAncrage meilleure;
    int distance = std::numeric_limits<int>::max();
    for (int k = modele.tabFluxH[nIndFluxH].nIndPremierFluxI; k;
         k = modele.tabFluxI[k].nIndFluxISuivant) {
        const tFluxI &lien = modele.tabFluxI[k];
        for (int i = 1; i < lien.nNbPoints; ++i) {
            const PointLogique p = entre(lien.tabPoints[i], lien.tabPoints[i + 1]).borner(souris);
            const int d = arrondir(std::hypot(p.x - souris.x, p.y - souris.y));
            // At a corner the segment that the pointer stands in front of wins.
            const bool bEnFace = i % 2 ? p.x == souris.x : p.y == souris.y;
            if (d < distance || (d == distance && bEnFace)) {
                meilleure = {k, i, p};
                distance = d;
            }
        }
    }
    return meilleure;
}

PointLogique GEE_RechercherPositionAncrageFluxV(const ModeleEtude &modele, int nIndFluxV,
                                                PointLogique souris) {
    const tFluxV &flux = modele.tabFluxV[nIndFluxV];
    const RectLogique trait = entre({flux.lX1, flux.lY1}, {flux.lX2, flux.lY2});
    PointLogique ancrage = trait.borner(souris);
    // Not hidden behind a box: it goes to the edge, as far as the line reaches.
    if (const int nIndEtape = GEE_RechercherEtapeClic(modele, souris)) {
        const int lY = modele.tabEtapes[nIndEtape].lY;
        const double demi = modele.geometrie.nHauteurElement / 2.0;
        ancrage.y = arrondir(ancrage.y < lY ? lY - demi : lY + demi);
    }
    return trait.borner(ancrage);
}
