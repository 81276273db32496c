#include "clipboard/reprise.h"

#include "casefile/tablesfiches.h"
#include "foundation/litteraux.h"

#include <QSet>

#include <algorithm>

namespace {

// More than these are not compared with one another, which would take long: those that are alike in
// everything are paired first, and the others only if no more are left.
constexpr int nMaxHomonymes = 100;

// Equal for labels that are the same once they are stored.
QString cle(const Fiche &fiche) {
    return texteStocke(fiche.strLibelle).toCaseFolded();
}

// The stored records that these are, by identifier. In another case it tells nothing: only those
// count that are alike in everything.
QHash<int, Fiche> trouverIdentiques(Connexion &connexion, TypeFiche type,
                                    const QList<Fiche> &fiches, bool bMemeAffaire) {
    QHash<int, Fiche> cherchees;
    for (const Fiche &fiche : fiches)
        cherchees.insert(fiche.lId, fiche);
    QHash<int, Fiche> trouvees;
    for (const Fiche &connue : lireFiches(connexion, type, cherchees.keys())) {
        if (bMemeAffaire || cherchees[connue.lId] == connue)
            trouvees.insert(connue.lId, connue);
    }
    return trouvees;
}

// All that a record says.
QStringList textes(TypeFiche type, const Fiche &fiche) {
    QStringList liste;
    for (const ChampFiche &champ : champsFiche(type))
        liste.append(texteStocke(fiche.*champ.membre));
    for (const CheminFichier &chemin : fiche.fichiers)
        liste.append(chemin.texte());
    return liste;
}

struct Paire {
    const Fiche *fiche;
    const Fiche *connue;
    int nAccords;
    int nEcarts; // what only the stored one says

    // In another case an identifier means nothing: it only parts those that agree as well.
    auto valeur() const {
        return std::tuple(nAccords, fiche->strLibelle == connue->strLibelle, -nEcarts,
                          fiche->lId == connue->lId);
    }
};

// Pairs the others with namesakes that none has taken, the best pairs first.
void trouverHomonymes(Connexion &connexion, TypeFiche type, const QList<Fiche> &fiches,
                      QHash<int, Fiche> &trouvees) {
    const QList<Fiche> connues = lireFiches(connexion, type);
    QHash<QString, QList<const Fiche *>> libres;
    for (const Fiche &connue : connues) {
        if (!trouvees.contains(connue.lId))
            libres[cle(connue)].append(&connue);
    }
    QHash<QStringList, QList<const Fiche *>> libresParTextes;
    for (const QList<const Fiche *> &homonymes : std::as_const(libres)) {
        if (homonymes.size() <= nMaxHomonymes)
            continue;
        for (const Fiche *connue : homonymes)
            libresParTextes[textes(type, *connue)].append(connue);
    }
    for (const Fiche &fiche : fiches) {
        if (trouvees.contains(fiche.lId))
            continue;
        const auto pareilles = libresParTextes.find(textes(type, fiche));
        if (pareilles == libresParTextes.end() || pareilles->isEmpty())
            continue;
        const Fiche *connue = pareilles->takeFirst();
        trouvees.insert(fiche.lId, *connue);
        libres[cle(fiche)].removeOne(connue);
    }
    std::vector<Paire> paires;
    for (const Fiche &fiche : fiches) {
        const QList<const Fiche *> homonymes = libres.value(cle(fiche));
        if (trouvees.contains(fiche.lId) || homonymes.size() > nMaxHomonymes)
            continue;
        for (const Fiche *connue : homonymes) {
            const int nAccords = compterAccords(type, fiche, *connue);
            const int nEcarts = compterAccords(type, *connue, *connue) - nAccords;
            paires.push_back({&fiche, connue, nAccords, nEcarts});
        }
    }
    std::ranges::stable_sort(paires, std::greater(), &Paire::valeur);

    QSet<int> prises;
    for (const Paire &paire : paires) {
        if (!trouvees.contains(paire.fiche->lId) && !prises.contains(paire.connue->lId)) {
            trouvees.insert(paire.fiche->lId, *paire.connue);
            prises.insert(paire.connue->lId);
        }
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
                        OptionsReprise options) {
    // So namesakes that come again meet the records that were made of them.
    std::ranges::sort(fiches, {}, &Fiche::lId);
    QHash<int, Fiche> trouvees = trouverIdentiques(connexion, type, fiches, options.bMemeAffaire);
    if (trouvees.size() < fiches.size())
        trouverHomonymes(connexion, type, fiches, trouvees);

    Reprise reprise;
    for (const Fiche &fiche : std::as_const(fiches)) {
        Fiche locale = trouvees.value(fiche.lId);
        if (!trouvees.contains(fiche.lId)) {
            locale = insererFiche(connexion, type, fiche);
            reprise.creees.append(locale.objet());
        } else if (options.bConsolidation && !options.bMemeAffaire &&
                   !fiche.strCommentaire.isEmpty() &&
                   locale.strCommentaire != fiche.strCommentaire) {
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
