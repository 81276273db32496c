#pragma once

#include "casefile/cheminfichier.h"
#include "study/affaire.h"
#include "study/vocabulaire.h"

enum class TypeFiche { Temoin, Piece, Acteur };

inline Concept conceptFiche(TypeFiche type) {
    constexpr Concept notions[] = {Concept::Temoin, Concept::Piece, Concept::Acteur};
    return notions[int(type)];
}

// As the names of controls have it: "dlgTemoin", "griPieces".
inline QString nomFiche(TypeFiche type) {
    constexpr QStringView noms[] = {u"Temoin", u"Piece", u"Acteur"};
    return noms[int(type)].toString();
}

// All that the case knows of a witness, an exhibit or an actor. What its kind doesn't have is
// empty.
struct Fiche {
    int lId = 0; // 0 until it is stored
    QString strLibelle{};
    QString strCommentaire{};

    // Of a witness.
    QString strAdresse{};
    QString strTelephone1{};
    QString strTelephone2{};
    QString strFax{};
    QString strEMail{};

    // Of an exhibit.
    QString strDossier{};
    QString strLocalisation{};

    // Of both, in the order in which they were stored.
    QList<CheminFichier> fichiers{};

    // Its line in the lists of the case.
    tObjetAffaire objet() const { return {lId, strLibelle, !fichiers.isEmpty()}; }
    bool operator==(const Fiche &) const = default;
};
