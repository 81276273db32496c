#pragma once

#include "study/geometrie.h"
#include "study/liste.h"
#include "study/vocabulaire.h"

#include <QString>

#include <array>
#include <optional>

// The study in memory. A ModeleEtude is a value: a copy is cheap and is a snapshot that nothing
// changes any more. Records name one another by slot (see Liste); 0 means none.

// What a step or an element of the tree says. A step and its node say the same: change it with
// definirContenu().
struct tContenu {
    int lId = 0; // of its row in ELEMENT; 0 for the root, and until it is stored
    QString strLibelle;
    QString strCommentaire;
    bool bPresencePreuves = false;
    // Of steps and hypotheses. A step keeps them outside the tree, for the day when it comes back.
    int nJugement = 0; // 0 none, 1 validated, 2 partially, 3 not validated, 4 other
    QString strJustification;

    bool operator==(const tContenu &) const = default;
};

// A step of the steps plan.
struct tEtape : tContenu {
    int nIndElement = 0;    // its node in the tree; 0 outside the hypotheses plan
    QString strCoordonnees; // "A1"
    int lX = 0;             // left edge
    int lY = 0;             // centre line
    int nColonne = 1;
    int nLigne = 1; // also the lane of an actor

    bool operator==(const tEtape &) const = default;
};

// What horizontal and vertical flows say and where their label stands. Positions placed by hand
// are kept in grid units (f...), from which the logical ones (l...) follow.
struct tLibelleFlux {
    QString strLibelle;
    QString strCondition;
    bool bAvecCondition = false;
    int nLargeurLibelle = 0; // size of the text, 0 without text
    int nHauteurLibelle = 0;
    int lXLibelle = 0, lYLibelle = 0;
    float fXLibelle = 0, fYLibelle = 0;
    int lXAncrage = 0, lYAncrage = 0;
    float fXAncrage = 0, fYAncrage = 0;
    bool bPosAutoLibelle = true;
    bool bPosAutoAncrage = true;
    QString strCommentaire;

    bool operator==(const tLibelleFlux &) const = default;

    // By hand: the label's top left corner, or the anchor.
    void poserLibelle(const GeometrieEtude &g, PointGrille p) {
        bPosAutoLibelle = false;
        situerLibelle(p, g.logique(p));
    }
    void poserAncrage(const GeometrieEtude &g, PointGrille p) {
        bPosAutoAncrage = false;
        situerAncrage(p, g.logique(p));
    }
    // By the program.
    void placerLibelle(const GeometrieEtude &g, PointLogique p) { situerLibelle(g.grille(p), p); }
    void placerAncrage(const GeometrieEtude &g, PointLogique p) { situerAncrage(g.grille(p), p); }

    PointLogique ancrage() const { return {lXAncrage, lYAncrage}; }
    RectLogique boiteLibelle() const {
        return {lXLibelle, lYLibelle, lXLibelle + nLargeurLibelle, lYLibelle + nHauteurLibelle};
    }
    // A label that is there, and so can be typed in place, lies at the point.
    bool aLibelleEn(PointLogique p) const {
        return !strLibelle.isEmpty() && boiteLibelle().contient(p);
    }

private:
    void situerLibelle(PointGrille f, PointLogique l) {
        fXLibelle = f.x;
        fYLibelle = f.y;
        lXLibelle = l.x;
        lYLibelle = l.y;
    }
    void situerAncrage(PointGrille f, PointLogique l) {
        fXAncrage = f.x;
        fYAncrage = f.y;
        lXAncrage = l.x;
        lYAncrage = l.y;
    }
};

// A horizontal flow, drawn as one or more links.
struct tFluxH : tLibelleFlux {
    int lId = 0;
    int nIndFluxILibelle = 0; // the link whose row carries the label's manual position
    int nSegmentAncrage = 0;  // the segment of nIndFluxIAncrage on which the anchor lies
    int nIndFluxIAncrage = 0;
    bool bDivergent = false;  // one upstream step, several downstream
    bool bConvergent = false; // several upstream steps, one downstream
    int nIndPremierFluxI = 0; // the chain goes on through tFluxI::nIndFluxISuivant

    bool operator==(const tFluxH &) const = default;

    bool estGroupe() const { return bDivergent || bConvergent; }
};

// One link of a horizontal flow. Its trace is an orthogonal polyline whose first segment is
// horizontal, with 2, 4 or 6 points, from index 1 on.
struct tFluxI {
    int lId = 0;
    int nIndFluxH = 0;
    int nIndEtapeAmont = 0; // 0: comes from outside the plan
    int nIndEtapeAval = 0;  // 0: leaves the plan
    int nNbPoints = 0;      // 0: not routed yet
    std::array<PointLogique, 7> tabPoints{};
    std::array<PointGrille, 7> tabPointsGrille{}; // when drawn by hand, the source of tabPoints
    int nIndFluxISuivant = 0;
    bool bTraceAuto = true;

    bool operator==(const tFluxI &) const = default;
};

// A vertical flow between two steps of one column; its arrow head is at (lX2, lY2).
struct tFluxV : tLibelleFlux {
    int lId = 0;
    int nIndEtapeAmont = 0;
    int nIndEtapeAval = 0;
    int lX1 = 0, lY1 = 0, lX2 = 0, lY2 = 0;
    bool operator==(const tFluxV &) const = default;
};

// A node of the hypotheses tree.
struct tElement : tContenu {
    int lX = 0; // left edge
    int lY = 0; // centre line
    int nIndFrerePrecedent = 0;
    int nIndFrereSuivant = 0;
    int nIndPere = 0;
    int nIndPremierFils = 0;
    int nType = TypeElement::Racine;
    bool bDeploiement = true;
    std::optional<bool> bDeploiementEnregistre; // once the screen has left what the file holds
    QString strCoordonnees;                     // "1.2.3"

    bool operator==(const tElement &) const = default;

    // Deploys or folds it, in an edit: for the file too.
    void deployer(bool bDeploye) {
        bDeploiement = bDeploye;
        bDeploiementEnregistre.reset();
    }
    // The same on the screen only.
    void deployerAEcran(bool bDeploye) {
        bDeploiementEnregistre = bDeploiementEnregistre.value_or(bDeploiement);
        bDeploiement = bDeploye;
    }
};

// The actor of one lane of the steps plan.
struct tActeurRangee {
    int lId = 0; // 0: the lane has no actor
    QString strLibelle;

    bool operator==(const tActeurRangee &) const = default;
};

// Colours are 24-bit values in blue-green-red order.
struct CouleursEtude {
    int lCouleurFluxH = 0;
    int lCouleurFluxV = 0xFF0000;
    int lCouleurArgument = 0xC0FFC0;
    int lCouleurContre = 0xC0C0FF;

    bool operator==(const CouleursEtude &) const = default;
};

struct ModeleEtude {
    static constexpr int nRacine = 1; // the slot of the tree's root
    static constexpr int nNbRangees = 45;

    ModeleEtude() : tabActeurs(nNbRangees + 1) { tabElements.ajouter({}); }

    int lIdEtude = 0;
    QString strLibelleEtude;
    int lIdModele = 0; // 0: no template
    QString strLibelleModele;
    bool bCommentaire = false;

    GeometrieEtude geometrie;
    CouleursEtude couleurs;
    Vocabulaire Chaines;

    Liste<tEtape> tabEtapes;
    Liste<tFluxH> tabFluxH;
    Liste<tFluxI> tabFluxI;
    Liste<tFluxV> tabFluxV;
    Liste<tElement> tabElements;
    QList<tActeurRangee> tabActeurs; // by row, from 1

    bool operator==(const ModeleEtude &) const = default;
};
