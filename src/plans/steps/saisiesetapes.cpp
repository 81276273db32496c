#include "plans/steps/saisiesetapes.h"

#include "dialogs/dlgetape.h"
#include "dialogs/dlgflux.h"
#include "dialogs/editeurlibelle.h"
#include "foundation/message.h"
#include "frame/cadre.h"
#include "plans/drawing/surface_qt.h"
#include "plans/steps/commandesetapes.h"
#include "study/wndetude.h"

SaisiesEtapes::SaisiesEtapes(wndEtude &fenetre, const Cadre &cadre)
    : m_fenetre(fenetre)
    , m_cadre(cadre)
    , m_ediModificationEtape(
          new EditeurLibelle(u"ediModificationEtape"_qs, fenetre.planEtapes()->image()))
    , m_ediModificationFlux(
          new EditeurLibelle(u"ediModificationFlux"_qs, fenetre.planEtapes()->image())) {
    // The box would not lie on its label any more.
    for (EditeurLibelle *editeur : {m_ediModificationEtape, m_ediModificationFlux}) {
        for (auto signal : {&PagePlan::defilee, &PagePlan::echelleChangee, &PagePlan::vueBasculee})
            QObject::connect(fenetre.planEtapes(), signal, editeur, &EditeurLibelle::confirmer);
    }
}

bool SaisiesEtapes::estSurPlace(bool bCtrl) const {
    const EtatVue &vue = m_fenetre.planEtapes()->vue();
    return bCtrl && !vue.bVue && vue.nIndiceZoom == 0;
}

// While the study can't be stored the dialog comes back, so that what was typed isn't lost.
bool SaisiesEtapes::saisir(QDialog &dialogue, const std::function<Edition()> &edition) {
    while (m_fenetre.bAdministration() && dialogue.exec() == QDialog::Accepted) {
        if (m_fenetre.executer(edition()))
            return true;
    }
    return false;
}

bool SaisiesEtapes::CreerEtape(Case place, bool bCtrl) {
    const ModeleEtude &modele = m_fenetre.modele();
    if (const Edition edition = ::CreerEtape(modele, place); !edition.strRefus.isEmpty())
        return m_fenetre.executer(edition);
    if (estSurPlace(bCtrl)) {
        if (!m_fenetre.executer(::CreerEtape(modele, place, modele.Chaines.majuscule(8))))
            return false;
        editerEtape(GEE_RechercherEtapeCase(modele, place));
        return true;
    }
    dlgEtape dialogue(modele, 0, &m_fenetre);
    return saisir(dialogue, [&] {
        const TexteObjet texte = dialogue.texte();
        return ::CreerEtape(modele, place, texte.strLibelle, texte.strCommentaire);
    });
}

bool SaisiesEtapes::ModifierEtape(int nIndEtape, bool bCtrl) {
    if (estSurPlace(bCtrl)) {
        editerEtape(nIndEtape);
        return false;
    }
    dlgEtape dialogue(m_fenetre.modele(), nIndEtape, &m_fenetre);
    return saisir(dialogue, [&] { return modifierEtape(nIndEtape, dialogue.texte()); });
}

bool SaisiesEtapes::CreerFlux(const SourceFlux &source, const ObjetClic &clic, bool bCtrl) {
    const auto planifier = [&](const tLibelleFlux &textes) {
        return ::CreerFlux(m_fenetre.modele(), source, clic, m_cadre.mesure(), textes);
    };
    const FinFlux fin = planifier({});
    if (!fin.bNouveau || bCtrl)
        return m_fenetre.executer(fin.edition);
    dlgFlux dialogue(m_fenetre.modele(), fin.bFluxVertical, &m_fenetre);
    return saisir(dialogue, [&] {
        const SaisieFlux saisie = dialogue.saisie();
        tLibelleFlux textes;
        textes.strLibelle = saisie.strLibelle;
        textes.strCommentaire = saisie.strCommentaire;
        textes.bAvecCondition = saisie.bAvecCondition;
        textes.strCondition = saisie.strCondition;
        return planifier(textes).edition;
    });
}

bool SaisiesEtapes::ModifierFlux(const ObjetClic &clic, bool bCtrl) {
    const ModeleEtude &modele = m_fenetre.modele();
    const int nIndFluxI = clic.fluxI.nIndFluxI;
    const FluxChoisi flux = clic.nIndFluxV ? FluxChoisi{0, 0, clic.nIndFluxV}
                            : nIndFluxI    ? choisirLien(modele, nIndFluxI)
                                           : choisirFluxH(modele, clic.nIndFluxH);
    if (nIndFluxI && bCtrl && !modele.tabFluxI[nIndFluxI].bTraceAuto &&
        !estTraceVerrouille(modele, flux.nIndFluxH))
        return m_fenetre.executer(rendreTraceAuto(nIndFluxI));

    const tLibelleFlux &textes = flux.textes(modele);
    if (!nIndFluxI && estSurPlace(bCtrl) && !textes.strLibelle.isEmpty() &&
        textes.boiteLibelle().contient(clic.point)) {
        editerFlux(flux);
        return false;
    }
    dlgFlux dialogue(modele, flux, &m_fenetre);
    return saisir(dialogue,
                  [&] { return modifierFlux(flux, dialogue.saisie(), m_cadre.mesure()); });
}

void SaisiesEtapes::editerEtape(int nIndEtape) {
    const ModeleEtude &modele = m_fenetre.modele();
    const tEtape &etape = modele.tabEtapes[nIndEtape];
    const GeometrieEtude &g = modele.geometrie;
    const QPoint coin = m_fenetre.planEtapes()->image()->repere().pixel(
        {etape.lX - 1, etape.lY - arrondir(g.nHauteurElement / 2.0) - 1});
    const int nJugement = etape.nIndElement ? modele.tabElements[etape.nIndElement].nJugement : 0;
    m_ediModificationEtape->ouvrirBoite(
        {coin, QSize(g.nLargeurElement + 2, g.nHauteurElement + 2)},
        couleurQt(m_fenetre.options().couleursJugement.at(nJugement)), etape.strLibelle,
        validation({.nIndEtape = nIndEtape}));
}

void SaisiesEtapes::editerFlux(const FluxChoisi &flux) {
    const tLibelleFlux &textes = flux.textes(m_fenetre.modele());
    const QPoint coin = m_fenetre.planEtapes()->image()->repere().pixel(
        {textes.lXLibelle - 1, textes.lYLibelle - 1});
    m_ediModificationFlux->ouvrirTexte(
        {coin, QSize(textes.nLargeurLibelle + 2, textes.nHauteurLibelle + 2)}, textes.strLibelle,
        m_cadre.mesure(), validation({.flux = flux}));
}

EditeurLibelle::Valider SaisiesEtapes::validation(const LibelleEdite &edite) {
    return [this, edite](const QString &strTexte) {
        Edition edition = modifierLibelle(m_fenetre.modele(), edite, strTexte, m_cadre.mesure());
        // Here "no" gives up the edit, and "cancel" goes back to it.
        for (const QString &strQuestion : std::exchange(edition.questions, {})) {
            const Reponse reponse = MSG_Afficher(
                strQuestion, edite.nIndEtape ? Boutons::OuiNonAnnuler : Boutons::QuestionAnnuler,
                u"ModifierLibelle"_qs);
            if (reponse != Reponse::Oui)
                return reponse == Reponse::Non;
        }
        // Goes on when the text could not be stored.
        const bool bEcrire = edition.strRefus.isEmpty() && edition.planifier;
        return m_fenetre.executer(edition) || !bEcrire || !m_fenetre.bAdministration();
    };
}

bool SaisiesEtapes::estOuvert() const {
    return m_ediModificationEtape->estOuvert() || m_ediModificationFlux->estOuvert();
}

void SaisiesEtapes::confirmer() {
    m_ediModificationEtape->confirmer();
    m_ediModificationFlux->confirmer();
}

void SaisiesEtapes::abandonner() {
    m_ediModificationEtape->abandonner();
    m_ediModificationFlux->abandonner();
}
