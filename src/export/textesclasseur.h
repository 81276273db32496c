#pragma once

#include <QFontMetricsF>
#include <QHash>
#include <QSet>

// What a workbook can hold of a text, and the room that it needs there.

// Without its outer spaces, in the form that the file takes.
QByteArray texteCellule(QStringView strTexte);

// Gives each sheet a name that spreadsheets accept, as near to its title as can be.
class NomsFeuilles {
public:
    QString nommer(const QString &strTitre);

private:
    QSet<QString> m_pris;           // in folded case
    QHash<QString, int> m_reprises; // how often each one was asked for again
};

// Not every spreadsheet fits rows to their texts by itself. This tells how a cell will wrap, from
// the widths of single characters: laying out each text would take longer than all the rest.
class MesureCellule {
public:
    static constexpr char strPolice[] = "Arial";
    static constexpr int nPoints = 10;
    static constexpr int nPixelsParUnite = 7; // of a column's width

    explicit MesureCellule(bool bGras);
    // In points, for a column of that many units.
    double hauteur(QStringView strTexte, double fLargeur);

private:
    int compterLignes(QStringView strParagraphe, double fPixels);
    double largeur(QChar caractere);

    QFontMetricsF m_metriques;
    QHash<QChar, double> m_largeurs;
};
