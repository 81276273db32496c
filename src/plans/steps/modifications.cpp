#include "plans/steps/modifications.h"

#include "foundation/chaines.h"
#include "plans/steps/liens.h"
#include "plans/steps/recherches.h"
#include "study/libelle.h"
#include "study/sujet.h"

Edition modifierEtape(int nIndEtape, const TexteObjet &texte) {
    Edition edition;
    edition.planifier = [nIndEtape, texte](ModeleEtude &m) {
        definirContenu(m, sujetEtape(m, nIndEtape), [&texte](tContenu &contenu) {
            contenu.strLibelle = texte.strLibelle;
            contenu.strCommentaire = texte.strCommentaire;
        });
    };
    return edition;
}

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
    Edition edition;
    edition.planifier = [nIndFluxI](ModeleEtude &m) { rendreTrace(m, nIndFluxI); };
    return edition;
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
    Edition edition;
    edition.planifier = [flux, saisie, &mesure](ModeleEtude &m) {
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
    };
    return edition;
}

QString questionDoublonFlux(const ModeleEtude &modele, bool bVertical, const QString &strLibelle,
                            const QString &strVerbe) {
    const int nAutre = bVertical ? GEE_RechercherFluxVLibelle(modele, strLibelle)
                                 : GEE_RechercherFluxHLibelle(modele, strLibelle);
    if (!nAutre)
        return {};
    return u"Le libellé existe déjà pour un autre flux %1. Souhaitez-vous %2 tout de même le flux?"_qs
        .arg(bVertical ? u"vertical"_qs : u"horizontal"_qs, strVerbe);
}

static QString questionDoublon(const ModeleEtude &modele, const LibelleEdite &edite,
                               const QString &strLibelle) {
    if (!edite.nIndEtape)
        return questionDoublonFlux(modele, edite.flux.nIndFluxV, strLibelle, u"modifier"_qs);
    if (!GEE_RechercherEtapeLibelle(modele, strLibelle))
        return {};
    return composer(u"Ce libellé existe déjà pour [6]. Souhaitez-vous modifier tout de même [3] ?",
                    modele.Chaines);
}

Edition modifierLibelle(const ModeleEtude &modele, const LibelleEdite &edite,
                        const QString &strTexte, const MesureTexte &mesure) {
    const QString strAvant = edite.nIndEtape ? modele.tabEtapes[edite.nIndEtape].strLibelle
                                             : edite.flux.textes(modele).strLibelle;
    if (strTexte == strAvant)
        return {};
    if (edite.nIndEtape && strTexte.isEmpty())
        return Edition::refus(composer(u"[^5] possède un libellé.", modele.Chaines),
                              Genre::Exclamation);
    Edition edition;
    if (!strTexte.isEmpty() && !STR_MemeLibelle(strTexte, strAvant)) {
        if (const QString strQuestion = questionDoublon(modele, edite, strTexte);
            !strQuestion.isEmpty())
            edition.questions.append(strQuestion);
    }
    edition.planifier = [edite, strTexte, &mesure](ModeleEtude &m) {
        if (edite.nIndEtape) {
            const QString strCommentaire = m.tabEtapes[edite.nIndEtape].strCommentaire;
            modifierEtape(edite.nIndEtape, {strTexte, strCommentaire}).planifier(m);
            return;
        }
        tLibelleFlux &flux =
            edite.flux.nIndFluxV
                ? static_cast<tLibelleFlux &>(m.tabFluxV.modifier(edite.flux.nIndFluxV))
                : m.tabFluxH.modifier(edite.flux.nIndFluxH);
        flux.strLibelle = strTexte;
        mesurerLibelle(flux, mesure);
    };
    return edition;
}
