#include "commands/saisiesetapes.h"

#include "dialogs/dialoguesujet.h"
#include "dialogs/dlgflux.h"
#include "plans/drawing/surface_qt.h"
#include "plans/hypotheses/textes.h"
#include "plans/steps/commandesetapes.h"
#include "workbench/atelier.h"

bool SaisiesEtapes::estSurPlace(bool bCtrl) const {
    return bCtrl && m_atelier.planEtapes()->vue().estNaturelle();
}

bool SaisiesEtapes::CreerEtape(Case place, bool bCtrl) {
    const ModeleEtude &modele = m_atelier.modele();
    if (const Edition edition = ::CreerEtape(modele, place); !edition.strRefus.isEmpty())
        return m_atelier.etude().executer(edition);
    if (estSurPlace(bCtrl)) {
        if (!m_atelier.etude().executer(
                ::CreerEtape(modele, place, composer(u"[^8]", modele.Chaines))))
            return false;
        editerEtape(GEE_RechercherEtapeCase(modele, place));
        return true;
    }
    dlgEtape dialogue(modele, 0, &m_atelier);
    return m_atelier.saisir(dialogue, [&] {
        const TexteObjet texte = dialogue.texte();
        return ::CreerEtape(modele, place, texte.strLibelle, texte.strCommentaire);
    });
}

bool SaisiesEtapes::ModifierEtape(int nIndEtape, bool bCtrl) {
    if (estSurPlace(bCtrl)) {
        editerEtape(nIndEtape);
        return false;
    }
    dlgEtape dialogue(m_atelier.modele(), nIndEtape, &m_atelier);
    return m_atelier.saisir(dialogue, [&] {
        return modifierSujet(sujetEtape(m_atelier.modele(), nIndEtape), dialogue.texte());
    });
}

bool SaisiesEtapes::CreerFlux(const SourceFlux &source, const etapes::ObjetClic &clic, bool bCtrl) {
    const auto planifier = [&](const tLibelleFlux &textes) {
        return ::CreerFlux(m_atelier.modele(), source, clic, m_atelier.cadre().mesure(), textes);
    };
    const FinFlux fin = planifier({});
    if (!fin.bNouveau || bCtrl)
        return m_atelier.etude().executer(fin.edition);
    dlgFlux dialogue(m_atelier.modele(), fin.bFluxVertical, &m_atelier);
    return m_atelier.saisir(dialogue, [&] {
        const SaisieFlux saisie = dialogue.saisie();
        tLibelleFlux textes;
        textes.strLibelle = saisie.strLibelle;
        textes.strCommentaire = saisie.strCommentaire;
        textes.bAvecCondition = saisie.bAvecCondition;
        textes.strCondition = saisie.strCondition;
        return planifier(textes).edition;
    });
}

bool SaisiesEtapes::ModifierFlux(const etapes::ObjetClic &clic, bool bCtrl) {
    const ModeleEtude &modele = m_atelier.modele();
    const int nIndFluxI = clic.fluxI.nIndFluxI;
    const FluxChoisi flux = clic.nIndFluxV ? FluxChoisi{0, 0, clic.nIndFluxV}
                            : nIndFluxI    ? choisirLien(modele, nIndFluxI)
                                           : choisirFluxH(modele, clic.nIndFluxH);
    if (nIndFluxI && bCtrl && !modele.tabFluxI[nIndFluxI].bTraceAuto &&
        !estTraceVerrouille(modele, flux.nIndFluxH))
        return m_atelier.etude().executer(rendreTraceAuto(nIndFluxI));

    const tLibelleFlux &textes = flux.textes(modele);
    if (!nIndFluxI && estSurPlace(bCtrl) && !textes.strLibelle.isEmpty() &&
        textes.boiteLibelle().contient(clic.point)) {
        editerFlux(flux);
        return false;
    }
    dlgFlux dialogue(modele, flux, &m_atelier);
    return m_atelier.saisir(dialogue, [&] {
        return modifierFlux(flux, dialogue.saisie(), m_atelier.cadre().mesure());
    });
}

void SaisiesEtapes::editerEtape(int nIndEtape) {
    const tEtape &etape = m_atelier.modele().tabEtapes[nIndEtape];
    const GeometrieEtude &g = m_atelier.modele().geometrie;
    ImagePlan *image = m_atelier.planEtapes()->image();
    const QPoint coin =
        image->repere().pixel({etape.lX - 1, etape.lY - arrondir(g.nHauteurElement / 2.0) - 1});
    const int nJugement = etape.nIndElement ? etape.nJugement : 0;
    m_atelier.editerSurPlace({u"ediModificationEtape"_qs,
                              image,
                              {coin, QSize(g.nLargeurElement + 2, g.nHauteurElement + 2)},
                              etape.strLibelle,
                              couleurQt(m_atelier.options().couleursJugement.at(nJugement))},
                             [&modele = m_atelier.modele(), nIndEtape](const QString &strTexte) {
                                 return renommerSujet(modele, sujetEtape(modele, nIndEtape),
                                                      strTexte);
                             });
}

void SaisiesEtapes::editerFlux(const FluxChoisi &flux) {
    const tLibelleFlux &textes = flux.textes(m_atelier.modele());
    ImagePlan *image = m_atelier.planEtapes()->image();
    const QPoint coin = image->repere().pixel({textes.lXLibelle - 1, textes.lYLibelle - 1});
    m_atelier.editerSurPlace(
        {u"ediModificationFlux"_qs,
         image,
         {coin, QSize(textes.nLargeurLibelle + 2, textes.nHauteurLibelle + 2)},
         textes.strLibelle},
        [&atelier = m_atelier, flux](const QString &strTexte) {
            return renommerFlux(atelier.modele(), flux, strTexte, atelier.cadre().mesure());
        },
        Boutons::QuestionAnnuler);
}
