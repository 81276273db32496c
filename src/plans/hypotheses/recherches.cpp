#include "plans/hypotheses/recherches.h"

#include "plans/drawing/boite.h"
#include "plans/drawing/disposition.h"

// The first element shown that is hit; descendants come before their ancestors.
template <typename Touche>
static int rechercher(const ModeleEtude &modele, int nIndPremier, const Touche &estTouche) {
    for (int e = nIndPremier; e; e = modele.tabElements[e].nIndFrereSuivant) {
        const tElement &element = modele.tabElements[e];
        if (estDeploye(element)) {
            if (const int f = rechercher(modele, element.nIndPremierFils, estTouche))
                return f;
        }
        if (estTouche(element, cadreBoite(modele.geometrie, element.lX, element.lY)))
            return e;
    }
    return 0;
}

int GEH_RechercherElementClic(const ModeleEtude &modele, PointLogique souris) {
    return rechercher(
        modele, ModeleEtude::nRacine,
        [=](const tElement &, const RectLogique &boite) { return boite.contient(souris); });
}

int GEH_RechercherBoutonClic(const ModeleEtude &modele, PointLogique souris) {
    return rechercher(modele, modele.tabElements[ModeleEtude::nRacine].nIndPremierFils,
                      [=](const tElement &element, const RectLogique &boite) {
                          const RectLogique bouton{boite.droite + 2, boite.haut, boite.droite + 9,
                                                   boite.haut + 8};
                          return element.nIndPremierFils && bouton.contient(souris);
                      });
}
