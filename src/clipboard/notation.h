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

// The block of the witnesses, or that of the exhibits. The files follow the texts of a record.
struct BlocFiches {
    TypeFiche type;
    QStringView strListe;
    QStringView strFiche;
};

inline constexpr BlocFiches temoins{TypeFiche::Temoin, u"TEMOINS", u"TEMOIN"};
inline constexpr BlocFiches pieces{TypeFiche::Piece, u"PIECES", u"PIECE"};

} // namespace notation
