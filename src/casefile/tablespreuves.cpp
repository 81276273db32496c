#include "casefile/tablespreuves.h"

#include "casefile/tablesfiches.h"
#include "study/affaire.h"
#include "study/tables.h"

#include <QSet>

#include <algorithm>
#include <map>

namespace {

// The tables of the witnesses' side of proofs, or of the exhibits'.
struct Cote {
    QString strObjet;
    QString strComplement;
    Famille familleComplement;

    // In the statement, %1 and %2 are the two tables.
    QString sql(const QString &strSQL) const {
        return QString(strSQL).replace(u"%1"_qs, strObjet).replace(u"%2"_qs, strComplement);
    }
};
const Cote coteTemoins{u"TEMOIN"_qs, u"TEMOIGNAGE"_qs, Famille::Temoignage};
const Cote cotePieces{u"PIECE"_qs, u"CARACTERISTIQUE"_qs, Famille::Caracteristique};

struct Maillon {
    Complement complement;
    int lIdSuivant = 0;
};
using Chaine = std::map<int, Maillon>; // by identifier

// Each part from the link that none leads to; rings have none, come last, and are opened at their
// first.
QList<Complement> ordonner(Chaine chaine) {
    QSet<int> suivants;
    QList<int> debuts;
    for (const auto &[lId, maillon] : chaine) {
        suivants.insert(maillon.lIdSuivant);
        debuts.append(lId);
    }
    std::ranges::stable_partition(debuts, [&](int lId) { return !suivants.contains(lId); });
    QList<Complement> complements;
    for (const int lIdDebut : std::as_const(debuts)) {
        for (auto it = chaine.find(lIdDebut); it != chaine.end();) {
            const Maillon maillon = chaine.extract(it).mapped();
            complements.append(maillon.complement);
            it = chaine.find(maillon.lIdSuivant);
        }
    }
    return complements;
}

// Where a witness or an exhibit is cited. A witness is cited under himself, a free exhibit under 0.
struct Lieu {
    int lIdElement;
    int lIdTemoin;
    int lIdPiece;
    auto operator<=>(const Lieu &) const = default;
};

class Lecture {
public:
    // strCondition chooses the elements, by its one "?".
    Lecture(Connexion &connexion, const QString &strCondition, const QVariant &valeur)
        : m_connexion(connexion), m_strCondition(strCondition), m_valeur(valeur) {}

    QHash<int, Preuves> lire() {
        const Instantane instantane(m_connexion);
        const QHash<int, Citation> temoins =
            lireObjets(coteTemoins, u"Select ID_TEMOIN From R_ELEMENT_TEMOIN Where %3 Union "
                                    "Select ID_TEMOIN From R_ELEMENT_PIECE Where %3"_qs);
        const QHash<int, Citation> pieces =
            lireObjets(cotePieces, u"Select ID_PIECE From R_ELEMENT_PIECE Where %3"_qs);
        lireChaines(coteTemoins, u"0"_qs, temoins);
        lireChaines(cotePieces, u"ID_PIECE"_qs, temoins);

        QHash<int, Preuves> resultat;
        for (auto &[lieu, chaine] : m_chaines) {
            if (lieu.lIdPiece ? !pieces.contains(lieu.lIdPiece) : !lieu.lIdTemoin)
                continue;
            Preuves &preuves = resultat[lieu.lIdElement];
            QList<TemoinCite> &cites = preuves.temoins;
            if (lieu.lIdTemoin && (cites.isEmpty() || cites.last().lId != lieu.lIdTemoin))
                cites.append({temoins.value(lieu.lIdTemoin)});
            QList<Citation> &liste = lieu.lIdTemoin ? cites.last().pieces : preuves.pieces;
            Citation &citation =
                lieu.lIdPiece ? liste.emplaceBack(pieces.value(lieu.lIdPiece)) : cites.last();
            citation.complements = ordonner(std::move(chaine));
        }
        for (Preuves &preuves : resultat) {
            std::ranges::sort(preuves.temoins, precedeObjet);
            std::ranges::sort(preuves.pieces, precedeObjet);
            for (TemoinCite &temoin : preuves.temoins)
                std::ranges::sort(temoin.pieces, precedeObjet);
        }
        return resultat;
    }

private:
    // %3 stands for the condition.
    TableResultat selectionner(const Cote &cote, const QString &strSQL) {
        return m_connexion.selectionner(cote.sql(strSQL).replace(u"%3"_qs, m_strCondition),
                                        QVariantList(strSQL.count(u"%3"_qs), m_valeur));
    }

    QHash<int, Citation> lireObjets(const Cote &cote, const QString &strCites) {
        const TableResultat table = selectionner(
            cote, u"Select ID_%1,LIB_%1,COM_%1,ID_%1 In (Select ID_%1 From R_%1_FICHIER) From %1 "
                  "Where ID_%1 In ("_qs +
                      strCites + u')');
        QHash<int, Citation> objets;
        for (int l = 0; l < table.nombre(); ++l) {
            const int lId = table.entier(l, 0);
            objets.insert(lId,
                          {lId, table.texte(l, 1), table.texte(l, 2), table.entier(l, 3) != 0});
        }
        return objets;
    }

    // An exhibit whose witness is gone is free.
    void lireChaines(const Cote &cote, const QString &strPiece,
                     const QHash<int, Citation> &temoins) {
        const TableResultat table = selectionner(
            cote, u"Select ID_ELEMENT,ID_TEMOIN,"_qs + strPiece +
                      u",C.ID_%2,LIB_%2,COM_%2,ID_SUIVANT_%2 From R_ELEMENT_%1 R "
                      "Left Join %2 C On C.ID_%2=R.ID_%2 Where ID_%1 Is Not Null And %3"_qs);
        for (int l = 0; l < table.nombre(); ++l) {
            const int lIdTemoin = temoins.contains(table.entier(l, 1)) ? table.entier(l, 1) : 0;
            Chaine &chaine = m_chaines[{table.entier(l, 0), lIdTemoin, table.entier(l, 2)}];
            if (const int lId = table.entier(l, 3))
                chaine[lId] = {{lId, table.texte(l, 4), table.texte(l, 5)}, table.entier(l, 6)};
        }
    }

    Connexion &m_connexion;
    QString m_strCondition;
    QVariant m_valeur;
    std::map<Lieu, Chaine> m_chaines;
};

// Gathers the citations of one side, and writes them together.
class EcritureCitations {
public:
    // strColonnes: those of a proof's row, but for its testimony or characteristic.
    EcritureCitations(const Cote &cote, const QString &strColonnes)
        : m_cote(cote), m_strColonnes(strColonnes) {}

    // `valeurs`: of these columns; none when it has no row of its own and only has to be there.
    void citer(const Citation &citation, const QVariantList &valeurs) {
        m_citations.append({citation, valeurs});
    }

    void ecrire(Connexion &connexion) {
        if (m_citations.isEmpty())
            return;
        verifierFiches(connexion);
        attribuerIdentifiants(connexion);
        QVariantList complements, preuves;
        for (const auto &[citation, valeurs] : std::as_const(m_citations)) {
            const QList<Complement> &chaine = citation.complements;
            for (qsizetype i = 0; i < chaine.size(); ++i) {
                complements << chaine[i].lId << chaine[i].strLibelle << chaine[i].strCommentaire
                            << tables::valeurLiee(Renvoi{chaine.value(i + 1).lId});
                preuves << valeurs << chaine[i].lId;
            }
            if (chaine.isEmpty() && !valeurs.isEmpty())
                preuves << valeurs << QVariant();
        }
        connexion.executerLignes(
            m_cote.sql(u"Replace Into %2 (ID_%2,LIB_%2,COM_%2,ID_SUIVANT_%2) Values ?"_qs), 4,
            complements);
        connexion.executerLignes(
            m_cote.sql(u"Insert Into R_ELEMENT_%1 ("_qs + m_strColonnes + u",ID_%2) Values ?"_qs),
            int(m_strColonnes.count(u',')) + 2, preuves);
    }

private:
    void verifierFiches(Connexion &connexion) const {
        QList<int> identifiants;
        for (const auto &[citation, valeurs] : m_citations)
            identifiants.append(citation.lId);
        const TableResultat absentes = connexion.selectionner(
            m_cote.sql(
                u"Select key From json_each(?) Where value Not In (Select ID_%1 From %1)"_qs),
            {tables::ensemble(identifiants)});
        if (absentes.nombre())
            throw ErreurFicheAbsente(m_citations.at(absentes.entier(0, 0)).first.strLibelle);
    }

    void attribuerIdentifiants(Connexion &connexion) {
        QList<Complement *> nouveaux;
        for (auto &[citation, valeurs] : m_citations) {
            for (Complement &complement : citation.complements) {
                if (!complement.lId)
                    nouveaux.append(&complement);
            }
        }
        int lId = BAS_ObtenirIdentifiants(
            connexion, QList<Famille>(nouveaux.size(), m_cote.familleComplement));
        for (Complement *complement : std::as_const(nouveaux))
            complement->lId = lId++;
    }

    const Cote &m_cote;
    QString m_strColonnes;
    QList<std::pair<Citation, QVariantList>> m_citations;
};

} // namespace

Preuves lirePreuves(Connexion &connexion, int lIdElement) {
    return Lecture(connexion, u"ID_ELEMENT=?"_qs, lIdElement).lire().value(lIdElement);
}

QHash<int, Preuves> lirePreuvesElements(Connexion &connexion, const QList<int> &identifiants) {
    return Lecture(connexion, tables::parmi(u"ID_ELEMENT"_qs), tables::ensemble(identifiants))
        .lire();
}

QHash<int, Preuves> lirePreuvesEtude(Connexion &connexion, int lIdEtude) {
    return Lecture(connexion, u"ID_ELEMENT In (Select ID_ELEMENT From ELEMENT Where ID_ETUDE=?)"_qs,
                   lIdEtude)
        .lire();
}

void ajouterPreuves(Connexion &connexion, int lIdElement, const Preuves &preuves) {
    ajouterPreuves(connexion, {{lIdElement, preuves}});
}

void ajouterPreuves(Connexion &connexion, const PreuvesElements &elements) {
    EcritureCitations temoins(coteTemoins, u"ID_ELEMENT,ID_TEMOIN"_qs);
    EcritureCitations pieces(cotePieces, u"ID_ELEMENT,ID_PIECE,ID_TEMOIN"_qs);
    for (const auto &[lIdElement, preuves] : elements) {
        for (const TemoinCite &temoin : preuves.temoins) {
            temoins.citer(temoin, temoin.estCiteDirectement() ? QVariantList{lIdElement, temoin.lId}
                                                              : QVariantList());
            for (const Citation &piece : temoin.pieces)
                pieces.citer(piece, {lIdElement, piece.lId, temoin.lId});
        }
        for (const Citation &piece : preuves.pieces)
            pieces.citer(piece, {lIdElement, piece.lId, QVariant()});
    }
    temoins.ecrire(connexion);
    pieces.ecrire(connexion);
}

void remplacerPreuves(Connexion &connexion, int lIdElement, const Preuves &preuves) {
    for (const Cote &cote : {coteTemoins, cotePieces}) {
        connexion.executer(cote.sql(u"Update %2 Set ID_SUIVANT_%2=NULL Where ID_%2 In "
                                    "(Select ID_%2 From R_ELEMENT_%1 Where ID_ELEMENT=?)"_qs),
                           {lIdElement});
        connexion.executer(cote.sql(u"Delete From R_ELEMENT_%1 Where ID_ELEMENT=?"_qs),
                           {lIdElement});
    }
    ajouterPreuves(connexion, lIdElement, preuves);
}

int ecrireComplement(Connexion &connexion, Famille famille, const Complement &complement) {
    const Cote &cote = famille == Famille::Temoignage ? coteTemoins : cotePieces;
    const int lId = complement.lId ? complement.lId : BAS_ObtenirIdentifiant(connexion, famille);
    connexion.executerUneLigne(
        cote.sql(u"Insert Into %2 (ID_%2,LIB_%2,COM_%2) Values (?,?,?) On Conflict (ID_%2) Do "
                 "Update Set LIB_%2=excluded.LIB_%2,COM_%2=excluded.COM_%2"_qs),
        {lId, complement.strLibelle, complement.strCommentaire});
    return lId;
}
