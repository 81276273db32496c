#include "plans/steps/menusetapes.h"

#include "commands/libelles.h"
#include "plans/steps/commandesflux.h"

static const EntreeMenu separateur;

// Numbers the entries, and gives those without a text of their own the one of the study's template.
// What has no action yet can't be chosen.
static MenuPopup composer(const QString &strNom, const Vocabulaire &Chaines,
                          QList<EntreeMenu> entrees) {
    const QHash<QString, QString> libelles = libellesEtude(Chaines);
    int nIndex = 0;
    for (EntreeMenu &entree : entrees) {
        entree.nIndex = ++nIndex;
        const QString strEntree = strNom + u'_' + QString::number(nIndex);
        entree.strTexte = libelles.value(strEntree, entree.strTexte);
    }
    return {strNom, entrees};
}

static EntreeMenu entree(const QString &strTexte, Action action, bool bPossible = true) {
    return {.strTexte = strTexte, .action = action, .bPossible = bPossible};
}

// Its text is the template's.
static EntreeMenu entree(Action action = Action::Aucune, bool bPossible = true) {
    return entree({}, action, action != Action::Aucune && bPossible);
}

static MenuPopup menuEtape(const ModeleEtude &modele, const EtatVue &vue, int nIndEtape) {
    EntreeMenu presence = entree();
    presence.bCoche = modele.tabEtapes[nIndEtape].nIndElement != 0;
    EntreeMenu copier = entree();
    copier.sousMenu = {u"avec les couleurs"_qs, u"sans les couleurs"_qs};
    return composer(u"mnuEtape"_qs, modele.Chaines,
                    {entree(Action::ModifierEtape),
                     entree(Action::ModifierLibelle, !vue.bVue && vue.nIndiceZoom == 0),
                     separateur,
                     presence,
                     entree(),
                     entree(),
                     separateur,
                     entree(Action::DetruireEtape),
                     separateur,
                     entree(u"Créer un &flux..."_qs, Action::CreerFlux),
                     separateur,
                     copier,
                     separateur,
                     entree(),
                     separateur,
                     entree(),
                     separateur,
                     entree(),
                     entree(),
                     entree(),
                     entree()});
}

static bool estSurLibelle(const tLibelleFlux &flux, PointLogique point) {
    return !flux.strLibelle.isEmpty() && flux.boiteLibelle().contient(point);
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

// The flow was hit on its label, or else on a segment of one of its links.
static EtatFlux etatFluxH(const ModeleEtude &modele, const ObjetClic &clic) {
    const bool bSurLibelle = clic.nIndFluxH != 0;
    const int nIndFluxH =
        bSurLibelle ? clic.nIndFluxH : modele.tabFluxI[clic.fluxI.nIndFluxI].nIndFluxH;
    const tFluxH &flux = modele.tabFluxH[nIndFluxH];
    const bool bSimple = !flux.bConvergent && !flux.bDivergent;
    const tFluxI &lien =
        modele.tabFluxI[bSurLibelle ? flux.nIndPremierFluxI : clic.fluxI.nIndFluxI];

    EtatFlux etat;
    etat.bLibelle = bSurLibelle && estSurLibelle(flux, clic.point);
    // On what the links share, only the whole flow can be destroyed.
    etat.bDetruire =
        bSimple || (!bSurLibelle && (flux.bConvergent ? clic.fluxI.nNumero == 1
                                                      : clic.fluxI.nNumero == lien.nNbPoints - 1));
    etat.bConvergent = flux.bConvergent;
    etat.bDivergent = flux.bDivergent && !flux.bConvergent;
    etat.bCouper = bSimple && lien.nIndEtapeAmont && lien.nIndEtapeAval;
    const DebutFlux debut = commencerFlux(modele, clic);
    etat.bConnecter = debut.source.nIndFluxI && !debut.source.bDivergent;
    etat.bBrancher = !etat.bConnecter && !flux.bConvergent;
    return etat;
}

static MenuPopup menuFlux(const ModeleEtude &modele, const ObjetClic &clic) {
    EtatFlux etat;
    if (clic.nIndFluxV)
        etat.bLibelle = estSurLibelle(modele.tabFluxV[clic.nIndFluxV], clic.point);
    else
        etat = etatFluxH(modele, clic);
    return composer(
        u"mnuFlux"_qs, modele.Chaines,
        {entree(u"&Modifier le flux..."_qs, Action::ModifierFlux),
         entree(u"Modifier le &libellé du flux"_qs, Action::ModifierLibelle, etat.bLibelle),
         separateur, entree(u"&Détruire le flux"_qs, Action::DetruireFlux, etat.bDetruire),
         entree(u"Détruire la totalité du flux &convergent"_qs, Action::DetruireToutFlux,
                etat.bConvergent),
         entree(u"Détruire la totalité du flux &divergent"_qs, Action::DetruireToutFlux,
                etat.bDivergent),
         entree(u"Cou&per le flux"_qs, Action::CouperFlux, etat.bCouper), separateur,
         entree(u"&Connecter le flux sortant..."_qs, Action::CreerFlux, etat.bConnecter),
         entree(u"Créer un &flux divergent..."_qs, Action::BrancherFlux, etat.bBrancher)});
}

static MenuPopup menuCadre(const ModeleEtude &modele, PointLogique point, bool bCoordonnees) {
    const Case place = caseDuPoint(modele.geometrie, point);
    const bool bLibre =
        estDansGrille(modele.geometrie, place) && !GEE_RechercherEtapeCase(modele, place);
    EntreeMenu coordonnees = entree(u"Afficher les &coordonnées"_qs, Action::AfficherCoordonnees);
    coordonnees.bCoche = bCoordonnees;
    return composer(
        u"mnuCadreEtapes"_qs, modele.Chaines,
        {entree(Action::CreerEtape, bLibre), separateur,
         entree(u"Créer un &flux entrant..."_qs, Action::CreerFlux, !modele.tabEtapes.estVide()),
         separateur, coordonnees, separateur, entree(), entree(), entree(), separateur,
         entree(u"&Paramètres..."_qs, Action::Aucune, false)});
}

MenuPopup menuClic(const ModeleEtude &modele, const EtatVue &vue, const ObjetClic &clic,
                   bool bCoordonnees) {
    if (clic.nIndEtape)
        return menuEtape(modele, vue, clic.nIndEtape);
    if (clic.nIndFluxH || clic.fluxI.nIndFluxI || clic.nIndFluxV)
        return menuFlux(modele, clic);
    return menuCadre(modele, clic.point, bCoordonnees);
}
