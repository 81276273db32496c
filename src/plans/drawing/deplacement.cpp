#include "plans/drawing/deplacement.h"

#include "plans/drawing/boite.h"
#include "plans/drawing/deplacementgroupe.h"
#include "plans/drawing/repere.h"

static TraceFluxI traceActuelle(const ModeleEtude &modele, int nIndFluxI) {
    const tFluxI &lien = modele.tabFluxI[nIndFluxI];
    return {nIndFluxI, lien.nNbPoints, lien.tabPoints};
}

QList<TraceFluxI> tracesLiees(const ModeleEtude &modele, int nIndFluxI) {
    const tFluxH &flux = modele.tabFluxH[modele.tabFluxI[nIndFluxI].nIndFluxH];
    if (!flux.estGroupe())
        return {traceActuelle(modele, nIndFluxI)};

    QList<TraceFluxI> traces;
    for (int lien = flux.nIndPremierFluxI; lien; lien = modele.tabFluxI[lien].nIndFluxISuivant)
        traces.append(traceActuelle(modele, lien));
    return traces;
}

// The neighbour across the horizontal segment takes the new y, the one across the vertical
// segment the new x.
static void deplacerPoint(TraceFluxI &trace, int k, PointLogique position) {
    const bool impair = k % 2;
    const int voisinY = impair ? k + 1 : k - 1;
    const int voisinX = impair ? k - 1 : k + 1;
    trace.tabPoints[k] = position;
    trace.tabPoints[voisinY].y = position.y;
    if (voisinX >= 1 && voisinX <= trace.nNbPoints)
        trace.tabPoints[voisinX].x = position.x;
}

static void deplacerSegment(TraceFluxI &trace, int k, PointLogique position) {
    for (int i : {k, k + 1}) {
        if (k % 2)
            trace.tabPoints[i].y = position.y;
        else
            trace.tabPoints[i].x = position.x;
    }
}

// What the links of a group share is found by the places of their points, and these can match at
// one end of a segment only. The segment then follows whole, as it would once read back from the
// file, which stores one coordinate for each point.
static void redresser(TraceFluxI &trace) {
    for (int i = 2; i <= trace.nNbPoints; ++i) {
        if (i % 2)
            trace.tabPoints[i].x = trace.tabPoints[i - 1].x;
        else
            trace.tabPoints[i].y = trace.tabPoints[i - 1].y;
    }
}

// Whether one of its ends lets go of the box of its step.
static bool quitteEtapes(const ModeleEtude &modele, const TraceFluxI &avant,
                         const TraceFluxI &apres) {
    const auto quitte = [&](int nIndEtape, int k) {
        if (!nIndEtape)
            return false;
        const tEtape &etape = modele.tabEtapes[nIndEtape];
        const RectLogique boite = cadreBoite(modele.geometrie, etape.lX, etape.lY);
        return boite.contient(avant.tabPoints[k]) && !boite.contient(apres.tabPoints[k]);
    };
    const tFluxI &lien = modele.tabFluxI[avant.nIndFluxI];
    return quitte(lien.nIndEtapeAmont, 1) || quitte(lien.nIndEtapeAval, avant.nNbPoints);
}

// The links of a flow that meet at a step, or outside the plan, go on meeting there.
static void reunir(const ModeleEtude &modele, const TraceFluxI &saisie, TraceFluxI &trace) {
    const tFluxI &lien = modele.tabFluxI[trace.nIndFluxI];
    const tFluxI &tenu = modele.tabFluxI[saisie.nIndFluxI];
    const tFluxH &flux = modele.tabFluxH[lien.nIndFluxH];
    const int n = trace.nNbPoints;
    if (n == 0) // a file may hold links without any step
        return;
    if (flux.bConvergent && lien.nIndEtapeAval == tenu.nIndEtapeAval) {
        trace.tabPoints[n] = saisie.tabPoints[saisie.nNbPoints];
        trace.tabPoints[n - 1].y = trace.tabPoints[n].y;
    } else if (flux.bDivergent && lien.nIndEtapeAmont == tenu.nIndEtapeAmont) {
        trace.tabPoints[1] = saisie.tabPoints[1];
        trace.tabPoints[2].y = trace.tabPoints[1].y;
    }
}

template <typename Deplacer, typename Suivre>
static QList<TraceFluxI> deplacer(const ModeleEtude &modele, int nIndFluxI, Deplacer deplacerLien,
                                  Suivre suivre) {
    const TraceFluxI saisie = traceActuelle(modele, nIndFluxI);
    TraceFluxI deplacee = saisie;
    deplacerLien(deplacee);
    const tFluxH &flux = modele.tabFluxH[modele.tabFluxI[nIndFluxI].nIndFluxH];
    QList<TraceFluxI> traces = tracesLiees(modele, nIndFluxI);
    for (TraceFluxI &trace : traces) {
        if (trace.nIndFluxI == nIndFluxI) {
            trace = deplacee;
        } else {
            const TraceFluxI avant = trace;
            suivre(flux, saisie, trace);
            redresser(trace);
            // It may share no more with the moved part than a place, and then stays at its steps.
            if (quitteEtapes(modele, avant, trace))
                trace = avant;
            reunir(modele, deplacee, trace);
        }
    }
    return traces;
}

QList<TraceFluxI> AFE_CalculerTracePointFluxI(const ModeleEtude &modele, int nIndFluxI,
                                              int nNumPoint, PointLogique position) {
    return deplacer(
        modele, nIndFluxI, [&](TraceFluxI &trace) { deplacerPoint(trace, nNumPoint, position); },
        [&](const tFluxH &flux, const TraceFluxI &saisie, TraceFluxI &trace) {
            suivrePoint(flux, saisie, nNumPoint, position, modele.geometrie.nLargeurColonne, trace);
        });
}

QList<TraceFluxI> AFE_CalculerTraceSegmentFluxI(const ModeleEtude &modele, int nIndFluxI,
                                                int nNumSegment, PointLogique position) {
    return deplacer(
        modele, nIndFluxI,
        [&](TraceFluxI &trace) { deplacerSegment(trace, nNumSegment, position); },
        [&](const tFluxH &flux, const TraceFluxI &saisie, TraceFluxI &trace) {
            suivreSegment(flux, saisie, nNumSegment, position, trace);
        });
}

RectLogique GEE_CalculerDeplacementLibelle(const GeometrieEtude &g, const tLibelleFlux &flux) {
    RectLogique limites = porteeEtapes(g);
    limites.droite -= flux.nLargeurLibelle;
    limites.bas -= flux.nHauteurLibelle;
    return limites;
}

void poserTraces(ModeleEtude &modele, const QList<TraceFluxI> &traces) {
    for (const TraceFluxI &trace : traces) {
        tFluxI &lien = modele.tabFluxI.modifier(trace.nIndFluxI);
        lien.nNbPoints = trace.nNbPoints;
        lien.tabPoints = trace.tabPoints;
        lien.bTraceAuto = false;
        for (int i = 1; i <= trace.nNbPoints; ++i)
            lien.tabPointsGrille[i] = modele.geometrie.grille(trace.tabPoints[i]);
    }
}
