#include "plans/steps/liensexterieurs.h"

#include "plans/drawing/boite.h"
#include "plans/routing/libelles.h"
#include "plans/steps/liens.h"
#include "plans/steps/replacement.h"

#include <algorithm>
#include <limits>

// The first height below this one at which no link of the flow runs.
static float hauteurLibre(const ModeleEtude &modele, int nIndFluxH, float y) {
    for (int l : liensFluxH(modele, nIndFluxH)) {
        const tFluxI &lien = modele.tabFluxI[l];
        for (int i = 1; i < lien.nNbPoints; i += 2) {
            if (std::abs(lien.tabPointsGrille[i].y - y) < 1e-4F)
                return hauteurLibre(modele, nIndFluxH, y + fSaillie);
        }
    }
    return y;
}

// Whether another box stands in the step's row between the step and x.
static bool estMasquee(const ModeleEtude &modele, const tEtape &etape, float x) {
    const float bord = float(etape.nColonne - 1);
    for (const auto [e, autre] : modele.tabEtapes) {
        const float autreBord = float(autre.nColonne - 1);
        if (autre.nLigne == etape.nLigne && std::min(bord, x) < autreBord &&
            autreBord < std::max(bord, x))
            return true;
    }
    return false;
}

namespace {

// The links of one flow that meet outside the plan, or part from one another on their way there.
class Faisceau {
public:
    Faisceau(ModeleEtude &modele, bool bConvergent)
        : m(modele)
        , m_bConvergent(bConvergent)
        , m_fSens(bConvergent ? -1 : 1)
        , m_fDemiEcart(float(m.geometrie.nEntreEtapesX) / 2 / float(m.geometrie.nLargeurColonne))
        , m_dessinees(m.geometrie) {
        for (const auto [l, lien] : m.tabFluxI) {
            if (!lien.bTraceAuto)
                m_dessinees.ajouter(lien);
        }
    }

    // The step at the end that the link has for itself; 0 outside the plan.
    int etape(int nIndFluxI) const {
        const tFluxI &lien = m.tabFluxI[nIndFluxI];
        return m_bConvergent ? lien.nIndEtapeAmont : lien.nIndEtapeAval;
    }
    PointGrille boutCommun(int nIndFluxI) const {
        const tFluxI &lien = m.tabFluxI[nIndFluxI];
        return lien.tabPointsGrille[m_bConvergent ? lien.nNbPoints : 1];
    }
    // Where the link meets the box of its step.
    PointGrille accroche(int nIndFluxI) const {
        const GeometrieEtude &g = m.geometrie;
        const tEtape &e = m.tabEtapes[etape(nIndFluxI)];
        return g.grille({e.lX + (m_bConvergent ? g.nLargeurElement : 0), e.lY});
    }
    // Smallest for the link whose step stands next to the common end.
    float eloignement(int nIndFluxI) const {
        return etape(nIndFluxI) ? m_fSens * accroche(nIndFluxI).x
                                : std::numeric_limits<float>::infinity();
    }
    // Whether a place lies on the way from the common end to another.
    bool estEntre(float x, PointGrille commun, PointGrille bout) const {
        return (x - commun.x) * m_fSens >= 0 && (bout.x - x) * m_fSens > 0;
    }

    void longer(int nIndFluxI, int nIndGuide);
    void prolonger(int nIndFluxI);

private:
    void sortir(int nIndFluxI, PointGrille commun, float x);
    // Whether a link of the flow would lie there on one that was drawn for another.
    bool longe(int nIndFluxI, PointGrille a, PointGrille b) const;
    // Whether a box other than that of the link's own step stands so near to the segment.
    bool frole(int nIndFluxI, PointGrille a, PointGrille b, int nEcart) const;
    // The points come in order from the common end. What the link has for itself moves a little
    // aside where it would lie on another flow, if no box is in the way.
    void poser(int nIndFluxI, QList<PointGrille> points);

    ModeleEtude &m;
    const bool m_bConvergent;
    const float m_fSens; // from the common end to those of the links
    const float m_fDemiEcart;
    Obstacles m_dessinees; // the lines of links that the routing doesn't move
};

bool Faisceau::longe(int nIndFluxI, PointGrille a, PointGrille b) const {
    const GeometrieEtude &g = m.geometrie;
    return m_dessinees.longe(entre(g.logique(a), g.logique(b)), m.tabFluxI[nIndFluxI].nIndFluxH);
}

bool Faisceau::frole(int nIndFluxI, PointGrille a, PointGrille b, int nEcart) const {
    const GeometrieEtude &g = m.geometrie;
    const RectLogique abords = entre(g.logique(a), g.logique(b)).elargi(nEcart, nEcart);
    for (const auto [e, autre] : m.tabEtapes) {
        if (e != etape(nIndFluxI) && cadreBoite(g, autre.lX, autre.lY).touche(abords))
            return true;
    }
    return false;
}

void Faisceau::poser(int nIndFluxI, QList<PointGrille> points) {
    const GeometrieEtude &g = m.geometrie;
    const float fPasEntreBoites = 0.3F * float(g.nEntreEtapesY) / float(g.nHauteurLigne);
    for (qsizetype i = points.size() > 2; i + 1 < points.size(); ++i) {
        const float fPasY = i + 2 < points.size() ? fPasEntreBoites : fSaillie;
        for (const float f : {0.F, 1.F, -1.F}) {
            PointGrille a = points[i], b = points[i + 1];
            if (i % 2)
                a.x = b.x += f * m_fDemiEcart / 4;
            else
                a.y = b.y += f * fPasY;
            if (!longe(nIndFluxI, a, b) && (f == 0 || !frole(nIndFluxI, a, b, 2))) {
                points[i] = a;
                points[i + 1] = b;
                break;
            }
        }
    }
    if (m_bConvergent)
        std::reverse(points.begin(), points.end());
    tFluxI &lien = m.tabFluxI.modifier(nIndFluxI);
    lien.bTraceAuto = false;
    lien.nNbPoints = int(points.size());
    for (int i = 1; i <= lien.nNbPoints; ++i) {
        lien.tabPointsGrille[i] = points[i - 1];
        lien.tabPoints[i] = g.logique(points[i - 1]);
    }
}

// A stub that parts from the flow at x. Near a box or on another flow it would mislead: there the
// routing finds a place for it.
void Faisceau::sortir(int nIndFluxI, PointGrille commun, float x) {
    const float y = hauteurLibre(m, m.tabFluxI[nIndFluxI].nIndFluxH, commun.y + fSaillie);
    const PointGrille depart{x, commun.y}, coude{x, y}, bout{x + m_fSens * fSaillie, y};
    if (!frole(nIndFluxI, depart, bout, nAbordBoite) && !longe(nIndFluxI, depart, coude) &&
        !longe(nIndFluxI, coude, bout))
        poser(nIndFluxI, {commun, depart, coude, bout});
}

void Faisceau::longer(int nIndFluxI, int nIndGuide) {
    const tFluxI &guide = m.tabFluxI[nIndGuide];
    const PointGrille commun = boutCommun(nIndGuide);
    const int n = guide.nNbPoints;
    float x = guide.tabPointsGrille[m_bConvergent ? n - 1 : 2].x;
    if (!etape(nIndFluxI)) {
        sortir(nIndFluxI, commun, n > 2 ? x : (commun.x + x) / 2);
        return;
    }
    if (n == 2)
        x = xTournant(m, nIndGuide);

    const PointGrille bout = accroche(nIndFluxI);
    if (!estEntre(x, commun, bout))
        x = (commun.x + bout.x) / 2;
    QList<PointGrille> points{commun, {x, commun.y}};
    // Behind another box it would seem to belong to that one: it goes round, between two rows.
    if (estMasquee(m, m.tabEtapes[etape(nIndFluxI)], x)) {
        const float y = bout.y + (commun.y < bout.y ? -0.5F : 0.5F);
        const float xAcces = bout.x - m_fSens * m_fDemiEcart;
        points += {{x, y}, {xAcces, y}, {xAcces, bout.y}};
    } else {
        points += PointGrille{x, bout.y};
    }
    poser(nIndFluxI, points + QList{bout});
}

// Draws the link straight out of the plan, and the others of its flow along it.
void Faisceau::prolonger(int nIndFluxI) {
    const PointGrille bout = accroche(nIndFluxI);
    poser(nIndFluxI, {{bout.x - m_fSens * m_fDemiEcart, bout.y}, bout});
    for (int l : liensFluxH(m, m.tabFluxI[nIndFluxI].nIndFluxH)) {
        if (l != nIndFluxI)
            longer(l, nIndFluxI);
    }
}

} // namespace

void tracerLienExterieur(ModeleEtude &modele, int nIndFluxI, int nIndGuide, bool bConvergent) {
    Faisceau faisceau(modele, bConvergent);
    const PointGrille commun = faisceau.boutCommun(nIndGuide);
    // What links share outside the plan stands beyond all of their steps.
    if (faisceau.etape(nIndFluxI) &&
        !faisceau.estEntre(commun.x, commun, faisceau.accroche(nIndFluxI))) {
        faisceau.prolonger(nIndFluxI);
        return;
    }
    if (faisceau.etape(nIndGuide)) // else the routing keeps its end in sight
        modele.tabFluxI.modifier(nIndGuide).bTraceAuto = false;
    faisceau.longer(nIndFluxI, nIndGuide);
}

bool retracerFaisceau(ModeleEtude &modele, int nIndFluxH) {
    const tFluxH &flux = modele.tabFluxH[nIndFluxH];
    const tFluxI &lien = modele.tabFluxI[flux.nIndPremierFluxI];
    if (flux.bConvergent ? lien.nIndEtapeAval : !flux.bDivergent || lien.nIndEtapeAmont)
        return false;
    Faisceau faisceau(modele, flux.bConvergent);
    const QList<int> liens = liensFluxH(modele, nIndFluxH);
    const int nIndExtreme =
        *std::ranges::min_element(liens, {}, [&](int l) { return faisceau.eloignement(l); });
    if (!faisceau.etape(nIndExtreme))
        return false;
    faisceau.prolonger(nIndExtreme);
    return true;
}
