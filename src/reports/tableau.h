#pragma once

#include <QStringList>

// A block of cells with a line around it. Columns and rows count from 0, the titles apart.
struct Encadrement {
    int nPremiereColonne = 0;
    int nPremiereLigne = 0;
    int nDerniereColonne = 0;
    int nDerniereLigne = 0;

    bool operator==(const Encadrement &) const = default;
};

// The table of a report. Its texts break their lines with "\n" alone.
struct Tableau {
    QStringList titres;
    QList<int> parts;          // of the width, for each column
    QList<QStringList> lignes; // each as long as `titres`
    QList<Encadrement> tabCadres;

    int nNbColonnes() const { return int(titres.size()); }
    int nNbLignes() const { return int(lignes.size()); }
    // What a column gets of the whole table's width.
    double largeur(int nColonne, double fLargeurTotale) const;

    bool operator==(const Tableau &) const = default;
};

// A table without rows, all its columns equally wide.
Tableau nouveauTableau(const QStringList &titres);

// Puts a text into a cell; the table grows down to it.
void TAB_Ecrire(Tableau &tableau, int nColonne, int nLigne, QString strTexte);
void TAB_Encadrer(Tableau &tableau, Encadrement bloc);
// Frames each run of equal texts in a column and keeps its first text only; then the same in the
// next column, within each run.
void TAB_Formater(Tableau &tableau, int nColonne, int nPremiereLigne, int nDerniereLigne);
// Mirrors the columns with their titles, widths and frames.
void TAB_Inverser(Tableau &tableau);
void retirerPremiereColonne(Tableau &tableau);

// The sides of each cell that carry a line. Two neighbours agree on the line between them, so a
// page can begin at any row.
class Bordures {
public:
    enum Cote { Gauche = 1, Droite = 2, Haut = 4, Bas = 8 };

    explicit Bordures(const Tableau &tableau);
    int cotes(int nColonne, int nLigne) const { return m_cotes.at(place(nColonne, nLigne)); }

private:
    qsizetype place(int nColonne, int nLigne) const {
        return qsizetype(nLigne) * m_nNbColonnes + nColonne;
    }
    void tracer(int nColonne, int nLigne, Cote cote);

    int m_nNbColonnes;
    int m_nNbLignes;
    QList<quint8> m_cotes;
};
