#pragma once

#include "study/modele.h"

class Connexion;
class MesureTexte;

// What the dialogs of properties and parameters read and write in the case file, beyond the study
// in memory.

QString lireDescriptionAffaire(Connexion &connexion);
void ecrireDescriptionAffaire(Connexion &connexion, const QString &strDescription);

// Give every study of the case the boxes of this one, or the colours of its flows; also those that
// other users hold.
void generaliserElements(Connexion &connexion, const ModeleEtude &modele,
                         const MesureTexte &mesure);
void generaliserFlux(Connexion &connexion, const ModeleEtude &modele);
