#include "frame/commandes.h"

namespace {

void etablirEtatPlan(EtatCommandes &etat, const EtatPlan &plan) {
    etat.bOutils = etat.bModifiable;
    etat.bCoordonnees = true;
    etat.bCopier = etat.bRechercher = !plan.bVide;
    etat.bRechercherSuivant = plan.nNbIndRech != 0;
    if (!plan.bVue) {
        etat.bZoomAvant = plan.nIndiceZoom < nZoomMaximal;
        etat.bZoomNormal = plan.nIndiceZoom != 0;
        etat.bZoomArriere = plan.nIndiceZoom > nZoomMinimal;
    }
}

} // namespace

EtatCommandes GES_EtablirEtatBoutons(const std::optional<EtatEtude> &etude) {
    EtatCommandes etat;
    if (!etude)
        return etat;
    etat.bEtude = true;
    etat.bModifiable = etude->bAdministration;
    etat.bCommentaireRenseigne = etude->bCommentaire;
    if (etude->onglet == Onglet::Etapes) {
        etablirEtatPlan(etat, etude->etapes);
    } else if (etude->onglet == Onglet::Hypotheses) {
        etablirEtatPlan(etat, etude->hypotheses);
        etat.bDeployerTout = !etude->bToutDeploye;
        etat.bReplierTout = !etude->bToutReplie;
    }
    return etat;
}
