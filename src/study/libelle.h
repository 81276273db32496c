#pragma once

#include "study/mesure.h"
#include "study/modele.h"

// What the label of a flow says: its text, and its condition in parentheses on a line of its own.
QString texteLibelle(const tLibelleFlux &flux);

// Gives the labels their sizes, but for flows that say the same as before.
void mesurerLibelles(const ModeleEtude &avant, ModeleEtude &apres, const MesureTexte &mesure);
