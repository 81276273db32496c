#include "commands/passages.h"

#include "plans/drawing/boite.h"
#include "plans/hypotheses/presence.h"
#include "workbench/atelier.h"

static void AccederPlanHypotheses(Atelier &atelier, int nIndElement) {
    const tElement &noeud = atelier.modele().tabElements[nIndElement];
    atelier.afficher(Onglet::Hypotheses);
    atelier.planHypotheses()->designer(cadreBoite(atelier.modele().geometrie, noeud.lX, noeud.lY));
}

void AccederPlanEtapes(Atelier &atelier, int nIndEtape) {
    const tEtape &etape = atelier.modele().tabEtapes[nIndEtape];
    atelier.afficher(Onglet::Etapes);
    atelier.planEtapes()->designer(cadreBoite(atelier.modele().geometrie, etape.lX, etape.lY));
}

void brancherPassages(Atelier &atelier) {
    Commandes &c = atelier.commandes();
    EtudeOuverte &etude = atelier.etude();
    c.brancher(Commande::EtablirPresence, {[&](const Cible &cible) {
                   etude.executer(EtablirPresenceEtape(etude.modele(), cible.sujet.nIndEtape));
               }});
    c.brancher(Commande::MettreArborescence,
               {[&](const Cible &cible) {
                    etude.executer(MettreEtapeArborescence(etude.modele(), cible.sujet.nIndEtape));
                },
                [&](const Cible &cible) {
                    return TesterArborescenceEtape(etude.modele(), cible.sujet.nIndEtape);
                }});
    c.brancher(Commande::AccederHypotheses, {[&](const Cible &cible) {
                   AccederPlanHypotheses(atelier, cible.sujet.nIndElement);
               }});
}
