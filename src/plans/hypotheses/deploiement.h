#pragma once

#include "study/modele.h"

// These unfold and fold on the screen only: nothing of it is stored. What has no
// children is neither, and the root is always unfolded.

void DeployerTout(ModeleEtude &modele);
void ReplierTout(ModeleEtude &modele);
bool TesterToutDeploiement(const ModeleEtude &modele);
bool TesterToutRepliement(const ModeleEtude &modele);

// Whether one of the element's ancestors is folded.
bool estCache(const ModeleEtude &modele, int nIndElement);
void deployerAncetres(ModeleEtude &modele, int nIndElement);
