#pragma once

#include "study/mesure.h"
#include "study/modele.h"

// What the label of a flow says: its text, and its condition in parentheses on a line of its own.
QString texteLibelle(const tLibelleFlux &flux);

// Sets the size of the label.
void mesurerLibelle(tLibelleFlux &flux, const MesureTexte &mesure);
