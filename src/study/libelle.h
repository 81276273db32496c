#pragma once

#include "study/mesure.h"
#include "study/modele.h"

// Sets the size of a flow's label: the text, and below it the condition in parentheses.
void mesurerLibelle(tLibelleFlux &flux, const MesureTexte &mesure);
