#pragma once

#include "reports/etats.h"

#include <functional>

// Writes a workbook (.xlsx) with one sheet for each table, under today's date and `strOrigine`.
// `estAnnule` is asked now and then, and when the file is ready; if it says yes, the answer is
// false. Throws Erreur. A former file is replaced only when the answer is true.
bool ExporterEtat(const QList<Etat> &etats, const QString &strOrigine, const QString &strChemin,
                  const std::function<bool()> &estAnnule);
