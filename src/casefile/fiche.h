#pragma once

#include "casefile/cheminfichier.h"
#include "study/affaire.h"
#include "study/vocabulaire.h"

#include <span>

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

// A text that the records of a kind have.
struct ChampFiche {
    QString Fiche::*membre;
    QStringView strColonne;  // in the table of the kind
    QStringView strBalise;   // on the clipboard
    QStringView strIntitule; // as a message names it
};

// All of them, in their order on the clipboard. Records are stored, compared and copied by this
// list.
inline std::span<const ChampFiche> champsFiche(TypeFiche type) {
    static constexpr ChampFiche temoin[] = {
        {&Fiche::strLibelle, u"LIB_TEMOIN", u"LIB", u"le libellé"},
        {&Fiche::strCommentaire, u"COM_TEMOIN", u"COM", u"le commentaire"},
        {&Fiche::strAdresse, u"ADRESSE_TEMOIN", u"ADRESSE", u"l'adresse"},
        {&Fiche::strTelephone1, u"TEL_1_TEMOIN", u"TEL1", u"le téléphone (1)"},
        {&Fiche::strTelephone2, u"TEL_2_TEMOIN", u"TEL2", u"le téléphone (2)"},
        {&Fiche::strFax, u"FAX_TEMOIN", u"FAX", u"le fax"},
        {&Fiche::strEMail, u"EMAIL_TEMOIN", u"EMAIL", u"l'adresse électronique"}};
    static constexpr ChampFiche piece[] = {
        {&Fiche::strLibelle, u"LIB_PIECE", u"LIB", u"le libellé"},
        {&Fiche::strCommentaire, u"COM_PIECE", u"COM", u"le commentaire"},
        {&Fiche::strDossier, u"DOSSIER_PIECE", u"DOSSIER", u"le dossier"},
        {&Fiche::strLocalisation, u"LOCALISATION_PIECE", u"LOCALISATION",
         u"la localisation physique"}};
    static constexpr ChampFiche acteur[] = {
        {&Fiche::strLibelle, u"LIB_ACTEUR", u"LIB", u"le libellé"},
        {&Fiche::strCommentaire, u"COM_ACTEUR", u"COM", u"le commentaire"}};
    constexpr std::span<const ChampFiche> champs[] = {temoin, piece, acteur};
    return champs[int(type)];
}
