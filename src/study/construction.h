#pragma once

#include "study/affaire.h"
#include "study/lignes.h"
#include "study/mesure.h"

#include <QSet>

// What a study's own tables say of other rows of the case file.
struct LiensAffaire {
    QSet<int> elementsAvecPreuves; // elements with a witness or an exhibit
    QList<tObjetAffaire> acteurs;
};

// Builds the study from its rows, whatever state they are in: what names a missing row is left out
// and told in `avertissements`, a chain of siblings ends where it comes back to itself, and a
// manual position with a part missing is automatic. The vocabulary, the label of the template and
// the automatic traces are left to the caller.
// Throws Erreur when a step stands where no grid can reach.
ModeleEtude construireModele(const LignesEtude &lignes, const LiensAffaire &liens,
                             const MesureTexte &mesure, QStringList &avertissements);
