#include "plans/drawing/boite.h"
#include "plans/drawing/disposition.h"
#include "plans/drawing/texte.h"

namespace {

class PeintreArbre {
public:
    PeintreArbre(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface)
        : m_modele(modele)
        , m_g(modele.geometrie)
        , m_options(options)
        , m_surface(surface)
        , m_visible(surface.visible()) {}

    void dessinerLiens(int nIndElement) {
        const tElement &element = m_modele.tabElements[nIndElement];
        if (!estDeploye(element))
            return;
        const int droite = element.lX + m_g.nLargeurElement;
        const int milieu = arrondir(droite + m_g.nEntreElementsX / 2.0);
        const bool bRacine = nIndElement == ModeleEtude::nRacine;
        if (!bRacine)
            ligne({droite, element.lY}, {milieu, element.lY});
        for (int f = element.nIndPremierFils; f; f = m_modele.tabElements[f].nIndFrereSuivant) {
            const tElement &fils = m_modele.tabElements[f];
            if (!bRacine) {
                ligne({milieu, element.lY}, {milieu, fils.lY});
                ligne({milieu, fils.lY}, {fils.lX, fils.lY});
            }
            dessinerLiens(f);
        }
    }

    void dessinerElements(int nIndElement) {
        const tElement &element = m_modele.tabElements[nIndElement];
        if (nIndElement != ModeleEtude::nRacine)
            dessinerElement(element);
        if (!estDeploye(element))
            return;
        for (int f = element.nIndPremierFils; f; f = m_modele.tabElements[f].nIndFrereSuivant)
            dessinerElements(f);
    }

private:
    void ligne(PointLogique a, PointLogique b) {
        if (m_visible.touche(entre(a, b)))
            m_surface.ligne(a, b, {});
    }

    void dessinerElement(const tElement &element) {
        const RectLogique cadre = cadreBoite(m_g, element.lX, element.lY);
        // Beside the box: the sign that it can be opened; below it: its number.
        if (!m_visible.touche({cadre.gauche, cadre.haut, cadre.droite + m_g.nEntreElementsX,
                               cadre.bas + m_g.nEntreElementsY}))
            return;
        const bool bCouleur = m_options.enCouleur(m_options.bCouleurElements);
        const bool bEtape = element.nType == TypeElement::Etape;
        dessinerBoite(
            {.lX = element.lX,
             .lY = element.lY,
             .style = {.trait = bCouleur && bEtape ? nBleu : nNoir,
                       .fond = bCouleur ? couleurElement(m_modele, element, m_options) : nBlanc},
             .lCouleurCommentaire = bCouleur ? nRouge : nNoir,
             .nRetraitTexte = 2,
             .bPresencePreuves = element.bPresencePreuves,
             .bCommentaire = !element.strCommentaire.isEmpty(),
             .strLibelle = element.strLibelle,
             .strCoordonnees =
                 m_options.bPresenceCoordonneesElements ? element.strCoordonnees : QString()},
            m_g, m_options, m_surface);
        const bool bDeploye = estDeploye(element);
        if (element.nIndPremierFils && (!bDeploye || m_options.sortie == Sortie::Ecran))
            dessinerSigne({cadre.droite + 2, cadre.haut}, bDeploye);
    }

    // A minus sign on what is deployed, a plus sign on what is folded. Its bars are flat
    // rectangles, which end with the box at every zoom.
    void dessinerSigne(PointLogique coin, bool bDeploye) {
        const auto [x, y] = coin;
        const Style barre{.trait = nSansCouleur, .fond = nNoir};
        m_surface.rectangle({x, y, x + 7, y + 7}, {.fond = nBlanc});
        m_surface.rectangle({x, y + 3, x + 7, y + 3}, barre);
        if (!bDeploye)
            m_surface.rectangle({x + 3, y, x + 3, y + 7}, barre);
    }

    const ModeleEtude &m_modele;
    const GeometrieEtude &m_g;
    const OptionsDessin &m_options;
    Surface &m_surface;
    RectLogique m_visible;
};

// Half the height of a heading in the concepts band.
constexpr int nDemiHauteurTitre = 15;

} // namespace

int couleurElement(const ModeleEtude &modele, const tElement &element,
                   const OptionsDessin &options) {
    switch (element.nType) {
    case TypeElement::Argument:
        return modele.couleurs.lCouleurArgument;
    case TypeElement::Contre:
        return modele.couleurs.lCouleurContre;
    default:
        return options.couleursJugement.at(element.nJugement);
    }
}

void AFH_DessinerPlan(const ModeleEtude &modele, int nIndElement, const OptionsDessin &options,
                      Surface &surface) {
    PeintreArbre peintre(modele, options, surface);
    peintre.dessinerLiens(nIndElement);
    peintre.dessinerElements(nIndElement);
}

TitreConcept titreConcept(const ModeleEtude &modele, Concept notion) {
    const GeometrieEtude &g = modele.geometrie;
    const int gauche = int(notion) * g.pasElements();
    const std::array fonds{nBlanc, nBlanc, modele.couleurs.lCouleurArgument,
                           modele.couleurs.lCouleurContre};
    return {{gauche, -nDemiHauteurTitre, gauche + g.nLargeurElement, nDemiHauteurTitre},
            fonds.at(size_t(notion))};
}

double tailleConcepts(const ModeleEtude &modele, const MesureTexte &mesure) {
    constexpr double tailleMin = 9, tailleMax = 19;
    int nLargeurMax = 1;
    for (Concept notion : conceptsArbre)
        nLargeurMax = std::max(nLargeurMax,
                               mesure.mesurer(modele.Chaines.mot(notion, Tournure::Nom)).width());
    const int nLargeur = modele.geometrie.nLargeurElement - 8;
    return std::clamp(double(nTaillePlans) * nLargeur / nLargeurMax, tailleMin, tailleMax);
}

void AFH_DessinerConcepts(const ModeleEtude &modele, const OptionsDessin &options,
                          Surface &surface) {
    const GeometrieEtude &g = modele.geometrie;
    const int pas = g.pasElements();
    const double taille = tailleConcepts(modele, surface);
    for (Concept notion : conceptsArbre) {
        const auto [cadre, lCouleur] = titreConcept(modele, notion);
        surface.rectangle(cadre, {.trait = nBleu, .fond = lCouleur, .nEpaisseur = 2});
        if (options.avecTextes()) {
            const RectLogique place{cadre.gauche + 2, cadre.haut + 2, cadre.droite - 1,
                                    cadre.bas - 2};
            const int nLargeur = int(place.largeur() * nTaillePlans / taille);
            const QString &strTitre = modele.Chaines.mot(notion, Tournure::Nom);
            surface.texte({.lignes = lignesVisibles(strTitre, nLargeur, 1, surface),
                           .cadre = place,
                           .bCentre = true,
                           .taille = taille,
                           .couleur = nBleu});
        }
    }

    const double s = arrondir(g.nHauteurLibelle / 2.0) / 2.0;
    const Style plein{.trait = nBleu, .fond = nBleu};
    for (int k = 0; k < 4; ++k) {
        const int droite = k * pas + g.nLargeurElement;
        const double milieu = k * pas + g.nLargeurElement / 2.0;
        surface.polygone(
            std::array<PointLogique, 3>{{{arrondir(milieu - s), nDemiHauteurTitre},
                                         {arrondir(milieu + s), nDemiHauteurTitre},
                                         {arrondir(milieu), arrondir(s + nDemiHauteurTitre)}}},
            plein);
        if (k < 3) {
            surface.polygone(
                std::array<PointLogique, 3>{
                    {{droite, arrondir(-s)}, {droite, arrondir(s)}, {arrondir(droite + s), 0}}},
                plein);
        }
    }
}
