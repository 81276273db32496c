#pragma once

#include "frame/etat.h"

#include <optional>

// Which of the frame's buttons and menu entries can be used.
struct EtatCommandes {
    bool bEtude = false;      // a study is current
    bool bModifiable = false; // and open for editing
    bool bOutils = false;     // the tools palette
    bool bCopier = false;
    bool bRechercher = false;
    bool bRechercherSuivant = false;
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
