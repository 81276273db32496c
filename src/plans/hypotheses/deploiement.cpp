#include "plans/hypotheses/deploiement.h"

namespace {

bool estTout(const ModeleEtude &modele, bool bDeploiement) {
    for (const auto &[place, element] : modele.tabElements) {
        if (place != ModeleEtude::nRacine && element.nIndPremierFils &&
            element.bDeploiement != bDeploiement)
            return false;
    }
    return true;
}

void mettreTout(ModeleEtude &modele, bool bDeploiement) {
    Liste<tElement> &elements = modele.tabElements;
    for (int p = elements.suivante(ModeleEtude::nRacine); p; p = elements.suivante(p)) {
        if (elements[p].nIndPremierFils)
            elements.modifier(p).deployerAEcran(bDeploiement);
    }
}

} // namespace

void DeployerTout(ModeleEtude &modele) {
    mettreTout(modele, true);
}

void ReplierTout(ModeleEtude &modele) {
    mettreTout(modele, false);
}

bool TesterToutDeploiement(const ModeleEtude &modele) {
    return estTout(modele, true);
}

bool TesterToutRepliement(const ModeleEtude &modele) {
    return estTout(modele, false);
}

bool estCache(const ModeleEtude &modele, int nIndElement) {
    const int nIndPere = modele.tabElements[nIndElement].nIndPere;
    return nIndPere && (!modele.tabElements[nIndPere].bDeploiement || estCache(modele, nIndPere));
}

void deployerAncetres(ModeleEtude &modele, int nIndElement) {
    for (int p = nIndElement; (p = modele.tabElements[p].nIndPere);)
        modele.tabElements.modifier(p).deployerAEcran(true);
}
