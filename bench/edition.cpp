// How long an edit of the largest study takes in its window: from the command, by way of the case
// file, to the painted plan.

#include "grandplan.h"

#include "foundation/odbc.h"
#include "plans/steps/commandesetapes.h"
#include "study/enregistrement.h"
#include "support/bac.h"
#include "support/cadreessai.h"
#include "window/wndetude.h"

#include <QApplication>
#include <QElapsedTimer>

#include <algorithm>
#include <cstdio>

int main(int argc, char **argv) {
    QApplication programme(argc, argv);
    const Bac bac;
    CadreEssai cadre;
    const auto base = ODBC_Connecter(u"Mesure"_qs, bac.creerAffaire());
    const Utilisateur utilisateur{u"Mesure"_qs, u"1"_qs};
    const int lIdEtude = creerEtude(*base, u"La plus grande"_qs, 0, utilisateur);
    const auto charger = [&] {
        return chargerEtude(base, nullptr, {lIdEtude, {}, utilisateur}, cadre.mesure(), [](int) {});
    };
    modifierEtude(*base, charger().modele, remplirGrandPlan);

    wndEtude fenetre(charger(), base, cadre);
    fenetre.resize(1600, 1000);
    fenetre.show();
    programme.processEvents();

    // A step goes to the free cell below it and back.
    const int nIndEtape = fenetre.modele().tabEtapes.suivante(0);
    const tEtape depart = fenetre.modele().tabEtapes[nIndEtape];
    QList<double> durees;
    for (int n = 0; n < 20; ++n) {
        const Case cible{depart.nColonne, depart.nLigne + (n + 1) % 2};
        QElapsedTimer duree;
        duree.start();
        if (!fenetre.etude().executer(DeplacerEtape(fenetre.modele(), nIndEtape, cible)))
            return 1;
        fenetre.repaint();
        programme.processEvents();
        durees.append(double(duree.nsecsElapsed()) / 1e6);
    }
    std::sort(durees.begin(), durees.end());
    std::printf("moving a step: %.1f ms (slowest %.1f ms)\n", durees.at(durees.size() / 2),
                durees.last());
}
