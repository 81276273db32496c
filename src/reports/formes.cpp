#include "reports/formes.h"

#include "foundation/chaines.h"
#include "reports/imbrication.h"
#include "study/arbre.h"

#include <algorithm>
#include <functional>

namespace {

const QString strCommentaire = u"Commentaire"_qs;
const QString strFichiers = u"Fichiers associés"_qs;
constexpr int nPartsCommentaire = 2;

QString titre(const Matiere &matiere, Concept notion) {
    return STR_Majuscule(matiere.modele.Chaines.mot(notion, Tournure::Nom));
}

// The columns of a table after those that name elements.
struct Colonnes {
    std::initializer_list<Concept> notions{};
    bool bCommentaire = false; // a last one
};

// Writes what a table says of one element of its last level.
using Detail = std::function<int(Emplacement, const tElement &)>;

int branche(Emplacement place, const Matiere &matiere, int nIndElement, const Detail &detail) {
    const tElement &element = matiere.modele.tabElements[nIndElement];
    return groupe(place, {texteElement(element)}, [&](Emplacement suite) {
        if (conceptElement(element.nType) == matiere.niveau)
            return detail(suite, element);
        return chaque(
            suite, filsDeployes(matiere.modele, nIndElement),
            [&](Emplacement p, int nIndFils) { return branche(p, matiere, nIndFils, detail); });
    });
}

Tableau chemin(const Matiere &matiere, Articles articles, Colonnes colonnes, const Detail &detail) {
    QStringList titres;
    for (int n = int(matiere.liste); n <= int(matiere.niveau); ++n)
        titres.append(titre(matiere, Concept(n)));
    for (const Concept notion : colonnes.notions)
        titres.append(titre(matiere, notion));
    Tableau tableau = nouveauTableau(titres);
    if (colonnes.bCommentaire) {
        tableau.titres.append(strCommentaire);
        tableau.parts.append(nPartsCommentaire);
    }
    chaque({tableau}, articles, [&](Emplacement place, const Article &article) {
        return branche(place, matiere, article.nIndElement, detail);
    });
    return tableau;
}

// The same, where ecrire(place, member) writes each of the members(proofs) of an element.
Tableau cheminPreuves(const Matiere &matiere, Articles articles, Colonnes colonnes,
                      const auto &membres, const auto &ecrire) {
    return chemin(matiere, articles, colonnes, [&](Emplacement place, const tElement &element) {
        const Preuves preuves = matiere.preuves.value(element.lId);
        return chaque(place, std::invoke(membres, preuves), ecrire);
    });
}

// An exhibit of an element, and through whom it is cited.
struct PieceProduite : Citation {
    QStringList temoins{};
};

// An exhibit comes once for each witness who produced it, and before that once if it is free too.
QList<PieceProduite> piecesParTemoin(const Preuves &preuves) {
    QList<PieceProduite> pieces;
    for (const Citation &piece : preuves.pieces)
        pieces.append({piece});
    for (const TemoinCite &temoin : preuves.temoins) {
        for (const Citation &piece : temoin.pieces)
            pieces.append({piece, {temoin.strLibelle}});
    }
    std::ranges::stable_sort(pieces, precedeObjet);
    return pieces;
}

QList<PieceProduite> piecesDistinctes(const Preuves &preuves) {
    QList<PieceProduite> pieces;
    for (const PieceProduite &piece : piecesParTemoin(preuves)) {
        if (!pieces.isEmpty() && pieces.last().lId == piece.lId)
            pieces.last().temoins += piece.temoins;
        else
            pieces.append(piece);
    }
    return pieces;
}

int libelle(Emplacement place, const Complement &complement) {
    return cellules(place, {complement.strLibelle});
}

int avecComplements(Emplacement place, const Citation &citation) {
    return groupe(place, {citation.strLibelle}, citation.complements, libelle);
}

int avecComplementsCommentes(Emplacement place, const Citation &citation) {
    const QList<Complement> aucun(1);
    return groupe(place, {citation.strLibelle},
                  citation.complements.isEmpty() ? aucun : citation.complements,
                  [](Emplacement p, const Complement &complement) {
                      return cellules(p, {complement.strLibelle, complement.strCommentaire});
                  });
}

int avecCommentaire(Emplacement place, const Citation &citation) {
    return cellules(place, {citation.strLibelle, citation.strCommentaire});
}

// What he said stands to his left, what he produced to his right.
int temoinEtSesPreuves(Emplacement place, const TemoinCite &temoin) {
    const int nNbLignes = std::max({1, chaque(place, temoin.complements, libelle),
                                    chaque(place.aDroite(2), temoin.pieces, avecComplements)});
    encadrer(place, 1, nNbLignes);
    encadrer(place.aDroite(2), 2, nNbLignes);
    return cellules(place.aDroite(1), {temoin.strLibelle}, nNbLignes);
}

int pieceLibre(Emplacement place, const Citation &piece) {
    const int nNbLignes = avecComplements(place.aDroite(2), piece);
    encadrer(place, 2, nNbLignes);
    return nNbLignes;
}

QStringList elementJuge(const ModeleEtude &modele, int nIndElement) {
    const tElement &element = modele.tabElements[nIndElement];
    return {texteElement(element),
            libelleJugement(modele.Chaines, conceptElement(element.nType), element.nJugement),
            element.strJustification};
}

void indexerBranche(const Matiere &matiere, int nIndElement, QHash<int, QList<int>> &citations) {
    for (const int nIndFils : filsDeployes(matiere.modele, nIndElement))
        indexerBranche(matiere, nIndFils, citations);
    const auto noter = [&](const auto &cites) {
        for (const Citation &cite : cites)
            citations[cite.lId].append(nIndElement);
    };
    const Preuves preuves = matiere.preuves.value(matiere.modele.tabElements[nIndElement].lId);
    if (matiere.liste == Concept::Temoin)
        noter(preuves.temoins);
    else
        noter(piecesDistinctes(preuves));
}

// The element stands in the column of its level, and its ancestors to the right of it.
int avecAncetres(Emplacement place, const ModeleEtude &modele, int nIndElement) {
    QStringList lignee;
    for (int n = nIndElement; n != ModeleEtude::nRacine; n = modele.tabElements[n].nIndPere)
        lignee.append(texteElement(modele.tabElements[n]));
    const int nNbVides = place.nColonnesRestantes() - int(lignee.size());
    encadrer(place, nNbVides, 1);
    return cellules(place.aDroite(nNbVides), lignee);
}

// One row for each record: its label, then textes(record).
Tableau fiches(const Matiere &matiere, Articles articles, const QStringList &titres,
               QStringList (*textes)(const Fiche &)) {
    Tableau tableau = nouveauTableau(QStringList{titre(matiere, matiere.liste)} + titres);
    chaque({tableau}, articles, [&](Emplacement place, const Article &article) {
        const Fiche fiche = matiere.fiches.value(article.lId);
        return cellules(place, QStringList{fiche.strLibelle} + textes(fiche));
    });
    return tableau;
}

QString enLignes(QStringList textes) {
    textes.removeAll(QString());
    return textes.join(u'\n');
}

QString fichiers(const Fiche &fiche) {
    QStringList chemins;
    for (const CheminFichier &fichier : fiche.fichiers)
        chemins.append(fichier.texte());
    return enLignes(chemins);
}

} // namespace

Tableau TAB_ElaborerArgumentaire(const Matiere &matiere, Articles articles) {
    return chemin(matiere, articles, {}, [](Emplacement, const tElement &) { return 0; });
}

Tableau TAB_ElaborerCommentaire(const Matiere &matiere, Articles articles) {
    return chemin(
        matiere, articles, {.bCommentaire = true},
        [](Emplacement place, const tElement &e) { return cellules(place, {e.strCommentaire}); });
}

Tableau TAB_ElaborerPreuves(const Matiere &matiere, Articles articles) {
    return chemin(
        matiere, articles,
        {{Concept::Temoignage, Concept::Temoin, Concept::Piece, Concept::Caracteristique}},
        [&](Emplacement place, const tElement &element) {
            const Preuves preuves = matiere.preuves.value(element.lId);
            const int n = chaque(place, preuves.temoins, temoinEtSesPreuves);
            return n + chaque(place.dessous(n), preuves.pieces, pieceLibre);
        });
}

Tableau TAB_ElaborerPieces(const Matiere &matiere, Articles articles) {
    return cheminPreuves(matiere, articles, {{Concept::Piece, Concept::Caracteristique}},
                         piecesParTemoin, avecComplements);
}

Tableau TAB_ElaborerCommentairePieces(const Matiere &matiere, Articles articles) {
    return cheminPreuves(
        matiere, articles,
        {.notions = {Concept::Piece, Concept::Caracteristique}, .bCommentaire = true},
        piecesParTemoin, avecComplementsCommentes);
}

Tableau TAB_ElaborerPiecesCommentees(const Matiere &matiere, Articles articles) {
    return cheminPreuves(matiere, articles, {.notions = {Concept::Piece}, .bCommentaire = true},
                         piecesDistinctes, avecCommentaire);
}

Tableau TAB_ElaborerPiecesTemoin(const Matiere &matiere, Articles articles) {
    return cheminPreuves(
        matiere, articles, {{Concept::Piece, Concept::Temoin}}, piecesDistinctes,
        [](Emplacement place, const PieceProduite &piece) {
            return groupe(place, {piece.strLibelle}, piece.temoins,
                          [](Emplacement p, const QString &nom) { return cellules(p, {nom}); });
        });
}

Tableau TAB_ElaborerTemoins(const Matiere &matiere, Articles articles) {
    return cheminPreuves(matiere, articles, {{Concept::Temoin, Concept::Temoignage}},
                         &Preuves::temoins, avecComplements);
}

Tableau TAB_ElaborerCommentaireTemoins(const Matiere &matiere, Articles articles) {
    return cheminPreuves(matiere, articles,
                         {.notions = {Concept::Temoin, Concept::Temoignage}, .bCommentaire = true},
                         &Preuves::temoins, avecComplementsCommentes);
}

Tableau TAB_ElaborerTemoinsCommentes(const Matiere &matiere, Articles articles) {
    return cheminPreuves(matiere, articles, {.notions = {Concept::Temoin}, .bCommentaire = true},
                         &Preuves::temoins, avecCommentaire);
}

Tableau TAB_ElaborerTemoinsPiece(const Matiere &matiere, Articles articles) {
    return cheminPreuves(
        matiere, articles, {{Concept::Temoin, Concept::Piece, Concept::Caracteristique}},
        &Preuves::temoins, [](Emplacement place, const TemoinCite &temoin) {
            return groupe(place, {temoin.strLibelle}, temoin.pieces, avecComplements);
        });
}

Tableau TAB_ElaborerJugement(const Matiere &matiere, Articles articles) {
    const ModeleEtude &modele = matiere.modele;
    QStringList titres;
    for (const Concept notion : {Concept::Etape, Concept::Hypothese})
        titres << titre(matiere, notion) << u"Jugement"_qs << u"Justification"_qs;
    Tableau tableau = nouveauTableau(titres);
    chaque({tableau}, articles, [&](Emplacement place, const Article &etape) {
        return groupe(place, elementJuge(modele, etape.nIndElement),
                      filsDeployes(modele, etape.nIndElement),
                      [&](Emplacement p, int n) { return cellules(p, elementJuge(modele, n)); });
    });
    return tableau;
}

QHash<int, QList<int>> indexerCitations(const Matiere &matiere) {
    QHash<int, QList<int>> citations;
    indexerBranche(matiere, ModeleEtude::nRacine, citations);
    return citations;
}

Tableau TAB_ElaborerCitations(const Matiere &matiere, Articles articles) {
    QStringList titres{titre(matiere, matiere.liste)};
    for (int n = int(Concept::Contre); n >= int(Concept::Etape); --n)
        titres.append(titre(matiere, Concept(n)));
    Tableau tableau = nouveauTableau(titres);
    chaque({tableau}, articles, [&](Emplacement place, const Article &article) {
        return groupe(place, {article.strTexte}, matiere.citations.value(article.lId),
                      [&](Emplacement p, int n) { return avecAncetres(p, matiere.modele, n); });
    });
    return tableau;
}

Tableau TAB_ElaborerListe(const Matiere &matiere, Articles articles) {
    Tableau tableau = fiches(matiere, articles, {strCommentaire},
                             [](const Fiche &fiche) { return QStringList{fiche.strCommentaire}; });
    tableau.parts.last() = nPartsCommentaire;
    return tableau;
}

Tableau TAB_ElaborerListeTemoins(const Matiere &matiere, Articles articles) {
    const QStringList titres{u"Adresse"_qs, u"Téléphone"_qs, u"Fax"_qs,
                             u"E. Mail"_qs, strCommentaire,  strFichiers};
    return fiches(matiere, articles, titres, [](const Fiche &f) {
        return QStringList{f.strAdresse,     enLignes({f.strTelephone1, f.strTelephone2}),
                           f.strFax,         f.strEMail,
                           f.strCommentaire, fichiers(f)};
    });
}

Tableau TAB_ElaborerListePieces(const Matiere &matiere, Articles articles) {
    const QStringList titres{u"Dossier"_qs, u"Localisation physique"_qs, strCommentaire,
                             strFichiers};
    return fiches(matiere, articles, titres, [](const Fiche &f) {
        return QStringList{f.strDossier, f.strLocalisation, f.strCommentaire, fichiers(f)};
    });
}
