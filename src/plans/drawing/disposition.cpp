#include "plans/drawing/disposition.h"

#include <algorithm>

namespace {

class Disposition {
public:
    explicit Disposition(ModeleEtude &modele)
        : m_elements(modele.tabElements)
        , m_pasX(modele.geometrie.pasElements())
        , m_pasY(modele.geometrie.nHauteurElement + modele.geometrie.nEntreElementsY) {}

    // Returns the height at which the element now stands.
    int placer(int nIndElement) {
        const int nType = m_elements[nIndElement].nType;
        m_nNiveauMax = std::max(m_nNiveauMax, nType);
        const int lY =
            estDeploye(m_elements[nIndElement]) ? placerFils(nIndElement) : m_nNbLignes++ * m_pasY;
        tElement &element = m_elements.modifier(nIndElement);
        element.lX = (nType - 1) * m_pasX;
        element.lY = lY;
        return lY;
    }

    void deplacer(int nIndElement, int dx, int dy) {
        tElement &element = m_elements.modifier(nIndElement);
        element.lX += dx;
        element.lY += dy;
        if (!estDeploye(element))
            return;
        for (int f = element.nIndPremierFils; f; f = m_elements[f].nIndFrereSuivant)
            deplacer(f, dx, dy);
    }

    // The lines taken run from 0 to this height.
    int hauteur() const { return (m_nNbLignes - 1) * m_pasY; }
    int niveauMax() const { return m_nNiveauMax; }
    int pasX() const { return m_pasX; }

private:
    int placerFils(int nIndElement) {
        int f = m_elements[nIndElement].nIndPremierFils;
        const int lYPremier = placer(f);
        int lYDernier = lYPremier;
        while ((f = m_elements[f].nIndFrereSuivant))
            lYDernier = placer(f);
        return arrondir(lYPremier / 2.0 + lYDernier / 2.0);
    }

    Liste<tElement> &m_elements;
    int m_pasX;
    int m_pasY;
    int m_nNbLignes = 0;
    int m_nNiveauMax = 1;
};

} // namespace

EtendueArbre AFH_CalculerDisposition(ModeleEtude &modele, int nIndElement, int lDecalageX,
                                     int lYCible) {
    Disposition disposition(modele);
    disposition.placer(nIndElement);
    const int lY = modele.tabElements[nIndElement].lY;
    disposition.deplacer(nIndElement, lDecalageX, lYCible - lY);
    return {.lHDessus = lY,
            .lHDessous = disposition.hauteur() - lY,
            .lLDroite = 3 * disposition.pasX(),
            .nNiveauMax = disposition.niveauMax()};
}
