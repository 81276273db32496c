#include "plans/steps/gestes.h"

#include "plans/drawing/retouretapes.h"
#include "plans/steps/commandesetapes.h"
#include "plans/steps/commandestraces.h"
#include "plans/steps/pointsbrisure.h"

#include <cmath>

static constexpr double nSeuilGlissement = 3;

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

Suite GestesEtapes::appuyer(const ContexteGestes &c, const EtatSouris &souris,
                            Qt::MouseButton bouton) {
    m_pixel = souris.pixel;
    if (souris.boutons != bouton || (m_creation && bouton == Qt::RightButton)) {
        annuler();
        return {};
    }
    // What an earlier press has left: its release never came.
    m_appui.reset();
    m_glissement.reset();

    const bool bGrille = m_bShiftRevient = SortirModeGestionShift();
    if (!c.bAdministration || !(bouton & (Qt::LeftButton | Qt::RightButton)))
        return {};
    if (bGrille && bouton == Qt::LeftButton) {
        const PointLogique point = c.logique(souris.pixel);
        const Survol survol = survoler(c.modele, point);
        if (survol.partie.nIndFluxI)
            return survol.pointeur == Pointeur::SuppressionPointFluxI
                       ? DetruirePointFluxI(c.modele, survol.partie)
                       : InsererPointFluxI(c.modele, survol.partie, point);
    }
    m_appui = Appui{souris.pixel, bouton};
    return {};
}

void GestesEtapes::bouger(const ContexteGestes &c, const EtatSouris &souris) {
    m_pixel = souris.pixel;
    if (!m_appui || m_creation)
        return;
    const QPointF ecart = souris.pixel - m_appui->pixel;
    if (std::hypot(ecart.x(), ecart.y()) < nSeuilGlissement)
        return;
    const bool bDebut = !std::exchange(m_appui->bGlisse, true);
    if (m_appui->bouton != Qt::LeftButton)
        return;

    // What was pressed is meant; from an empty place, the first thing that the pointer reaches.
    const PointLogique point = c.logique(souris.pixel);
    if (bDebut)
        m_glissement = saisir(c.modele, c.logique(m_appui->pixel));
    if (!m_glissement)
        m_glissement = saisir(c.modele, point);
    if (m_glissement) {
        m_glissement->dupliquer(souris.bCtrl());
        m_bSuit = m_glissement->suivre(c.modele, point);
    }
}

static Action actionOutil(Outil outil, const ObjetClic &clic, bool bCtrl) {
    const bool bFlux = clic.nIndFluxH || clic.fluxI.nIndFluxI || clic.nIndFluxV;
    switch (outil) {
    case Outil::Creation:
        return Action::CreerEtape;
    case Outil::Flux:
        return Action::CreerFlux;
    case Outil::Modification:
        if (clic.nIndEtape || !bFlux)
            return clic.nIndEtape ? Action::ModifierEtape : Action::Aucune;
        return Action::ModifierFlux;
    case Outil::Destruction:
        if (clic.nIndEtape || !bFlux)
            return clic.nIndEtape ? Action::DetruireEtape : Action::Aucune;
        return bCtrl && !clic.nIndFluxV ? Action::CouperFlux : Action::DetruireFlux;
    case Outil::Preuves:
    case Outil::Jugement:
        break;
    }
    return Action::Aucune;
}

Suite GestesEtapes::relacher(const ContexteGestes &c, const EtatSouris &souris) {
    m_pixel = souris.pixel;
    if (souris.boutons)
        return {};
    const Suite suite = conclure(c, souris);
    // Whatever follows the click needs the plan for itself.
    if (std::exchange(m_bShiftRevient, false) && !m_creation &&
        std::holds_alternative<std::monostate>(suite))
        m_bModeGestionShift = souris.touches & Qt::ShiftModifier;
    return suite;
}

// The armed button decides, not the one that was released.
Suite GestesEtapes::conclure(const ContexteGestes &c, const EtatSouris &souris) {
    const std::optional<Appui> appui = std::exchange(m_appui, {});
    if (const auto glissement = std::exchange(m_glissement, nullptr))
        return glissement->poser(c.modele);
    if (!appui || appui->bGlisse || c.bMenuPopupAffiche)
        return {};
    const ObjetClic clic = rechercherObjetClic(c.modele, c.logique(souris.pixel));
    if (appui->bouton == Qt::RightButton)
        return DemandeMenu{clic};
    const Action action =
        m_creation ? Action::CreerFlux : actionOutil(c.outil, clic, souris.bCtrl());
    return agir(c, action, clic, souris.bCtrl());
}

bool GestesEtapes::enfoncer(const ContexteGestes &c, int nTouche) {
    if (nTouche == Qt::Key_Escape)
        return annuler();
    if (nTouche == Qt::Key_Control && m_glissement) {
        m_glissement->dupliquer(true);
        return true;
    }
    if (m_appui || m_creation)
        return false;
    if (nTouche == Qt::Key_Space)
        return SortirModeGestionShift();
    if (nTouche == Qt::Key_Shift && c.bAdministration)
        return m_bModeGestionShift = true;
    return false;
}

bool GestesEtapes::lacher(int nTouche) {
    if (nTouche == Qt::Key_Control && m_glissement) {
        m_glissement->dupliquer(false);
        return true;
    }
    return nTouche == Qt::Key_Shift && SortirModeGestionShift();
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
        if (const int l = std::exchange(cible.fluxI, {}).nIndFluxI)
            cible.nIndFluxH = c.modele.tabFluxI[l].nIndFluxH;
        [[fallthrough]];
    case Action::DetruireFlux:
        return DetruireFlux(c.modele, cible);
    case Action::CouperFlux:
        return CouperFlux(c.modele, clic);
    case Action::BrancherFlux:
        if (const int f = std::exchange(cible.nIndFluxH, 0))
            cible.fluxI = {c.modele.tabFluxH[f].nIndPremierFluxI, 1};
        [[fallthrough]];
    case Action::CreerFlux:
        return creerFlux(c.modele, cible, bCtrl);
    case Action::Aucune:
    case Action::AfficherCoordonnees:
        break;
    }
    return {};
}

// The first click chooses where the flow begins, the second one ends the gesture in any case.
Suite GestesEtapes::creerFlux(const ModeleEtude &modele, const ObjetClic &clic, bool bCtrl) {
    if (const auto creation = std::exchange(m_creation, {}))
        return DemandeNouveauFlux{creation->source, clic, bCtrl};
    const DebutFlux debut = commencerFlux(modele, clic);
    if (!debut.refus.strRefus.isEmpty())
        return debut.refus;
    m_creation = {
        debut.source, clic.point,
        u"<Appuyez sur 'Echap' pour annuler"_qs +
            (debut.source.nIndFluxI ? u">"_qs : u" ou 'Ctrl' pour créer un flux sans libellé>"_qs)};
    return {};
}

bool GestesEtapes::annuler() {
    const bool bEnCours = m_appui || m_creation;
    m_appui.reset();
    m_glissement.reset();
    m_creation.reset();
    return bEnCours;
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
    const int nIndFluxI =
        cible.nIndFluxH ? modele.tabFluxH[cible.nIndFluxH].nIndPremierFluxI : cible.fluxI.nIndFluxI;
    const Retour depart = contour(modele, source.nIndEtape, source.nIndFluxI);
    const Retour arrivee = contour(modele, cible.nIndEtape, nIndFluxI);
    return Retour{ligne(debut, souris)} + depart + (arrivee == depart ? Retour() : arrivee);
}

Retour GestesEtapes::retour(const ContexteGestes &c) const {
    if (m_glissement)
        return m_glissement->retour(c.modele);
    if (m_creation)
        return retourCreation(c.modele, m_creation->source, m_creation->debut, c.logique(m_pixel));
    return {};
}

Pointeur GestesEtapes::pointeur(const ContexteGestes &c) const {
    if (m_glissement)
        return m_glissement->pointeur();
    if (m_creation)
        return Pointeur::CreationFlux;
    return m_bModeGestionShift ? survoler(c.modele, c.logique(m_pixel)).pointeur : Pointeur::Defaut;
}

// What lies under the pointer in the overview, which shows no texts.
static QString nommer(const ModeleEtude &modele, PointLogique souris) {
    const ObjetClic objet = rechercherObjetClic(modele, souris);
    if (objet.nIndEtape)
        return modele.tabEtapes[objet.nIndEtape].strLibelle;
    const int nIndFluxH =
        objet.fluxI.nIndFluxI ? modele.tabFluxI[objet.fluxI.nIndFluxI].nIndFluxH : objet.nIndFluxH;
    if (!nIndFluxH && !objet.nIndFluxV)
        return {};
    const tLibelleFlux &flux = nIndFluxH
                                   ? static_cast<const tLibelleFlux &>(modele.tabFluxH[nIndFluxH])
                                   : modele.tabFluxV[objet.nIndFluxV];
    return flux.strCondition.isEmpty() ? flux.strLibelle
                                       : flux.strLibelle + u" ("_qs + flux.strCondition + u')';
}

QString GestesEtapes::indication(const ContexteGestes &c) const {
    if (m_glissement)
        return m_glissement->indication();
    if (m_bModeGestionShift)
        return u"Gestion des lignes/colonnes et gestion des points de brisure d'un flux "
               u"horizontal."_qs;
    if (m_creation)
        return m_creation->strMessage;
    return c.vue.bVue ? strIndicationVue.toString() : QString();
}

Affichage GestesEtapes::affichage(const ContexteGestes &c) const {
    Affichage a{retour(c), pointeur(c), indication(c), Genre::Information};
    const bool bNommer = c.vue.bVue && !m_glissement && !m_bModeGestionShift;
    const QString strObjet = bNommer ? nommer(c.modele, c.logique(m_pixel)) : QString();
    if (!strObjet.isEmpty())
        a.strIndication = QString(strObjet).replace(u"\r\n"_qs, u" "_qs);
    if (!strObjet.isEmpty() || a.strIndication.isEmpty())
        a.genre = Genre::Aucun;
    return a;
}
