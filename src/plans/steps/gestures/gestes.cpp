#include "plans/steps/gestures/gestes.h"

#include "plans/drawing/retouretapes.h"
#include "plans/steps/commandesetapes.h"
#include "plans/steps/commandestraces.h"
#include "plans/steps/gestures/glissements.h"
#include "plans/steps/modifications.h"
#include "plans/steps/pointsbrisure.h"

namespace etapes {

namespace {
// The break point that a press would change in the grid mode.
struct Survol {
    Pointeur pointeur = Pointeur::Croix;
    PartieFluxI partie{};
};
} // namespace

static Survol survoler(const ModeleEtude &modele, PointLogique souris) {
    if (const PartieFluxI p = GEE_RechercherPointFluxISouris(modele, souris); p.nIndFluxI)
        return peutRetirerPoint(modele, p) ? Survol{Pointeur::SuppressionPointFluxI, p} : Survol{};
    const PartieFluxI s = GEE_RechercherSegmentFluxISouris(modele, souris);
    return s.nIndFluxI && peutInsererPoint(modele, s) ? Survol{Pointeur::InsertionPointFluxI, s}
                                                      : Survol{};
}

Issue GestesEtapes::appuyer(const ContexteGestes &c, const EtatSouris &souris,
                            Qt::MouseButton bouton) {
    Gestes::appuyer(c, souris, bouton);
    if (souris.boutons != bouton)
        return {};
    m_bShiftRevient = SortirModeGestionShift();
    if (!m_bShiftRevient || !bAppui() || bouton != Qt::LeftButton)
        return {};
    const PointLogique point = c.repere.logique(souris.pixel);
    const Survol survol = survoler(c.modele, point);
    if (!survol.partie.nIndFluxI)
        return {};
    annuler();
    if (souris.bSecondClic)
        return {};
    return survol.pointeur == Pointeur::SuppressionPointFluxI
               ? DetruirePointFluxI(c.modele, survol.partie)
               : InsererPointFluxI(c.modele, survol.partie, point);
}

Issue GestesEtapes::relacher(const ContexteGestes &c, const EtatSouris &souris) {
    const Issue issue = Gestes::relacher(c, souris);
    // A drop or a menu needs the plan for itself.
    const Clic *clic = std::get_if<Clic>(&issue);
    const bool bLibre = clic ? !clic->bMenu : !std::holds_alternative<Edition>(issue);
    if (!souris.boutons && std::exchange(m_bShiftRevient, false) && bLibre && !m_creation)
        m_bModeGestionShift = souris.touches & Qt::ShiftModifier;
    return issue;
}

bool GestesEtapes::enfoncer(const ContexteGestes &c, int nTouche) {
    if (Gestes::enfoncer(c, nTouche))
        return true;
    if (bAppui() || m_creation)
        return false;
    if (nTouche == Qt::Key_Space)
        return SortirModeGestionShift();
    if (nTouche == Qt::Key_Shift && c.bAdministration)
        return m_bModeGestionShift = true;
    return false;
}

bool GestesEtapes::lacher(int nTouche) {
    return Gestes::lacher(nTouche) || (nTouche == Qt::Key_Shift && SortirModeGestionShift());
}

std::unique_ptr<Glissement> GestesEtapes::saisir(const ModeleEtude &modele, PointLogique point) {
    return etapes::saisir(modele, point);
}

Suite GestesEtapes::cliquer(const ContexteGestes &c, const Clic &clic) {
    const Suite suite = appliquerOutil(c, rechercherObjetClic(c.modele, clic.point), clic.bCtrl);
    // Whatever follows the click needs the plan for itself.
    if (m_creation || !std::holds_alternative<std::monostate>(suite))
        SortirModeGestionShift();
    return suite;
}

Suite GestesEtapes::appliquerOutil(const ContexteGestes &c, const ObjetClic &clic, bool bCtrl) {
    const auto selon = [&](Action surEtape, Action surFlux) {
        const bool bFlux = clic.nIndFluxH || clic.nIndFluxV;
        return agir(c, clic.nIndEtape ? surEtape : bFlux ? surFlux : Action::Aucune, clic, bCtrl);
    };
    const auto ordonner = [&](Commande commande) {
        return clic.nIndEtape ? Suite(Ordre{commande, {sujetEtape(c.modele, clic.nIndEtape)}})
                              : Suite();
    };
    switch (m_creation ? Outil::Flux : c.outil) {
    case Outil::Creation:
        return agir(c, Action::CreerEtape, clic, bCtrl);
    case Outil::Flux:
        return agir(c, Action::CreerFlux, clic, bCtrl);
    case Outil::Modification:
        return selon(Action::ModifierEtape, Action::ModifierFlux);
    case Outil::Destruction:
        return selon(Action::DetruireEtape,
                     bCtrl && !clic.nIndFluxV ? Action::CouperFlux : Action::DetruireFlux);
    case Outil::Preuves:
        return ordonner(Commande::EtablirPreuves);
    case Outil::Jugement:
        return ordonner(Commande::EtablirJugement);
    }
    return {};
}

Suite GestesEtapes::agir(const ContexteGestes &c, Action action, const ObjetClic &clic,
                         bool bCtrl) {
    ObjetClic cible = clic;
    switch (action) {
    case Action::CreerEtape:
        return DemandeEtape{0, caseDuPoint(c.modele.geometrie, clic.point), bCtrl};
    case Action::ModifierLibelle:
        return agir(c, clic.nIndEtape ? Action::ModifierEtape : Action::ModifierFlux, clic, true);
    case Action::ModifierEtape:
        return DemandeEtape{clic.nIndEtape, {}, bCtrl};
    case Action::ModifierFlux:
        return DemandeFlux{clic, bCtrl};
    case Action::DetruireEtape:
        return DetruireEtape(c.modele, clic.nIndEtape);
    case Action::DetruireToutFlux:
        cible.fluxI.nNumero = 0;
        [[fallthrough]];
    case Action::DetruireFlux:
        return DetruireFlux(c.modele, cible);
    case Action::CouperFlux:
        return CouperFlux(c.modele, clic);
    case Action::BrancherFlux:
        return debuter(commencerBranche(c.modele, clic.fluxI.nIndFluxI), clic.point);
    case Action::CreerFlux:
        return creerFlux(c.modele, clic, bCtrl);
    case Action::Aucune:
        break;
    }
    return {};
}

// The first click chooses where the flow begins, the second one ends the gesture in any case.
Suite GestesEtapes::creerFlux(const ModeleEtude &modele, const ObjetClic &clic, bool bCtrl) {
    if (const auto creation = std::exchange(m_creation, {}))
        return DemandeNouveauFlux{creation->source, clic, bCtrl};
    return debuter(commencerFlux(modele, clic), clic.point);
}

Suite GestesEtapes::debuter(const DebutFlux &debut, PointLogique point) {
    if (!debut.refus.strRefus.isEmpty())
        return debut.refus;
    m_creation = {
        debut.source, point,
        u"<Appuyez sur 'Echap' pour annuler"_qs +
            (debut.source.nIndFluxI ? u">"_qs : u" ou 'Ctrl' pour créer un flux sans libellé>"_qs)};
    return {};
}

bool GestesEtapes::SortirModeGestionShift() {
    return std::exchange(m_bModeGestionShift, false);
}

// What a new flow begins or ends at.
static Retour contour(const ModeleEtude &modele, int nIndEtape, int nIndFluxI) {
    if (nIndFluxI)
        return AFE_DessinerTracesSouris(tracesLiees(modele, nIndFluxI));
    if (!nIndEtape)
        return {};
    const tEtape &etape = modele.tabEtapes[nIndEtape];
    return {AFE_DessinerEtapeSouris(modele.geometrie, etape.nColonne, etape.nLigne)};
}

// Where a new flow begins, the line to the pointer, and where a click would end it.
static Retour retourCreation(const ModeleEtude &modele, const SourceFlux &source,
                             PointLogique debut, PointLogique souris) {
    const ObjetClic cible = rechercherObjetClic(modele, souris);
    const Retour depart = contour(modele, source.nIndEtape, source.nIndFluxI);
    const Retour arrivee = contour(modele, cible.nIndEtape, cible.fluxI.nIndFluxI);
    return Retour{ligne(debut, souris)} + depart + (arrivee == depart ? Retour() : arrivee);
}

QString GestesEtapes::nommer(const ModeleEtude &modele, PointLogique point) const {
    const ObjetClic objet = rechercherObjetClic(modele, point);
    if (objet.nIndEtape)
        return modele.tabEtapes[objet.nIndEtape].strLibelle;
    if (!objet.nIndFluxH && !objet.nIndFluxV)
        return {};
    const tLibelleFlux flux = choisirFlux(modele, objet).textes(modele);
    return flux.strCondition.isEmpty() ? flux.strLibelle
                                       : flux.strLibelle + u" ("_qs + flux.strCondition + u')';
}

Affichage GestesEtapes::affichage(const ContexteGestes &c) const {
    if (m_creation)
        return afficher(c,
                        retourCreation(c.modele, m_creation->source, m_creation->debut, souris(c)),
                        Pointeur::CreationFlux, m_creation->strMessage);
    if (m_bModeGestionShift)
        return {
            {},
            survoler(c.modele, souris(c)).pointeur,
            u"Gestion des lignes/colonnes et gestion des points de brisure d'un flux horizontal."_qs,
            Genre::Information};
    return Gestes::affichage(c);
}

} // namespace etapes
