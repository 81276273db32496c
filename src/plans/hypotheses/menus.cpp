#include "plans/hypotheses/menus.h"

#include "plans/hypotheses/deploiement.h"
#include "plans/hypotheses/recherches.h"

namespace hypotheses {

// bSurPlace: a label can be typed where it stands. strSuite ends the entry that destroys.

static Menu menuEtape(bool bSurPlace) {
    const QString strNom = u"mnuEtapeHypotheses"_qs;
    return {strNom,
            {{1, u"&Créer [35]..."_qs, Action::CreerFils},
             {3, u"&Modifier [3]..."_qs, Action::Modifier},
             {4, u"Modifier le &libellé [4]"_qs, Action::ModifierLibelle, bSurPlace},
             {6, u"&Enlever [3] de l'Espace 2"_qs, Action::DetruireBranche},
             {7, u"&Accès à l'Espace 1"_qs, Action::AccederEtapes},
             Menu::copier(9, u"Co&pier [3]"_qs, strNom),
             {10, u"C&oller [33]"_qs, Commande::CollerFils},
             {12, u"&Établir les preuves [4]..."_qs, Commande::EtablirPreuves},
             {14, u"P&orter un jugement sur [3]..."_qs, Commande::EtablirJugement}}};
}

static Menu menuHypothese(bool bSurPlace, const QString &strSuite) {
    const QString strNom = u"mnuHypothese"_qs;
    return {strNom,
            {{1, u"&Créer [65]..."_qs, Action::CreerFils},
             {2, u"C&réer [36]..."_qs, Action::CreerFrere},
             {4, u"&Modifier [33]..."_qs, Action::Modifier},
             {5, u"Modifier le &libellé [34]"_qs, Action::ModifierLibelle, bSurPlace},
             {7, u"&Détruire [33]"_qs + strSuite, Action::DetruireBranche},
             {9, u"&Attacher [33] à [6]"_qs, Action::Attacher},
             Menu::copier(11, u"Co&pier [33]"_qs, strNom),
             {12, u"C&oller [63]"_qs, Commande::CollerFils},
             {14, u"&Établir les preuves [34]..."_qs, Commande::EtablirPreuves},
             {16, u"P&orter un jugement sur [33]..."_qs, Commande::EtablirJugement}}};
}

static Menu menuArgument(bool bSurPlace, const QString &strSuite) {
    const QString strNom = u"mnuArgument"_qs;
    return {strNom,
            {{1, u"&Créer [95]..."_qs, Action::CreerFils},
             {2, u"C&réer [66]..."_qs, Action::CreerFrere},
             {4, u"&Modifier [63]..."_qs, Action::Modifier},
             {5, u"Modifier le &libellé [64]"_qs, Action::ModifierLibelle, bSurPlace},
             {7, u"&Détruire [63]"_qs + strSuite, Action::DetruireBranche},
             {9, u"&Attacher [63] à [37]"_qs, Action::Attacher},
             Menu::copier(11, u"Co&pier [63]"_qs, strNom),
             {12, u"C&oller [93]"_qs, Commande::CollerFils}}};
}

static Menu menuContre(bool bSurPlace) {
    const QString strNom = u"mnuContre"_qs;
    return {strNom,
            {{1, u"C&réer [96]..."_qs, Action::CreerFrere},
             {3, u"&Modifier [93]..."_qs, Action::Modifier},
             {4, u"Modifier le &libellé [94]"_qs, Action::ModifierLibelle, bSurPlace},
             {6, u"&Détruire [93]"_qs, Action::DetruireBranche},
             {8, u"&Attacher [93] à [67]"_qs, Action::Attacher},
             Menu::copier(10, u"Co&pier [93]"_qs, strNom)}};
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
