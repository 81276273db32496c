#include "plans/routing/donnees.h"

#include <algorithm>

bool SegmentsHorizontaux::CAL_RechercherSegSuperpose(int y, int x1, int x2, int nIndFluxH) {
    const auto [nDebut, nFin] = std::minmax(x1, x2);
    std::vector<Segment> &segments = m_parHauteur[y];
    const auto obstacle = std::find_if(segments.begin(), segments.end(), [&](const Segment &s) {
        return s.nIndFluxH != nIndFluxH && s.nFin > nDebut;
    });
    if (obstacle != segments.end() && obstacle->nDebut < nFin)
        return false;
    const auto place = std::lower_bound(
        segments.begin(), segments.end(), std::pair(nFin, nDebut),
        [](const Segment &s, const auto &cle) { return std::pair(s.nFin, s.nDebut) < cle; });
    segments.insert(place, {nFin, nDebut, nIndFluxH});
    return true;
}

int SegmentsHorizontaux::placer(int y, int x1, int x2, int nIndFluxH, int nPas,
                                Intervalle limites) {
    y = std::clamp(y, limites.nMin, limites.nMax);
    for (const int nSens : {nPas, -nPas}) {
        for (int nY = y; limites.contient(nY); nY += nSens) {
            if (CAL_RechercherSegSuperpose(nY, x1, x2, nIndFluxH))
                return nY;
        }
    }
    return y;
}

PresenceEtapes::PresenceEtapes(const ModeleEtude &modele)
    : m_nNbColonnes(modele.geometrie.nNbColonnes), m_nNbLignes(modele.geometrie.nNbLignes) {
    for (const auto [s, etape] : modele.tabEtapes) {
        m_nNbColonnes = std::max(m_nNbColonnes, etape.nColonne);
        m_nNbLignes = std::max(m_nNbLignes, etape.nLigne);
    }
    m_cases.resize(std::size_t(m_nNbColonnes) * m_nNbLignes);
    for (const auto [s, etape] : modele.tabEtapes)
        m_cases[indice(etape.nColonne, etape.nLigne)] = true;
}

bool PresenceEtapes::CAL_EtablirSiEtapeLigne(int nLigne, int nColonne, int n) const {
    for (int c = nColonne; c < nColonne + n; ++c) {
        if (nLigne < 1 || c < 1 || contient(c, nLigne))
            return nLigne <= m_nNbLignes && c <= m_nNbColonnes;
    }
    return false;
}

Routage::Routage(ModeleEtude &m)
    : modele(m)
    , g(m.geometrie)
    , tabFluxEtape(m.tabEtapes.dernierePlace() + 1)
    , tabEntreesRetourEtape(m.tabEtapes.dernierePlace() + 1)
    , tabPresenceEtapes(m)
    , marques(m.tabFluxH.dernierePlace()) {
    CAL_PrepareFluxBande();
}

void Routage::CAL_PrepareFluxBande() {
    const int nNbBandes = tabPresenceEtapes.nbColonnes() + 1;
    tabEtapesBande.resize(nNbBandes);
    tabNbDetoursBande.resize(nNbBandes);
    tabNbDetoursPlacesBande.resize(nNbBandes);
    tabNbRetoursBande.resize(nNbBandes);
    tabPasBande.resize(nNbBandes);
    for (const auto [s, etape] : modele.tabEtapes)
        tabEtapesBande[etape.nColonne].push_back(s);
    for (std::vector<int> &etapes : tabEtapesBande)
        std::ranges::sort(etapes, {}, [this](int s) { return etape(s).nLigne; });
    compterLiens();
}

// A link to and from the same step is listed on both sides.
void Routage::compterLiens() {
    std::vector<std::pair<int, int>> tabDetours; // a flow needs one track for each step it enters
    for (const auto [l, lien] : modele.tabFluxI) {
        if (lien.nIndEtapeAmont != 0) {
            FluxEtape &amont = tabFluxEtape[lien.nIndEtapeAmont];
            amont.tabFluxISortants.push_back(l);
            amont.nNbFluxSortants += prendUnePlace(l, &tFluxH::bDivergent);
        }
        if (lien.nIndEtapeAval == 0)
            continue;
        FluxEtape &aval = tabFluxEtape[lien.nIndEtapeAval];
        aval.tabFluxIEntrants.push_back(l);
        aval.nNbFluxEntrants += prendUnePlace(l, &tFluxH::bConvergent);
        if (lien.nIndEtapeAmont == 0)
            continue;
        if (versArriere(lien))
            compterRetour(lien);
        else if (estBloque(lien))
            tabDetours.emplace_back(lien.nIndFluxH, lien.nIndEtapeAval);
    }
    std::ranges::sort(tabDetours);
    tabDetours.erase(std::ranges::unique(tabDetours).begin(), tabDetours.end());
    for (const auto &[f, s] : tabDetours)
        ++tabNbDetoursBande[etape(s).nColonne - 1];
}

void Routage::compterRetour(const tFluxI &lien) {
    const tEtape &amont = etape(lien.nIndEtapeAmont), &aval = etape(lien.nIndEtapeAval);
    EntreesRetour &entrees = tabEntreesRetourEtape[lien.nIndEtapeAval];
    auto &[nMontants, nDescendants] = tabNbRetoursBande[aval.nColonne - 1];
    if (amont.nLigne < aval.nLigne) {
        nDescendants = std::max(nDescendants, ++entrees.nDessus);
    } else {
        nMontants = std::max(nMontants, ++entrees.nDessous);
        entrees.nMemeLigne += amont.nLigne == aval.nLigne;
    }
}

bool Routage::estBloque(const tFluxI &lien) const {
    const tEtape &aval = etape(lien.nIndEtapeAval);
    const int nColonne = etape(lien.nIndEtapeAmont).nColonne + 1;
    return tabPresenceEtapes.CAL_EtablirSiEtapeLigne(aval.nLigne, nColonne,
                                                     aval.nColonne - nColonne);
}

bool Routage::estLibre(const tFluxI &lien) const {
    const auto touche = [this](int s, int nBord, const PointLogique &p) {
        return s == 0 || (p.x == etape(s).lX + nBord && bord(etape(s)).contient(p.y));
    };
    if (!touche(lien.nIndEtapeAmont, g.nLargeurElement, lien.tabPoints[1]) ||
        !touche(lien.nIndEtapeAval, 0, lien.tabPoints[lien.nNbPoints]))
        return false;

    const double fDemiHauteur = g.nHauteurElement / 2.0;
    for (int k = 1; k < lien.nNbPoints; ++k) {
        const PointLogique &a = lien.tabPoints[k], &b = lien.tabPoints[k + 1];
        if (k % 2 == 1 ? a.y != b.y : a.x != b.x)
            return false;
        const auto [x1, x2] = std::minmax(a.x, b.x);
        const auto [y1, y2] = std::minmax(a.y, b.y);
        // The cells whose boxes the segment could touch.
        const int nColonne1 = std::max(1, (x1 - g.nLargeurElement) / g.nLargeurColonne + 1);
        const int nLigne1 = std::max(1, int((y1 - fDemiHauteur) / g.nHauteurLigne) + 1);
        for (int c = nColonne1; (c - 1) * g.nLargeurColonne < x2; ++c) {
            if (c * g.nLargeurColonne - g.nEntreEtapesX <= x1)
                continue;
            for (int l = nLigne1; (l - 1) * g.nHauteurLigne - fDemiHauteur < y2; ++l) {
                if ((l - 1) * g.nHauteurLigne + fDemiHauteur > y1 &&
                    tabPresenceEtapes.contient(c, l))
                    return false;
            }
        }
    }
    return true;
}

bool Routage::adopter(int nIndFluxI, const tFluxI &trace) {
    tFluxI &lien = fluxI(nIndFluxI);
    if (lien.bTraceAuto && !estLibre(trace))
        return false;
    // A trace drawn by hand keeps its exact values where it didn't move.
    const std::array<PointLogique, 7> avant = lien.tabPoints;
    lien = trace;
    for (int k = 1; k <= lien.nNbPoints; ++k) {
        const PointGrille grille = g.grille(lien.tabPoints[k]);
        if (lien.tabPoints[k].x != avant[k].x)
            lien.tabPointsGrille[k].x = grille.x;
        if (lien.tabPoints[k].y != avant[k].y)
            lien.tabPointsGrille[k].y = grille.y;
    }
    return true;
}

void Routage::degager(tFluxI &lien, int nPoint, int nPas, Intervalle limites) {
    PointLogique &a = lien.tabPoints[nPoint], &b = lien.tabPoints[nPoint + 1];
    a.y = b.y = tabSegmentsHorizontaux.placer(a.y, a.x, b.x, lien.nIndFluxH, nPas, limites);
}

Intervalle Routage::bord(const tEtape &etape) const {
    return {etape.lY - g.nHauteurElement / 2 + 1, etape.lY + g.nHauteurElement / 2 - 1};
}

Intervalle Routage::passageAuDessus(int nLigne) const {
    const int nBas = (nLigne - 1) * g.nHauteurLigne - g.nHauteurElement / 2;
    return {nBas - g.nEntreEtapesY + 1, nBas - 1};
}

Intervalle Routage::corridor(int nBande) const {
    const int nDroite = nBande * g.nLargeurColonne;
    return {nDroite - g.nEntreEtapesX + 1, nDroite - 1};
}
