#include "study/regroupement.h"

#include <vector>

namespace {

// What joins two links of one flow. Ends outside the plan count as one when they lie on one point,
// or when the program places them.
void reconnaitreGroupe(const GeometrieEtude &geometrie, tFluxH &flux, const tFluxI &tete,
                       const tFluxI &lien) {
    const auto point = [&](const tFluxI &l, int k) {
        return l.bTraceAuto ? PointLogique() : geometrie.logique(l.tabPointsGrille[k]);
    };
    const bool bMemeAmont = tete.nIndEtapeAmont == lien.nIndEtapeAmont;
    if (tete.nIndEtapeAval == lien.nIndEtapeAval) {
        if (tete.nIndEtapeAval != 0)
            flux.bConvergent = true;
        else if (bMemeAmont)
            flux.bDivergent = true;
        else
            flux.bConvergent = point(tete, tete.nNbPoints) == point(lien, lien.nNbPoints);
    } else if (bMemeAmont) {
        flux.bDivergent = tete.nIndEtapeAmont != 0 || point(tete, 1) == point(lien, 1);
    }
}

} // namespace

void CAL_RegrouperFluxI(ModeleEtude &modele) {
    std::vector<bool> tabVus(modele.tabFluxH.dernierePlace() + 1);
    for (int l = 0; (l = modele.tabFluxI.suivante(l));) {
        tFluxI &lien = modele.tabFluxI.modifier(l);
        lien.nIndFluxISuivant = 0;
        tFluxH &flux = modele.tabFluxH.modifier(lien.nIndFluxH);
        if (!tabVus[lien.nIndFluxH]) {
            tabVus[lien.nIndFluxH] = true;
            flux.bConvergent = flux.bDivergent = false;
            flux.nIndPremierFluxI = l;
            continue;
        }
        tFluxI &tete = modele.tabFluxI.modifier(flux.nIndPremierFluxI);
        if (!flux.estGroupe())
            reconnaitreGroupe(modele.geometrie, flux, tete, lien);
        if (flux.estGroupe()) {
            lien.nIndFluxISuivant = tete.nIndFluxISuivant;
            tete.nIndFluxISuivant = l;
        }
    }
}
