#pragma once

#include "foundation/odbc.h"
#include "study/modele.h"

#include <functional>

// How an edit reaches the case file.

// A whole edit: `planifier` changes a copy of the study, new records get their identifiers, and
// what then differs is written in one transaction. Returns the study to adopt. When anything
// throws, `planifier` included, the file is as it was, and `modele` is still the study.
//
// `planifier` may read and write the file through the same connection; it must not open a window.
ModeleEtude modifierEtude(Connexion &connexion, const ModeleEtude &modele,
                          const std::function<void(ModeleEtude &)> &planifier);

// The parts of it, for a caller with a transaction of its own.

// Gives an identifier to every record that has none.
void attribuerIdentifiants(Connexion &connexion, ModeleEtude &modele);

// Writes the rows and columns in which two states of one study differ. What both have in common is
// not written, even where the file says something else. Testimonies and characteristics that only
// deleted elements cited go with them.
// Throws ErreurLigneAbsente when a row to change is no longer there.
void enregistrerDifference(Connexion &connexion, const ModeleEtude &avant,
                           const ModeleEtude &apres);

// Deletes the testimonies and characteristics that no proof cites.
void DetruireTemoignagesCaracteristiquesNonUtilises(Connexion &connexion);
