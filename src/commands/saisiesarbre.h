#pragma once

class Atelier;

// The commands of the hypotheses plan for which the user types something, in a dialog or in place.
// bCtrl asks for the short way, without a dialog; at the natural size only.

// A child of the element, or its next sibling.
void CreerElement(Atelier &atelier, int nIndElement, bool bFrere, bool bCtrl);
void ModifierElement(Atelier &atelier, int nIndElement, bool bCtrl);
