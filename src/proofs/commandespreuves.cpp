#include "proofs/commandespreuves.h"

#include "proofs/dlgjugement.h"
#include "proofs/dlgpreuves.h"
#include "workbench/atelier.h"

namespace {

void EtablirPreuves(Atelier &atelier, Sujet sujet) {
    const ModeleEtude &modele = atelier.modele();
    const TypeElement type = typeSujet(modele, sujet);
    if (type == TypeElement::Racine)
        return;
    const QString strLegende =
        legende(modele.Chaines, conceptElement(type), contenu(modele, sujet).strLibelle);
    dlgPreuves(atelier, sujet, strLegende, &atelier).exec();
}

void EtablirJugement(Atelier &atelier, Sujet sujet) {
    const TypeElement type = typeSujet(atelier.modele(), sujet);
    if (!sujet.nIndElement) {
        atelier.etude().executer(preuves::refuserJugement(atelier.modele().Chaines));
    } else if (type == TypeElement::Etape || type == TypeElement::Hypothese) {
        dlgJugement dialogue(atelier, sujet.nIndElement);
        atelier.saisir(dialogue, [&] { return preuves::juger(sujet, dialogue.jugement()); });
    }
}

} // namespace

void brancherPreuves(Atelier &atelier) {
    Commandes &c = atelier.commandes();
    c.brancher(Commande::EtablirPreuves,
               {[&](const Cible &cible) { EtablirPreuves(atelier, cible.sujet); }});
    c.brancher(Commande::EtablirJugement,
               {[&](const Cible &cible) { EtablirJugement(atelier, cible.sujet); }});
}
