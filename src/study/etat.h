#pragma once

#include <QStringView>

// The tabs of a study window.
enum class Onglet { Etapes, Hypotheses, Temoins, Pieces, Acteurs };

// The tools of the palette; the plans read which one is pressed.
enum class Outil { Creation, Flux, Modification, Destruction, Preuves, Jugement };

// The icon beside a message of the status bar.
enum class Genre { Aucun = 0, Information = 1, Exclamation = 2, Interdiction = 3 };

// The hint that the status line shows as long as a plan is seen in overview.
inline constexpr QStringView strIndicationVue =
    u"<Appuyez sur la barre d'espace pour pouvoir déplacer la vue>";

constexpr int nZoomMinimal = -9;
constexpr int nZoomMaximal = 19;

// How one plan is shown.
struct EtatPlan {
    bool bVide = true;
    bool bVue = false;   // in overview
    int nIndiceZoom = 0; // scale (index + 10) / 10
    bool operator==(const EtatPlan &) const = default;
};

// All of a study window that the frame's menus and buttons depend on.
struct EtatEtude {
    Onglet onglet = Onglet::Etapes;
    bool bAdministration = false; // open for editing
    bool bCommentaire = false;
    bool bCoordonnees = false; // the plan on display shows them
    EtatPlan etapes{};
    EtatPlan hypotheses{};
    bool bToutDeploye = false; // nothing of the tree is left to deploy
    bool bToutReplie = false;  // or to fold

    // The plan on display is in overview.
    bool bVueAffichee() const {
        return (onglet == Onglet::Etapes && etapes.bVue) ||
               (onglet == Onglet::Hypotheses && hypotheses.bVue);
    }
    bool operator==(const EtatEtude &) const = default;
};
