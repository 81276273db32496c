#pragma once

#include "study/modele.h"

#include <algorithm>
#include <array>
#include <unordered_map>
#include <vector>

// The working data of one routing run, and its stages in the order in which they take place.
//
// Band b is the corridor between the boxes of column b and those of column b + 1: the exits of
// column b and the entries of column b + 1 run in it. Bands are routed from the left.

// The horizontal segments placed during a run.
class SegmentsHorizontaux {
public:
    // Records the segment from x1 to x2 (in either order) unless it lies on one of another flow.
    bool CAL_RechercherSegSuperpose(int y, int x1, int x2, int nIndFluxH);

    // Moves the segment by steps of nPas until it is free, and records it there. It never leaves
    // the interval: when that is full, it stays where it was.
    int placer(int y, int x1, int x2, int nIndFluxH, int nPas, Intervalle limites);

private:
    struct Segment {
        int nFin, nDebut, nIndFluxH;
    };
    std::unordered_map<int, std::vector<Segment>> m_parHauteur; // by end, then by start
};

// Tells the first time that a flow is met.
class Marques {
public:
    explicit Marques(int nDernier) : m_tours(nDernier + 1) {}
    void effacer() { ++m_nTour; }
    bool premiere(int nInd) { return std::exchange(m_tours[nInd], m_nTour) != m_nTour; }

private:
    std::vector<int> m_tours;
    int m_nTour = 1;
};

// Links that enter a step from its right, and those of them that have got their return path.
struct EntreesRetour {
    int nDessous = 0; // from below or from the same row
    int nDessus = 0;
    int nMemeLigne = 0;
    int nPlaceesDessous = 0, nPlaceesDessus = 0, nPlaceesMemeLigne = 0;
};

// The links of one step.
struct FluxEtape {
    std::vector<int> tabFluxISortants;
    std::vector<int> tabFluxIEntrants;
    int nNbFluxSortants = 0; // a divergent flow counts once
    int nNbFluxEntrants = 0; // a convergent flow counts once
};

// The exits of a band by kind, each kind in the order of the steps from the top.
enum TypeSortie { Montante, Horizontale, Descendante };
using FluxIBande = std::array<std::vector<int>, 3>;

// Where steps stand.
class PresenceEtapes {
public:
    explicit PresenceEtapes(const ModeleEtude &modele);

    bool contient(int nColonne, int nLigne) const {
        return existe(nColonne, nLigne) && m_cases[indice(nColonne, nLigne)];
    }
    // As if a step stood there.
    void marquer(int nColonne, int nLigne) {
        if (existe(nColonne, nLigne))
            m_cases[indice(nColonne, nLigne)] = true;
    }

    // A step stands in one of the n cells of a row from a column on, or one of them lies above the
    // grid or left of it.
    bool CAL_EtablirSiEtapeLigne(int nLigne, int nColonne, int n) const;

    int nbColonnes() const { return m_nNbColonnes; }
    int nbLignes() const { return m_nNbLignes; }

private:
    bool existe(int nColonne, int nLigne) const {
        return nColonne >= 1 && nColonne <= m_nNbColonnes && nLigne >= 1 && nLigne <= m_nNbLignes;
    }
    std::size_t indice(int nColonne, int nLigne) const {
        return std::size_t(nLigne - 1) * m_nNbColonnes + nColonne - 1;
    }
    int m_nNbColonnes, m_nNbLignes;
    std::vector<char> m_cases;
};

struct Routage {
    explicit Routage(ModeleEtude &modele);

    ModeleEtude &modele;
    const GeometrieEtude g;

    std::vector<FluxEtape> tabFluxEtape;              // by step
    std::vector<EntreesRetour> tabEntreesRetourEtape; // by step
    std::vector<std::vector<int>> tabEtapesBande;     // by column: its steps from the top
    const PresenceEtapes tabPresenceEtapes;
    std::vector<int> tabNbDetoursBande;                // tracks that detours need
    std::vector<int> tabNbDetoursPlacesBande;          // those handed out
    std::vector<std::array<int, 2>> tabNbRetoursBande; // most returns into one step: up, down
    std::vector<float> tabPasBande;                    // distance of the tracks
    SegmentsHorizontaux tabSegmentsHorizontaux;
    Marques marques; // by flow, for whoever walks links

    const tEtape &etape(int nInd) const { return modele.tabEtapes[nInd]; }
    const tFluxH &fluxH(int nInd) const { return modele.tabFluxH[nInd]; }
    tFluxI &fluxI(int nInd) { return modele.tabFluxI.modifier(nInd); }

    // A link that ends left of where it begins, or in the same column, goes round the boxes.
    bool versArriere(const tFluxI &lien) const {
        return etape(lien.nIndEtapeAval).nColonne <= etape(lien.nIndEtapeAmont).nColonne;
    }
    // A step stands on the way to the column and row at which the link arrives.
    bool estBloque(const tFluxI &lien) const;

    // The trace joins its steps, has right angles only and runs through no box.
    bool estLibre(const tFluxI &lien) const;
    // Gives the link this trace unless it is automatic and not free.
    bool adopter(int nIndFluxI, const tFluxI &trace);
    // Moves a horizontal segment by steps of nPas until it lies on no other flow's.
    void degager(tFluxI &lien, int nPoint, int nPas, Intervalle limites);

    // Where a segment may stand: at a box, or in the gap above the boxes of a row.
    Intervalle bord(const tEtape &etape) const;
    Intervalle passageAuDessus(int nLigne) const;
    Intervalle corridor(int nBande) const;
    // The nearest place inside the corridor.
    int piste(int nBande, double fX) const {
        const auto [nMin, nMax] = corridor(nBande);
        return std::clamp(arrondir(fX), nMin, nMax);
    }
    // The links of a group share one place at their common step: that of the flow's first link.
    bool prendUnePlace(int nIndFluxI, bool tFluxH::*bGroupe) const {
        const tFluxH &flux = fluxH(modele.tabFluxI[nIndFluxI].nIndFluxH);
        return !(flux.*bGroupe) || flux.nIndPremierFluxI == nIndFluxI;
    }

private:
    void CAL_PrepareFluxBande();
    void compterLiens();
    void compterRetour(const tFluxI &lien);
};

// Orders the links of a step and classifies its exits, which go to the lists of the band.
void CAL_EtablirListesFluxEtape(Routage &r, int nIndEtape, FluxIBande &bande);
// Gives the automatic links of a step their points next to it.
void CAL_CalculerSegFluxIEtape(Routage &r, int nIndEtape);
// Sets the distance of a band's tracks and places the verticals of its exits.
void CAL_CalculerSegIntFluxIBande(Routage &r, int nBande, const FluxIBande &bande);

// Puts the chain of a convergent flow in the order in which its links are merged.
void CAL_TrierFluxConvergent(ModeleEtude &modele, int nIndFluxH);
// Make the links of a group one branching line.
void CAL_TraiterFluxDivergent(Routage &r, int nIndFluxH);
void CAL_TraiterFluxConvergent(Routage &r, int nIndFluxH);
// Parts the automatic traces that lie on those of other flows.
void separerTraces(Routage &r);
