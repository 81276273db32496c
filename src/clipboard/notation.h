#pragma once

#include "clipboard/formatinterne.h"

// What the writer and the reader of FormatInterne agree on.
namespace notation {

struct NomsFormat {
    QStringView strNom;
    QStringView strMime; // X11 carries nothing but ASCII safely
};

// In the order of FormatCopie.
inline constexpr NomsFormat formats[] = {
    {u"Arborescence Q7300 - Etape", u"application/x-varek-etape"},
    {u"Arborescence Q7300 - Hypothèse", u"application/x-varek-hypothese"},
    {u"Arborescence Q7300 - Argument", u"application/x-varek-argument"},
    {u"Arborescence Q7300 - Contre-argument", u"application/x-varek-contre-argument"},
    {u"Arborescence Q7300 - Témoins - Elément", u"application/x-varek-temoins-element"},
    {u"Arborescence Q7300 - Pièces - Elément", u"application/x-varek-pieces-element"}};

inline constexpr QStringView strInferieur = u"<LT/>";

inline bool porteElements(FormatCopie format) {
    return format <= FormatCopie::Contre;
}

// Of the head, in a format that carries elements.
inline int typeTete(FormatCopie format) {
    return TypeElement::Etape + int(format);
}

inline QStringView baliseElement(int nType) {
    constexpr QStringView balises[] = {u"ETAPE", u"HYPOTHESE", u"ARGUMENT", u"CONTRE"};
    return balises[nType - TypeElement::Etape];
}

inline bool porteJugement(int nType) {
    return nType <= TypeElement::Hypothese;
}

// The block of the witnesses, or that of the exhibits. The files follow the fields of a record.
struct BlocFiches {
    QStringView strListe;
    QStringView strFiche;
    QList<std::pair<QStringView, QString Fiche::*>> champs;
};

inline const BlocFiches temoins{u"TEMOINS",
                                u"TEMOIN",
                                {{u"LIB", &Fiche::strLibelle},
                                 {u"COM", &Fiche::strCommentaire},
                                 {u"ADRESSE", &Fiche::strAdresse},
                                 {u"TEL1", &Fiche::strTelephone1},
                                 {u"TEL2", &Fiche::strTelephone2},
                                 {u"FAX", &Fiche::strFax},
                                 {u"EMAIL", &Fiche::strEMail}}};
inline const BlocFiches pieces{u"PIECES",
                               u"PIECE",
                               {{u"LIB", &Fiche::strLibelle},
                                {u"COM", &Fiche::strCommentaire},
                                {u"DOSSIER", &Fiche::strDossier},
                                {u"LOCALISATION", &Fiche::strLocalisation}}};

} // namespace notation
