#pragma once

#include "plans/steps/recherches.h"
#include "study/edition.h"
#include "study/sujet.h"

// Changes to the texts of a flow, and to whether its trace and label are placed by hand.

// The flow that a command acts on: a horizontal one, with the link meant if there is just one, or a
// vertical one.
struct FluxChoisi {
    int nIndFluxH = 0;
    int nIndFluxI = 0;
    int nIndFluxV = 0;
    bool operator==(const FluxChoisi &) const = default;

    const tLibelleFlux &textes(const ModeleEtude &modele) const;
};
FluxChoisi choisirFlux(const ModeleEtude &modele, const etapes::ObjetClic &clic);

// What a flow says, and what of it is placed by the program.
struct SaisieFlux : TexteObjet {
    bool bAvecCondition = false;
    QString strCondition;
    bool bTraceAuto = false;
    bool bPosAutoLibelle = false;
    bool bPosAutoAncrage = false;
    bool operator==(const SaisieFlux &) const = default;

    void ecrire(tLibelleFlux &flux) const;
};

// A trace that is automatic in `saisie` and was drawn by hand is given back to the program, with
// those of the other links of a convergent or divergent flow; label and anchor likewise.
Edition changerFlux(const FluxChoisi &flux, const SaisieFlux &saisie);

// The traces of a convergent or divergent flow can't be given back while one of its links comes
// from outside the plan or leaves it.
bool estTraceVerrouille(const ModeleEtude &modele, int nIndFluxH);

Edition rendreTraceAuto(int nIndFluxI);

// What to ask before a flow takes a label that another one of its direction bears. Empty
// when the label is free.
QString questionDoublonFlux(const ModeleEtude &modele, bool bVertical, const QString &strLibelle,
                            bool bModification);

// For a label typed in place. Its question, if any, is whether to take a label that is in use.
Edition renommerFlux(const ModeleEtude &modele, const FluxChoisi &flux, const QString &strLibelle);
