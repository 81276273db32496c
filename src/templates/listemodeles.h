#pragma once

#include "reports/tableau.h"
#include "study/recueil.h"

// Every template as a block of rows: its label, and each item with the template's word for it.
Tableau tableauModeles(const RecueilModeles &recueil);
