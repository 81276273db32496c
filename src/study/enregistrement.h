#pragma once

#include "foundation/odbc.h"
#include "study/edition.h"

// How an edit reaches the case file.

// A whole edit, in one transaction: `planifier` changes a copy of the study, new records get their
// identifiers, `ecrire` writes its own rows, the copy is made whole (accorderEtude) and routed by
// `tracer`, and what then differs is written. Each of the three may be empty, and none may open a
// window. Returns the study to adopt. When anything throws, the file is as it was, and `modele` is
// still the study.
ModeleEtude modifierEtude(Connexion &connexion, const ModeleEtude &modele,
                          const Planification &planifier, const Planification &tracer = {},
                          const Ecriture &ecrire = {});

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
