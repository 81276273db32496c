#pragma once

#include <QApplication>
#include <QPointer>

#include <functional>
#include <memory>

class Reglages;

// An application whose commands may throw: what none of them caught is shown, and the program goes
// on with the study as it was. The second half of a double click goes to the window that had the
// first, or nowhere: another one may have opened or closed under the pointer meanwhile.
class Application : public QApplication {
public:
    using QApplication::QApplication;
    bool notify(QObject *destinataire, QEvent *evenement) override;

private:
    bool estClicEgare(QObject *destinataire, const QEvent &evenement);

    QPointer<QObject> m_precedente, m_derniere; // the windows of the last two presses
};

// Builds the main frame and shows it.
using OuvrirCadre = std::function<std::unique_ptr<QWidget>(Reglages &reglages)>;

// Brings the program up, runs it, and returns its exit code. A second instance ends at once.
int demarrer(const OuvrirCadre &ouvrirCadre);
