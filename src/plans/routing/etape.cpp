#include "plans/routing/donnees.h"

#include <algorithm>
#include <span>

namespace {

// Sorts by exchanging two places as soon as the later one is strictly better. Equal ones may so
// change their order, and the traces of parallel links depend on it: std::sort gives others.
template <typename T, typename Meilleur>
void trierParEchange(std::span<T> liste, Meilleur meilleur) {
    for (std::size_t i = 0; i < liste.size(); ++i) {
        for (std::size_t j = i + 1; j < liste.size(); ++j) {
            if (meilleur(liste[j], liste[i]))
                std::swap(liste[i], liste[j]);
        }
    }
}

TypeSortie typeSortie(const Routage &r, const tFluxI &lien) {
    if (lien.nIndEtapeAval == 0)
        return TypeSortie::Montante;
    const int nAmont = r.etape(lien.nIndEtapeAmont).nLigne;
    const int nAval = r.etape(lien.nIndEtapeAval).nLigne;
    if (nAval != nAmont)
        return nAval < nAmont ? TypeSortie::Montante : TypeSortie::Descendante;
    if (r.versArriere(lien))
        return TypeSortie::Descendante;
    return r.estBloque(lien) ? TypeSortie::Montante : TypeSortie::Horizontale;
}

// From the top: up and back (nearest row first), up, outside, along the row (farthest first),
// down, down and back (lowest row first), back along the row.
std::pair<int, int> cleSortie(const Routage &r, const tFluxI &lien) {
    const tEtape &amont = r.etape(lien.nIndEtapeAmont);
    if (lien.nIndEtapeAval == 0)
        return {amont.lY - 1, 0};
    const tEtape &aval = r.etape(lien.nIndEtapeAval);
    if (!r.versArriere(lien))
        return {aval.lY, -aval.lX};
    if (aval.nLigne < amont.nLigne)
        return {-aval.lY - 1, aval.lX};
    const int nApresTout = 2 * r.tabPresenceEtapes.nbLignes() * r.g.nHauteurLigne;
    return {nApresTout - aval.lY, aval.nLigne == amont.nLigne ? aval.lX : -aval.lX};
}

void trierSorties(const Routage &r, std::vector<int> &sortants) {
    std::vector<std::pair<std::pair<int, int>, int>> cles;
    for (const int l : sortants)
        cles.emplace_back(cleSortie(r, r.modele.tabFluxI[l]), l);
    trierParEchange(std::span(cles),
                    [](const auto &a, const auto &b) { return a.first < b.first; });
    std::ranges::transform(cles, sortants.begin(), [](const auto &cle) { return cle.second; });
}

// Brings the links that answer to the front of the list, and returns those that follow them.
template <typename Test> std::span<int> rassembler(std::span<int> liste, Test test) {
    std::size_t nPlace = 0;
    for (int &l : liste) {
        if (test(l))
            std::swap(liste[nPlace++], l);
    }
    return liste.subspan(nPlace);
}

const tEtape &amont(const Routage &r, int nIndFluxI) {
    return r.etape(r.modele.tabFluxI[nIndFluxI].nIndEtapeAmont);
}

// Runs of one upstream column, from the right or from the left, each from the top.
void trierParColonne(const Routage &r, std::span<int> groupe, bool bDepuisLaDroite) {
    const auto colonne = [&](int l) { return amont(r, l).nColonne; };
    while (groupe.size() > 1) {
        const auto [gauche, droite] = std::ranges::minmax(groupe, {}, colonne);
        const int nColonne = colonne(bDepuisLaDroite ? droite : gauche);
        const auto reste = rassembler(groupe, [&](int l) { return colonne(l) == nColonne; });
        trierParEchange(groupe.first(groupe.size() - reste.size()),
                        [&](int a, int b) { return amont(r, a).lY < amont(r, b).lY; });
        groupe = reste;
    }
}

// The entries from the right on the step's own row come last, the farthest first.
std::span<int> ecarterMemeLigne(const Routage &r, std::span<int> groupe, int nLigne) {
    const auto memeLigne = [&](int l) { return amont(r, l).nLigne == nLigne; };
    const std::size_t nReste = groupe.size() - std::ranges::count_if(groupe, memeLigne);
    std::size_t nFin = groupe.size();
    for (std::size_t e = 0; e < nReste;) {
        if (memeLigne(groupe[e]))
            std::swap(groupe[e], groupe[--nFin]);
        else
            ++e;
    }
    trierParEchange(groupe.subspan(nReste),
                    [&](int a, int b) { return amont(r, a).lX > amont(r, b).lX; });
    return groupe.first(nReste);
}

// From the top of the step's left side: from the right and above, from the left and above, from
// outside, from the left and below, from the right and below.
void trierEntrees(const Routage &r, int nIndEtape, std::vector<int> &entrants) {
    const tEtape &aval = r.etape(nIndEtape);
    std::array<std::vector<int>, 5> groupes;
    for (const int l : entrants) {
        const tFluxI &lien = r.modele.tabFluxI[l];
        if (lien.nIndEtapeAmont == 0) {
            groupes[2].push_back(l);
            continue;
        }
        const bool bDessus = r.etape(lien.nIndEtapeAmont).nLigne < aval.nLigne;
        const bool bArriere = r.versArriere(lien);
        groupes[bDessus ? (bArriere ? 0 : 1) : (bArriere ? 4 : 3)].push_back(l);
    }
    trierParColonne(r, groupes[0], true);
    trierParColonne(r, groupes[1], true);
    trierParColonne(r, groupes[3], false);
    trierParColonne(r, ecarterMemeLigne(r, groupes[4], aval.nLigne), false);

    entrants.clear();
    for (const std::vector<int> &groupe : groupes)
        entrants.insert(entrants.end(), groupe.begin(), groupe.end());
}

// The height of one of n places that share the side of a box.
int hauteurPlace(const Routage &r, const tEtape &etape, int nPlace, int n) {
    return arrondir(etape.lY - r.g.nHauteurElement / 2.0 +
                    double(nPlace * r.g.nHauteurElement) / (n + 1));
}

// The entries of one step that pass over its row because another step stands in their way.
class Detours {
public:
    Detours(Routage &routage, const tEtape &aval) : r(routage), s(aval) { r.marques.effacer(); }

    // Over the row, down the corridor left of the step and in at the height of the last point.
    void ajouter(tFluxI &lien) {
        const int nBande = s.nColonne - 1;
        lien.tabPoints[6] = lien.tabPoints[lien.nNbPoints];
        if (lien.nNbPoints == 2)
            lien.tabPoints[2].y = lien.tabPoints[1].y;
        lien.tabPoints[2].x = lien.tabPoints[3].x;
        lien.nNbPoints = 6;
        lien.tabPoints[3].y = lien.tabPoints[4].y = arrondir(s.lY - r.g.nHauteurElement / 2.0);
        if (r.marques.premiere(lien.nIndFluxH)) {
            ++r.tabNbDetoursPlacesBande[nBande];
            ++m_nNbFlux;
        }
        const int nPiste = r.tabNbDetoursBande[nBande] - r.tabNbDetoursPlacesBande[nBande] + 1;
        lien.tabPoints[4].x = lien.tabPoints[5].x =
            r.piste(nBande, s.lX - r.g.nEntreEtapesX + double(r.tabPasBande[nBande]) * nPiste);
        lien.tabPoints[5].y = lien.tabPoints[6].y;
        m_liens.push_back(&lien);
    }

    // Spreads the runs over the gap above the row.
    void repartir() {
        const float fPas = float(double(r.g.nEntreEtapesY) / (m_nNbFlux + 1));
        int nRang = 0;
        r.marques.effacer();
        for (auto lien = m_liens.rbegin(); lien != m_liens.rend(); ++lien) {
            nRang += r.marques.premiere((*lien)->nIndFluxH);
            (*lien)->tabPoints[3].y = arrondir((*lien)->tabPoints[3].y - double(fPas) * nRang);
            r.degager(**lien, 3, -2, r.passageAuDessus(s.nLigne));
        }
    }

private:
    Routage &r;
    const tEtape &s;
    std::vector<tFluxI *> m_liens;
    int m_nNbFlux = 0;
};

// An entry from a step further left, whose exit and first vertical are placed already.
void arriverDeGauche(Routage &r, tFluxI &lien, int y, bool bSeule, Detours &detours) {
    const tEtape &a = r.etape(lien.nIndEtapeAmont), &s = r.etape(lien.nIndEtapeAval);
    auto &points = lien.tabPoints;
    if (a.nLigne == s.nLigne && lien.nNbPoints == 2) {
        points[2] = {s.lX, y};
        points[1].y = y;
    } else if (a.nLigne == s.nLigne && bSeule) {
        lien.nNbPoints = 2;
        points[2].x = s.lX;
    } else {
        lien.nNbPoints = 4;
        points[4] = {s.lX, y};
        points[3].y = y;
    }
    if (r.estBloque(lien))
        detours.ajouter(lien);

    r.degager(lien, 1, -2, r.bord(a));
    if (lien.nNbPoints == 4)
        r.degager(lien, 3, 2, r.bord(s));
    if (lien.nNbPoints == 6)
        r.degager(lien, 5, -2, r.bord(s));
}

void arriver(Routage &r, tFluxI &lien, int y, bool bSeule, Detours &detours) {
    const tEtape &s = r.etape(lien.nIndEtapeAval);
    if (lien.nIndEtapeAmont == 0) {
        lien.nNbPoints = 2;
        lien.tabPoints[1] = {arrondir(s.lX - r.g.nEntreEtapesX / 2.0), y};
        lien.tabPoints[2] = {s.lX, y};
        r.degager(lien, 1, -2, r.bord(s));
    } else if (r.versArriere(lien)) {
        // Kept here until the band of its upstream step gives it the way round.
        lien.nNbPoints = 4;
        lien.tabPoints[4] = {s.lX, y};
    } else {
        arriverDeGauche(r, lien, y, bSeule, detours);
    }
}

void partir(Routage &r, tFluxI &lien, int y, bool bSeule) {
    const tEtape &s = r.etape(lien.nIndEtapeAmont);
    const int nDroite = s.lX + r.g.nLargeurElement;
    lien.tabPoints[1] = {nDroite, y};
    if (lien.nIndEtapeAval == 0) {
        lien.nNbPoints = 2;
        lien.tabPoints[2] = {arrondir(nDroite + r.g.nEntreEtapesX / 2.0), y};
        r.degager(lien, 1, 2, r.bord(s));
        return;
    }
    const bool bToutDroit =
        bSeule && !r.versArriere(lien) && r.etape(lien.nIndEtapeAval).nLigne == s.nLigne;
    lien.nNbPoints = bToutDroit ? 2 : 4;
    lien.tabPoints[2].y = y;
}

} // namespace

void CAL_EtablirListesFluxEtape(Routage &r, int nIndEtape, FluxIBande &bande) {
    FluxEtape &flux = r.tabFluxEtape[nIndEtape];
    trierSorties(r, flux.tabFluxISortants);
    trierEntrees(r, nIndEtape, flux.tabFluxIEntrants);
    for (const int l : flux.tabFluxISortants)
        bande[typeSortie(r, r.modele.tabFluxI[l])].push_back(l);
}

void CAL_CalculerSegFluxIEtape(Routage &r, int nIndEtape) {
    const tEtape &s = r.etape(nIndEtape);
    const FluxEtape &flux = r.tabFluxEtape[nIndEtape];

    Detours detours(r, s);
    int nPlace = 1;
    for (const int l : flux.tabFluxIEntrants) {
        tFluxI &lien = r.fluxI(l);
        if (lien.bTraceAuto)
            arriver(r, lien, hauteurPlace(r, s, nPlace, flux.nNbFluxEntrants),
                    flux.nNbFluxEntrants == 1, detours);
        if (nPlace < flux.nNbFluxEntrants && r.prendUnePlace(l, &tFluxH::bConvergent))
            ++nPlace;
    }
    detours.repartir();

    nPlace = 1;
    for (const int l : flux.tabFluxISortants) {
        tFluxI &lien = r.fluxI(l);
        if (lien.bTraceAuto)
            partir(r, lien, hauteurPlace(r, s, nPlace, flux.nNbFluxSortants),
                   flux.tabFluxISortants.size() == 1);
        if (nPlace < flux.nNbFluxSortants && r.prendUnePlace(l, &tFluxH::bDivergent))
            ++nPlace;
    }
}
