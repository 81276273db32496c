#include "plans/drawing/attache.h"

std::optional<PointLogique> attacheLibelle(const RectLogique &boite, PointLogique ancrage) {
    if (boite.gauche == boite.droite || boite.contient(ancrage))
        return {};

    const auto &[gauche, haut, droite, bas] = boite;
    const int milieuX = arrondir((gauche + droite) / 2.0);
    const int milieuY = arrondir((haut + bas) / 2.0);
    const PointLogique candidats[] = {{gauche, haut},    {milieuX, haut},  {droite, haut},
                                      {droite, milieuY}, {droite, bas},    {milieuX, bas},
                                      {gauche, bas},     {gauche, milieuY}};
    // The rounding keeps the line from leaping to another point for a fraction of a unit.
    PointLogique meilleur = candidats[0];
    double distance = 1e9;
    for (PointLogique candidat : candidats) {
        const double d = std::hypot(candidat.x - ancrage.x, candidat.y - ancrage.y);
        if (d < distance) {
            meilleur = candidat;
            distance = arrondir(d);
        }
    }
    return meilleur;
}
