#pragma once

#include "foundation/odbc.h"
#include "reports/catalogue.h"

// What the user asks for, to print it or to export it.
struct ChoixEtat {
    EntreeCatalogue etat;
    QList<Article> articles;
    bool bSelectionDansTitre = false; // one table for each item; a case's own report has only one
    bool bTableauInverse = false;
};

// One table of it.
struct Etat {
    QString strTitre; // of the report, as the catalogue has it
    // The item that the table is about, and which it then has no column for.
    std::optional<QString> strArticle;
    Tableau tableau;
};

// The tables, in the order of the items. They are all whole, or it throws Erreur;
// ErreurLigneAbsente when somebody else has destroyed an item.
QList<Etat> elaborerEtats(const ChoixEtat &choix, const ModeleEtude &modele, Connexion &connexion);

// Where a report comes from: "study [case file]".
QString origineEtat(const ModeleEtude &modele, const Connexion &connexion);
