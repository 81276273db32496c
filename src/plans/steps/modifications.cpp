#include "plans/steps/modifications.h"

#include "foundation/chaines.h"
#include "plans/steps/liens.h"

const tLibelleFlux &FluxChoisi::textes(const ModeleEtude &modele) const {
    if (nIndFluxV)
        return modele.tabFluxV[nIndFluxV];
    return modele.tabFluxH[nIndFluxH];
}

// A label stands for all links.
FluxChoisi choisirFlux(const ModeleEtude &modele, const etapes::ObjetClic &clic) {
    const int l = clic.fluxI.nIndFluxI;
    const bool bTous = clic.surLibelleFluxH() && modele.tabFluxI[l].nIndFluxISuivant;
    return {clic.nIndFluxH, bTous ? 0 : l, clic.nIndFluxV};
}

bool estTraceVerrouille(const ModeleEtude &modele, int nIndFluxH) {
    const QList<int> liens = liensFluxH(modele, nIndFluxH);
    return modele.tabFluxH[nIndFluxH].estGroupe() &&
           std::any_of(liens.begin(), liens.end(), [&](int l) {
               return !modele.tabFluxI[l].nIndEtapeAmont || !modele.tabFluxI[l].nIndEtapeAval;
           });
}

static void rendreTrace(ModeleEtude &modele, int nIndFluxI) {
    for (int l : liensFluxH(modele, modele.tabFluxI[nIndFluxI].nIndFluxH)) {
        tFluxI &lien = modele.tabFluxI.modifier(l);
        lien.bTraceAuto = true;
        lien.nNbPoints = 0;
    }
}

Edition rendreTraceAuto(int nIndFluxI) {
    return Edition::de([nIndFluxI](ModeleEtude &m) { rendreTrace(m, nIndFluxI); });
}

void SaisieFlux::ecrire(tLibelleFlux &flux) const {
    flux.strLibelle = strLibelle;
    flux.strCommentaire = strCommentaire;
    flux.bAvecCondition = bAvecCondition;
    flux.strCondition = strCondition;
    flux.bPosAutoLibelle |= bPosAutoLibelle;
    flux.bPosAutoAncrage |= bPosAutoAncrage;
}

Edition changerFlux(const FluxChoisi &flux, const SaisieFlux &saisie) {
    return Edition::de([flux, saisie](ModeleEtude &m) {
        if (flux.nIndFluxV) {
            saisie.ecrire(m.tabFluxV.modifier(flux.nIndFluxV));
            return;
        }
        tFluxH &fluxH = m.tabFluxH.modifier(flux.nIndFluxH);
        saisie.ecrire(fluxH);
        if (fluxH.bPosAutoLibelle)
            fluxH.nIndFluxILibelle = 0;
        if (fluxH.bPosAutoAncrage)
            fluxH.nIndFluxIAncrage = 0;
        if (flux.nIndFluxI && saisie.bTraceAuto && !m.tabFluxI[flux.nIndFluxI].bTraceAuto)
            rendreTrace(m, flux.nIndFluxI);
    });
}

QString questionDoublonFlux(const ModeleEtude &modele, bool bVertical, const QString &strLibelle,
                            bool bModification) {
    const int nAutre = bVertical ? GEE_RechercherFluxVLibelle(modele, strLibelle)
                                 : GEE_RechercherFluxHLibelle(modele, strLibelle);
    if (!nAutre)
        return {};
    return u"Le libellé existe déjà pour un autre flux %1. Souhaitez-vous %2 tout de même le flux?"_qs
        .arg(bVertical ? u"vertical"_qs : u"horizontal"_qs, verbeSaisie(bModification));
}

Edition renommerFlux(const ModeleEtude &modele, const FluxChoisi &flux, const QString &strLibelle) {
    const QString &strAvant = flux.textes(modele).strLibelle;
    if (strLibelle == strAvant)
        return {};
    QString strQuestion;
    if (!strLibelle.isEmpty() && !STR_MemeLibelle(strLibelle, strAvant))
        strQuestion = questionDoublonFlux(modele, flux.nIndFluxV, strLibelle, true);
    const auto renommer = [flux, strLibelle](ModeleEtude &m) {
        tLibelleFlux &textes =
            flux.nIndFluxV ? static_cast<tLibelleFlux &>(m.tabFluxV.modifier(flux.nIndFluxV))
                           : m.tabFluxH.modifier(flux.nIndFluxH);
        textes.strLibelle = strLibelle;
    };
    return Edition::de(renommer).avecQuestion(strQuestion);
}
