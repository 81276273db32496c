#include "window/interactionetapes.h"

#include "commands/saisiesetapes.h"
#include "plans/steps/commandesgrille.h"
#include "window/gestiongrille.h"
#include "workbench/popups.h"

using namespace etapes;

InteractionEtapes::InteractionEtapes(Atelier &atelier)
    : Interaction(atelier, *atelier.planEtapes(), *atelier.planEtapes()->image(), m_gestes)

    , m_grille(new GestionGrille(&m_image)) {
    connect(m_grille, &GestionGrille::choisi, this, &InteractionEtapes::gererGrille);
    connect(&atelier, &Atelier::modesQuittes, this, [this] {
        if (m_gestes.SortirModeGestionShift())
            montrer();
    });
}

void InteractionEtapes::cliquer(const Clic &clic) {
    suivre(m_gestes.cliquer(contexte(), clic));
}

void InteractionEtapes::ouvrirMenu(const Clic &clic) {
    const ModeleEtude &modele = m_atelier.modele();
    const ObjetClic objet = rechercherObjetClic(modele, clic.point);
    const Menu menu =
        menuClic(modele, m_page.vue(), objet, m_atelier.options().bPresenceCoordonneesEtapes);
    // Ctrl counts as with a tool, but not on a link: no entry says that it resets the trace.
    if (const auto action = ouvrirPopup(m_atelier, menu))
        suivre(m_gestes.agir(contexte(), *action, objet, clic.bCtrl && !objet.fluxI.nNumero));
}

void InteractionEtapes::suivre(const Suite &suite) {
    montrer();
    std::visit([this](const auto &demande) { faire(demande); }, suite);
}

void InteractionEtapes::faire(const DemandeEtape &demande) {
    if (demande.nIndEtape)
        ModifierEtape(m_atelier, demande.nIndEtape, demande.bCtrl);
    else
        CreerEtape(m_atelier, demande.place, demande.bCtrl);
}

void InteractionEtapes::faire(const DemandeFlux &demande) {
    ModifierFlux(m_atelier, demande.clic, demande.bCtrl);
}

void InteractionEtapes::faire(const DemandeNouveauFlux &demande) {
    CreerFlux(m_atelier, demande.source, demande.cible, demande.bCtrl);
}

void InteractionEtapes::gererGrille(const BoutonGrille &bouton) {
    using Changement = Edition (*)(const ModeleEtude &, int);
    const Changement changements[] = {AjouterColonne, AjouterLigne, DetruireLigne, DetruireColonne};
    m_atelier.terminerSaisie();
    poursuivre([&] { faire(changements[bouton.type](m_atelier.modele(), bouton.nIndex)); });
}

void InteractionEtapes::montrer() {
    Interaction::montrer();
    m_page.suivreCurseurs(!m_gestes.bModeGestionShift());
    if (!m_gestes.bModeGestionShift())
        m_grille->hide();
    else if (m_grille->isHidden())
        m_grille->montrer(boutonsGrille(m_atelier.modele(), m_image.repere()));
}
