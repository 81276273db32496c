#include "clipboard/reprise.h"

#include "casefile/tablesfiches.h"
#include "foundation/litteraux.h"

#include <QSet>

#include <algorithm>

namespace {

// Equal for labels that are the same once they are stored.
QString cle(const Fiche &fiche) {
    return texteStocke(fiche.strLibelle).toCaseFolded();
}

// The stored records that have the identifier and the label of one of these, by that identifier.
QHash<int, Fiche> trouverIdentiques(Connexion &connexion, TypeFiche type,
                                    const QList<Fiche> &fiches) {
    QHash<int, QString> cles;
    for (const Fiche &fiche : fiches)
        cles.insert(fiche.lId, cle(fiche));
    QHash<int, Fiche> trouvees;
    for (const Fiche &connue : lireFiches(connexion, type, cles.keys())) {
        if (cles.value(connue.lId) == cle(connue))
            trouvees.insert(connue.lId, connue);
    }
    return trouvees;
}

// Each of the others takes the first namesake that none has taken.
void trouverHomonymes(Connexion &connexion, TypeFiche type, const QList<Fiche> &fiches,
                      QHash<int, Fiche> &trouvees) {
    QHash<QString, QList<Fiche>> libres;
    for (const Fiche &connue : lireFiches(connexion, type)) {
        if (!trouvees.contains(connue.lId))
            libres[cle(connue)].append(connue);
    }
    for (const Fiche &fiche : fiches) {
        QList<Fiche> &homonymes = libres[cle(fiche)];
        if (!trouvees.contains(fiche.lId) && !homonymes.isEmpty())
            trouvees.insert(fiche.lId, homonymes.takeFirst());
    }
}

void traduireCitation(Citation &citation, const Reprise &reprise) {
    citation.lId = reprise.identifiants.value(citation.lId);
    for (Complement &complement : citation.complements)
        complement.lId = 0;
}

} // namespace

FichesCitees lireFichesCitees(Connexion &connexion, const QHash<int, Preuves> &preuves) {
    QSet<int> temoins, directs, pieces;
    const auto noterPieces = [&pieces](const QList<Citation> &citations) {
        for (const Citation &piece : citations)
            pieces.insert(piece.lId);
    };
    for (const Preuves &dUnElement : preuves) {
        noterPieces(dUnElement.pieces);
        for (const TemoinCite &temoin : dUnElement.temoins) {
            temoins.insert(temoin.lId);
            if (temoin.estCiteDirectement())
                directs.insert(temoin.lId);
            noterPieces(temoin.pieces);
        }
    }
    FichesCitees fiches{lireFiches(connexion, TypeFiche::Temoin, temoins.values()),
                        lireFiches(connexion, TypeFiche::Piece, pieces.values())};
    std::stable_partition(fiches.temoins.begin(), fiches.temoins.end(),
                          [&](const Fiche &temoin) { return directs.contains(temoin.lId); });
    return fiches;
}

Reprise reprendreFiches(Connexion &connexion, TypeFiche type, QList<Fiche> fiches,
                        bool bConsolidation) {
    // So namesakes that come again meet the records that were made of them.
    std::ranges::sort(fiches, {}, &Fiche::lId);
    QHash<int, Fiche> trouvees = trouverIdentiques(connexion, type, fiches);
    if (trouvees.size() < fiches.size())
        trouverHomonymes(connexion, type, fiches, trouvees);

    Reprise reprise;
    for (const Fiche &fiche : std::as_const(fiches)) {
        Fiche locale = trouvees.value(fiche.lId);
        if (!trouvees.contains(fiche.lId)) {
            locale = insererFiche(connexion, type, fiche);
            reprise.creees.append(locale.objet());
        } else if (bConsolidation && locale.strCommentaire != fiche.strCommentaire) {
            locale.strCommentaire = fiche.strCommentaire;
            modifierFiche(connexion, type, locale);
        }
        reprise.identifiants.insert(fiche.lId, locale.lId);
    }
    return reprise;
}

Preuves RepriseCitations::traduire(Preuves preuves) const {
    for (TemoinCite &temoin : preuves.temoins) {
        traduireCitation(temoin, temoins);
        for (Citation &piece : temoin.pieces)
            traduireCitation(piece, pieces);
    }
    for (Citation &piece : preuves.pieces)
        traduireCitation(piece, pieces);
    return preuves;
}
