#include "commands/affichage.h"

#include "foundation/reglages.h"
#include "plans/hypotheses/deploiement.h"
#include "workbench/atelier.h"

namespace {

// nSens: 1 larger, -1 smaller, 0 back to the natural size.
void zoomer(PagePlan *plan, int nSens) {
    if (!plan)
        return;
    const int nIndice = nSens ? plan->vue().nIndiceZoom + nSens : 0;
    if (nIndice >= nZoomMinimal && nIndice <= nZoomMaximal)
        plan->zoomer(nIndice);
}

void basculerCoordonnees(Atelier &atelier) {
    if (!atelier.planAffiche())
        return;
    const bool bEtapes = atelier.planAffiche() == atelier.planEtapes();
    Reglages &reglages = atelier.cadre().reglages();
    bool &bPresence =
        bEtapes ? reglages.bPresenceCoordonneesEtapes : reglages.bPresenceCoordonneesElements;
    bPresence = !bPresence;
    Q_EMIT atelier.cadre().annonces.reglagesChanges();
    SYS_EcrireLongRegistration(bEtapes ? reglage::PresenceCoordonneesEtapes
                                       : reglage::PresenceCoordonneesElements,
                               bPresence);
}

} // namespace

void brancherAffichage(Atelier &atelier) {
    Commandes &c = atelier.commandes();
    c.brancher(Commande::AfficherEtapes, [&] { atelier.afficher(Onglet::Etapes); });
    c.brancher(Commande::AfficherHypotheses, [&] { atelier.afficher(Onglet::Hypotheses); });
    c.brancher(Commande::AfficherTemoins, [&] { atelier.afficher(Onglet::Temoins); });
    c.brancher(Commande::AfficherPieces, [&] { atelier.afficher(Onglet::Pieces); });
    c.brancher(Commande::DeployerTout, [&] { atelier.etude().changerAEcran(DeployerTout); });
    c.brancher(Commande::ReplierTout, [&] { atelier.etude().changerAEcran(ReplierTout); });
    c.brancher(Commande::ZoomAvant, [&] { zoomer(atelier.planAffiche(), 1); });
    c.brancher(Commande::VueNormale, [&] { zoomer(atelier.planAffiche(), 0); });
    c.brancher(Commande::ZoomArriere, [&] { zoomer(atelier.planAffiche(), -1); });
    c.brancher(Commande::Coordonnees, [&] { basculerCoordonnees(atelier); });
}
