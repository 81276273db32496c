#include "window/wndetude.h"

#include "commands/affichage.h"
#include "lists/pageliste.h"
#include "plans/view/deplacementvue.h"
#include "window/interactionetapes.h"

wndEtude::wndEtude(EtudeChargee chargee, std::shared_ptr<Connexion> connexion, Cadre &cadre,
                   QWidget *parent)
    : Atelier(std::move(chargee), std::move(connexion), cadre, parent) {
    AffaireOuverte &affaire = etude().affaire();
    ajouterOnglet(new PageListe(u"Temoins"_qs, affaire.temoins), u"[^122]"_qs);
    ajouterOnglet(new PageListe(u"Pieces"_qs, affaire.pieces), u"[^182]"_qs);
    ajouterOnglet(new PageListe(u"Acteurs"_qs, affaire.acteurs), u"[^252]"_qs);

    equiper<InteractionEtapes>();
    // The tree has no gestures of its own but the frame of its overview.
    struct VueArbre : DeplacementVue {
        explicit VueArbre(Atelier &a) : DeplacementVue(*a.planHypotheses(), a.cadre()) {}
    };
    connect(&equiper<VueArbre>(), &DeplacementVue::annule, this, &Atelier::indiquerVue);

    brancherAffichage(*this);
}
