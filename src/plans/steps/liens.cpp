#include "plans/steps/liens.h"

#include "plans/routing/routage.h"
#include "study/regroupement.h"

QList<int> liensFluxH(const ModeleEtude &modele, int nIndFluxH) {
    QList<int> liens;
    for (auto [l, lien] : modele.tabFluxI) {
        if (lien.nIndFluxH == nIndFluxH)
            liens.append(l);
    }
    return liens;
}

void accorderFluxH(ModeleEtude &modele) {
    std::vector<int> tabPremiers(modele.tabFluxH.dernierePlace() + 1);
    for (auto [l, lien] : modele.tabFluxI) {
        if (!tabPremiers[lien.nIndFluxH])
            tabPremiers[lien.nIndFluxH] = l;
    }
    for (int f = 0; (f = modele.tabFluxH.suivante(f));) {
        if (!tabPremiers[f]) {
            modele.tabFluxH.retirer(f);
            continue;
        }
        const auto estAutre = [&](int l) {
            return !modele.tabFluxI.contient(l) || modele.tabFluxI[l].nIndFluxH != f;
        };
        tFluxH &flux = modele.tabFluxH.modifier(f);
        if (!flux.bPosAutoAncrage && estAutre(flux.nIndFluxIAncrage)) {
            flux.bPosAutoAncrage = true;
            flux.nIndFluxIAncrage = 0;
        }
        if (!flux.bPosAutoLibelle && estAutre(flux.nIndFluxILibelle))
            flux.nIndFluxILibelle = tabPremiers[f];
    }
    CAL_RegrouperFluxI(modele);
}
