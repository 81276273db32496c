#pragma once

#include "plans/hypotheses/gestes.h"
#include "workbench/interaction.h"

// The mouse and the keyboard on the hypotheses plan.
class InteractionHypotheses : public Interaction {
    Q_OBJECT
public:
    explicit InteractionHypotheses(Atelier &atelier);

protected:
    void cliquer(const Clic &clic) override;
    void ouvrirMenu(const Clic &clic) override;

private:
    void suivre(const hypotheses::Suite &suite);
    using Interaction::faire;
    void faire(const hypotheses::DemandeCreation &demande);
    void faire(const hypotheses::DemandeModification &demande);
    void faire(const hypotheses::DemandeAcces &demande);

    hypotheses::GestesHypotheses m_gestes;
};
