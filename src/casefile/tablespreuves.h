#pragma once

#include "casefile/preuves.h"
#include "foundation/odbc.h"

#include <QHash>

// The one reader and the one writer of proofs.

// Witnesses and exhibits come in the order of their labels, namesakes by identifier. Testimonies
// and characteristics follow their chain, or what is left of it, part by part.
Preuves lirePreuves(Connexion &connexion, int lIdElement);
// The same for several steps and elements, or for all of a study: those that have any, by their
// identifiers.
QHash<int, Preuves> lirePreuvesElements(Connexion &connexion, const QList<int> &identifiants);
QHash<int, Preuves> lirePreuvesEtude(Connexion &connexion, int lIdEtude);

// Both writers run inside the caller's transaction. Of witnesses and exhibits only the identifiers
// count; they throw ErreurFicheAbsente, which names it, when one is gone. Testimonies and
// characteristics are written as they are given: those without an identifier get one, and those
// that somebody has purged meanwhile come back.

// For an element that cites none of these witnesses and free exhibits yet.
void ajouterPreuves(Connexion &connexion, int lIdElement, const Preuves &preuves);
// The same for many, each given by its identifier; much quicker than one by one.
using PreuvesElements = QList<std::pair<int, Preuves>>;
void ajouterPreuves(Connexion &connexion, const PreuvesElements &elements);
// In place of those that it has. What is no longer cited stays until the next purge.
void remplacerPreuves(Connexion &connexion, int lIdElement, const Preuves &preuves);

// Writes the texts of a testimony or a characteristic by itself, and returns its identifier.
int ecrireComplement(Connexion &connexion, Famille famille, const Complement &complement);
