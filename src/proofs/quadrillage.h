#pragma once

#include <QList>
#include <QRect>
#include <QString>

#include <optional>

namespace preuves {

// Columns and rows count from 0.
struct Cellule {
    int nColonne = 0;
    int nRangee = 0;
    bool operator==(const Cellule &) const = default;
};

// All that a grid of framed blocks shows.
struct Quadrillage {
    struct Entete {
        QString strTitre;
        bool bEtroite = false; // a column for a mark or a picture; the others share the width
    };
    struct Contenu {
        QString strTexte{};
        std::optional<int> lFond{}; // blue-green-red
        bool bFichiers = false;     // the picture of attached files
    };

    QList<Entete> colonnes;
    QList<QList<Contenu>> rangees{};
    QList<QRect> cadres{}; // in cells

    void encadrer(int nPremiereColonne, int nDerniereColonne, int nRangee, int nNbRangees = 1) {
        cadres.append(
            {nPremiereColonne, nRangee, nDerniereColonne - nPremiereColonne + 1, nNbRangees});
    }
};

} // namespace preuves
