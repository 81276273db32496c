#include "plans/hypotheses/presence.h"

#include "plans/steps/commandesetapes.h"
#include "plans/steps/liens.h"
#include "study/arbre.h"

#include <QMap>

namespace {

// The links of which one end, nIndEtapeAmont or nIndEtapeAval, is at the step.
QList<int> liensEtape(const ModeleEtude &modele, int tFluxI::*bout, int nIndEtape) {
    QList<int> liens;
    for (auto [l, lien] : modele.tabFluxI) {
        if (lien.*bout == nIndEtape)
            liens.append(l);
    }
    return liens;
}

bool vaColonneSuivante(const ModeleEtude &modele, const tFluxI &lien) {
    return lien.nIndEtapeAval && modele.tabEtapes[lien.nIndEtapeAval].nColonne ==
                                     modele.tabEtapes[lien.nIndEtapeAmont].nColonne + 1;
}

// nType: what the step would be in the tree.
bool estBranche(const ModeleEtude &modele, int nIndEtape, int nType) {
    const int nNbEntrees = nType == TypeElement::Etape ? 0 : 1;
    if (liensEtape(modele, &tFluxI::nIndEtapeAval, nIndEtape).size() != nNbEntrees ||
        GEE_RechercherPresenceFluxVEtape(modele, nIndEtape))
        return false;
    const QList<int> sorties = liensEtape(modele, &tFluxI::nIndEtapeAmont, nIndEtape);
    if (sorties.isEmpty())
        return true;
    // One flow leaves it, and that one leaves no other step.
    const QList<int> liens = liensFluxH(modele, modele.tabFluxI[sorties.first()].nIndFluxH);
    if (nType == TypeElement::Contre || !std::ranges::is_permutation(sorties, liens))
        return false;
    return std::ranges::all_of(sorties, [&](int l) {
        const tFluxI &lien = modele.tabFluxI[l];
        return vaColonneSuivante(modele, lien) && estBranche(modele, lien.nIndEtapeAval, nType + 1);
    });
}

void MettreFils(ModeleEtude &modele, int nIndEtape, int nIndElement) {
    if (modele.tabElements[nIndElement].nType == TypeElement::Contre)
        return;
    QMap<int, int> suivantes; // by row
    for (int l : liensEtape(modele, &tFluxI::nIndEtapeAmont, nIndEtape)) {
        if (const tFluxI &lien = modele.tabFluxI[l]; vaColonneSuivante(modele, lien))
            suivantes.insert(modele.tabEtapes[lien.nIndEtapeAval].nLigne, lien.nIndEtapeAval);
    }
    for (int e : std::as_const(suivantes)) {
        const tEtape &etape = modele.tabEtapes[e];
        MettreFils(modele, e,
                   ajouterFils(modele, nIndElement, etape.strLibelle, etape.strCommentaire));
    }
}

} // namespace

Edition EtablirPresenceEtape(const ModeleEtude &modele, int nIndEtape) {
    const int nIndElement = modele.tabEtapes[nIndEtape].nIndElement;
    if (!nIndElement)
        return Edition::de([nIndEtape](ModeleEtude &m) { ajouterNoeudEtape(m, nIndEtape); });
    const bool bFils = modele.tabElements[nIndElement].nIndPremierFils;
    return Edition::de([nIndElement](ModeleEtude &m) { detruireBranche(m, nIndElement); })
        .avecQuestion(bFils ? questionDestructionHypotheses(modele.Chaines) : QString());
}

bool TesterArborescenceEtape(const ModeleEtude &modele, int nIndEtape) {
    return estBranche(modele, nIndEtape, TypeElement::Etape);
}

Edition MettreEtapeArborescence(const ModeleEtude &modele, int nIndEtape) {
    if (modele.tabEtapes[nIndEtape].nIndElement)
        return {};
    return Edition::de(
        [nIndEtape](ModeleEtude &m) { MettreFils(m, nIndEtape, ajouterNoeudEtape(m, nIndEtape)); });
}
