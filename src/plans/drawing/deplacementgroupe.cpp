#include "plans/drawing/deplacementgroupe.h"

// One point of another link, with what the rules read of the move. They read places from before
// it, so `avant` stays as it was while `apres` changes.
namespace {
struct Suivi {
    bool bDivergent;
    bool bConvergent;
    const TraceFluxI &saisie;
    PointLogique position;
    const TraceFluxI &avant;
    TraceFluxI &apres;
    int j = 1; // the point looked at

    PointLogique point() const { return avant.tabPoints[j]; }
    PointLogique pointSaisi(int k) const { return saisie.tabPoints[k]; }
    bool estEntre(int premier, int dernier) const { return premier <= j && j <= dernier; }

    void prendreX(int i) { apres.tabPoints[i].x = position.x; }
    void prendreY(int i) { apres.tabPoints[i].y = position.y; }
    // A point that ends a vertical or a horizontal segment takes the segment with it.
    void prendreXDuSegment() {
        prendreX(j);
        if (j % 2)
            prendreX(j - 1);
    }
    void prendreYDuSegment() {
        prendreY(j);
        if (j % 2 == 0)
            prendreY(j - 1);
    }
    // Lies on the vertical segment that leads from point k of the moved link to the next.
    bool estSurVerticale(int k) const {
        return entre(pointSaisi(k), pointSaisi(k + 1)).contient(point());
    }
    // The same for a horizontal segment, one that runs to the right.
    bool estSurHorizontale(int k) const {
        return point().y == pointSaisi(k).y && pointSaisi(k).x <= point().x &&
               point().x <= pointSaisi(k + 1).x;
    }
};
} // namespace

static void suivrePoint1(Suivi &s) {
    const int n = s.avant.nNbPoints;
    if (s.bDivergent && s.j == 1)
        s.apres.tabPoints[1] = s.position;
    else if (s.bDivergent && s.j == 2)
        s.prendreY(2);
    else if (s.bConvergent && s.saisie.nNbPoints == 2 && n >= 4 && s.j >= n - 1)
        s.prendreY(s.j);
}

// The common turn of a divergent flow. A straight link has none: its end only pushes the turn of
// the others to the left, to keep it a little before that end.
static void suivreTournant(Suivi &s, int nLargeurColonne) {
    int x = s.position.x;
    if (s.saisie.nNbPoints == 2) {
        const double limite = x - nLargeurColonne / 20.0;
        x = limite < s.avant.tabPoints[2].x ? arrondir(limite) : s.avant.tabPoints[2].x;
    }
    if (s.j >= 2)
        s.apres.tabPoints[s.j].x = x;
    if (s.j <= 2)
        s.prendreY(s.j);
}

static void suivrePoint2(Suivi &s, int nLargeurColonne) {
    const int n = s.avant.nNbPoints;
    const bool bDroite = s.saisie.nNbPoints == 2;
    if (s.bDivergent && n >= 4 && s.j <= 3) {
        suivreTournant(s, nLargeurColonne);
    } else if (s.bConvergent && bDroite && s.j >= n - 1) {
        s.prendreY(s.j);
        if (s.j == n)
            s.prendreX(s.j);
    } else if (s.bConvergent && !bDroite && n >= 4 && s.estEntre(2, 5) && s.estSurVerticale(2)) {
        s.prendreXDuSegment();
    } else if (!s.bConvergent && n == 2) {
        s.prendreY(s.j);
    }
}

static void suivrePoint3(Suivi &s) {
    const int n = s.avant.nNbPoints;
    const bool bMemeY = s.point().y == s.pointSaisi(3).y;
    if (s.bDivergent && n >= 4 && s.estEntre(2, 3))
        s.prendreX(s.j);
    else if (!s.bConvergent)
        return;
    else if (n >= 4 && s.estEntre(2, 3) && s.estSurVerticale(2))
        s.prendreXDuSegment();
    else if (s.j >= 4 && bMemeY)
        s.prendreYDuSegment();
    // Past its first turn a link of 4 points has reached the common entry, one of 6 points may be
    // anywhere: a straight link must not be drawn off its steps.
    else if (n == 2 && s.j == 2 && (s.saisie.nNbPoints == 4 || bMemeY))
        s.prendreYDuSegment();
}

static void suivrePoint4(Suivi &s) {
    if (!s.bConvergent || s.point().x != s.pointSaisi(4).x)
        return;
    if (s.estEntre(2, 3) && s.avant.nNbPoints >= 4) {
        s.prendreX(s.j);
    } else if (s.j == 4) {
        s.prendreX(4);
        s.prendreYDuSegment();
    } else if (s.j == 5) {
        s.prendreXDuSegment();
    }
}

static void suivrePoint5(Suivi &s) {
    if (!s.bConvergent)
        return;
    const bool bMemeY = s.point().y == s.pointSaisi(5).y;
    if (bMemeY && s.avant.nNbPoints == 2 && s.j == 2)
        s.prendreYDuSegment();
    else if (s.estEntre(2, 5) && s.point().x == s.pointSaisi(5).x)
        s.prendreX(s.j);
    else if (bMemeY && s.j >= 4)
        s.prendreYDuSegment();
}

void suivrePoint(const tFluxH &flux, const TraceFluxI &saisie, int k, PointLogique position,
                 int nLargeurColonne, TraceFluxI &trace) {
    const TraceFluxI avant = trace;
    Suivi suivi{flux.bDivergent, flux.bConvergent, saisie, position, avant, trace};
    for (int &j = suivi.j; j <= avant.nNbPoints; ++j) {
        switch (k) {
        case 1:
            suivrePoint1(suivi);
            break;
        case 2:
            suivrePoint2(suivi, nLargeurColonne);
            break;
        case 3:
            suivrePoint3(suivi);
            break;
        case 4:
            suivrePoint4(suivi);
            break;
        case 5:
            suivrePoint5(suivi);
            break;
        }
    }
}

// The parts next to the common end move without a look at their places: a divergent flow shares
// its first two segments, a convergent one the last, which a straight link has as its only one.
static bool suivreBoutCommun(Suivi &s, int k) {
    const int n = s.avant.nNbPoints;
    if (s.bDivergent && k == 1 && s.j <= 2)
        s.prendreY(s.j);
    else if (s.bDivergent && k == 2 && n >= 4 && s.estEntre(2, 3))
        s.prendreX(s.j);
    else if (s.bConvergent && k == 1 && s.saisie.nNbPoints == 2 && n >= 4 && s.j >= n - 1)
        s.prendreY(s.j);
    else
        return false;
    return true;
}

void suivreSegment(const tFluxH &flux, const TraceFluxI &saisie, int k, PointLogique position,
                   TraceFluxI &trace) {
    const TraceFluxI avant = trace;
    Suivi s{flux.bDivergent, flux.bConvergent, saisie, position, avant, trace};
    for (int &j = s.j; j <= avant.nNbPoints; ++j) {
        if (suivreBoutCommun(s, k) || !s.bConvergent || k == 1)
            continue;
        if (k % 2 == 0) {
            if (avant.nNbPoints >= 4 && s.estEntre(2, 5) && s.estSurVerticale(k))
                s.prendreXDuSegment();
        } else if (s.estSurHorizontale(k)) {
            s.prendreYDuSegment();
        }
    }
}
