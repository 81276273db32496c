#pragma once

#include <QString>

// Whether a zip file of XML documents can be read, and none of them is cut short.
bool estArchiveEntiere(const QString &strChemin);
