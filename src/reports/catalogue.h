#pragma once

#include "reports/formes.h"

#include <variant>

// How a built-in report is made.
struct Forme {
    // What it reads from the case file, besides the records that it is applied to.
    enum class Besoin { Rien, Preuves, Citations };

    Tableau (*elaborer)(const Matiere &, Articles);
    Besoin besoin;
};

struct EtatPredefini {
    int nNumero;
    Forme forme;
    Concept niveau; // see Matiere
};

// A report that a case file holds: a query with a word in it, such as "Liste_Temoins", that stands
// for the condition on the chosen items.
struct tRequeteEtat {
    Concept nType; // what is chosen
    QString strNom;
    QString strSQL;
};

// A report that the user can choose.
struct EntreeCatalogue {
    QString strTitre;
    Concept liste; // what it is applied to
    std::variant<EtatPredefini, tRequeteEtat> definition;
};

// The built-in reports in the study's words, and the case's own, in the order of their titles.
QList<EntreeCatalogue> catalogueEtats(const ModeleEtude &modele,
                                      const QList<tRequeteEtat> &requetes);
