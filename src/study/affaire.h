#pragma once

#include <QList>
#include <QString>

// A witness, an exhibit or an actor. They belong to the whole case and are shared by its studies.
struct tObjetAffaire {
    int lId = 0;
    QString strLibelle;
    bool bFichiers = false; // files are attached; actors have none

    bool operator==(const tObjetAffaire &) const = default;
};

// Each list is sorted by label, as a French reader expects, and by identifier among equal labels.
struct ListesAffaire {
    QList<tObjetAffaire> temoins;
    QList<tObjetAffaire> pieces;
    QList<tObjetAffaire> acteurs;

    bool operator==(const ListesAffaire &) const = default;
};
