#pragma once

#include <QList>
#include <QString>

// What belongs to the whole case and is shared by its studies, as the lists of a study show it.

struct tTemoin {
    int lId = 0;
    QString strLibelle;
    bool bFichiers = false; // files are attached

    bool operator==(const tTemoin &) const = default;
};

struct tPiece {
    int lId = 0;
    QString strLibelle;
    bool bFichiers = false;

    bool operator==(const tPiece &) const = default;
};

struct tActeur {
    int lId = 0;
    QString strLibelle;

    bool operator==(const tActeur &) const = default;
};

// Each list is sorted by label, as a French reader expects, and by identifier among equal labels.
struct ListesAffaire {
    QList<tTemoin> temoins;
    QList<tPiece> pieces;
    QList<tActeur> acteurs;

    bool operator==(const ListesAffaire &) const = default;
};
