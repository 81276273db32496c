// How long the largest study takes to be written, read and routed, and one edit of it to be done.

#include "grandplan.h"

#include "plans/routing/routage.h"
#include "plans/steps/commandesetapes.h"
#include "study/chargement.h"
#include "study/enregistrement.h"
#include "support/bac.h"
#include "support/mesurefixe.h"

#include <QElapsedTimer>

#include <cstdio>

namespace {

const Utilisateur utilisateur{u"Mesure"_qs, u"1"_qs};

template <typename Operation> auto mesurer(const char *strNom, Operation operation) {
    QElapsedTimer duree;
    duree.start();
    auto resultat = operation();
    std::printf("%-28s %8.2f ms\n", strNom, double(duree.nsecsElapsed()) / 1e6);
    return resultat;
}

} // namespace

int main(int argc, char **argv) {
    QCoreApplication programme(argc, argv);
    const Bac bac;
    const auto base = ODBC_Connecter(u"Mesure"_qs, bac.creerAffaire());
    const int lIdEtude = creerEtude(*base, u"La plus grande"_qs, 0, utilisateur);
    const auto lire = [&] {
        return chargerEtude(base, nullptr, {lIdEtude, {}, utilisateur}, MesureFixe(), [](int) {})
            .modele;
    };

    const ModeleEtude vide = lire();
    mesurer("writing the whole study",
            [&] { return modifierEtude(*base, vide, remplirGrandPlan); });
    ModeleEtude modele = mesurer("reading it", lire);
    mesurer("routing it", [&] {
        CAL_CalculerTraces(modele);
        return 0;
    });
    modele = mesurer("moving one step", [&] {
        const tEtape &etape = modele.tabEtapes[500];
        const Edition edition = DeplacerEtape(modele, 500, {etape.nColonne, etape.nLigne + 1});
        return modifierEtude(*base, modele, [&](ModeleEtude &m) {
            edition.planifier(m);
            CAL_CalculerTraces(m);
        });
    });
    mesurer("finding that nothing differs", [&] {
        enregistrerDifference(*base, modele, modele);
        return 0;
    });
}
