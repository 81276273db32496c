#include "commands/saisiesetapes.h"

#include "dialogs/dialoguesujet.h"
#include "dialogs/dlgflux.h"
#include "plans/drawing/surface_qt.h"
#include "plans/hypotheses/textes.h"
#include "plans/steps/commandesetapes.h"
#include "workbench/atelier.h"

namespace {

bool estSurPlace(const Atelier &atelier, bool bCtrl) {
    return bCtrl && atelier.planEtapes()->vue().estNaturelle();
}

void editerEtape(Atelier &atelier, int nIndEtape) {
    const tEtape &etape = atelier.modele().tabEtapes[nIndEtape];
    const GeometrieEtude &g = atelier.modele().geometrie;
    const int nJugement = etape.nIndElement ? etape.nJugement : 0;
    atelier.editerSurPlace({u"ediModificationEtape"_qs,
                            atelier.planEtapes()->image(),
                            {etape.lX - 1, etape.lY - arrondir(g.nHauteurElement / 2.0) - 1},
                            {g.nLargeurElement + 2, g.nHauteurElement + 2},
                            etape.strLibelle,
                            couleurQt(atelier.options().couleursJugement.at(nJugement))},
                           [&modele = atelier.modele(), nIndEtape](const QString &strTexte) {
                               return renommerSujet(modele, sujetEtape(modele, nIndEtape),
                                                    strTexte);
                           });
}

void editerFlux(Atelier &atelier, const FluxChoisi &flux) {
    const tLibelleFlux &textes = flux.textes(atelier.modele());
    atelier.editerSurPlace(
        {u"ediModificationFlux"_qs,
         atelier.planEtapes()->image(),
         {textes.lXLibelle - 1, textes.lYLibelle - 1},
         {textes.nLargeurLibelle + 2, textes.nHauteurLibelle + 2},
         textes.strLibelle},
        [&atelier, flux](const QString &strTexte) {
            return renommerFlux(atelier.modele(), flux, strTexte);
        },
        Boutons::QuestionAnnuler);
}

} // namespace

bool CreerEtape(Atelier &atelier, Case place, bool bCtrl) {
    const ModeleEtude &modele = atelier.modele();
    if (const Edition edition = ajouterEtape(modele, place); !edition.strRefus.isEmpty())
        return atelier.etude().executer(edition);
    if (estSurPlace(atelier, bCtrl)) {
        if (!atelier.etude().executer(
                ajouterEtape(modele, place, composer(u"[Nouvelle étape]", modele.Chaines))))
            return false;
        editerEtape(atelier, GEE_RechercherEtapeCase(modele, place));
        return true;
    }
    dlgEtape dialogue(modele, 0, &atelier);
    return atelier.saisir(dialogue, [&] {
        const TexteObjet texte = dialogue.texte();
        return ajouterEtape(modele, place, texte.strLibelle, texte.strCommentaire);
    });
}

bool ModifierEtape(Atelier &atelier, int nIndEtape, bool bCtrl) {
    if (estSurPlace(atelier, bCtrl)) {
        editerEtape(atelier, nIndEtape);
        return false;
    }
    dlgEtape dialogue(atelier.modele(), nIndEtape, &atelier);
    return atelier.saisir(dialogue, [&] {
        return modifierSujet(sujetEtape(atelier.modele(), nIndEtape), dialogue.texte());
    });
}

bool CreerFlux(Atelier &atelier, const SourceFlux &source, const etapes::ObjetClic &clic,
               bool bCtrl) {
    const FinFlux fin = terminerFlux(atelier.modele(), source, clic);
    if (!fin.bNouveau || bCtrl)
        return atelier.etude().executer(fin.edition);
    dlgFlux dialogue(atelier.modele(), fin.bFluxVertical, &atelier);
    return atelier.saisir(dialogue, [&] {
        return terminerFlux(atelier.modele(), source, clic, dialogue.saisie()).edition;
    });
}

bool ModifierFlux(Atelier &atelier, const etapes::ObjetClic &clic, bool bCtrl) {
    const ModeleEtude &modele = atelier.modele();
    const FluxChoisi flux = choisirFlux(modele, clic);
    const bool bSurLien = clic.fluxI.nNumero;
    if (bSurLien && bCtrl && !modele.tabFluxI[flux.nIndFluxI].bTraceAuto &&
        !estTraceVerrouille(modele, flux.nIndFluxH))
        return atelier.etude().executer(rendreTraceAuto(flux.nIndFluxI));

    const tLibelleFlux &textes = flux.textes(modele);
    if (!bSurLien && estSurPlace(atelier, bCtrl) && textes.aLibelleEn(clic.point)) {
        editerFlux(atelier, flux);
        return false;
    }
    dlgFlux dialogue(modele, flux, &atelier);
    return atelier.saisir(dialogue, [&] { return changerFlux(flux, dialogue.saisie()); });
}
