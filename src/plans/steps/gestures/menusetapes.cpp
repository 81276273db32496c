#include "plans/steps/gestures/menusetapes.h"

#include "plans/steps/commandesflux.h"

namespace etapes {

static Menu menuEtape(const ModeleEtude &modele, const EtatVue &vue, int nIndEtape) {
    const Sujet sujet = sujetEtape(modele, nIndEtape);
    const bool bDansArbre = sujet.nIndElement;
    const QString strNom = u"mnuEtape"_qs;
    Menu menu{
        strNom,
        {{1, u"&Modifier [l'étape]..."_qs, Action::ModifierEtape},
         {2, u"Modifier le &libellé [de l'étape]"_qs, Action::ModifierLibelle, vue.estNaturelle()},
         {.nIndex = 4,
          .strMotif = u"&Présence [de l'étape] dans l'Espace 2"_qs,
          .choix = Commande::EtablirPresence,
          .bCoche = bDansArbre},
         {5, u"&Mettre [l'étape] et son arborescence dans l'Espace 2"_qs,
          Commande::MettreArborescence, !bDansArbre},
         {6, u"&Accès à l'Espace 2"_qs, Commande::AccederHypotheses, bDansArbre},
         {8, u"&Détruire [l'étape]"_qs, Action::DetruireEtape},
         {10, u"Créer un &flux..."_qs, Action::CreerFlux},
         Menu::copier(12, u"Co&pier [l'étape]"_qs, strNom),
         {14, u"&Établir les preuves [de l'étape]..."_qs, Commande::EtablirPreuves},
         {16, u"P&orter un jugement sur [l'étape]..."_qs, Commande::EtablirJugement, bDansArbre}},
        {.sujet = sujet}};
    menu.ajouterCitations();
    return menu;
}

namespace {
// Which entries of the menu of a flow make sense.
struct EtatFlux {
    bool bLibelle = false;
    bool bDetruire = true;
    bool bConvergent = false;
    bool bDivergent = false;
    bool bCouper = false;
    bool bConnecter = false;
    bool bBrancher = false;
};
} // namespace

static EtatFlux etatFluxH(const ModeleEtude &modele, const ObjetClic &clic) {
    const tFluxH &flux = modele.tabFluxH[clic.nIndFluxH];
    const bool bSimple = !flux.estGroupe();
    const tFluxI &lien = modele.tabFluxI[clic.fluxI.nIndFluxI];

    EtatFlux etat;
    etat.bLibelle = clic.surLibelleFluxH() && flux.aLibelleEn(clic.point);
    // On what the links share, only the whole flow can be destroyed.
    etat.bDetruire = bSimple || clic.fluxI.nNumero == (flux.bConvergent ? 1 : lien.nNbPoints - 1);
    etat.bConvergent = flux.bConvergent;
    etat.bDivergent = flux.bDivergent && !flux.bConvergent;
    etat.bCouper = bSimple && lien.nIndEtapeAmont && lien.nIndEtapeAval;
    const DebutFlux debut = commencerFlux(modele, clic);
    etat.bConnecter = debut.source.nIndFluxI && !debut.source.bDivergent;
    etat.bBrancher = !etat.bConnecter && !flux.bConvergent;
    return etat;
}

static Menu menuFlux(const ModeleEtude &modele, const ObjetClic &clic) {
    EtatFlux etat;
    if (clic.nIndFluxV)
        etat.bLibelle = modele.tabFluxV[clic.nIndFluxV].aLibelleEn(clic.point);
    else
        etat = etatFluxH(modele, clic);
    return {u"mnuFlux"_qs,
            {{1, u"&Modifier le flux..."_qs, Action::ModifierFlux},
             {2, u"Modifier le &libellé du flux"_qs, Action::ModifierLibelle, etat.bLibelle},
             {4, u"&Détruire le flux"_qs, Action::DetruireFlux, etat.bDetruire},
             {5, u"Détruire la totalité du flux &convergent"_qs, Action::DetruireToutFlux,
              etat.bConvergent},
             {6, u"Détruire la totalité du flux &divergent"_qs, Action::DetruireToutFlux,
              etat.bDivergent},
             {7, u"Cou&per le flux"_qs, Action::CouperFlux, etat.bCouper},
             {9, u"&Connecter le flux sortant..."_qs, Action::CreerFlux, etat.bConnecter},
             {10, u"Créer un &flux divergent..."_qs, Action::BrancherFlux, etat.bBrancher}}};
}

static Menu menuCadre(const ModeleEtude &modele, PointLogique point, bool bCoordonnees) {
    const Case place = caseDuPoint(modele.geometrie, point);
    const bool bLibre =
        estDansGrille(modele.geometrie, place) && !GEE_RechercherEtapeCase(modele, place);
    return {u"mnuCadreEtapes"_qs,
            {{1, u"&Créer [une étape]..."_qs, Action::CreerEtape, bLibre},
             {3, u"Créer un &flux entrant..."_qs, Action::CreerFlux, !modele.tabEtapes.estVide()},
             {.nIndex = 5,
              .strMotif = u"Afficher les &coordonnées"_qs,
              .choix = Commande::Coordonnees,
              .bCoche = bCoordonnees},
             {7, u"C&oller [l'étape]"_qs, Commande::CollerEtape},
             {8, u"C&oller [l'étape] avec consolidation des commentaires"_qs,
              Commande::CollerEtapeConsolidee},
             {9, u"C&oller les [étapes] externe"_qs, Commande::CollerTableur},
             {11, u"&Paramètres..."_qs, Commande::Parametres}},
            {.place = place}};
}

Menu menuClic(const ModeleEtude &modele, const EtatVue &vue, const ObjetClic &clic,
              bool bCoordonnees) {
    if (clic.nIndEtape)
        return menuEtape(modele, vue, clic.nIndEtape);
    if (clic.nIndFluxH || clic.nIndFluxV)
        return menuFlux(modele, clic);
    return menuCadre(modele, clic.point, bCoordonnees);
}

} // namespace etapes
