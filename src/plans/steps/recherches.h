#pragma once

#include "study/grille.h"

// What stands where on the steps plan. Every search answers with the first record that fits, in
// the order of the study's lists, and with 0 when there is none.

// Under the pointer. Points, segments, anchors and the lines of vertical flows are found from 2
// units away, boxes on their borders too.
int GEE_RechercherEtapeClic(const ModeleEtude &modele, PointLogique souris);
int GEE_RechercherLibelleFluxHSouris(const ModeleEtude &modele, PointLogique souris);
int GEE_RechercherLibelleFluxVSouris(const ModeleEtude &modele, PointLogique souris);
int GEE_RechercherAncrageFluxHSouris(const ModeleEtude &modele, PointLogique souris);
int GEE_RechercherAncrageFluxVSouris(const ModeleEtude &modele, PointLogique souris);
int GEE_RechercherFluxVClic(const ModeleEtude &modele, PointLogique souris); // line or label
// The lane whose actor stands at this height of the actors strip.
int GES_RechercherActeurClic(const ModeleEtude &modele, int lY);
// The lane that an actor would be placed on from there; 0 outside the grid.
int rechercherRangeeClic(const ModeleEtude &modele, int lY);

// Point nNumero of a link, or its segment nNumero, which joins points nNumero and nNumero + 1.
struct PartieFluxI {
    int nIndFluxI = 0; // 0: none
    int nNumero = 0;
    bool operator==(const PartieFluxI &) const = default;
};
PartieFluxI GEE_RechercherPointFluxISouris(const ModeleEtude &modele, PointLogique souris);
PartieFluxI GEE_RechercherSegmentFluxISouris(const ModeleEtude &modele, PointLogique souris);

// A place on a link of a horizontal flow.
struct PlaceAncrage {
    int nIndFluxI = 0;
    int nSegment = 0;
    PointLogique point;
    bool operator==(const PlaceAncrage &) const = default;
};

// Where the anchor of a flow goes when it is dragged to the pointer: the nearest place on one of
// the flow's links, or on the line of the vertical flow.
PlaceAncrage GEE_RechercherPositionAncrageFluxH(const ModeleEtude &modele, int nIndFluxH,
                                                PointLogique souris);
PointLogique GEE_RechercherPositionAncrageFluxV(const ModeleEtude &modele, int nIndFluxV,
                                                PointLogique souris);

namespace etapes {
// What a click on the plan names: one of these records, or none.
struct ObjetClic {
    PointLogique point{};
    int nIndEtape = 0;
    int nIndFluxH = 0;
    PartieFluxI fluxI{}; // of a horizontal flow; its label is segment 0 of its first link
    int nIndFluxV = 0;   // by its line or its label

    bool surLibelleFluxH() const { return nIndFluxH && !fluxI.nNumero; }
};
} // namespace etapes
etapes::ObjetClic rechercherObjetClic(const ModeleEtude &modele, PointLogique souris);

int GEE_RechercherEtapeCase(const ModeleEtude &modele, Case place);
bool GEE_RechercherPresenceEtapeLigne(const ModeleEtude &modele, int nLigne);
bool GEE_RechercherPresenceEtapeColonne(const ModeleEtude &modele, int nColonne);

// By label, whatever its case.
int GEE_RechercherEtapeLibelle(const ModeleEtude &modele, const QString &strLibelle);
int GEE_RechercherFluxHLibelle(const ModeleEtude &modele, const QString &strLibelle);
int GEE_RechercherFluxVLibelle(const ModeleEtude &modele, const QString &strLibelle);

// Whether a vertical flow goes from one step to the other, in this direction.
bool GEE_RechercherPresenceFluxVEntreEtapes(const ModeleEtude &modele, int nIndAmont, int nIndAval);
bool GEE_RechercherPresenceFluxVEtape(const ModeleEtude &modele, int nIndEtape);
// Whether a link joins the step to one that stands in the column.
bool GEE_RechercherConflitFluxIEtape(const ModeleEtude &modele, int nIndEtape, int nColonne);
