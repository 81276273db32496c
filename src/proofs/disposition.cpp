#include "proofs/disposition.h"

#include <algorithm>

namespace preuves {

namespace {

// The rows before a block; those of all blocks for none.
template <typename T> int debut(const QList<T> &blocs, int nBloc) {
    int nNbRangees = 0;
    for (int i = 0; i < blocs.size() && i != nBloc; ++i)
        nNbRangees += hauteur(blocs.at(i));
    return nNbRangees;
}

// The block that holds a row. nRangee then counts from its start, or from the end of all blocks.
template <typename T> int trouverBloc(const QList<T> &blocs, int &nRangee) {
    for (int i = 0; i < blocs.size(); ++i) {
        if (nRangee < hauteur(blocs.at(i)))
            return i;
        nRangee -= hauteur(blocs.at(i));
    }
    return Place::aucun;
}

// The three columns of one side.
struct Cote {
    Colonne libelles, fichiers, complements;
};

void inscrire(Quadrillage &quadrillage, int nRangee, const Citation &citation, Cote cote) {
    quadrillage.rangees[nRangee][cote.libelles].strTexte = citation.strLibelle;
    quadrillage.rangees[nRangee][cote.fichiers].bFichiers = citation.bFichiers;
    for (int i = 0; i < hauteur(citation); ++i) {
        quadrillage.rangees[nRangee + i][cote.complements].strTexte =
            citation.complements.value(i).strLibelle;
        quadrillage.encadrer(cote.complements, cote.complements, nRangee + i);
    }
}

void inscrirePiece(Quadrillage &quadrillage, int nRangee, const Citation &piece) {
    inscrire(quadrillage, nRangee, piece, {Pieces, FichiersPieces, Caracteristiques});
    quadrillage.encadrer(FichiersPieces, Pieces, nRangee, hauteur(piece));
}

void inscrireTemoin(Quadrillage &quadrillage, int nRangee, const TemoinCite &temoin) {
    inscrire(quadrillage, nRangee, temoin, {Temoins, FichiersTemoins, Temoignages});
    const int nNbRangees = hauteur(temoin);
    quadrillage.encadrer(Temoignages, Temoignages, nRangee, nNbRangees);
    quadrillage.encadrer(Temoins, FichiersTemoins, nRangee, nNbRangees);
    quadrillage.encadrer(FichiersPieces, Caracteristiques, nRangee, nNbRangees);
    for (const Citation &piece : temoin.pieces) {
        inscrirePiece(quadrillage, nRangee, piece);
        nRangee += hauteur(piece);
    }
}

} // namespace

int hauteur(const Citation &piece) {
    return std::max(1, int(piece.complements.size()));
}

int hauteur(const QList<Citation> &pieces) {
    return debut(pieces, Place::aucun);
}

int hauteur(const TemoinCite &temoin) {
    return std::max({1, int(temoin.complements.size()), hauteur(temoin.pieces)});
}

Place situer(const Preuves &preuves, Cellule cellule) {
    Place place{cellule.nColonne};
    int nRangee = cellule.nRangee;
    place.nTemoin = trouverBloc(preuves.temoins, nRangee);
    const int nRangTemoin = nRangee;
    place.nPiece = trouverBloc(piecesDe(preuves, place), nRangee);
    place.nRang = place.bCoteTemoin() && place.bSousTemoin() ? nRangTemoin : nRangee;
    return place;
}

Cellule celluleDe(const Preuves &preuves, const Place &place) {
    int nRangee = debut(preuves.temoins, place.nTemoin) + place.nRang;
    if (!place.bCoteTemoin() || !place.bSousTemoin())
        nRangee += debut(piecesDe(preuves, place), place.nPiece);
    return {place.nColonne, nRangee};
}

const Citation *titulaire(const Preuves &preuves, const Place &place) {
    if (place.bCoteTemoin())
        return place.bSousTemoin() ? &preuves.temoins.at(place.nTemoin) : nullptr;
    return place.nPiece != Place::aucun ? &piecesDe(preuves, place).at(place.nPiece) : nullptr;
}

Quadrillage disposer(const Preuves &preuves, const Vocabulaire &Chaines) {
    Quadrillage quadrillage{{{composer(u"[Témoignage]", Chaines)},
                             {composer(u"[Témoin]", Chaines)},
                             {.strTitre = {}, .bEtroite = true},
                             {.strTitre = {}, .bEtroite = true},
                             {composer(u"[Pièce]", Chaines)},
                             {composer(u"[Caractéristique]", Chaines)}}};
    QList<Quadrillage::Contenu> rangeeVide;
    for (int lFond : {0xDFFFDF, 0xDFFFC1, 0xDFFFC1, 0xC1FFFF, 0xC1FFFF, 0xDFFFFF})
        rangeeVide.append(Quadrillage::Contenu{.lFond = lFond});
    quadrillage.rangees.fill(rangeeVide, celluleDe(preuves, {}).nRangee + 1);

    int nRangee = 0;
    for (const TemoinCite &temoin : preuves.temoins) {
        inscrireTemoin(quadrillage, nRangee, temoin);
        nRangee += hauteur(temoin);
    }
    for (const Citation &piece : preuves.pieces) {
        inscrirePiece(quadrillage, nRangee, piece);
        quadrillage.encadrer(Temoignages, FichiersTemoins, nRangee, hauteur(piece));
        nRangee += hauteur(piece);
    }
    quadrillage.encadrer(Temoignages, FichiersTemoins, nRangee);
    quadrillage.encadrer(FichiersPieces, Caracteristiques, nRangee);
    return quadrillage;
}

} // namespace preuves
