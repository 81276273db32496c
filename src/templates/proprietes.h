#pragma once

#include "study/modele.h"

class Connexion;

// What the dialogs of properties and parameters read and write in the case file, beyond the study
// in memory.

QString lireCommentaireEtude(Connexion &connexion, int lIdEtude);
void ecrireCommentaireEtude(Connexion &connexion, int lIdEtude, const QString &strCommentaire);

QString lireDescriptionAffaire(Connexion &connexion);
void ecrireDescriptionAffaire(Connexion &connexion, const QString &strDescription);

// Whether a study of the case bears the label, whatever its case.
bool existeEtude(Connexion &connexion, const QString &strLibelle);

// Give every study of the case the boxes of this one, or the colours of its flows; also those that
// other users hold.
void generaliserElements(Connexion &connexion, const ModeleEtude &modele);
void generaliserFlux(Connexion &connexion, const ModeleEtude &modele);
