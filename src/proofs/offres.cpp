#include "proofs/offres.h"

namespace preuves {

namespace {

using enum Operation;

bool offreComplement(const Citation *titulaire, int nRang, Operation operation) {
    const qsizetype nNombre = titulaire ? titulaire->complements.size() : 0;
    switch (operation) {
    case Creer:
        return titulaire;
    case Modifier:
    case Detruire:
        return nRang < nNombre;
    case Monter:
        return nRang > 0 && nRang < nNombre;
    case Descendre:
        return nRang + 1 < nNombre;
    default:
        return false;
    }
}

// The popups of one cell.
class Menus {
public:
    Menus(const Preuves &preuves, Cellule cellule)
        : m_preuves(preuves)
        , m_cellule(cellule)
        , m_place(situer(preuves, cellule))
        , m_bLibelle(estOfferte(preuves, cellule, Modifier)) {}

    Menu complement(const QString &strNom, const QString &strAjouter) const {
        return {strNom,
                {ici(1, strAjouter, Creer), ici(3, u"&Modifier..."_qs, Modifier),
                 ici(5, u"&Enlever"_qs, Detruire), ici(7, u"M&onter"_qs, Monter),
                 ici(8, u"&Descendre"_qs, Descendre)}};
    }

    Menu temoin() const {
        const bool bPieceLibre = !m_place.bSousTemoin() && m_place.nPiece != Place::aucun;
        return {u"mnuTemoin"_qs,
                {creer(1, u"&Ajouter [un témoin]..."_qs, celluleDe(m_preuves, {Temoins}), true),
                 creer(2, u"&Relier [un témoin] [à la pièce]..."_qs, m_cellule, bPieceLibre),
                 creer(4, u"&Ajouter [une pièce] à [ce témoin]..."_qs, finPieces(), m_bLibelle),
                 creer(5, u"&Ajouter [un témoignage] à [ce témoin]..."_qs, finTemoignages(),
                       m_bLibelle),
                 ici(7, u"&Modifier..."_qs, Modifier), ici(9, u"&Détacher"_qs, Detruire)}};
    }

    Menu piece() const {
        const bool bLibre = !m_place.bSousTemoin();
        const Cellule nouvelle = bLibre ? celluleDe(m_preuves, {Pieces}) : m_cellule;
        const Cellule temoin{Temoins, m_cellule.nRangee};
        return {u"mnuPiece"_qs,
                {creer(1, u"&Ajouter [une pièce]..."_qs, nouvelle, true),
                 creer(2, u"&Relier [une pièce] [au témoin]..."_qs, temoin, m_bLibelle && bLibre),
                 creer(4, u"Ajouter [une caractéristique] à [cette pièce]..."_qs,
                       finCaracteristiques(), m_bLibelle),
                 ici(6, u"&Modifier..."_qs, Modifier),
                 ici(8, u"&Détruire le lien [témoin]-[pièce]"_qs, Detacher),
                 ici(9, u"Détacher"_qs, Detruire)}};
    }

private:
    Menu::Entree ici(int nIndex, const QString &strMotif, Operation operation) const {
        return {nIndex, strMotif, Demande{operation, m_cellule},
                estOfferte(m_preuves, m_cellule, operation)};
    }
    static Menu::Entree creer(int nIndex, const QString &strMotif, Cellule ou, bool bPossible) {
        return {nIndex, strMotif, Demande{Creer, ou}, bPossible};
    }

    // Seen from a label: the first empty cell of a column in its block, or else the last entry.
    Cellule finTemoignages() const {
        if (!m_bLibelle)
            return m_cellule;
        const TemoinCite &temoin = m_preuves.temoins.at(m_place.nTemoin);
        const int nRang = std::min(int(temoin.complements.size()), hauteur(temoin) - 1);
        return {Temoignages, m_cellule.nRangee + nRang};
    }
    Cellule finPieces() const {
        if (!m_bLibelle)
            return m_cellule;
        const TemoinCite &temoin = m_preuves.temoins.at(m_place.nTemoin);
        const bool bPlein = hauteur(temoin.pieces) == hauteur(temoin);
        const int nPiece = bPlein ? int(temoin.pieces.size()) - 1 : Place::aucun;
        return celluleDe(m_preuves, {Pieces, m_place.nTemoin, nPiece});
    }
    Cellule finCaracteristiques() const {
        if (!m_bLibelle)
            return m_cellule;
        return {Caracteristiques, m_cellule.nRangee + hauteur(*titulaire(m_preuves, m_place)) - 1};
    }

    const Preuves &m_preuves;
    const Cellule m_cellule;
    const Place m_place;
    const bool m_bLibelle; // the cell isn't empty
};

} // namespace

bool estOfferte(const Preuves &preuves, Cellule cellule, Operation operation) {
    const Place place = situer(preuves, cellule);
    const Citation *fiche = titulaire(preuves, place);
    if (place.bComplement())
        return offreComplement(fiche, place.nRang, operation);
    const bool bRangeeLibelle = fiche && place.nRang == 0;
    const bool bPiece = cellule.nColonne == Pieces, bTemoin = cellule.nColonne == Temoins;
    switch (operation) {
    case Creer:
        return bPiece || (bTemoin && !fiche);
    case Modifier:
    case Detruire:
        return bRangeeLibelle && (bPiece || bTemoin);
    case Consulter:
        return bRangeeLibelle && fiche->bFichiers;
    case Detacher:
        return bRangeeLibelle && bPiece && place.bSousTemoin();
    default:
        return false;
    }
}

Menu menuCellule(const Preuves &preuves, Cellule cellule) {
    const Menus menus(preuves, cellule);
    switch (cellule.nColonne) {
    case Temoignages:
        return menus.complement(u"mnuTemoignage"_qs, u"&Ajouter [un témoignage] [au témoin]..."_qs);
    case Temoins:
        return menus.temoin();
    case Pieces:
        return menus.piece();
    default:
        return menus.complement(u"mnuCaracteristique"_qs,
                                u"&Ajouter [une caractéristique] [à la pièce]..."_qs);
    }
}

} // namespace preuves
