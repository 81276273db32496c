#include "plans/steps/clic.h"

Clic rechercherClic(const ModeleEtude &modele, PointLogique point) {
    Clic clic{point};
    if ((clic.nIndEtape = GEE_RechercherEtapeClic(modele, point)))
        return clic;
    if ((clic.nIndFluxH = GEE_RechercherLibelleFluxHSouris(modele, point)))
        return clic;
    clic.segment = GEE_RechercherSegmentFluxISouris(modele, point);
    if (!clic.segment.nIndFluxI)
        clic.nIndFluxV = GEE_RechercherFluxVClic(modele, point);
    return clic;
}
