#pragma once

#include "study/affaire.h"
#include "study/modele.h"

// What reports are about. They follow the folding of the tree: what it hides, they leave out.

// One of the things that a report can be applied to.
struct Article {
    QString strTexte;
    int lId = 0;         // in the case file
    int nIndElement = 0; // 0 for a witness, an exhibit or an actor

    bool operator==(const Article &) const = default;
};

// The elements of one level, or the witnesses, exhibits or actors of the case.
QList<Article> listerArticles(Concept notion, const ModeleEtude &modele,
                              const ListesAffaire &listes);
