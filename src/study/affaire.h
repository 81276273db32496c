#pragma once

#include "foundation/chaines.h"

#include <QList>

// A witness, an exhibit or an actor. They belong to the whole case and are shared by its studies.
struct tObjetAffaire {
    int lId = 0;
    QString strLibelle;
    bool bFichiers = false; // files are attached; actors have none

    bool operator==(const tObjetAffaire &) const = default;
};

// By label, as a French reader expects, and by identifier among equal labels.
inline constexpr auto precedeObjet = [](const auto &a, const auto &b) {
    const int nOrdre = STR_ComparerLibelles(a.strLibelle, b.strLibelle);
    return nOrdre ? nOrdre < 0 : a.lId < b.lId;
};

// Each list is in that order.
struct ListesAffaire {
    QList<tObjetAffaire> temoins;
    QList<tObjetAffaire> pieces;
    QList<tObjetAffaire> acteurs;

    bool operator==(const ListesAffaire &) const = default;
};
