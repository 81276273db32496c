#pragma once

#include "study/edition.h"

// The commands that change how many columns and rows the steps plan has. What stands after the
// place moves with them: steps, actors, and traces drawn by hand.

// The new column or row comes after column or row n; 0 puts it first.
Edition AjouterColonne(const ModeleEtude &modele, int n);
Edition AjouterLigne(const ModeleEtude &modele, int n);

// Nothing is done when a step stands in column or row n, or when it is the only one. The actor of a
// row leaves the study with it.
Edition DetruireColonne(const ModeleEtude &modele, int n);
Edition DetruireLigne(const ModeleEtude &modele, int n);
