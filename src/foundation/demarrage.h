#pragma once

#include "foundation/appuisignores.h"

#include <QApplication>

#include <functional>
#include <memory>

class Reglages;

// An application whose commands may throw: what none of them caught is shown, and the program goes
// on with the study as it was.
class Application : public QApplication {
public:
    using QApplication::QApplication;
    bool notify(QObject *destinataire, QEvent *evenement) override;

private:
    SuiviAppuis m_appuis;
};

// Builds the main frame and shows it.
using OuvrirCadre = std::function<std::unique_ptr<QWidget>(Reglages &reglages)>;

// Brings the program up, runs it, and returns its exit code. A second instance ends at once.
int demarrer(const OuvrirCadre &ouvrirCadre);
