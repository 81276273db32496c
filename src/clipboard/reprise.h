#pragma once

#include "clipboard/formatinterne.h"
#include "foundation/odbc.h"

#include <QHash>

// How witnesses, exhibits and actors go from one case to another, or to the same.

// The records that these proofs cite, by identifier; witnesses who only produced an exhibit last.
FichesCitees lireFichesCitees(Connexion &connexion, const QHash<int, Preuves> &preuves);

// Where records of one kind are in the case that has taken them in.
struct Reprise {
    QHash<int, int> identifiants; // by those of the source
    QList<tObjetAffaire> creees;  // to be announced after the commit
};

struct OptionsReprise {
    bool bMemeAffaire = false;   // the records come from this very case
    bool bConsolidation = false; // those that another case knows take the source's comment, if any
};

// Finds each record by its label, whatever its case, or creates it with its files; inside the
// caller's transaction. Among namesakes it is the one that agrees in the most of what else is known
// of both; if several do, the one with the same capitals, then the one of whom the least else is
// known, then that with the same identifier, or else the first. Among more than a hundred those
// that agree in everything come first, and any others only if no more than a hundred are left. In
// the case that it comes from, the identifier alone tells as long as the record is there. Two
// records never become one.
Reprise reprendreFiches(Connexion &connexion, TypeFiche type, QList<Fiche> fiches,
                        OptionsReprise options = {});

struct RepriseCitations {
    Reprise temoins;
    Reprise pieces;

    // The same proofs in that case, with testimonies and characteristics of their own.
    Preuves traduire(Preuves preuves) const;
};
