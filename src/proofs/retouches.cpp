#include "proofs/retouches.h"

#include <algorithm>

namespace preuves {

namespace {

template <typename T> int rechercher(const QList<T> &blocs, int lId) {
    const auto it = std::ranges::find(blocs, lId, &Citation::lId);
    return it == blocs.end() ? Place::aucun : int(it - blocs.begin());
}

template <typename T> QSet<int> identifiants(const QList<T> &blocs) {
    QSet<int> resultat;
    for (const Citation &bloc : blocs)
        resultat.insert(bloc.lId);
    return resultat;
}

template <typename T> int inserer(QList<T> &blocs, const T &bloc) {
    int i = 0;
    while (i < blocs.size() && blocs.at(i).strLibelle <= bloc.strLibelle)
        ++i;
    blocs.insert(i, bloc);
    return i;
}

// Nothing is cited twice in one list: the block that is there takes the other's complements.
template <typename T> int joindre(QList<T> &blocs, const T &bloc) {
    const int i = rechercher(blocs, bloc.lId);
    if (i == Place::aucun)
        return inserer(blocs, bloc);
    blocs[i].complements += bloc.complements;
    return i;
}

// Shows a witness or an exhibit as it is now, if the list holds it, and returns where.
template <typename T> int actualiser(QList<T> &blocs, Citation fiche) {
    const int i = rechercher(blocs, fiche.lId);
    if (i != Place::aucun) {
        fiche.complements = blocs.at(i).complements;
        static_cast<Citation &>(blocs[i]) = fiche;
    }
    return i;
}

template <typename T> int reclasser(QList<T> &blocs, const Citation &fiche) {
    const int i = actualiser(blocs, fiche);
    return i == Place::aucun ? i : inserer(blocs, blocs.takeAt(i));
}

// Each list of exhibits, from the top, as a place in it.
QList<Place> listesPieces(const Preuves &preuves) {
    QList<Place> places;
    for (int nTemoin = 0; nTemoin < preuves.temoins.size(); ++nTemoin)
        places.append({Pieces, nTemoin});
    return places << Place{Pieces};
}

QList<Complement> &complementsDe(Preuves &preuves, const Place &place) {
    return place.bCoteTemoin() ? preuves.temoins[place.nTemoin].complements
                               : piecesDe(preuves, place)[place.nPiece].complements;
}

Cellule citerTemoin(Preuves &preuves, const Place &place, const Citation &fiche) {
    actualiser(preuves.temoins, fiche);
    const int nTemoin = joindre(preuves.temoins, TemoinCite{fiche});
    if (place.nPiece != Place::aucun)
        joindre(preuves.temoins[nTemoin].pieces, preuves.pieces.takeAt(place.nPiece));
    return celluleDe(preuves, {Temoins, nTemoin});
}

Cellule citerPiece(Preuves &preuves, const Place &place, const Citation &fiche) {
    for (const Place &liste : listesPieces(preuves))
        actualiser(piecesDe(preuves, liste), fiche);
    return celluleDe(preuves, {Pieces, place.nTemoin, joindre(piecesDe(preuves, place), fiche)});
}

} // namespace

Cellule citer(Preuves &preuves, Cellule cellule, const Citation &fiche) {
    const Place place = situer(preuves, cellule);
    return place.bCoteTemoin() ? citerTemoin(preuves, place, fiche)
                               : citerPiece(preuves, place, fiche);
}

QSet<int> dejaCites(const Preuves &preuves, Cellule cellule) {
    const Place place = situer(preuves, cellule);
    if (!place.bCoteTemoin())
        return identifiants(piecesDe(preuves, place));
    // Any witness may take a free exhibit.
    return place.nPiece == Place::aucun ? identifiants(preuves.temoins) : QSet<int>();
}

Cellule reprendreFiche(Preuves &preuves, Cellule cellule, const Citation &fiche) {
    if (cellule.nColonne == Temoins)
        return celluleDe(preuves, {Temoins, reclasser(preuves.temoins, fiche)});
    Place premiere{Pieces};
    for (Place place : listesPieces(preuves)) {
        place.nPiece = reclasser(piecesDe(preuves, place), fiche);
        if (premiere.nPiece == Place::aucun)
            premiere = place;
    }
    return celluleDe(preuves, premiere);
}

Cellule ajouterComplement(Preuves &preuves, Cellule cellule, const Complement &complement) {
    Place place = situer(preuves, cellule);
    QList<Complement> &complements = complementsDe(preuves, place);
    place.nRang = std::min(place.nRang + 1, int(complements.size()));
    complements.insert(place.nRang, complement);
    return celluleDe(preuves, place);
}

Cellule modifierComplement(Preuves &preuves, Cellule cellule, const Complement &complement) {
    const Place place = situer(preuves, cellule);
    complementsDe(preuves, place)[place.nRang] = complement;
    return cellule;
}

Cellule deplacerComplement(Preuves &preuves, Cellule cellule, int nSens) {
    const Place place = situer(preuves, cellule);
    complementsDe(preuves, place).swapItemsAt(place.nRang, place.nRang + nSens);
    return {cellule.nColonne, cellule.nRangee + nSens};
}

Cellule enlever(Preuves &preuves, Cellule cellule) {
    const Place place = situer(preuves, cellule);
    if (place.bComplement())
        complementsDe(preuves, place).removeAt(place.nRang);
    else if (place.bCoteTemoin())
        preuves.temoins.removeAt(place.nTemoin);
    else
        piecesDe(preuves, place).removeAt(place.nPiece);
    // It stays where it is: the spare row at least comes up to it. Only a row that is somebody
    // else's by now is left, as the next click would take something of his.
    const Place ici = situer(preuves, cellule);
    if ((cellule.nColonne != Temoins && ici.nTemoin != place.nTemoin) ||
        (cellule.nColonne == Caracteristiques && ici.nPiece != place.nPiece))
        --cellule.nRangee;
    return cellule;
}

Cellule DetacherPieceTemoin(Preuves &preuves, Cellule cellule) {
    const Place place = situer(preuves, cellule);
    const int nPiece = joindre(preuves.pieces, piecesDe(preuves, place).takeAt(place.nPiece));
    return celluleDe(preuves, {.nColonne = Pieces, .nPiece = nPiece});
}

QStringList retirerAbsentes(Preuves &preuves,
                            const std::function<bool(TypeFiche, int lId)> &existe) {
    QStringList libelles;
    const auto estAbsente = [&](TypeFiche type, const Citation &fiche) {
        const bool bAbsente = !existe(type, fiche.lId);
        if (bAbsente)
            libelles.append(fiche.strLibelle);
        return bAbsente;
    };
    preuves.temoins.removeIf([&](const TemoinCite &temoin) {
        const bool bAbsent = estAbsente(TypeFiche::Temoin, temoin);
        for (const Citation &piece : bAbsent ? temoin.pieces : QList<Citation>())
            joindre(preuves.pieces, piece);
        return bAbsent;
    });
    for (const Place &liste : listesPieces(preuves))
        piecesDe(preuves, liste).removeIf([&](const Citation &piece) {
            return estAbsente(TypeFiche::Piece, piece);
        });
    libelles.removeDuplicates();
    return libelles;
}

} // namespace preuves
