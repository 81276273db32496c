#pragma once

#include <QString>

// Texts: small helpers, and the numbered messages of the program.

// Replaces the first occurrence of a text, or every one; what was inserted is not searched again.
QString STR_Remplacer(const QString &strTexte, const QString &strRecherche,
                      const QString &strRemplacement, bool bTout);

// The numbered text, its "%%" replaced by the argument; "Message inconnue" when there is none.
QString MSG_LireMessage(int nIdMessage, const QString &strArgument = {});
