#pragma once

#include "dialogs/dialoguesaisie.h"
#include "study/sujet.h"

// The label and the comment of a step or of an element of the tree.
class DialogueSujet : public DialogueSaisie {
    Q_OBJECT
public:
    // After the dialog was accepted.
    TexteObjet texte() const;

protected:
    // nIndPere: the element that it stands under, the root for a step. modifie: null to create one.
    DialogueSujet(const QString &strNom, const QString &strTab, const ModeleEtude &modele,
                  int nIndPere, const tContenu *modifie, QWidget *parent);

    bool estComplet() const override;
    QString questionDoublon() const override;

private:
    const ModeleEtude m_modele;
    const int m_nIndPere;
    std::optional<QString> m_strAncien; // the label of what is modified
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
