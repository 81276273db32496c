#include "window/interactionhypotheses.h"

#include "commands/passages.h"
#include "commands/saisiesarbre.h"
#include "workbench/popups.h"

using namespace hypotheses;

InteractionHypotheses::InteractionHypotheses(Atelier &atelier)
    : Interaction(atelier, *atelier.planHypotheses(), *atelier.planHypotheses()->image(), m_gestes)
    , m_gestes(atelier.cadre().reglages()) {}

void InteractionHypotheses::cliquer(const Clic &clic) {
    suivre(m_gestes.cliquer(contexte(), clic));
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
