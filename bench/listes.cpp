// The list of the 5,000 witnesses of the large case, and their editor: from the command to the
// painted window.

#include "grandeaffaire.h"

#include "casefile/tablesfiches.h"
#include "lists/saisiesfiches.h"
#include "support/dialogues.h"
#include "support/reponses.h"

#include <QComboBox>

int main() {
    GrandeAffaire affaire;
    const std::unique_ptr<wndEtude> fenetre = affaire.ouvrir();
    AffaireOuverte &ouverte = fenetre->etude().affaire();
    const SaisiesFiches temoins(fenetre->etude(), TypeFiche::Temoin, fenetre.get());
    const auto mesurerPeint = [](const QString &strNom, int nFois, auto operation) {
        mesurer(strNom, nFois, [&](int n) {
            operation(n);
            GrandeAffaire::peindre();
        });
    };

    mesurerPeint(u"showing a list for the first time"_qs, 2,
                 [&](int n) { fenetre->afficher(n ? Onglet::Temoins : Onglet::Pieces); });
    mesurerPeint(u"sorting it"_qs, 20, [&](int n) {
        presser(fenetre.get(),
                u"tobTrieTemoins_"_qs + (n % 2 ? u"Ascendant"_qs : u"Descendant"_qs));
    });
    const int lId = ouverte.temoins.objets().first().lId;
    mesurerPeint(u"following a new label"_qs, 21, [&](int n) {
        ouverte.annoncer(TypeFiche::Temoin, {{lId, n % 2 ? u"Abel"_qs : u"Zoé"_qs}});
    });
    mesurer(u"destroying a witness in the file"_qs, 11, [&](int n) {
        ouverte.executer([&](Connexion &connexion) {
            detruireFiche(connexion, TypeFiche::Temoin, ouverte.temoins.objets().at(n));
        });
    });
    mesurerPeint(u"following it, with the marks of proofs"_qs, 11, [&](int) {
        ouverte.annoncerDestruction(TypeFiche::Temoin, ouverte.temoins.objets().first().lId);
    });

    mesurer(u"opening the editor to choose, and its list"_qs, 11, [&] {
        dansDialogue(u"dlgTemoin"_qs, [](QDialog *dialogue) {
            auto *cboLibelle = controle<QComboBox>(dialogue, u"cboLibelle"_qs);
            cboLibelle->showPopup();
            GrandeAffaire::peindre();
            cboLibelle->hidePopup();
        });
        temoins.associer();
    });
    mesurerPeint(u"pasting 1,000 lines"_qs, 5, [&](int n) {
        QString strTexte;
        for (int i = 0; i < 1000; ++i)
            strTexte += u"Témoin %1 du lot %2\n"_qs.arg(i * 7 % 1000).arg(n);
        const Reponses reponses({QMessageBox::Yes});
        temoins.coller(strTexte);
    });
}
