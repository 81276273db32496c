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

// Finds each record by its label, whatever its case, or creates it with its files; inside the
// caller's transaction. Among namesakes it is the one that agrees in the most of what else is known
// of both; if several do, the one with the same capitals, then that with the same identifier, or
// else the first. Two records never become one. One that is found stays as it is, but with
// bConsolidation it takes the comment of the source.
Reprise reprendreFiches(Connexion &connexion, TypeFiche type, QList<Fiche> fiches,
                        bool bConsolidation = false);

struct RepriseCitations {
    Reprise temoins;
    Reprise pieces;

    // The same proofs in that case, with testimonies and characteristics of their own.
    Preuves traduire(Preuves preuves) const;
};
