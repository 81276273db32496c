#pragma once

#include "casefile/fiche.h"
#include "foundation/odbc.h"
#include "study/concurrence.h"

// The one reader and the one writer of witnesses, exhibits and actors, with their attached files.

// Somebody else has destroyed it, or all of these.
class ErreurFicheAbsente : public ErreurLigneAbsente {
public:
    explicit ErreurFicheAbsente(const QString &strLibelle)
        : ErreurFicheAbsente(QStringList{strLibelle}) {}
    explicit ErreurFicheAbsente(const QStringList &libelles);
};

// All of a kind, in two queries; in the order of their labels, namesakes by identifier.
QList<Fiche> lireFiches(Connexion &connexion, TypeFiche type);
// Those of these identifiers that are there, by identifier.
QList<Fiche> lireFiches(Connexion &connexion, TypeFiche type, const QList<int> &identifiants);
// One, as it is now. Throws ErreurFicheAbsente, which names it by the label given.
Fiche lireFiche(Connexion &connexion, TypeFiche type, const tObjetAffaire &objet);
// The first other than lIdSauf that has this label, whatever its case; 0 when there is none.
int rechercherFicheLibelle(Connexion &connexion, TypeFiche type, const QString &strLibelle,
                           int lIdSauf = 0);
// What the records have in one of their fields, each text once, in order.
QStringList lireValeursFiches(Connexion &connexion, TypeFiche type, QString Fiche::*membre);
// In how many fields that both have, their labels apart, two records of a kind say the same.
int compterAccords(TypeFiche type, const Fiche &a, const Fiche &b);
// Whether any study cites it as a proof, or has it on a lane.
bool estFicheUtilisee(Connexion &connexion, TypeFiche type, int lId);

// The writers run inside the caller's transaction. Those that need a stored record throw
// ErreurFicheAbsente when it is gone.

// With its files, under a new identifier. Returns it as it is stored.
Fiche insererFiche(Connexion &connexion, TypeFiche type, Fiche fiche);
// All its texts; not its files.
void modifierFiche(Connexion &connexion, TypeFiche type, const Fiche &fiche);
// Its files in place of those that it has, all under new identifiers.
void remplacerFichiers(Connexion &connexion, TypeFiche type, const Fiche &fiche);
// What was changed in a record that looked like `avant`. All else stays as somebody else may have
// written it since. Returns it as it is stored.
Fiche retoucherFiche(Connexion &connexion, TypeFiche type, const Fiche &avant, const Fiche &apres,
                     Concurrence &autres);
// It leaves the proofs and lanes of all studies. Exhibits cited under a witness stay as free ones,
// and he stays cited without them. The documents on disk are not touched.
void detruireFiche(Connexion &connexion, TypeFiche type, const tObjetAffaire &objet);
