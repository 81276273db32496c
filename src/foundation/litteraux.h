#pragma once

#include <QString>
#include <QVariantList>

// How values stand in a database.

// The width of a label, and of most other columns of text.
constexpr int nLongueurLibelle = 255;

// The text as it is stored: without outer blanks, and without NUL characters, at which other
// readers would stop. An empty one is stored as NULL.
QString texteStocke(QString strTexte);

// The SQL literal of a text.
QString ODBC_MettreCotes(const QString &strTexte);

// The statement with its values written in, for people to read.
QString requeteLisible(const QString &strSQL, const QVariantList &valeurs);
