#include "plans/routing/routage.h"

#include "plans/drawing/deplacement.h"
#include "plans/drawing/flux.h"
#include "plans/routing/ancrage.h"
#include "plans/routing/donnees.h"
#include "plans/routing/libelles.h"
#include "study/regroupement.h"

#include <QVarLengthArray>

#include <algorithm>

namespace {

// The position with the 7 digits that the case file holds: a study that is read again looks the
// same.
float arrondirPosition(float f) {
    if (f == 0)
        return 0;
    const double fEchelle = std::pow(10, 6 - std::floor(std::log10(std::abs(f))));
    return float(std::nearbyint(f * fEchelle) / fEchelle);
}

} // namespace

void calculerPlacesManuelles(const GeometrieEtude &g, tLibelleFlux &flux) {
    if (!flux.bPosAutoLibelle) {
        flux.fXLibelle = arrondirPosition(flux.fXLibelle);
        flux.fYLibelle = arrondirPosition(flux.fYLibelle);
        const PointLogique coin = GEE_CalculerDeplacementLibelle(g, flux).borner(
            g.logique({flux.fXLibelle, flux.fYLibelle}));
        flux.lXLibelle = coin.x;
        flux.lYLibelle = coin.y;
    }
    if (!flux.bPosAutoAncrage) {
        flux.poserAncrage(g, {arrondirPosition(flux.fXAncrage), arrondirPosition(flux.fYAncrage)});
    }
}

void CAL_CalculerPointsFluxManuels(ModeleEtude &modele) {
    const GeometrieEtude &g = modele.geometrie;
    for (int l = 0; (l = modele.tabFluxI.suivante(l));) {
        if (modele.tabFluxI[l].bTraceAuto)
            continue;
        tFluxI &lien = modele.tabFluxI.modifier(l);
        for (int k = 1; k <= lien.nNbPoints; ++k) {
            PointGrille &p = lien.tabPointsGrille[k];
            p = {arrondirPosition(p.x), arrondirPosition(p.y)};
            lien.tabPoints[k] = g.logique(p);
        }
    }
    for (int f = 0; (f = modele.tabFluxH.suivante(f));)
        calculerPlacesManuelles(g, modele.tabFluxH.modifier(f));
    for (int f = 0; (f = modele.tabFluxV.suivante(f));)
        calculerPlacesManuelles(g, modele.tabFluxV.modifier(f));
}

namespace {

// Former traces would lead to others than those of the same study when it is read again.
void oublierTraces(ModeleEtude &modele) {
    for (int l = 0; (l = modele.tabFluxI.suivante(l));) {
        if (!modele.tabFluxI[l].bTraceAuto)
            continue;
        tFluxI &lien = modele.tabFluxI.modifier(l);
        lien.nNbPoints = 0;
        lien.tabPoints = {};
        lien.tabPointsGrille = {};
    }
}

// A vertical flow's anchor follows its line, which moves when the column gets or loses another.
void ramenerAncrage(const GeometrieEtude &g, tFluxV &flux) {
    const auto ramener = [](int &l, float &f, int nMin, int nMax, int nPas) {
        if (l >= nMin && l <= nMax)
            return;
        l = std::clamp(l, nMin, nMax);
        f = float(l) / float(nPas);
    };
    const auto [nMin, nMax] = std::minmax(flux.lY1, flux.lY2);
    ramener(flux.lXAncrage, flux.fXAncrage, flux.lX1, flux.lX1, g.nLargeurColonne);
    ramener(flux.lYAncrage, flux.fYAncrage, nMin, nMax, g.nHauteurLigne);
}

// The flows that leave one column share the width of its boxes, and their anchors descend in the
// gap under the upper ends. Manual anchors stay on the lines.
void CAL_CalculerPointsAccrocheFluxVer(ModeleEtude &modele) {
    const GeometrieEtude &g = modele.geometrie;
    if (modele.tabFluxV.estVide())
        return;
    std::vector<std::vector<int>> tabFluxVColonne(g.nNbColonnes + 1);
    for (const auto [f, flux] : modele.tabFluxV)
        tabFluxVColonne[modele.tabEtapes[flux.nIndEtapeAmont].nColonne].push_back(f);

    for (const std::vector<int> &colonne : tabFluxVColonne) {
        const int n = int(colonne.size());
        for (int k = 1; k <= n; ++k) {
            tFluxV &flux = modele.tabFluxV.modifier(colonne[k - 1]);
            const tEtape &u = modele.tabEtapes[flux.nIndEtapeAmont];
            const tEtape &d = modele.tabEtapes[flux.nIndEtapeAval];
            const double fBord = (u.lY < d.lY ? 0.5 : -0.5) * g.nHauteurElement;
            flux.lX1 = flux.lX2 = arrondir(u.lX + double(k * g.nLargeurElement) / (n + 1));
            flux.lY1 = arrondir(u.lY + fBord);
            flux.lY2 = arrondir(d.lY - fBord);
            if (flux.bPosAutoAncrage) {
                const double fEcart = double(k * g.nEntreEtapesY) / (n + 1);
                flux.placerAncrage(g, {flux.lX1, arrondir(std::min(flux.lY1, flux.lY2) + fEcart)});
            } else {
                ramenerAncrage(g, flux);
            }
            if (flux.bPosAutoLibelle)
                flux.lYLibelle = flux.lYAncrage; // and begins there when the anchor has to move
        }
    }
}

// Returns the lines of all links.
Obstacles tracer(Routage &r) {
    ModeleEtude &modele = r.modele;
    for (int b = 0; b < int(r.tabEtapesBande.size()); ++b) {
        FluxIBande bande;
        for (const int s : r.tabEtapesBande[b]) {
            CAL_EtablirListesFluxEtape(r, s, bande);
            CAL_CalculerSegFluxIEtape(r, s);
        }
        CAL_CalculerSegIntFluxIBande(r, b, bande);
    }
    for (const auto [f, flux] : modele.tabFluxH) {
        if (flux.bDivergent)
            CAL_TraiterFluxDivergent(r, f);
        else if (flux.bConvergent)
            CAL_TraiterFluxConvergent(r, f);
    }
    separerTraces(r);
    Obstacles lignes(r.g);
    for (const auto [l, lien] : modele.tabFluxI)
        lignes.ajouter(lien);
    montrerBouts(r, lignes);
    for (int l = 0; (l = modele.tabFluxI.suivante(l));) {
        tFluxI &lien = modele.tabFluxI.modifier(l);
        for (int k = 1; lien.bTraceAuto && k <= lien.nNbPoints; ++k)
            lien.tabPointsGrille[k] = modele.geometrie.grille(lien.tabPoints[k]);
    }
    return lignes;
}

using Segments = QVarLengthArray<RectLogique, 8>;

Segments segments(const tFluxI &lien) {
    Segments segments;
    for (int k = 1; k < lien.nNbPoints; ++k)
        segments.append(entre(lien.tabPoints[k], lien.tabPoints[k + 1]));
    return segments;
}

// As much of a rectangle as lies in another one.
RectLogique partie(const RectLogique &r, const RectLogique &cadre) {
    return entre(cadre.borner({r.gauche, r.haut}), cadre.borner({r.droite, r.bas}));
}

// The longer one of two segments; the first if they are alike.
RectLogique plusLong(const RectLogique &a, const RectLogique &b) {
    return std::ranges::max(a, b, {},
                            [](const RectLogique &s) { return s.largeur() + s.hauteur(); });
}

// The longest piece of a segment between the lines that come near to it and pass the test.
RectLogique pieceLibre(const RectLogique &segment, const Obstacles &lignes, int nPortee,
                       const auto &gene) {
    const PointLogique fin{segment.droite, segment.bas};
    QVarLengthArray<RectLogique, 64> prises{entre(fin, fin)};
    lignes.trouver(segment.elargi(nPortee, nPortee), [&](const Obstacle &ligne) {
        if (gene(ligne))
            prises.append(partie(ligne.zone, segment));
        return false;
    });
    std::ranges::sort(prises, {}, [](const RectLogique &r) { return r.gauche + r.haut; });
    RectLogique piece;
    PointLogique debut{segment.gauche, segment.haut};
    for (const RectLogique &prise : prises) {
        piece = plusLong(piece, {debut.x, debut.y, prise.gauche, prise.haut});
        debut = {std::max(debut.x, prise.droite), std::max(debut.y, prise.bas)};
    }
    return piece;
}

// Two flows look joined where the line of one runs through the anchor of the other. The anchor then
// goes to the middle of the longest piece near it that only lines of its own flow cross.
void degagerAncrage(const GeometrieEtude &g, const Obstacles &lignes, int nFlux,
                    const Segments &places, tLibelleFlux &flux) {
    const PointLogique ancrage = flux.ancrage();
    const int nPortee = tailleFleche(g);
    const RectLogique cercle = entre(ancrage, ancrage).elargi(nPortee, nPortee);
    const auto gene = [nFlux](const Obstacle &ligne) { return ligne.nFlux != nFlux; };
    if (!lignes.trouver(cercle, gene))
        return;
    const RectLogique environs = cercle.elargi(g.nLargeurColonne, g.nHauteurLigne);
    RectLogique piece;
    for (const RectLogique &place : places) {
        if (place.touche(environs))
            piece = plusLong(piece, pieceLibre(partie(place, environs), lignes, nPortee, gene));
    }
    if (piece == RectLogique())
        return;
    flux.placerAncrage(g, {(piece.gauche + piece.droite) / 2, (piece.haut + piece.bas) / 2});
}

// Stays in the gap under the upper end, and clear of the arrow head.
void degagerAncrage(const GeometrieEtude &g, const Obstacles &lignes, int nFlux, tFluxV &flux) {
    const int nPointe = flux.lY2 + (flux.lY1 < flux.lY2 ? -1 : 1) * tailleFleche(g);
    const auto [nHaut, nBas] = std::minmax(flux.lY1, nPointe);
    degagerAncrage(g, lignes, nFlux,
                   {{flux.lX1, nHaut, flux.lX1, std::min(nBas, nHaut + g.nEntreEtapesY)}}, flux);
}

// In the middle of a straight link, else at the end of the first segment.
void ancrer(const ModeleEtude &modele, const Obstacles &lignes, int nFlux, tFluxH &flux) {
    const tFluxI &lien = modele.tabFluxI[flux.nIndPremierFluxI];
    const PointLogique &p1 = lien.tabPoints[1], &p2 = lien.tabPoints[2];
    const int x = lien.nNbPoints == 2 ? arrondir((p2.x - p1.x) / 2.0 + p1.x) : p2.x;
    flux.placerAncrage(modele.geometrie, {x, p2.y});
    degagerAncrage(modele.geometrie, lignes, nFlux, segments(lien), flux);
}

} // namespace

void CAL_CalculerTraces(ModeleEtude &modele, bool bPlacementAutoLibelles) {
    CAL_CalculerPointsFluxManuels(modele);
    oublierTraces(modele);
    CAL_RegrouperFluxI(modele);
    CAL_CalculerPointsAccrocheFluxVer(modele);
    for (int f = 0; (f = modele.tabFluxH.suivante(f));) {
        if (modele.tabFluxH[f].bConvergent)
            CAL_TrierFluxConvergent(modele, f);
    }
    Routage routage(modele);
    Obstacles lignes = tracer(routage);

    for (const auto [l, lien] : modele.tabFluxI) {
        const tFluxH &flux = modele.tabFluxH[lien.nIndFluxH];
        if (!flux.bPosAutoAncrage && flux.nIndFluxIAncrage == l && lien.nNbPoints >= 2 &&
            !GEE_RechercherPresenceAncrageFluxI(modele, l))
            ramenerAncrageFluxH(modele, lien.nIndFluxH);
    }
    for (int f = 0; (f = modele.tabFluxV.suivante(f));) {
        tFluxV &flux = modele.tabFluxV.modifier(f);
        if (flux.bPosAutoAncrage)
            degagerAncrage(modele.geometrie, lignes, -f, flux);
        lignes.ajouter({entre({flux.lX1, flux.lY1}, {flux.lX2, flux.lY2}), -f});
    }
    for (int f = 0; (f = modele.tabFluxH.suivante(f));) {
        tFluxH &flux = modele.tabFluxH.modifier(f);
        if (flux.nIndPremierFluxI != 0 && flux.bPosAutoAncrage)
            ancrer(modele, lignes, f, flux);
    }

    PlacesLibelles places(routage, std::move(lignes), bPlacementAutoLibelles);
    for (int f = 0; (f = modele.tabFluxV.suivante(f));) {
        if (modele.tabFluxV[f].bPosAutoLibelle)
            places.placerFluxV(f);
    }
    for (int f = 0; (f = modele.tabFluxH.suivante(f));) {
        const tFluxH &flux = modele.tabFluxH[f];
        if (flux.nIndPremierFluxI != 0 && flux.bPosAutoLibelle)
            places.CAL_PlacerLibelleFlux(flux.bPosAutoAncrage ? flux.nIndPremierFluxI
                                                              : flux.nIndFluxIAncrage);
    }
    places.placerAutres();
}

bool tracesInchangees(const ModeleEtude &avant, const ModeleEtude &apres) {
    if (avant.geometrie != apres.geometrie || avant.tabFluxH != apres.tabFluxH ||
        avant.tabFluxI != apres.tabFluxI || avant.tabFluxV != apres.tabFluxV ||
        avant.tabEtapes.nombre() != apres.tabEtapes.nombre())
        return false;
    // Labels keep clear of the shadow of a step that has proofs.
    const auto obstacle = [](const tEtape &e) { return std::tie(e.lX, e.lY, e.bPresencePreuves); };
    for (const auto [s, etape] : apres.tabEtapes) {
        if (!avant.tabEtapes.contient(s) || obstacle(avant.tabEtapes[s]) != obstacle(etape))
            return false;
    }
    return true;
}
