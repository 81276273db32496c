#pragma once

#include "dialogs/dialoguesaisie.h"
#include "plans/steps/modifications.h"

class QCheckBox;
class QLineEdit;

// What a flow says and, once it exists, what of its drawing the program does.
class dlgFlux : public DialogueSaisie {
    Q_OBJECT
public:
    // To create a flow.
    dlgFlux(const ModeleEtude &modele, bool bVertical, QWidget *parent);
    // To modify one.
    dlgFlux(const ModeleEtude &modele, const FluxChoisi &flux, QWidget *parent);

    SaisieFlux saisie() const;

protected:
    bool estComplet() const override { return true; }
    QString questionDoublon() const override;

private:
    dlgFlux(const ModeleEtude &modele, bool bVertical, const tLibelleFlux *flux, QWidget *parent);
    void ajouterDescription(const tLibelleFlux &flux);
    void ajouterDessin(const FluxChoisi &flux);
    void montrerCondition(bool bCondition);

    const ModeleEtude m_modele;
    const bool m_bVertical;
    const bool m_bModification;
    const QString m_strLibelleInitial;

    QCheckBox *m_chkCondition;
    QLineEdit *m_ediCondition;
    // Null when the flow is being created.
    QCheckBox *m_chkTrace = nullptr;
    QCheckBox *m_chkLibelle = nullptr;
    QCheckBox *m_chkAncrage = nullptr;
};
