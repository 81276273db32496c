#pragma once

#include "lists/saisiesfiches.h"
#include "study/concurrence.h"
#include "workbench/interaction.h"

// The mouse on the strip of actors beside the steps plan. Lanes count from 1; 0 is none.
class InteractionActeurs : public Interaction {
    Q_OBJECT
public:
    explicit InteractionActeurs(Atelier &atelier);

protected:
    void cliquer(const Clic &clic) override;
    void ouvrirMenu(const Clic &clic) override;

private:
    void CreerActeur(int nRangee);
    bool placer(int nRangee, Fiche acteur);
    void ModifierActeur(int nRangee, bool bSurPlace);
    void editerLibelle(int nRangee);
    bool ModifierLibelleActeur(const tObjetAffaire &acteur, const QString &strLibelle,
                               Concurrence &autres);
    // Takes him off the lane only.
    void DetruireActeur(int nRangee);

    tObjetAffaire acteurDe(int nRangee) const;

    Gestes m_gestes;
    AffaireOuverte &m_affaire;
    const SaisiesFiches m_saisies;
};
