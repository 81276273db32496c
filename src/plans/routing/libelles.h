#pragma once

#include "plans/routing/demicellules.h"

#include <QVarLengthArray>

#include <climits>
#include <optional>
#include <vector>

struct Obstacle {
    static constexpr int nOmbre = INT_MAX;
    RectLogique zone;
    int nFlux = 0; // whose line or anchor it is: a horizontal flow, or minus a vertical one
    bool estAncrage() const { return nFlux != 0 && nFlux != nOmbre; }
};

// What stands on the plan, found by the cells of the grid that it touches.
class Obstacles {
public:
    explicit Obstacles(const GeometrieEtude &geometrie);
    void ajouter(const Obstacle &obstacle);
    void ajouter(const tFluxI &lien);
    // One of those that touch the zone and pass the test. It may be asked several times about one.
    template <typename Test> const Obstacle *trouver(const RectLogique &zone, Test test) const {
        const RectLogique c = cellules(zone);
        for (int l = c.haut; l <= c.bas; ++l) {
            for (int n = c.gauche; n <= c.droite; ++n) {
                for (const Obstacle &o : m_cellules[l * (g.nNbColonnes + 3) + n]) {
                    if (o.zone.touche(zone) && test(o))
                        return &o;
                }
            }
        }
        return nullptr;
    }
    bool touche(const RectLogique &zone) const {
        return trouver(zone, [](const Obstacle &) { return true; });
    }
    // Whether the line of another flow runs along a segment, so near that the two read as one.
    bool longe(const RectLogique &segment, int nIndFluxH) const;

private:
    RectLogique cellules(const RectLogique &zone) const;

    GeometrieEtude g;
    std::vector<QVarLengthArray<Obstacle, 8>> m_cellules;
};

// How far a link goes on outside the plan after it has left the others of its flow, and how far
// beside them, in grid units.
constexpr float fSaillie = 0.1F;

// Where the end outside the plan of an automatic link would lie hidden on others of its flow, it
// turns off beside them. `lignes` are those of all links, and get its new ones.
void montrerBouts(Routage &r, Obstacles &lignes);

// Places for the labels of flows. Each first tries the one that it has by itself: beside its line
// for a vertical flow, else near its anchor in the gaps between the rows of steps or in a free
// cell. Where a reader would take it there for that of another flow or step, it goes to the nearest
// place where nobody does. Label row r begins with the gap above step row r.
class PlacesLibelles {
public:
    // bPlacementAutoLibelles: labels keep clear of lines, of one another's ties and of manual
    // labels.
    PlacesLibelles(const Routage &routage, Obstacles lignes, bool bPlacementAutoLibelles);

    void placerFluxV(int nIndFluxV);
    void CAL_PlacerLibelleFlux(int nIndFluxI);
    // Those that can't stay at the place that they have by themselves.
    void placerAutres();

private:
    struct Place : PlaceLibelle {
        int nDecalage = 0; // from the top of the gap
    };

    // What a place has to offer: room; a tie that shows as well; and no line or label of another
    // flow near by.
    enum class Exigence { Place, Attache, Clarte };

    // A horizontal flow, or minus a vertical one.
    const tLibelleFlux &flux(int nFlux) const;
    void poser(int nFlux, PointLogique coin);
    void prendre(int nFlux);

    const Obstacle *gene(const RectLogique &libelle, int nFlux, Exigence exigence) const;
    bool estAttacheCachee(const RectLogique &libelle, int nFlux) const;

    RectLogique boite(const tFluxH &flux, const Place &place) const;
    std::optional<Place> essayer(int nIndFluxH, PlaceLibelle candidat) const;
    std::optional<Place> chercherPresAncrage(int nIndFluxH, int nColonneAmont) const;
    std::optional<RectLogique> chercherPartout(int nFlux, const RectLogique &cadre,
                                               Exigence exigence, int nPortee) const;

    ModeleEtude &modele;
    const GeometrieEtude g;
    const RectLogique m_cadre; // where scrolling reaches
    DemiCellules m_demiCellules;
    Obstacles m_boites; // of steps, their shadows, anchors and labels
    Obstacles m_lignes; // and the ties of labels
    const bool m_bEviterLignes;
    std::vector<int> m_autres;
};
