#pragma once

#include <QString>

// Two people may change the same text of a case at the same time. Call it before strNouveau is
// stored in place of strStocke: it throws Erreur when that isn't the text that was read, strLu. By
// then the user has seen the other's text, so strLu is that one, and his next attempt succeeds.
void verifierTexteLu(QString &strLu, const QString &strStocke, const QString &strNouveau);
