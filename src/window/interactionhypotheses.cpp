#include "window/interactionhypotheses.h"

#include "commands/passages.h"
#include "commands/saisiesarbre.h"
#include "plans/hypotheses/recherches.h"
#include "workbench/popups.h"

using namespace hypotheses;

InteractionHypotheses::InteractionHypotheses(Atelier &atelier)
    : Interaction(atelier, *atelier.planHypotheses(), *atelier.planHypotheses()->image(), m_gestes)
    , m_gestes(atelier.cadre().reglages()) {}

void InteractionHypotheses::cliquer(const Clic &clic) {
    const int nIndBouton = GEH_RechercherBoutonClic(m_atelier.modele(), clic.point);
    if (!nIndBouton)
        return suivre(m_gestes.cliquer(contexte(), clic));
    // Folding and deploying move the whole tree; what was clicked stays under the pointer.
    const auto hauteur = [&] { return m_atelier.modele().tabElements[nIndBouton].lY; };
    const int lEcart = m_page.vue().lTeteY - hauteur();
    suivre(m_gestes.cliquer(contexte(), clic));
    m_atelier.planHypotheses()->retenirTete(hauteur() + lEcart);
}

void InteractionHypotheses::ouvrirMenu(const Clic &clic) {
    const ModeleEtude &modele = m_atelier.modele();
    const std::optional<Menu> menu = menuClic(modele, m_page.vue(), clic.point,
                                              m_atelier.options().bPresenceCoordonneesElements);
    if (const auto action = menu ? ouvrirPopup(m_atelier, *menu) : std::nullopt)
        suivre(m_gestes.agir(modele, *action, menu->cible.sujet.nIndElement, clic));
}

void InteractionHypotheses::suivre(const Suite &suite) {
    montrer();
    std::visit([this](const auto &demande) { faire(demande); }, suite);
}

void InteractionHypotheses::faire(const DemandeCreation &demande) {
    CreerElement(m_atelier, demande.nIndElement, demande.bFrere, demande.bCtrl);
}

void InteractionHypotheses::faire(const DemandeModification &demande) {
    ModifierElement(m_atelier, demande.nIndElement, demande.bCtrl);
}

void InteractionHypotheses::faire(const DemandeAcces &demande) {
    AccederPlanEtapes(m_atelier, demande.nIndEtape);
}
