#pragma once

#include "plans/drawing/retour.h"
#include "plans/drawing/surface.h"
#include "study/modele.h"

#include <array>

// Everything that the user sees of the two plans. The surface brings the mapping; a study is drawn
// by the same code on the screen, on paper and in pictures.

enum class Sortie { Ecran, Impression, Exportation };

struct OptionsDessin {
    Sortie sortie = Sortie::Ecran;
    bool bVue = false; // the overview on the screen: too small for texts
    // Colours on paper and in pictures; the screen always has them.
    bool bCouleurEtapes = true;
    bool bCouleurFlux = true;
    bool bCouleurElements = true;

    bool bExportationGIF = false; // anchors take the colour that the picture shows as transparent

    bool bPresenceGrille = true;
    bool bPresenceCoordonneesEtapes = false;
    bool bPresenceCoordonneesElements = false;
    int lCouleurFond = 0xE6E6E6;    // of the plans: that of the buttons, or white
    int lCouleurBoutons = 0xE6E6E6; // the system's colour of buttons
    // The fill of each judgement; 0 is none.
    std::array<int, 5> couleursJugement{nBlanc, 0x95FF95, 0x60A4F4, 0x8080FF, 0xFFDEAD};

    bool enCouleur(bool bCouleur) const { return sortie == Sortie::Ecran || bCouleur; }
    bool avecTextes() const { return sortie != Sortie::Ecran || !bVue; }
};

constexpr int nTransparentGIF = 0xBDCED6;

// The lines that part the cells; they stand out a little from the ground.
inline int couleurGrille(const OptionsDessin &options) {
    return options.lCouleurFond == nBlanc ? options.lCouleurBoutons : nBlanc;
}

// The steps plan: grid first, then the plan, then the frame of the zoomed view in the overview.
void AFE_DessinerGrille(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface);
void AFE_DessinerPlan(const ModeleEtude &modele, const OptionsDessin &options, Surface &surface);

constexpr int nLargeurActeurs = 145;
constexpr int lCouleurActeur = 0xFF8080;

// The actors strip, nLargeur units wide: the boundaries of its rows, then the actors.
void AFE_DessinerLignesActeurs(const ModeleEtude &modele, int nLargeur,
                               const OptionsDessin &options, Surface &surface);
void AFE_DessinerActeurs(const ModeleEtude &modele, int nLargeur, const OptionsDessin &options,
                         Surface &surface);
// Its ground and right border on paper and in pictures, for the rows in use; drawn before them.
void AFE_DessinerCadreActeurs(const ModeleEtude &modele, int nLargeur, int nNbLignesUtiles,
                              const OptionsDessin &options, Surface &surface);

// What the box of an element is filled with.
int couleurElement(const ModeleEtude &modele, const tElement &element,
                   const OptionsDessin &options);
// The hypotheses plan from an element on, as it was laid out; the root itself is never drawn.
void AFH_DessinerPlan(const ModeleEtude &modele, int nIndElement, const OptionsDessin &options,
                      Surface &surface);
// The headings above it.
void AFH_DessinerConcepts(const ModeleEtude &modele, const OptionsDessin &options,
                          Surface &surface);

// The box of one heading.
struct TitreConcept {
    RectLogique cadre;
    int lCouleur;
};
TitreConcept titreConcept(const ModeleEtude &modele, Concept notion);
// The size of their texts: the same for all, so that the longest one fits.
double tailleConcepts(const ModeleEtude &modele, const MesureTexte &mesure);

// The frame of the zoomed view (AFE_CalculerVue, AFH_CalculerVue) in an overview.
void AFE_DessinerVue(const RectLogique &vue, Surface &surface);

// What a gesture shows, above everything else; it is seen on every colour.
void dessinerRetour(const Retour &retour, Surface &surface);
