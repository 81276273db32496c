#pragma once

#include "dialogs/dialoguesaisie.h"
#include "plans/steps/modifications.h"

// The label and the comment of a step.
class dlgEtape : public DialogueSaisie {
    Q_OBJECT
public:
    // nIndEtape: the step to modify; 0 to create one.
    dlgEtape(const ModeleEtude &modele, int nIndEtape, QWidget *parent);

    // After the dialog was accepted.
    TexteObjet texte() const;

protected:
    bool estComplet() const override;
    QString questionDoublon() const override;

private:
    const ModeleEtude m_modele;
    const int m_nIndEtape;
};
