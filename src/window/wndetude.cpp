#include "window/wndetude.h"

#include "commands/affichage.h"
#include "commands/passages.h"
#include "export/dlgexporter.h"
#include "lists/pageliste.h"
#include "print/dlgimprimer.h"
#include "search/rechercheetude.h"
#include "window/interactionetapes.h"
#include "window/interactionhypotheses.h"

wndEtude::wndEtude(EtudeChargee chargee, std::shared_ptr<Connexion> connexion, Cadre &cadre,
                   QWidget *parent)
    : Atelier(std::move(chargee), std::move(connexion), cadre, parent) {
    AffaireOuverte &affaire = etude().affaire();
    ajouterOnglet(new PageListe(u"Temoins"_qs, affaire.temoins), u"[^122]"_qs);
    ajouterOnglet(new PageListe(u"Pieces"_qs, affaire.pieces), u"[^182]"_qs);
    ajouterOnglet(new PageListe(u"Acteurs"_qs, affaire.acteurs), u"[^252]"_qs);

    equiper<InteractionEtapes>();
    equiper<InteractionHypotheses>();
    equiper<RechercheEtude>();

    brancherAffichage(*this);
    brancherImpression(*this);
    brancherExportation(*this);
    brancherPassages(*this);
}
