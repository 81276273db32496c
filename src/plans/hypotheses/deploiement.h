#pragma once

#include "study/modele.h"

// Whole trees are unfolded and folded on the screen only: nothing of it is stored. What has no
// children is neither, and the root is always unfolded.

void DeployerTout(ModeleEtude &modele);
void ReplierTout(ModeleEtude &modele);
bool TesterToutDeploiement(const ModeleEtude &modele);
bool TesterToutRepliement(const ModeleEtude &modele);
