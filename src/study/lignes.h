#pragma once

#include "study/modele.h"

#include <optional>
#include <vector>

// The rows of a study as the case file holds them. Each table is described once, by decrire(): the
// name of every column and the member that carries it, the key first. Readers and writers need
// nothing else. Columns that are left out here belong to the case's own dialogs.

// The identifier of another row; 0 is none and stored as NULL.
struct Renvoi {
    int lId = 0;
    bool operator==(const Renvoi &) const = default;
};

struct LigneEtude {
    static constexpr auto table = "ETUDE";
    int lId = 0;
    Renvoi lIdModele;
    QString strLibelle;
    int nNbLignes = 0, nNbColonnes = 0, nNbLignesElement = 0, nLargeurElement = 0;
    int lCouleurFluxH = 0, lCouleurFluxV = 0, lCouleurArgument = 0, lCouleurContre = 0;

    bool operator==(const LigneEtude &) const = default;
    static void decrire(auto &&colonne) {
        colonne("ID_ETUDE", &LigneEtude::lId);
        colonne("ID_MODELE", &LigneEtude::lIdModele);
        colonne("LIB_ETUDE", &LigneEtude::strLibelle);
        colonne("NB_LIG_ETUDE", &LigneEtude::nNbLignes);
        colonne("NB_COL_ETUDE", &LigneEtude::nNbColonnes);
        colonne("NB_LIG_ELEMENT_ETUDE", &LigneEtude::nNbLignesElement);
        colonne("LARG_ELEMENT_ETUDE", &LigneEtude::nLargeurElement);
        colonne("COUL_FLUXH_ETUDE", &LigneEtude::lCouleurFluxH);
        colonne("COUL_FLUXV_ETUDE", &LigneEtude::lCouleurFluxV);
        colonne("COUL_ARGUMENT_ETUDE", &LigneEtude::lCouleurArgument);
        colonne("COUL_CONTRE_ETUDE", &LigneEtude::lCouleurContre);
    }
};

// What steps and the elements of the tree have in common.
struct LigneElement {
    static constexpr auto table = "ELEMENT";
    // The outline number of a step outside the tree.
    static constexpr QStringView strHorsArbre = u"0";
    int lId = 0;
    int lIdEtude = 0;
    Renvoi lIdSuivant; // the next sibling
    QString strLibelle;
    QString strCommentaire;
    QString strCoordonnees;
    std::optional<int> nDeploiement; // folded when 0

    bool operator==(const LigneElement &) const = default;
    static void decrire(auto &&colonne) {
        colonne("ID_ELEMENT", &LigneElement::lId);
        colonne("ID_ETUDE", &LigneElement::lIdEtude);
        colonne("ID_SUIVANT_ELEMENT", &LigneElement::lIdSuivant);
        colonne("LIB_ELEMENT", &LigneElement::strLibelle);
        colonne("COM_ELEMENT", &LigneElement::strCommentaire);
        colonne("COORD_ELEMENT", &LigneElement::strCoordonnees);
        colonne("DEPLOIEMENT_ELEMENT", &LigneElement::nDeploiement);
    }
};

// The next four share their key with a row of ELEMENT, and the file deletes them with it.
struct LigneEtape {
    static constexpr auto table = "ETAPE";
    int lId = 0;
    int lIdEtude = 0;
    int nPresence = 0; // 1 in the hypotheses plan
    int nColonne = 0, nLigne = 0;
    int nJugement = 0;
    QString strJustification;

    bool operator==(const LigneEtape &) const = default;
    static void decrire(auto &&colonne) {
        colonne("ID_ETAPE", &LigneEtape::lId);
        colonne("ID_ETUDE", &LigneEtape::lIdEtude);
        colonne("PRESENCE_HYPOTHESES_ETAPE", &LigneEtape::nPresence);
        colonne("POS_X_ETAPE", &LigneEtape::nColonne);
        colonne("POS_Y_ETAPE", &LigneEtape::nLigne);
        colonne("JUGEMENT_ETAPE", &LigneEtape::nJugement);
        colonne("JUSTIFICATION_ETAPE", &LigneEtape::strJustification);
    }
};

struct LigneHypothese {
    static constexpr auto table = "HYPOTHESE";
    int lId = 0;
    Renvoi lIdPere;
    int nJugement = 0;
    QString strJustification;

    bool operator==(const LigneHypothese &) const = default;
    static void decrire(auto &&colonne) {
        colonne("ID_HYPOTHESE", &LigneHypothese::lId);
        colonne("ID_ETAPE", &LigneHypothese::lIdPere);
        colonne("JUGEMENT_HYPOTHESE", &LigneHypothese::nJugement);
        colonne("JUSTIFICATION_HYPOTHESE", &LigneHypothese::strJustification);
    }
};

struct LigneArgument {
    static constexpr auto table = "ARGUMENT";
    int lId = 0;
    Renvoi lIdPere;

    bool operator==(const LigneArgument &) const = default;
    static void decrire(auto &&colonne) {
        colonne("ID_ARGUMENT", &LigneArgument::lId);
        colonne("ID_HYPOTHESE", &LigneArgument::lIdPere);
    }
};

struct LigneContre {
    static constexpr auto table = "CONTRE";
    int lId = 0;
    Renvoi lIdPere;

    bool operator==(const LigneContre &) const = default;
    static void decrire(auto &&colonne) {
        colonne("ID_CONTRE", &LigneContre::lId);
        colonne("ID_ARGUMENT", &LigneContre::lIdPere);
    }
};

struct LigneFluxH {
    static constexpr auto table = "FLUXH";
    int lId = 0;
    QString strLibelle;
    int nAvecCondition = 0;
    QString strCondition;
    QString strCommentaire;

    bool operator==(const LigneFluxH &) const = default;
    static void decrire(auto &&colonne) {
        colonne("ID_FLUXH", &LigneFluxH::lId);
        colonne("LIB_FLUXH", &LigneFluxH::strLibelle);
        colonne("AVEC_COND_FLUXH", &LigneFluxH::nAvecCondition);
        colonne("EXP_COND_FLUXH", &LigneFluxH::strCondition);
        colonne("COM_FLUXH", &LigneFluxH::strCommentaire);
    }
};

// Positions are in grid units and absent while they are automatic.
using Position = std::optional<float>;

struct LigneFluxI {
    static constexpr auto table = "FLUXI";
    int lId = 0;
    int lIdFluxH = 0;
    int lIdEtude = 0;
    Renvoi lIdAmont, lIdAval;
    int nLibelleAuto = 1; // 0 on the link that carries the label of its flow
    Position fXLibelle, fYLibelle;
    int nAncrageAuto = 1; // 0 on the link that carries the anchor
    Position fXAncrage, fYAncrage;
    std::optional<int> nSegmentAncrage;
    int nTraceAuto = 1;
    // Each point of a trace shares one coordinate with the point before it.
    Position fX1, fY1, fX2, fY3, fX4, fY5, fX6;

    bool operator==(const LigneFluxI &) const = default;
    static void decrire(auto &&colonne) {
        colonne("ID_FLUXI", &LigneFluxI::lId);
        colonne("ID_FLUXH", &LigneFluxI::lIdFluxH);
        colonne("ID_ETUDE", &LigneFluxI::lIdEtude);
        colonne("ID_AMONT_ETAPE", &LigneFluxI::lIdAmont);
        colonne("ID_AVAL_ETAPE", &LigneFluxI::lIdAval);
        colonne("POS_AUTO_LIB_FLUXI", &LigneFluxI::nLibelleAuto);
        colonne("POS_X_LIB_FLUXI", &LigneFluxI::fXLibelle);
        colonne("POS_Y_LIB_FLUXI", &LigneFluxI::fYLibelle);
        colonne("POS_AUTO_ANCR_FLUXI", &LigneFluxI::nAncrageAuto);
        colonne("POS_X_ANCR_FLUXI", &LigneFluxI::fXAncrage);
        colonne("POS_Y_ANCR_FLUXI", &LigneFluxI::fYAncrage);
        colonne("SEGT_ANCR_FLUXI", &LigneFluxI::nSegmentAncrage);
        colonne("TRACE_AUTO_FLUXI", &LigneFluxI::nTraceAuto);
        colonne("POS_X_PT_1_FLUXI", &LigneFluxI::fX1);
        colonne("POS_Y_PT_1_FLUXI", &LigneFluxI::fY1);
        colonne("POS_X_PT_2_FLUXI", &LigneFluxI::fX2);
        colonne("POS_Y_PT_3_FLUXI", &LigneFluxI::fY3);
        colonne("POS_X_PT_4_FLUXI", &LigneFluxI::fX4);
        colonne("POS_Y_PT_5_FLUXI", &LigneFluxI::fY5);
        colonne("POS_X_PT_6_FLUXI", &LigneFluxI::fX6);
    }
};

struct LigneFluxV {
    static constexpr auto table = "FLUXV";
    int lId = 0;
    int lIdEtude = 0;
    Renvoi lIdAmont, lIdAval;
    QString strLibelle;
    int nAvecCondition = 0;
    QString strCondition;
    int nLibelleAuto = 1;
    Position fXLibelle, fYLibelle;
    int nAncrageAuto = 1;
    Position fXAncrage, fYAncrage;
    QString strCommentaire;

    bool operator==(const LigneFluxV &) const = default;
    static void decrire(auto &&colonne) {
        colonne("ID_FLUXV", &LigneFluxV::lId);
        colonne("ID_ETUDE", &LigneFluxV::lIdEtude);
        colonne("ID_AMONT_ETAPE", &LigneFluxV::lIdAmont);
        colonne("ID_AVAL_ETAPE", &LigneFluxV::lIdAval);
        colonne("LIB_FLUXV", &LigneFluxV::strLibelle);
        colonne("AVEC_COND_FLUXV", &LigneFluxV::nAvecCondition);
        colonne("EXP_COND_FLUXV", &LigneFluxV::strCondition);
        colonne("POS_AUTO_LIB_FLUXV", &LigneFluxV::nLibelleAuto);
        colonne("POS_X_LIB_FLUXV", &LigneFluxV::fXLibelle);
        colonne("POS_Y_LIB_FLUXV", &LigneFluxV::fYLibelle);
        colonne("POS_AUTO_ANCR_FLUXV", &LigneFluxV::nAncrageAuto);
        colonne("POS_X_ANCR_FLUXV", &LigneFluxV::fXAncrage);
        colonne("POS_Y_ANCR_FLUXV", &LigneFluxV::fYAncrage);
        colonne("COM_FLUXV", &LigneFluxV::strCommentaire);
    }
};

// The actor of a lane. The table has no key of its own.
struct LigneRangee {
    static constexpr auto table = "R_ETUDE_ACTEUR";
    int lIdActeur = 0;
    int lIdEtude = 0;
    int nRangee = 0;

    bool operator==(const LigneRangee &) const = default;
    static void decrire(auto &&colonne) {
        colonne("ID_ACTEUR", &LigneRangee::lIdActeur);
        colonne("ID_ETUDE", &LigneRangee::lIdEtude);
        colonne("POS_Y_ACTEUR_REA", &LigneRangee::nRangee);
    }
};

struct LignesEtude {
    LigneEtude etude;
    std::vector<LigneElement> elements;
    std::vector<LigneEtape> etapes;
    std::vector<LigneHypothese> hypotheses;
    std::vector<LigneArgument> arguments;
    std::vector<LigneContre> contres;
    std::vector<LigneFluxH> fluxH;
    std::vector<LigneFluxI> fluxI;
    std::vector<LigneFluxV> fluxV;
    std::vector<LigneRangee> rangees;

    bool operator==(const LignesEtude &) const = default;
};

// The rows that a study is stored as. Automatic traces and positions leave no mark in them. Those
// elements of the tree are left out that another state of the study, `autre`, holds unchanged.
LignesEtude etablirLignes(const ModeleEtude &modele, const ModeleEtude &autre = {});
