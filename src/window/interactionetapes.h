#pragma once

#include "plans/steps/gestures/gestes.h"
#include "workbench/interaction.h"

class GestionGrille;
struct BoutonGrille;

// The mouse and the keyboard on the steps plan.
class InteractionEtapes : public Interaction {
    Q_OBJECT
public:
    explicit InteractionEtapes(Atelier &atelier);

protected:
    void cliquer(const Clic &clic) override;
    void ouvrirMenu(const Clic &clic) override;
    void montrer() override;

private:
    void gererGrille(const BoutonGrille &bouton);
    void suivre(const etapes::Suite &suite);
    using Interaction::faire;
    void faire(const etapes::DemandeEtape &demande);
    void faire(const etapes::DemandeFlux &demande);
    void faire(const etapes::DemandeNouveauFlux &demande);

    etapes::GestesEtapes m_gestes;
    GestionGrille *m_grille;
};
