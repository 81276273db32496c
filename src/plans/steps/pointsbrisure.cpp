#include "plans/steps/pointsbrisure.h"

// Whether a segment runs along a segment of another link of its convergent or divergent flow.
static bool VerifierSiSegmentCommun(const ModeleEtude &modele, PartieFluxI segment) {
    const auto &points = modele.tabFluxI[segment.nIndFluxI].tabPoints;
    const int s = segment.nNumero;
    const RectLogique etendue = entre(points[s], points[s + 1]);
    for (const TraceFluxI &autre : tracesLiees(modele, segment.nIndFluxI)) {
        if (autre.nIndFluxI == segment.nIndFluxI)
            continue;
        for (int i = s % 2 ? 1 : 2; i < autre.nNbPoints; i += 2) {
            if (entre(autre.tabPoints[i], autre.tabPoints[i + 1]).touche(etendue))
                return true;
        }
    }
    return false;
}

bool peutInsererPoint(const ModeleEtude &modele, PartieFluxI segment) {
    const tFluxI &lien = modele.tabFluxI[segment.nIndFluxI];
    const tFluxH &flux = modele.tabFluxH[lien.nIndFluxH];
    if (lien.nNbPoints > 4)
        return false;
    // The links of a divergent flow share their first two segments.
    if (flux.bDivergent)
        return segment.nNumero >= 3;
    return !VerifierSiSegmentCommun(modele, segment);
}

namespace {
// What a removal does: points `paire` and `paire` + 1 go, and point `aligne` takes the height of
// point `modele`, so that the trace stays at right angles.
struct Retrait {
    int paire, aligne, modele;
};
} // namespace

static Retrait retrait(const tFluxI &lien, int nPoint) {
    if (nPoint <= 3)
        return lien.nIndEtapeAmont ? Retrait{2, 4, 1} : Retrait{2, 1, 4};
    if (nPoint == 4 || lien.nIndEtapeAval)
        return {4, 3, 6};
    return {4, 6, 3};
}

bool peutRetirerPoint(const ModeleEtude &modele, PartieFluxI point) {
    const tFluxI &lien = modele.tabFluxI[point.nIndFluxI];
    const tFluxH &flux = modele.tabFluxH[lien.nIndFluxH];
    const int n = lien.nNbPoints;
    if (n < 4 || point.nNumero <= 1 || point.nNumero >= n)
        return false;
    if (lien.nIndEtapeAmont && lien.nIndEtapeAval) {
        const tEtape &amont = modele.tabEtapes[lien.nIndEtapeAmont];
        const tEtape &aval = modele.tabEtapes[lien.nIndEtapeAval];
        // On its way back to the left a link needs them all to get round both boxes.
        return n == 4
                   ? amont.nLigne == aval.nLigne
                   : (point.nNumero == 3 || point.nNumero == 4) && amont.nColonne < aval.nColonne;
    }
    // An end outside the plan may move, but neither away from the other links of its flow nor onto
    // them.
    const int nAligne = retrait(lien, point.nNumero).aligne;
    return !flux.estGroupe() || (n == 6 && nAligne != (flux.bConvergent ? n : 1));
}

TraceFluxI traceAvecPoint(const ModeleEtude &modele, PartieFluxI segment, PointLogique souris) {
    const tFluxI &lien = modele.tabFluxI[segment.nIndFluxI];
    const auto &p = lien.tabPoints;
    const int s = segment.nNumero;
    int nEcart = 3; // height or width of the new bend
    // The last segment goes down to make it, or up where it would miss its step.
    if (s == lien.nNbPoints - 1 && lien.nIndEtapeAval &&
        2 * (p[s].y + nEcart - modele.tabEtapes[lien.nIndEtapeAval].lY) >
            modele.geometrie.nHauteurElement)
        nEcart = -nEcart;
    TraceFluxI trace{segment.nIndFluxI, lien.nNbPoints + 2, p};
    auto &q = trace.tabPoints;
    for (int i = s + 1; i <= lien.nNbPoints; ++i)
        q[i + 2] = p[i];
    if (s % 2) {
        q[s + 1] = {souris.x, p[s].y};
        q[s + 2] = {souris.x, p[s].y + nEcart};
        q[s + 3].y = p[s].y + nEcart;
    } else {
        q[s + 1] = {p[s].x, souris.y};
        q[s + 2] = {p[s].x + nEcart, souris.y};
        q[s + 3].x = p[s].x + nEcart;
    }
    return trace;
}

TraceFluxI traceSansPoint(const ModeleEtude &modele, PartieFluxI point) {
    const tFluxI &lien = modele.tabFluxI[point.nIndFluxI];
    const auto [paire, aligne, reference] = retrait(lien, point.nNumero);
    TraceFluxI trace{point.nIndFluxI, lien.nNbPoints - 2, lien.tabPoints};
    auto &q = trace.tabPoints;
    q[aligne].y = q[reference].y;
    for (int i = paire; i <= trace.nNbPoints; ++i)
        q[i] = q[i + 2];
    return trace;
}
