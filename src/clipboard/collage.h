#pragma once

#include "clipboard/reprise.h"
#include "study/edition.h"
#include "study/grille.h"
#include "study/sujet.h"

// What was copied, as one edit of a study.

// Brings the copied witnesses and exhibits into the case, in the transaction of the edit.
using Reprendre = std::function<RepriseCitations(Connexion &connexion)>;

// A step into a free cell. When it stood in the tree it comes last there, with its branch.
Edition CollerEtape(const ModeleEtude &modele, Case place, const FormatInterne &copie,
                    const Reprendre &reprendre);

// A branch as the last child of an element of the kind above.
Edition CollerElement(int nIndPere, const FormatInterne &copie, const Reprendre &reprendre);

// Cites the witnesses and the exhibits that the step or element doesn't cite yet. A witness counts
// as cited when he only produced an exhibit; an exhibit doesn't unless it is free.
Edition associerFiches(Sujet sujet, const FormatInterne &copie, const Reprendre &reprendre);
