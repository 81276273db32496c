#pragma once

#include "study/etat.h"
#include "study/grille.h"
#include "study/sujet.h"

#include <map>
#include <optional>
#include <span>

// Which of the frame's buttons and menu entries can be used.
struct EtatCommandes {
    bool bEtude = false;      // a study is current
    bool bModifiable = false; // and open for editing
    bool bOutils = false;     // the tools palette
    bool bCopier = false;
    bool bRechercher = false;
    bool bZoomAvant = false;
    bool bZoomNormal = false;
    bool bZoomArriere = false;
    bool bCoordonnees = false;
    bool bDeployerTout = false;
    bool bReplierTout = false;
    bool bCommentaireRenseigne = false; // the comment button shows that there is one

    bool operator==(const EtatCommandes &) const = default;
};

// The states that go with the current study, or with none.
EtatCommandes GES_EtablirEtatBoutons(const std::optional<EtatEtude> &etude);

// What the user can ask for, by a menu, a button, a popup or a tool.
enum class Commande {
    Nouveau,
    Ouvrir,
    Fermer,
    Dupliquer,
    Detruire,
    Exporter,
    Proprietes,
    Imprimer,
    GestionModeles,
    Recente1,
    Recente2,
    Recente3,
    Recente4,
    Quitter,

    CopierAvecCouleurs,
    CopierSansCouleurs,
    Rechercher,
    RechercherSuivant,

    AfficherEtapes,
    AfficherHypotheses,
    AfficherTemoins,
    AfficherPieces,
    DeployerTout,
    ReplierTout,
    ZoomAvant,
    VueNormale,
    ZoomArriere,
    Coordonnees,
    Parametres,

    MosaiqueHorizontale,
    MosaiqueVerticale,
    Cascade,
    ReorganiserIcones,

    EditerJournal,
    Aide,
    UtiliserAide,
    APropos,

    Commentaire,

    // These act on a Cible. The popups that offer them word them by its kind, so they have no row.
    EtablirPresence,
    MettreArborescence,
    AccederHypotheses,
    EtablirPreuves,
    EtablirJugement,
    CopierSujetAvecCouleurs,
    CopierSujetSansCouleurs,
    CollerEtape,
    CollerEtapeConsolidee,
    CollerTableur,
    CollerFils,
    CopierTemoins,
    AssocierTemoins,
    CopierPieces,
    AssocierPieces,
};

inline constexpr Commande commandesRecentes[] = {Commande::Recente1, Commande::Recente2,
                                                 Commande::Recente3, Commande::Recente4};

// How the frame offers a command.
struct DescriptionCommande {
    Commande commande;
    // Its menu and its number there: "mnuFichier_12". A gap in the numbers is a separator.
    QStringView strNom{};
    QStringView strLibelle{};                 // a pattern, see composer()
    bool EtatCommandes::*bPossible = nullptr; // none: always
    QStringView strRaccourci{};
    QStringView strImage{}; // also the key of its button on the toolbar
    QStringView strInfoBulle{};
};

// In the order of the menus.
std::span<const DescriptionCommande> descriptionsCommandes();

// What a popup or a tool has hit: a step or an element, or else a cell of the steps plan.
struct Cible {
    Sujet sujet{};
    Case place{};
};

// A command that a tool asks for.
struct Ordre {
    Commande commande;
    Cible cible;
};

// Who carries out the commands, for the frame or for one study. Each feature brings its own.
class Commandes {
public:
    struct Traitement {
        std::function<void(const Cible &)> faire;
        // What only the feature knows, asked each time that a popup opens or the study changes.
        std::function<bool(const Cible &)> estPossible{};
        std::function<QString(const Cible &)> libelle{}; // in place of a popup's own
    };

    void brancher(Commande commande, Traitement traitement);
    void brancher(Commande commande, std::function<void()> faire);

    // Not without a handler.
    bool estPossible(Commande commande, const Cible &cible = {}) const;
    // Empty unless the handler words it.
    QString libelle(Commande commande, const Cible &cible) const;
    // Answers false when it has no handler here. What fails throws Erreur.
    bool lancer(Commande commande, const Cible &cible = {}) const;

private:
    std::map<Commande, Traitement> m_traitements;
};
