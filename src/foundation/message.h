#pragma once

#include "foundation/erreur.h"

#include <functional>

// The icon and the buttons of a message box.
enum class Boutons {
    OuiNonAnnuler = 3,
    OuiNon = 4,
    QuestionAnnuler = 35, // yes, no, cancel
    Question = 36,        // yes, no
    Exclamation = 48,
    Information = 64,
    QuestionNon = 292 // yes, no; Enter answers no
};

enum class Reponse { Ok = 1, Annuler = 2, Oui = 6, Non = 7 };

// The one place that opens message boxes. In debug mode the title names the procedure.
Reponse MSG_Afficher(const QString &strMessage, Boutons boutons, const QString &strProcedure);

// Shows an error that was caught, and writes it to the debug log.
void MSG_Afficher(const std::exception &erreur, const QString &strProcedure = {});

// Answers whether the operation went through; if it threw, the user has been told.
bool tenter(const std::function<void()> &operation, const QString &strProcedure = {});
