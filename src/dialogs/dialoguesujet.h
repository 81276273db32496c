#pragma once

#include "dialogs/dialoguetexte.h"

// The label and the comment of a step or of an element of the tree.
class DialogueSujet : public DialogueTexte {
    Q_OBJECT
protected:
    // nIndPere: the element that it stands under, the root for a step. modifie: null to create one.
    DialogueSujet(const QString &strNom, const QString &strTab, const ModeleEtude &modele,
                  int nIndPere, const tContenu *modifie, QWidget *parent);

    QString questionLibelle(const QString &strLibelle, bool bModification) const override;

private:
    const ModeleEtude m_modele;
    const int m_nIndPere;
};

class dlgEtape : public DialogueSujet {
    Q_OBJECT
public:
    // nIndEtape: the step to modify; 0 to create one.
    dlgEtape(const ModeleEtude &modele, int nIndEtape, QWidget *parent);
};

// A hypothesis, an argument or a counter-argument, under the name of its parent.
class dlgElement : public DialogueSujet {
    Q_OBJECT
public:
    // nIndElement: the child of nIndPere to modify; 0 to create one.
    dlgElement(const ModeleEtude &modele, int nIndPere, int nIndElement, QWidget *parent);
};
