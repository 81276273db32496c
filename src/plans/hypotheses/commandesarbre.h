#pragma once

#include "study/edition.h"
#include "study/sujet.h"

// The commands that change which elements the tree has and where they stand. None takes the root.

// The texts may come later: what is refused without them is refused with them. The new element then
// has the last slot of the study.
Edition CreerElementFils(const ModeleEtude &modele, int nIndPere, const TexteObjet &texte = {});
Edition CreerElementFrere(const ModeleEtude &modele, int nIndFrere, const TexteObjet &texte = {});

// Why an element can't be given another parent, whichever; empty when it can.
QString refusAttache(const ModeleEtude &modele, int nIndElement);
// With all that stands under it, as the last child of nIndPere.
Edition AttacherElement(const ModeleEtude &modele, int nIndElement, int nIndPere);
// After another of its siblings; 0: before them all.
Edition DeplacerElement(const ModeleEtude &modele, int nIndElement, int nIndPrecedent);

// Without bDescendance an element that has children is refused. A step only leaves the tree.
Edition DetruireElement(const ModeleEtude &modele, int nIndElement, bool bDescendance);

// bBranche: all that stands under it too.
Edition DeployerElement(int nIndElement, bool bBranche);
Edition ReplierElement(int nIndElement, bool bBranche);
