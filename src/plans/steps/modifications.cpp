#include "plans/steps/modifications.h"

#include "foundation/chaines.h"
#include "plans/steps/liens.h"
#include "plans/steps/recherches.h"
#include "study/libelle.h"

const tLibelleFlux &FluxChoisi::textes(const ModeleEtude &modele) const {
    if (nIndFluxV)
        return modele.tabFluxV[nIndFluxV];
    return modele.tabFluxH[nIndFluxH];
}

FluxChoisi choisirLien(const ModeleEtude &modele, int nIndFluxI) {
    return {modele.tabFluxI[nIndFluxI].nIndFluxH, nIndFluxI, 0};
}

FluxChoisi choisirFluxH(const ModeleEtude &modele, int nIndFluxH) {
    const int nPremier = modele.tabFluxH[nIndFluxH].nIndPremierFluxI;
    const bool bSeul = nPremier && !modele.tabFluxI[nPremier].nIndFluxISuivant;
    return {nIndFluxH, bSeul ? nPremier : 0, 0};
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

static void ecrireTextes(tLibelleFlux &flux, const SaisieFlux &saisie, const MesureTexte &mesure) {
    flux.strLibelle = saisie.strLibelle;
    flux.strCommentaire = saisie.strCommentaire;
    flux.bAvecCondition = saisie.bAvecCondition;
    flux.strCondition = saisie.strCondition;
    flux.bPosAutoLibelle |= saisie.bPosAutoLibelle;
    flux.bPosAutoAncrage |= saisie.bPosAutoAncrage;
    mesurerLibelle(flux, mesure);
}

Edition modifierFlux(const FluxChoisi &flux, const SaisieFlux &saisie, const MesureTexte &mesure) {
    return Edition::de([flux, saisie, &mesure](ModeleEtude &m) {
        if (flux.nIndFluxV) {
            ecrireTextes(m.tabFluxV.modifier(flux.nIndFluxV), saisie, mesure);
            return;
        }
        tFluxH &fluxH = m.tabFluxH.modifier(flux.nIndFluxH);
        ecrireTextes(fluxH, saisie, mesure);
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

Edition renommerFlux(const ModeleEtude &modele, const FluxChoisi &flux, const QString &strLibelle,
                     const MesureTexte &mesure) {
    const QString &strAvant = flux.textes(modele).strLibelle;
    if (strLibelle == strAvant)
        return {};
    QString strQuestion;
    if (!strLibelle.isEmpty() && !STR_MemeLibelle(strLibelle, strAvant))
        strQuestion = questionDoublonFlux(modele, flux.nIndFluxV, strLibelle, true);
    const auto renommer = [flux, strLibelle, &mesure](ModeleEtude &m) {
        tLibelleFlux &textes =
            flux.nIndFluxV ? static_cast<tLibelleFlux &>(m.tabFluxV.modifier(flux.nIndFluxV))
                           : m.tabFluxH.modifier(flux.nIndFluxH);
        textes.strLibelle = strLibelle;
        mesurerLibelle(textes, mesure);
    };
    return Edition::de(renommer).avecQuestion(strQuestion);
}
