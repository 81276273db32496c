#include "window/wndetude.h"

#include "clipboard/pressepapiers.h"
#include "commands/affichage.h"
#include "commands/passages.h"
#include "export/dlgexporter.h"
#include "lists/pageliste.h"
#include "print/dlgimprimer.h"
#include "proofs/commandespreuves.h"
#include "search/rechercheetude.h"
#include "templates/bandeconcepts.h"
#include "templates/dlgparametres.h"
#include "templates/dlgproprietes.h"
#include "window/interactionetapes.h"
#include "window/interactionhypotheses.h"

wndEtude::wndEtude(EtudeChargee chargee, std::shared_ptr<Connexion> connexion, Cadre &cadre,
                   QWidget *parent)
    : Atelier(std::move(chargee), std::move(connexion), cadre, parent) {
    brancherListes(*this);

    equiper<InteractionEtapes>();
    equiper<InteractionHypotheses>();
    equiper<RechercheEtude>();
    equiper<BandeConcepts>();

    brancherAffichage(*this);
    brancherCopier(*this);
    brancherColler(*this);
    brancherImpression(*this);
    brancherExportation(*this);
    brancherParametres(*this);
    brancherPassages(*this);
    brancherProprietes(*this);
    brancherPreuves(*this);
}
