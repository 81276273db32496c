#pragma once

#include "print/entete.h"
#include "reports/tableau.h"

#include <functional>

class Imprimante;

// Prints a table as one job, with the header and the row of titles on every page. A row is split
// only when it is taller than a page. `estArrete` is asked between two pages; when it says yes,
// those already done are printed. Throws Erreur when it fails.
void imprimerTableau(
    Imprimante &imprimante, const QString &strDocument, const EnTete &enTete,
    const Tableau &tableau, const std::function<bool()> &estArrete = [] { return false; });
