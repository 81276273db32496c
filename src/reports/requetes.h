#pragma once

#include "foundation/odbc.h"
#include "reports/catalogue.h"

// The reports that a case file holds, as views. Whoever made the file wrote them, so they run apart
// from the program's own connection, with the right to read its tables and nothing else.

QList<tRequeteEtat> BAS_LireRequetes(Connexion &connexion);

// Throws Erreur when the query is wrong, does more than read, takes too long or gives too much.
Tableau executerRequete(const QString &strChemin, const tRequeteEtat &requete, Articles articles);
