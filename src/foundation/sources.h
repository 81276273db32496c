#pragma once

#include <QString>

// The user's ODBC data sources, by which databases are reached.

// Names are compared without regard to case.
bool ODBC_TesterExistenceDSN(const QString &strDSN);
// Both throw ErreurODBC unless the data source then points at exactly this file.
void ODBC_AjouterDSN(const QString &strDSN, const QString &strBase);
void ODBC_ModifierDSN(const QString &strDSN, const QString &strBase);
