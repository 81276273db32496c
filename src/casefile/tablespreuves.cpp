#include "casefile/tablespreuves.h"

#include "foundation/chaines.h"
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

// From the first link that none leads to; a ring has none, and is opened at its first.
QList<Complement> ordonner(Chaine chaine) {
    QSet<int> suivants;
    for (const auto &[lId, maillon] : chaine)
        suivants.insert(maillon.lIdSuivant);
    auto it = std::ranges::find_if(chaine, [&](auto &m) { return !suivants.contains(m.first); });
    if (it == chaine.end())
        it = chaine.begin();
    QList<Complement> complements;
    while (it != chaine.end()) {
        const Maillon maillon = chaine.extract(it).mapped();
        complements.append(maillon.complement);
        it = chaine.find(maillon.lIdSuivant);
    }
    for (const auto &[lId, maillon] : chaine)
        complements.append(maillon.complement);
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
    Lecture(Connexion &connexion, const QString &strCondition, int lId)
        : m_connexion(connexion), m_strCondition(strCondition), m_lId(lId) {}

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
            trier(preuves.temoins);
            trier(preuves.pieces);
            for (TemoinCite &temoin : preuves.temoins)
                trier(temoin.pieces);
        }
        return resultat;
    }

private:
    // They come by identifier.
    template <typename T> static void trier(QList<T> &citations) {
        std::stable_sort(citations.begin(), citations.end(), [](const T &a, const T &b) {
            return STR_ComparerLibelles(a.strLibelle, b.strLibelle) < 0;
        });
    }

    // %3 stands for the condition.
    TableResultat selectionner(const Cote &cote, const QString &strSQL) {
        return m_connexion.selectionner(cote.sql(strSQL).replace(u"%3"_qs, m_strCondition),
                                        QVariantList(strSQL.count(u"%3"_qs), m_lId));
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
    int m_lId;
    std::map<Lieu, Chaine> m_chaines;
};

// Writes the chain and returns its identifiers; one NULL when it is empty, for the row that cites
// its witness or exhibit all the same.
QVariantList ecrireChaine(Connexion &connexion, const Cote &cote, const Citation &citation) {
    if (!connexion.selectionnerEntier(cote.sql(u"Select Count(*) From %1 Where ID_%1=?"_qs),
                                      {citation.lId}))
        throw ErreurLigneAbsente(
            u"<%1> n'existe plus dans la base de données : un autre utilisateur a dû détruire "
            "cette fiche."_qs.arg(citation.strLibelle),
            u"ecrirePreuves"_qs);
    QVariantList identifiants;
    for (const Complement &c : citation.complements)
        identifiants.append(c.lId ? c.lId
                                  : BAS_ObtenirIdentifiant(connexion, cote.familleComplement));
    for (qsizetype i = 0; i < identifiants.size(); ++i) {
        const Complement &c = citation.complements.at(i);
        connexion.executerUneLigne(
            cote.sql(u"Replace Into %2 (ID_%2,LIB_%2,COM_%2,ID_SUIVANT_%2) Values (?,?,?,?)"_qs),
            {identifiants.at(i), c.strLibelle, c.strCommentaire, identifiants.value(i + 1)});
    }
    return identifiants.isEmpty() ? QVariantList{QVariant()} : identifiants;
}

void citerPieces(Connexion &connexion, int lIdElement, Renvoi temoin,
                 const QList<Citation> &pieces) {
    for (const Citation &piece : pieces) {
        for (const QVariant &lId : ecrireChaine(connexion, cotePieces, piece))
            connexion.executerUneLigne(
                u"Insert Into R_ELEMENT_PIECE (ID_ELEMENT,ID_PIECE,ID_TEMOIN,ID_CARACTERISTIQUE) "
                "Values (?,?,?,?)"_qs,
                {lIdElement, piece.lId, tables::valeurLiee(temoin), lId});
    }
}

} // namespace

Preuves lirePreuves(Connexion &connexion, int lIdElement) {
    return Lecture(connexion, u"ID_ELEMENT=?"_qs, lIdElement).lire().value(lIdElement);
}

QHash<int, Preuves> lirePreuvesEtude(Connexion &connexion, int lIdEtude) {
    return Lecture(connexion, u"ID_ELEMENT In (Select ID_ELEMENT From ELEMENT Where ID_ETUDE=?)"_qs,
                   lIdEtude)
        .lire();
}

void ajouterPreuves(Connexion &connexion, int lIdElement, const Preuves &preuves) {
    for (const TemoinCite &temoin : preuves.temoins) {
        for (const QVariant &lId : ecrireChaine(connexion, coteTemoins, temoin)) {
            // His exhibits are enough to cite a witness.
            if (!lId.isNull() || temoin.pieces.isEmpty())
                connexion.executerUneLigne(
                    u"Insert Into R_ELEMENT_TEMOIN (ID_ELEMENT,ID_TEMOIN,ID_TEMOIGNAGE) Values (?,?,?)"_qs,
                    {lIdElement, temoin.lId, lId});
        }
        citerPieces(connexion, lIdElement, {temoin.lId}, temoin.pieces);
    }
    citerPieces(connexion, lIdElement, {}, preuves.pieces);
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
