#include "frame/mosaique.h"

#include <cmath>

QList<QRect> disposerMosaique(int nNombre, QSize taille, bool bHorizontale) {
    // The area is cut into bands, and each band into its share of the windows.
    const int nBandes = int(std::sqrt(nNombre));
    const int nLongueur = bHorizontale ? taille.height() : taille.width();
    const int nLargeur = bHorizontale ? taille.width() : taille.height();
    QList<QRect> places;
    for (int i = 0; i < nBandes; ++i) {
        const int nDebut = nLargeur * i / nBandes;
        const int nFin = nLargeur * (i + 1) / nBandes;
        const int nPart = nNombre * (i + 1) / nBandes - nNombre * i / nBandes;
        for (int j = 0; j < nPart; ++j) {
            const QRect place(QPoint(nDebut, nLongueur * j / nPart),
                              QPoint(nFin - 1, nLongueur * (j + 1) / nPart - 1));
            places.append(
                bHorizontale ? place : QRect(place.y(), place.x(), place.height(), place.width()));
        }
    }
    return places;
}

QList<QRect> disposerCascade(int nNombre, QSize taille, int nDecalage) {
    const QSize fenetre = taille * 3 / 4;
    const QSize reste = taille - fenetre;
    const int nRangs = 1 + std::max(0, std::min(reste.width(), reste.height()) / nDecalage);
    QList<QRect> places;
    for (int i = 0; i < nNombre; ++i) {
        const int nDebut = i % nRangs * nDecalage;
        places.append({QPoint(nDebut, nDebut), fenetre});
    }
    return places;
}
