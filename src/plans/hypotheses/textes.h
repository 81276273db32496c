#pragma once

#include "study/edition.h"
#include "study/sujet.h"

// The label and the comment of a step or of an element, from whichever plan they are changed.

// The element under which a subject stands; the root for a step, also outside the tree.
int pereSujet(const ModeleEtude &modele, Sujet sujet);
// What the children of an element are.
Concept conceptFils(const ModeleEtude &modele, int nIndPere);

// Whether a child of this element bears the label, whatever its case. Under the root all the steps
// of the study count.
bool estLibellePris(const ModeleEtude &modele, int nIndPere, const QString &strLibelle);

Edition modifierSujet(Sujet sujet, const TexteObjet &texte);
// For a label typed in place. Its question, if any, is whether to take a label that is in use.
Edition renommerSujet(const ModeleEtude &modele, Sujet sujet, const QString &strLibelle);
