#pragma once

#include "casefile/fiche.h"
#include "casefile/preuves.h"
#include "reports/articles.h"
#include "reports/tableau.h"

#include <QHash>

#include <span>

// The shapes that the built-in reports have. The first column of each names the items.

// What the tables of one report are made from.
struct Matiere {
    const ModeleEtude &modele;
    Concept liste;  // what the items are
    Concept niveau; // of elements: the level that the table goes down to

    // Only what the shape asks for is there.
    QHash<int, Preuves> preuves{};      // by the element's identifier
    QHash<int, QList<int>> citations{}; // by the item's identifier, see indexerCitations()

    QHash<int, Fiche> fiches{}; // of every item that is no element
};

// For each witness or each exhibit, the elements that cite it, each after its descendants.
QHash<int, QList<int>> indexerCitations(const Matiere &matiere);

using Articles = std::span<const Article>;

// A path from the items down to the level, and then, for each element of that level:
Tableau TAB_ElaborerArgumentaire(const Matiere &, Articles); // nothing
Tableau TAB_ElaborerCommentaire(const Matiere &, Articles);  // its comment
Tableau TAB_ElaborerPreuves(const Matiere &, Articles);      // all its proofs, side by side

Tableau TAB_ElaborerPieces(const Matiere &, Articles);            // exhibits, characteristics
Tableau TAB_ElaborerCommentairePieces(const Matiere &, Articles); // the same with their comments
Tableau TAB_ElaborerPiecesCommentees(const Matiere &, Articles);  // exhibits, their own comments
Tableau TAB_ElaborerPiecesTemoin(const Matiere &, Articles);      // exhibits, who produced them

Tableau TAB_ElaborerTemoins(const Matiere &, Articles);            // witnesses, testimonies
Tableau TAB_ElaborerCommentaireTemoins(const Matiere &, Articles); // the same with their comments
Tableau TAB_ElaborerTemoinsCommentes(const Matiere &, Articles);   // witnesses, their own comments
Tableau TAB_ElaborerTemoinsPiece(const Matiere &, Articles); // witnesses, exhibits, characteristics

// Steps and their hypotheses, each with its judgement.
Tableau TAB_ElaborerJugement(const Matiere &, Articles);

// Witnesses or exhibits, and the elements that cite them, each with its ancestors.
Tableau TAB_ElaborerCitations(const Matiere &, Articles);

// Witnesses, exhibits or actors with their comments.
Tableau TAB_ElaborerListe(const Matiere &, Articles);
// All that is known of them.
Tableau TAB_ElaborerListeTemoins(const Matiere &, Articles);
Tableau TAB_ElaborerListePieces(const Matiere &, Articles);
