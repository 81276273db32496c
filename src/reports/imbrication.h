#pragma once

#include "reports/tableau.h"

// Most tables are lists within lists: a group has cells of its own, and to their right its members,
// the first of which shares its row. These functions write at a place and return the rows taken.

struct Emplacement {
    Tableau &tableau;
    int nColonne = 0;
    int nLigne = 0;

    Emplacement aDroite(int nNbColonnes) const { return {tableau, nColonne + nNbColonnes, nLigne}; }
    Emplacement dessous(int nNbLignes) const { return {tableau, nColonne, nLigne + nNbLignes}; }
    int nColonnesRestantes() const { return tableau.nNbColonnes() - nColonne; }
};

// A frame around empty cells, or around what is there.
inline void encadrer(Emplacement place, int nNbColonnes, int nNbLignes) {
    TAB_Encadrer(place.tableau, {place.nColonne, place.nLigne, place.nColonne + nNbColonnes - 1,
                                 place.nLigne + nNbLignes - 1});
}

// Texts side by side, each in a frame of that height.
inline int cellules(Emplacement place, const QStringList &textes, int nNbLignes = 1) {
    for (const QString &strTexte : textes) {
        TAB_Ecrire(place.tableau, place.nColonne, place.nLigne, strTexte);
        encadrer(place, 1, nNbLignes);
        ++place.nColonne;
    }
    return nNbLignes;
}

// One member under the other, each written by ecrire(place, member).
int chaque(Emplacement place, const auto &membres, const auto &ecrire) {
    int nNbLignes = 0;
    for (const auto &membre : membres)
        nNbLignes += ecrire(place.dessous(nNbLignes), membre);
    return nNbLignes;
}

// A group whose members ecrire(place) writes. Without any, the rest of its row is one empty block.
int groupe(Emplacement place, const QStringList &textes, const auto &ecrire) {
    const Emplacement suite = place.aDroite(int(textes.size()));
    const int nNbLignes = ecrire(suite);
    if (nNbLignes == 0)
        encadrer(suite, suite.nColonnesRestantes(), 1);
    return cellules(place, textes, std::max(nNbLignes, 1));
}

int groupe(Emplacement place, const QStringList &textes, const auto &membres, const auto &ecrire) {
    return groupe(place, textes, [&](Emplacement suite) { return chaque(suite, membres, ecrire); });
}
