#pragma once

#include "casefile/fiche.h"
#include "casefile/preuves.h"
#include "study/modele.h"

// What goes from one study to another by the clipboard, as a value and as a tagged text. It holds
// the whole records of the witnesses and exhibits that it cites, so it can go to another case.

enum class FormatCopie { Etape, Hypothese, Argument, Contre, TemoinsElement, PiecesElement };

// Of a branch that begins with an element of this kind; the root has none.
inline FormatCopie formatElement(int nType) {
    return FormatCopie(nType - TypeElement::Etape);
}
// Of the witnesses, or of the exhibits, of one element.
inline FormatCopie formatFiches(TypeFiche type) {
    return type == TypeFiche::Temoin ? FormatCopie::TemoinsElement : FormatCopie::PiecesElement;
}

// Under which the clipboard holds it.
QString typeMime(FormatCopie format);

// Witnesses and exhibits, under the identifiers of the case that they come from.
struct FichesCitees {
    QList<Fiche> temoins{};
    QList<Fiche> pieces{};

    bool operator==(const FichesCitees &) const = default;
};

struct ElementCopie {
    int nNumero = 0; // its slot in the study that it comes from; only the text needs it
    tContenu contenu{};
    Preuves preuves{};
    QList<ElementCopie> fils{};

    bool operator==(const ElementCopie &) const = default;
};

struct FormatInterne {
    FormatCopie format = FormatCopie::Etape;
    FichesCitees fiches{};

    // Of the four formats of elements.
    ElementCopie tete{};
    bool bPresence = true; // false: a step outside the tree, without judgement or children
    int nIndPere = 0;      // the neighbours of the head, which stay behind
    int nIndSuivant = 0;

    bool operator==(const FormatInterne &) const = default;
};

// In UTF-8, with a final NUL. A "<" of a value is written "<LT/>".
QByteArray ecrireFormatInterne(const FormatInterne &copie);

// Any program can have put the bytes there. Throws Erreur unless they are a whole text of this
// format, of a reasonable size, in which all that is named is there.
FormatInterne lireFormatInterne(const QByteArray &octets, FormatCopie format);
