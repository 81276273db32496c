#include "plans/routing/ancrage.h"
#include "plans/routing/libelles.h"

#include <algorithm>

namespace {

// Whether another link of the same flow runs through the place.
bool estSurAutreLien(const ModeleEtude &m, int nIndFluxI, PointLogique place) {
    int l = m.tabFluxH[m.tabFluxI[nIndFluxI].nIndFluxH].nIndPremierFluxI;
    for (; l != 0; l = m.tabFluxI[l].nIndFluxISuivant) {
        if (l != nIndFluxI && passePar(m.tabFluxI[l], place))
            return true;
    }
    return false;
}

// Turns the end of a straight link off beside its line: at the first height and place where nothing
// runs, or else where it only crosses other lines.
void detourner(const GeometrieEtude &g, const Obstacles &lignes, tFluxI &lien) {
    const bool bSortie = lien.nIndEtapeAval == 0;
    const int nSens = bSortie ? 1 : -1;
    const PointLogique attache = lien.tabPoints[bSortie ? 1 : 2];
    for (const bool bCroiser : {false, true}) {
        for (const int nY : {1, -1, 2, -2, 3, -3, 4, -4}) {
            for (const int nX : {4, 3, 2}) {
                const PointLogique depart{attache.x + nSens * nX * g.nEntreEtapesX / 8, attache.y};
                const PointLogique coude{depart.x, attache.y + g.logiqueY(float(nY) * fSaillie)};
                const PointLogique bout{coude.x + nSens * g.logiqueX(fSaillie), coude.y};
                // Its flow may run through the bend.
                const RectLogique trait = entre({coude.x + nSens * 4, coude.y}, bout);
                if (lignes.longe(entre(depart, coude), lien.nIndFluxH) ||
                    (bCroiser ? lignes.longe(trait, 0) : lignes.touche(trait.elargi(3, 3))))
                    continue;
                lien.nNbPoints = 4;
                lien.tabPoints = {PointLogique(), attache, depart, coude, bout};
                if (!bSortie)
                    std::reverse(&lien.tabPoints[1], &lien.tabPoints[5]);
                return;
            }
        }
    }
}

} // namespace

void montrerBouts(Routage &r, Obstacles &lignes) {
    for (int l = 0; (l = r.modele.tabFluxI.suivante(l));) {
        const tFluxI &lien = r.modele.tabFluxI[l];
        if (!lien.bTraceAuto || lien.nNbPoints != 2 ||
            (lien.nIndEtapeAmont != 0 && lien.nIndEtapeAval != 0) ||
            !estSurAutreLien(r.modele, l, lien.tabPoints[lien.nIndEtapeAval != 0 ? 1 : 2]))
            continue;
        detourner(r.g, lignes, r.fluxI(l));
        lignes.ajouter(r.fluxI(l));
    }
}
