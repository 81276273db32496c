#pragma once

#include "dialogs/dialogue.h"

class ChampTexte;
class QTabWidget;

// What the dialogs that edit an object of the study have in common: a tab "Description" with its
// label and its comment, "OK" once there is something to confirm, and a question before a label
// that another object bears already.
class DialogueSaisie : public Dialogue {
    Q_OBJECT
public:
    void accept() override;

protected:
    // strTab names the strip of tabs. The label's box is added by the dialog, first of all.
    DialogueSaisie(const QString &strNom, const QString &strTab, QWidget *parent);

    // The controls of a new tab, one below the other.
    QVBoxLayout *ajouterOnglet(const QString &strTitre, const QString &strCadre);
    void ajouterCommentaire(const QString &strCommentaire);
    void selectionnerLibelle();
    // The same from any tab; "OK" waits for a change.
    void revenirAuLibelle();

    // Whether what was typed can be confirmed.
    virtual bool estComplet() const = 0;
    // What to ask before the label is taken; empty when it is free.
    virtual QString questionDoublon() const = 0;

    // To be called at every change of a control.
    void changer();

    QTabWidget *m_onglets;
    QVBoxLayout *m_cadDescription;
    QWidget *m_ediLibelle = nullptr; // a box with the slot selectAll()
    ChampTexte *m_ediCommentaire = nullptr;
};
