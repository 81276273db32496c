#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

// Positions in a plan. Logical units are those in which both plans are drawn: one pixel at zoom 1.
// Grid units are columns and rows with fractions; what the user places by hand is kept in them and
// so survives a change of the grid's pitch.

struct PointLogique {
    int x = 0;
    int y = 0;
    bool operator==(const PointLogique &) const = default;
};

// Its borders belong to it.
struct RectLogique {
    int gauche = 0, haut = 0, droite = 0, bas = 0;
    bool operator==(const RectLogique &) const = default;

    PointLogique coin() const { return {gauche, haut}; }
    int largeur() const { return droite - gauche; }
    int hauteur() const { return bas - haut; }
    RectLogique deplace(int dx, int dy) const {
        return {gauche + dx, haut + dy, droite + dx, bas + dy};
    }
    RectLogique elargi(int dx, int dy) const {
        return {gauche - dx, haut - dy, droite + dx, bas + dy};
    }
    bool touche(const RectLogique &autre) const { // without branches, as routing asks it so often
        return (gauche <= autre.droite) & (autre.gauche <= droite) & (haut <= autre.bas) &
               (autre.haut <= bas);
    }
    bool contient(PointLogique p) const {
        return gauche <= p.x && p.x <= droite && haut <= p.y && p.y <= bas;
    }
    bool couvre(const RectLogique &autre) const {
        return contient({autre.gauche, autre.haut}) && contient({autre.droite, autre.bas});
    }
    // The point of the rectangle that lies nearest to p.
    PointLogique borner(PointLogique p) const {
        return {std::max(gauche, std::min(p.x, droite)), std::max(haut, std::min(p.y, bas))};
    }
};

// Where a coordinate may stand; both ends belong to it.
struct Intervalle {
    int nMin = std::numeric_limits<int>::min();
    int nMax = std::numeric_limits<int>::max();
    bool contient(int n) const { return nMin <= n && n <= nMax; }
};

struct PointGrille {
    float x = 0;
    float y = 0;
    bool operator==(const PointGrille &) const = default;
};

// The smallest rectangle that holds both points.
inline RectLogique entre(PointLogique a, PointLogique b) {
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.x, b.x), std::max(a.y, b.y)};
}

// To the nearest whole number, halves to the even neighbour.
inline int arrondir(double valeur) {
    return int(std::nearbyint(valeur));
}

// The sizes from which both plans are laid out. The first four belong to the study, the rest
// follows from them and from the height of one line of text.
struct GeometrieEtude {
    static constexpr int nNbLignesMax = 40;
    static constexpr int nNbColonnesMax = 60;

    int nNbLignes = 8;
    int nNbColonnes = 10;
    int nNbLignesElement = 3;  // lines of text in a box
    int nLargeurElement = 120; // width of a box

    int nHauteurLibelle = 14; // height of one line of text
    int nHauteurElement = 44;
    int nEntreEtapesX = 60, nEntreEtapesY = 21;
    int nLargeurColonne = 180, nHauteurLigne = 65; // pitch of the grid
    int nEntreElementsX = 28, nEntreElementsY = 14;

    bool operator==(const GeometrieEtude &) const = default;

    // Computes everything from nHauteurLibelle on.
    void calculer(int nHauteurTexte);

    // From one column of the tree to the next.
    int pasElements() const { return nLargeurElement + nEntreElementsX; }

    // Grid units to logical ones. The product is a 32-bit float, as the stored positions are.
    int logiqueX(float fX) const { return arrondir(float(nLargeurColonne) * fX); }
    int logiqueY(float fY) const { return arrondir(float(nHauteurLigne) * fY); }
    PointLogique logique(PointGrille p) const { return {logiqueX(p.x), logiqueY(p.y)}; }
    PointGrille grille(PointLogique p) const {
        return {float(p.x) / float(nLargeurColonne), float(p.y) / float(nHauteurLigne)};
    }
};
