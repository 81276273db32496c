#pragma once

#include "study/vocabulaire.h"

// A template with all that it holds.
struct FicheModele {
    int lId = 0; // 0 until it is stored
    QString strLibelle;
    QString strDescription{};
    Vocabulaire traductions{}; // an empty text is not translated

    bool estTraduit() const;
    bool operator==(const FicheModele &) const = default;
};

// The templates database as a value.
struct RecueilModeles {
    Vocabulaire generique;
    QList<FicheModele> modeles;

    QStringList libelles() const;
    // Both add a template at the end, under a free label. A copy has no description.
    void creer();
    void dupliquer(int nModele);
    // Why the template can't bear the label; empty when it can.
    QString refusLibelle(int nModele, const QString &strLibelle) const;

    bool operator==(const RecueilModeles &) const = default;
};

// "Nouveau modèle", or the first of "Nouveau modèle (2)", "Nouveau modèle (3)"... that is free.
QString libelleNouveauModele(const QStringList &pris);
