#include "study/commandes.h"

namespace {

using C = Commande;
using E = EtatCommandes;

// clang-format off
constexpr DescriptionCommande descriptions[] = {
    {C::Nouveau, u"mnuFichier_1", u"&Nouveau...", nullptr, u"Ctrl+N", u"Nouveau", u"Nouvelle étude"},
    {C::Ouvrir, u"mnuFichier_2", u"&Ouvrir...", nullptr, u"Ctrl+O", u"Ouvrir", u"Ouvrir une étude"},
    {C::Fermer, u"mnuFichier_3", u"&Fermer", &E::bEtude},
    {C::Dupliquer, u"mnuFichier_5", u"D&upliquer...", &E::bEtude},
    {C::Detruire, u"mnuFichier_6", u"&Détruire..."},
    {C::Exporter, u"mnuFichier_8", u"&Exporter...", &E::bEtude},
    {C::Proprietes, u"mnuFichier_10", u"&Propriétés...", &E::bEtude},
    {C::Imprimer, u"mnuFichier_12", u"&Imprimer...", &E::bEtude, u"Ctrl+P", u"Imprimer", u"Imprimer"},
    {C::GestionModeles, u"mnuFichier_14", u"Gestion des &modèles..."},
    {C::Recente1, u"mnuFichier_16"},
    {C::Recente2, u"mnuFichier_17"},
    {C::Recente3, u"mnuFichier_18"},
    {C::Recente4, u"mnuFichier_19"},
    {C::Quitter, u"mnuFichier_30", u"&Quitter", nullptr, u"Ctrl+Q"},

    {C::CopierAvecCouleurs, u"mnuEditionCopier_1", u"&avec les couleurs", &E::bCopier, u"Ctrl+C",
     u"Copier", u"Copier avec interprétation de la couleur"},
    {C::CopierSansCouleurs, u"mnuEditionCopier_2", u"&sans les couleurs", &E::bCopier},
    {C::Rechercher, u"mnuEdition_3", u"&Rechercher...", &E::bRechercher, u"Ctrl+F",
     u"Rechercher", u"Rechercher"},
    {C::RechercherSuivant, u"mnuEdition_4", u"&Suivant", nullptr, u"F3",
     u"Rechercher_suivant", u"Rechercher suivant"},

    {C::AfficherEtapes, u"mnuAffichage_1", u"Espace 1"},
    {C::AfficherHypotheses, u"mnuAffichage_2", u"Espace 2"},
    {C::AfficherTemoins, u"mnuAffichage_3", u"[Témoins]"},
    {C::AfficherPieces, u"mnuAffichage_4", u"[Pièces]"},
    {C::DeployerTout, u"mnuAffichage_6", u"Dé&ployer tout", &E::bDeployerTout},
    {C::ReplierTout, u"mnuAffichage_7", u"&Replier tout", &E::bReplierTout},
    {C::ZoomAvant, u"mnuAffichage_9", u"&Zoom avant", &E::bZoomAvant, {}, u"Zoom_Avant", u"Zoom avant"},
    {C::VueNormale, u"mnuAffichage_10", u"Vue &normale", &E::bZoomNormal, {}, u"Zoom_normal", u"Vue normale"},
    {C::ZoomArriere, u"mnuAffichage_11", u"Zoom &arrière", &E::bZoomArriere, {}, u"Zoom_arriere", u"Zoom arrière"},
    {C::Coordonnees, u"mnuAffichage_13", u"&Coordonnées", &E::bCoordonnees},
    {C::Parametres, u"mnuAffichage_15", u"&Paramètres...", &E::bModifiable},

    {C::MosaiqueHorizontale, u"mnuFenetre_1", u"Mosaïque &horizontale"},
    {C::MosaiqueVerticale, u"mnuFenetre_2", u"Mosaïque &verticale"},
    {C::Cascade, u"mnuFenetre_3", u"&En cascade"},
    {C::ReorganiserIcones, u"mnuFenetre_4", u"&Réorganiser les icônes"},

    {C::EditerJournal, u"mnuDebug_1", u"Editer le fichier &LOG"},
    {C::Aide, u"mnuAbout_1", u"&Index", nullptr, u"F1", u"Aide", u"Aide"},
    {C::UtiliserAide, u"mnuAbout_2", u"&Utiliser l'aide"},
    {C::APropos, u"mnuAbout_4", u"&A propos..."},

    {.commande = C::Commentaire, .bPossible = &E::bModifiable, .strImage = u"Commentaire",
     .strInfoBulle = u"Commentaire"},
};
// clang-format on

void etablirEtatPlan(EtatCommandes &etat, const EtatPlan &plan) {
    etat.bOutils = etat.bModifiable;
    etat.bCoordonnees = true;
    etat.bCopier = etat.bRechercher = !plan.bVide;
    if (!plan.bVue) {
        etat.bZoomAvant = plan.nIndiceZoom < nZoomMaximal;
        etat.bZoomNormal = plan.nIndiceZoom != 0;
        etat.bZoomArriere = plan.nIndiceZoom > nZoomMinimal;
    }
}

} // namespace

EtatCommandes GES_EtablirEtatBoutons(const std::optional<EtatEtude> &etude) {
    EtatCommandes etat;
    if (!etude)
        return etat;
    etat.bEtude = true;
    etat.bModifiable = etude->bAdministration;
    etat.bCommentaireRenseigne = etude->bCommentaire;
    if (etude->onglet == Onglet::Etapes) {
        etablirEtatPlan(etat, etude->etapes);
    } else if (etude->onglet == Onglet::Hypotheses) {
        etablirEtatPlan(etat, etude->hypotheses);
        etat.bDeployerTout = !etude->bToutDeploye;
        etat.bReplierTout = !etude->bToutReplie;
    }
    return etat;
}

std::span<const DescriptionCommande> descriptionsCommandes() {
    return descriptions;
}

void Commandes::brancher(Commande commande, Traitement traitement) {
    m_traitements[commande] = std::move(traitement);
}

void Commandes::brancher(Commande commande, std::function<void()> faire) {
    brancher(commande, Traitement{[faire = std::move(faire)](const Cible &) { faire(); }});
}

bool Commandes::estPossible(Commande commande, const Cible &cible) const {
    const auto t = m_traitements.find(commande);
    return t != m_traitements.end() && (!t->second.estPossible || t->second.estPossible(cible));
}

QString Commandes::libelle(Commande commande, const Cible &cible) const {
    const auto t = m_traitements.find(commande);
    return t != m_traitements.end() && t->second.libelle ? t->second.libelle(cible) : QString();
}

bool Commandes::lancer(Commande commande, const Cible &cible) const {
    const auto t = m_traitements.find(commande);
    if (t == m_traitements.end())
        return false;
    t->second.faire(cible);
    return true;
}
