#pragma once

#include <QList>
#include <QString>

#include <algorithm>

// The proofs of one step or element: who said what, and which exhibit shows what.

// A testimony or a characteristic. It belongs to the one element that cites it.
struct Complement {
    int lId = 0; // 0 until it is stored
    QString strLibelle;
    QString strCommentaire{};

    bool operator==(const Complement &) const = default;
};

// A witness or an exhibit of the case, as it was when the proofs were read.
struct Citation {
    int lId = 0;
    QString strLibelle{};
    QString strCommentaire{};
    bool bFichiers = false; // files are attached
    // Its testimonies, or its characteristics, in the order that the user gave them.
    QList<Complement> complements{};

    bool operator==(const Citation &) const = default;
};

struct TemoinCite : Citation {
    QList<Citation> pieces{}; // that he produced

    // Else he is cited only by his exhibits, which are enough for that.
    bool estCiteDirectement() const { return !complements.isEmpty() || pieces.isEmpty(); }
    bool operator==(const TemoinCite &) const = default;
};

struct Preuves {
    QList<TemoinCite> temoins{};
    QList<Citation> pieces{}; // the free ones, under no witness

    bool estVide() const { return temoins.isEmpty() && pieces.isEmpty(); }
    // Free, or under a witness.
    bool citeUnePiece() const {
        return !pieces.isEmpty() || std::ranges::any_of(temoins, [](const TemoinCite &temoin) {
            return !temoin.pieces.isEmpty();
        });
    }
    bool operator==(const Preuves &) const = default;
};
