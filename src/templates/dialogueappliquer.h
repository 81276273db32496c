#pragma once

#include "dialogs/dialogue.h"

class EtudeOuverte;

// A dialog on a study that stores its changes itself: at "Appliquer", and at "OK", which then
// closes it. Both wait for a change, and while that can't be stored the dialog stays as it is.
class DialogueAppliquer : public Dialogue {
    Q_OBJECT
protected:
    DialogueAppliquer(const QString &strNom, const QString &strTab, EtudeOuverte &etude,
                      QWidget *parent);

    // Answers whether all was stored; if not, the user has been told.
    virtual bool appliquer() = 0;
    // Enables or disables both buttons.
    void proposer(bool bPossible);

    EtudeOuverte &m_etude;
    QTabWidget *m_onglets;

private:
    QPushButton *m_btnAppliquer;
};
