#include "plans/drawing/flux.h"

#include "plans/drawing/attache.h"
#include "plans/drawing/texte.h"
#include "study/libelle.h"

#include <algorithm>

int tailleFleche(const GeometrieEtude &g) {
    return arrondir(g.nHauteurLibelle / 4.0);
}

std::optional<PointLogique> departAttache(const GeometrieEtude &g, const RectLogique &libelle,
                                          PointLogique ancrage) {
    const PointLogique proche = libelle.borner(ancrage);
    const int nEcart = std::max(std::abs(proche.x - ancrage.x), std::abs(proche.y - ancrage.y));
    return nEcart > tailleFleche(g) + 2 ? attacheLibelle(libelle, ancrage) : std::nullopt;
}

namespace {

RectLogique encombrement(std::span<const PointLogique> points) {
    const auto [gauche, droite] = std::ranges::minmax(points, {}, &PointLogique::x);
    const auto [haut, bas] = std::ranges::minmax(points, {}, &PointLogique::y);
    return {gauche.x, haut.y, droite.x, bas.y};
}

std::span<const PointLogique> trace(const tFluxI &fluxI) {
    return std::span(fluxI.tabPoints).subspan(1, size_t(fluxI.nNbPoints));
}

void dessinerAncrage(const tLibelleFlux &flux, int d, int lCouleurCercle, Surface &surface) {
    const int x = flux.lXAncrage;
    const int y = flux.lYAncrage;
    if (flux.bAvecCondition) {
        const int r = d + 1;
        surface.polygone(
            std::array<PointLogique, 4>{{{x - r, y}, {x, y - r}, {x + r, y}, {x, y + r}}},
            {.fond = nBlanc});
    } else if (!flux.strLibelle.isEmpty()) {
        const RectLogique cercle = d > 4 ? RectLogique{x - d + 1, y - d + 1, x + d - 1, y + d - 1}
                                         : RectLogique{x - 2, y - 2, x + 4, y + 4};
        surface.ellipse(cercle, {.fond = lCouleurCercle});
    }
}

void dessinerLibelle(const tLibelleFlux &flux, const OptionsDessin &options, Surface &surface) {
    const RectLogique cadre = flux.boiteLibelle();
    if (flux.nLargeurLibelle == 0 || !surface.visible().touche(cadre))
        return;
    if (!options.avecTextes()) {
        surface.rectangle(cadre, {});
        return;
    }
    // Room enough for a renderer that writes wider than the text was measured.
    const RectLogique large{cadre.gauche, cadre.haut, cadre.droite + cadre.largeur(), cadre.bas};
    surface.texte(
        {.lignes = couperEnLignes(texteLibelle(flux), large.largeur(), surface), .cadre = large});
}

// The tie from the label to the anchor, and the anchor.
void dessinerAttache(const tLibelleFlux &flux, const GeometrieEtude &g, int lCouleurCercle,
                     Surface &surface) {
    const int d = tailleFleche(g);
    const PointLogique ancrage = flux.ancrage();
    const RectLogique libelle = flux.boiteLibelle();
    const bool bLibelle = flux.nLargeurLibelle != 0;
    const std::array coins{PointLogique{ancrage.x - d - 2, ancrage.y - d - 2},
                           PointLogique{ancrage.x + d + 2, ancrage.y + d + 2},
                           PointLogique{libelle.gauche, libelle.haut},
                           PointLogique{libelle.droite, libelle.bas}};
    if (!surface.visible().touche(encombrement(std::span(coins).first(bLibelle ? 4 : 2))))
        return;
    if (const auto depart = departAttache(g, libelle, ancrage))
        surface.ligne(*depart, ancrage, {});
    dessinerAncrage(flux, d, lCouleurCercle, surface);
}

// An arrow head with its tip at `pointe`; `sens` is one unit along one of the axes.
void dessinerFleche(PointLogique pointe, PointLogique sens, int d, const Style &style,
                    Surface &surface) {
    if (!surface.visible().touche({pointe.x - d, pointe.y - d, pointe.x + d, pointe.y + d}))
        return;
    const PointLogique base{pointe.x - sens.x * d, pointe.y - sens.y * d};
    const PointLogique ecart{sens.y * d, sens.x * d};
    surface.polygone(
        std::array<PointLogique, 3>{
            {pointe, {base.x - ecart.x, base.y - ecart.y}, {base.x + ecart.x, base.y + ecart.y}}},
        style);
}

Style styleFleche(const tLibelleFlux &flux, int lCouleur, bool bCouleur) {
    if (!bCouleur)
        return {.trait = nNoir, .fond = nNoir};
    return {.trait = lCouleur, .fond = flux.strCommentaire.isEmpty() ? lCouleur : nRouge};
}

} // namespace

void dessinerFluxV(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface) {
    const bool bCouleur = options.enCouleur(options.bCouleurFlux);
    const int lCouleur = bCouleur ? modele.couleurs.lCouleurFluxV : nNoir;
    const RectLogique visible = surface.visible();
    for (const auto &[place, flux] : modele.tabFluxV) {
        const PointLogique debut{flux.lX1, flux.lY1}, fin{flux.lX2, flux.lY2};
        if (visible.touche(entre(debut, fin)))
            surface.ligne(debut, fin, {.trait = lCouleur});
        dessinerAttache(flux, modele.geometrie, bCouleur ? options.lCouleurFond : nBlanc, surface);
    }
}

void dessinerLibellesFluxV(const ModeleEtude &modele, const OptionsDessin &options,
                           Surface &surface) {
    for (const auto &[place, flux] : modele.tabFluxV)
        dessinerLibelle(flux, options, surface);
}

void dessinerFluxH(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface) {
    const bool bCouleur = options.enCouleur(options.bCouleurFlux);
    const Style style{.trait = bCouleur ? modele.couleurs.lCouleurFluxH : nNoir};
    const RectLogique visible = surface.visible();
    for (const auto &[place, fluxI] : modele.tabFluxI) {
        if (fluxI.nNbPoints > 0 && visible.touche(encombrement(trace(fluxI))))
            surface.polyligne(trace(fluxI), style);
    }
    const int lCouleurCercle = !bCouleur                 ? nBlanc
                               : options.bExportationGIF ? nTransparentGIF
                                                         : options.lCouleurFond;
    for (const auto &[place, flux] : modele.tabFluxH) {
        dessinerAttache(flux, modele.geometrie, lCouleurCercle, surface);
        dessinerLibelle(flux, options, surface);
    }
}

void dessinerFleches(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface) {
    const bool bCouleur = options.enCouleur(options.bCouleurFlux);
    const int d = tailleFleche(modele.geometrie);
    for (const auto &[place, flux] : modele.tabFluxV) {
        dessinerFleche({flux.lX2, flux.lY2}, {0, flux.lY1 < flux.lY2 ? 1 : -1}, d,
                       styleFleche(flux, modele.couleurs.lCouleurFluxV, bCouleur), surface);
    }
    for (const auto &[place, fluxI] : modele.tabFluxI) {
        if (fluxI.nNbPoints < 2)
            continue;
        const PointLogique pointe = trace(fluxI).back();
        const int origineX = fluxI.tabPoints[size_t(fluxI.nNbPoints - 1)].x;
        dessinerFleche(
            pointe, {origineX < pointe.x ? 1 : -1, 0}, d,
            styleFleche(modele.tabFluxH[fluxI.nIndFluxH], modele.couleurs.lCouleurFluxH, bCouleur),
            surface);
    }
}
