#include "plans/hypotheses/menus.h"

#include "plans/hypotheses/deploiement.h"
#include "plans/hypotheses/recherches.h"

namespace hypotheses {

// bSurPlace: a label can be typed where it stands. strSuite ends the entry that destroys.

static Menu menuEtape(bool bSurPlace) {
    const QString strNom = u"mnuEtapeHypotheses"_qs;
    return {strNom,
            {{1, u"&Créer [une hypothèse]..."_qs, Action::CreerFils},
             {3, u"&Modifier [l'étape]..."_qs, Action::Modifier},
             {4, u"Modifier le &libellé [de l'étape]"_qs, Action::ModifierLibelle, bSurPlace},
             {6, u"&Enlever [l'étape] de l'Espace 2"_qs, Action::DetruireBranche},
             {7, u"&Accès à l'Espace 1"_qs, Action::AccederEtapes},
             Menu::copier(9, u"Co&pier [l'étape]"_qs, strNom),
             {10, u"C&oller [l'hypothèse]"_qs, Commande::CollerFils},
             {12, u"&Établir les preuves [de l'étape]..."_qs, Commande::EtablirPreuves},
             {14, u"P&orter un jugement sur [l'étape]..."_qs, Commande::EtablirJugement}}};
}

static Menu menuHypothese(bool bSurPlace, const QString &strSuite) {
    const QString strNom = u"mnuHypothese"_qs;
    return {strNom,
            {{1, u"&Créer [un argument]..."_qs, Action::CreerFils},
             {2, u"C&réer [une nouvelle hypothèse]..."_qs, Action::CreerFrere},
             {4, u"&Modifier [l'hypothèse]..."_qs, Action::Modifier},
             {5, u"Modifier le &libellé [de l'hypothèse]"_qs, Action::ModifierLibelle, bSurPlace},
             {7, u"&Détruire [l'hypothèse]"_qs + strSuite, Action::DetruireBranche},
             {9, u"&Attacher [l'hypothèse] à [une autre étape]"_qs, Action::Attacher},
             Menu::copier(11, u"Co&pier [l'hypothèse]"_qs, strNom),
             {12, u"C&oller [l'argument]"_qs, Commande::CollerFils},
             {14, u"&Établir les preuves [de l'hypothèse]..."_qs, Commande::EtablirPreuves},
             {16, u"P&orter un jugement sur [l'hypothèse]..."_qs, Commande::EtablirJugement}}};
}

static Menu menuArgument(bool bSurPlace, const QString &strSuite) {
    const QString strNom = u"mnuArgument"_qs;
    return {strNom,
            {{1, u"&Créer [un contre-argument]..."_qs, Action::CreerFils},
             {2, u"C&réer [un nouvel argument]..."_qs, Action::CreerFrere},
             {4, u"&Modifier [l'argument]..."_qs, Action::Modifier},
             {5, u"Modifier le &libellé [de l'argument]"_qs, Action::ModifierLibelle, bSurPlace},
             {7, u"&Détruire [l'argument]"_qs + strSuite, Action::DetruireBranche},
             {9, u"&Attacher [l'argument] à [une autre hypothèse]"_qs, Action::Attacher},
             Menu::copier(11, u"Co&pier [l'argument]"_qs, strNom),
             {12, u"C&oller [le contre-argument]"_qs, Commande::CollerFils}}};
}

static Menu menuContre(bool bSurPlace) {
    const QString strNom = u"mnuContre"_qs;
    return {
        strNom,
        {{1, u"C&réer [un nouveau contre-argument]..."_qs, Action::CreerFrere},
         {3, u"&Modifier [le contre-argument]..."_qs, Action::Modifier},
         {4, u"Modifier le &libellé [du contre-argument]"_qs, Action::ModifierLibelle, bSurPlace},
         {6, u"&Détruire [le contre-argument]"_qs, Action::DetruireBranche},
         {8, u"&Attacher [le contre-argument] à [un autre argument]"_qs, Action::Attacher},
         Menu::copier(10, u"Co&pier [le contre-argument]"_qs, strNom)}};
}

static Menu menuElement(const tElement &element, bool bSurPlace) {
    const QString strSuite = element.nIndPremierFils ? u" et sa descendance"_qs : QString();
    switch (element.nType) {
    case TypeElement::Etape:
        return menuEtape(bSurPlace);
    case TypeElement::Hypothese:
        return menuHypothese(bSurPlace, strSuite);
    case TypeElement::Argument:
        return menuArgument(bSurPlace, strSuite);
    default:
        return menuContre(bSurPlace);
    }
}

static Menu menuCadre(const ModeleEtude &modele, bool bCoordonnees) {
    return {u"mnuCadreHypotheses"_qs,
            {{.nIndex = 1,
              .strMotif = u"Afficher les c&oordonnées"_qs,
              .choix = Commande::Coordonnees,
              .bCoche = bCoordonnees},
             {3, u"&Déployer tout"_qs, Commande::DeployerTout, !TesterToutDeploiement(modele)},
             {4, u"&Replier tout"_qs, Commande::ReplierTout, !TesterToutRepliement(modele)},
             {6, u"&Paramètres..."_qs, Commande::Parametres}}};
}

std::optional<Menu> menuClic(const ModeleEtude &modele, const EtatVue &vue, PointLogique point,
                             bool bCoordonnees) {
    const int nIndElement = GEH_RechercherElementClic(modele, point);
    if (nIndElement == ModeleEtude::nRacine || GEH_RechercherBoutonClic(modele, point))
        return {};
    if (!nIndElement)
        return menuCadre(modele, bCoordonnees);
    Menu menu = menuElement(modele.tabElements[nIndElement], vue.estNaturelle());
    menu.cible = {.sujet = sujetElement(modele, nIndElement)};
    menu.ajouterCitations();
    return menu;
}

} // namespace hypotheses
