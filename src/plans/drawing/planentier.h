#pragma once

#include "plans/drawing/dessin.h"

enum class GenrePlan { Etapes, Hypotheses };

// The steps plan, or the tree from one of its elements on.
struct ChoixPlan {
    GenrePlan genre = GenrePlan::Etapes;
    int nIndElement = ModeleEtude::nRacine;
};

// What surrounds the steps plan; a tree is always framed alike.
enum class Cadrage {
    Image,       // the plan alone
    AvecActeurs, // the actors strip at its left
    Mosaique,    // the plan alone, with the same margin below as above
    Grille       // the same within all its grid, also where that is empty
};

// A whole plan as it leaves the program: on paper, in a file, on the clipboard. It holds a copy of
// the study, in which it lays out its branch.
class PlanEntier {
public:
    PlanEntier(ModeleEtude modele, ChoixPlan choix, Cadrage cadrage);

    const ModeleEtude &modele() const { return m_modele; }
    const ChoixPlan &choix() const { return m_choix; }
    // In logical units, margins included.
    QSize taille() const { return {m_etendue.largeur(), m_etendue.hauteur()}; }

    // Draws from (0, 0) to taille(), for a white ground, which it leaves to the caller. `options`:
    // those of the screen, with the output and the choice of colours set.
    void dessiner(OptionsDessin options, Surface &surface) const;

private:
    ModeleEtude m_modele;
    ChoixPlan m_choix;
    Cadrage m_cadrage;
    RectLogique m_etendue; // in the plan's own coordinates
};
