#pragma once

#include "dialogs/dialogue.h"
#include "frame/choix.h"

#include <optional>

class ChoixBase;
class QComboBox;
class QLineEdit;

// What the user wants a new study to be.
struct EtudeNouvelle {
    QString strBase; // may be a file that is still to be created
    QString strLibelleEtude;
    tModele modele;
};

// Names a new study: its case file, label and template.
class dlgNouveau : public Dialogue {
    Q_OBJECT
public:
    enum Mode { Creation, Duplication };
    dlgNouveau(Mode mode, const QList<tModele> &modeles,
               const std::optional<tEtudeRecente> &courante, QWidget *parent);

    EtudeNouvelle etude() const;

    void accept() override;

private:
    void etablirOk();
    bool libelleLibre();
    // Answers false when the dialog goes on.
    bool confirmerCreation();

    QList<tModele> m_modeles;
    QLineEdit *m_ediLibelle;
    QComboBox *m_cboModeles;
    ChoixBase *m_choix;
};
