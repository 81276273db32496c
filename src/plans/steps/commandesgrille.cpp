#include "plans/steps/commandesgrille.h"

#include "plans/steps/recherches.h"

namespace {

// Everything after column or row n moves by one: away to let a new one in (nPas = 1), or back over
// column or row n, which is empty (nPas = -1).
class Decalage {
public:
    Decalage(ModeleEtude &m, bool bColonnes, int n, int nPas)
        : m_modele(m), m_bColonnes(bColonnes), m_n(n), m_nPas(nPas) {}

    void executer();

private:
    void decalerEtapes();
    void decalerPoints(int nIndFluxI);

    // The same before and after the steps have moved.
    bool suitEtape(int nIndEtape) const;
    bool suitGroupe(const tFluxI &lien) const;
    bool suitPointLigne(const tFluxI &lien, int i) const;
    bool suitPointColonne(const tFluxI &lien, int i) const;
    bool estApres(float fX, float fY) const;

    ModeleEtude &m_modele;
    const bool m_bColonnes;
    const int m_n;
    const int m_nPas;
};

bool Decalage::suitEtape(int nIndEtape) const {
    if (!nIndEtape)
        return false;
    const tEtape &etape = m_modele.tabEtapes[nIndEtape];
    return (m_bColonnes ? etape.nColonne : etape.nLigne) >= (m_nPas > 0 ? m_n + 1 : m_n);
}

// The boundary is the middle of the gap between two boxes, and belongs to what comes after it.
bool Decalage::estApres(float fX, float fY) const {
    static constexpr double fTolerance = 0.01; // stored positions have 7 digits
    const GeometrieEtude &g = m_modele.geometrie;
    if (m_bColonnes)
        return double(fX) * g.nLargeurColonne >=
               m_n * g.nLargeurColonne - g.nEntreEtapesX / 2.0 - fTolerance;
    return double(fY) * g.nHauteurLigne >= (m_n - 0.5) * g.nHauteurLigne - fTolerance;
}

// Whether the end that a group of links shares outside the plan moves: it stands beyond all of
// their steps.
bool Decalage::suitGroupe(const tFluxI &lien) const {
    const bool bVersExterieur = !lien.nIndEtapeAval;
    for (int k = m_modele.tabFluxH[lien.nIndFluxH].nIndPremierFluxI; k;
         k = m_modele.tabFluxI[k].nIndFluxISuivant) {
        const tFluxI &autre = m_modele.tabFluxI[k];
        const int nIndEtape = bVersExterieur ? autre.nIndEtapeAmont : autre.nIndEtapeAval;
        if (nIndEtape && suitEtape(nIndEtape) == bVersExterieur)
            return bVersExterieur;
    }
    return !bVersExterieur;
}

// The segment at a step keeps to the step's side.
bool Decalage::suitPointLigne(const tFluxI &lien, int i) const {
    if (lien.nIndEtapeAmont && i <= 2)
        return suitEtape(lien.nIndEtapeAmont);
    if (lien.nIndEtapeAval && i >= lien.nNbPoints - 1)
        return suitEtape(lien.nIndEtapeAval);
    return estApres(0, lien.tabPointsGrille[i].y);
}

bool Decalage::suitPointColonne(const tFluxI &lien, int i) const {
    const int n = lien.nNbPoints;
    if (lien.nIndEtapeAmont && i == 1)
        return suitEtape(lien.nIndEtapeAmont);
    if (lien.nIndEtapeAval && i == n)
        return suitEtape(lien.nIndEtapeAval);
    if (lien.nIndEtapeAmont && lien.nIndEtapeAval)
        return estApres(lien.tabPointsGrille[i].x, 0);

    // With an end outside the plan, the whole link follows its step, but for what it shares with
    // the other links of a group.
    const bool bVersExterieur = !lien.nIndEtapeAval;
    const tFluxH &flux = m_modele.tabFluxH[lien.nIndFluxH];
    if (n > 2 && (bVersExterieur ? flux.bDivergent : flux.bConvergent))
        return estApres(lien.tabPointsGrille[bVersExterieur ? 2 : n - 1].x, 0);
    const int nRang = bVersExterieur ? i : n + 1 - i; // counted from the step
    if (nRang > n - 3 && (bVersExterieur ? flux.bConvergent : flux.bDivergent))
        return suitGroupe(lien);
    return suitEtape(bVersExterieur ? lien.nIndEtapeAmont : lien.nIndEtapeAval);
}

void Decalage::decalerEtapes() {
    for (int e = 0; (e = m_modele.tabEtapes.suivante(e));) {
        if (!suitEtape(e))
            continue;
        tEtape &etape = m_modele.tabEtapes.modifier(e);
        placerEtape(m_modele.geometrie, etape, etape.nColonne + (m_bColonnes ? m_nPas : 0),
                    etape.nLigne + (m_bColonnes ? 0 : m_nPas));
    }
}

void Decalage::decalerPoints(int nIndFluxI) {
    const tFluxI avant = m_modele.tabFluxI[nIndFluxI];
    if (avant.bTraceAuto)
        return;
    tFluxI &lien = m_modele.tabFluxI.modifier(nIndFluxI);
    for (int i = 1; i <= avant.nNbPoints; ++i) {
        if (!(m_bColonnes ? suitPointColonne(avant, i) : suitPointLigne(avant, i)))
            continue;
        PointGrille &p = lien.tabPointsGrille[i];
        (m_bColonnes ? p.x : p.y) += float(m_nPas);
    }
}

void Decalage::executer() {
    GeometrieEtude &g = m_modele.geometrie;
    (m_bColonnes ? g.nNbColonnes : g.nNbLignes) += m_nPas;
    decalerEtapes();

    for (int k = 0; (k = m_modele.tabFluxI.suivante(k));)
        decalerPoints(k);
}

} // namespace

Edition AjouterColonne(const ModeleEtude &, int n) {
    return Edition::de([n](ModeleEtude &m) { Decalage(m, true, n, 1).executer(); });
}

Edition AjouterLigne(const ModeleEtude &, int n) {
    return Edition::de([n](ModeleEtude &m) {
        Decalage(m, false, n, 1).executer();
        m.tabActeurs.insert(n + 1, {});
        m.tabActeurs.removeLast();
    });
}

Edition DetruireColonne(const ModeleEtude &modele, int n) {
    if (modele.geometrie.nNbColonnes == 1 || GEE_RechercherPresenceEtapeColonne(modele, n))
        return {};
    return Edition::de([n](ModeleEtude &m) { Decalage(m, true, n, -1).executer(); });
}

Edition DetruireLigne(const ModeleEtude &modele, int n) {
    if (modele.geometrie.nNbLignes == 1 || GEE_RechercherPresenceEtapeLigne(modele, n))
        return {};
    return Edition::de([n](ModeleEtude &m) {
        Decalage(m, false, n, -1).executer();
        m.tabActeurs.removeAt(n);
        m.tabActeurs.append(tActeurRangee{});
    });
}
