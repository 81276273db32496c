#pragma once

#include <QStringList>
#include <QTextLayout>

// What stands at the head of a page.
struct EnTete {
    bool bDate = false; // today's, at the top right
    QStringList lignes; // each in the middle
};

// Pages are drawn in hundredths of an inch, as are the sizes of their fonts.

void dessinerDate(QPainter &painter, const QFont &police, double largeur);

// A text broken into lines of one height, which may be drawn a few at a time.
class TexteCoupe {
public:
    TexteCoupe(QString strTexte, const QFont &police, double largeur,
               Qt::Alignment alignement = Qt::AlignLeft);

    static double interligne(const QFont &police) { return police.pixelSize() * 1.2; }
    int nNbLignes() const { return m_disposition.lineCount(); }
    double hauteur() const { return nNbLignes() * interligne(m_disposition.font()); }

    // The lines from nDebut on and before nFin, the first of them at `coin`.
    void dessiner(QPainter &painter, QPointF coin, int nDebut = 0, int nFin = INT_MAX) const;

private:
    QTextLayout m_disposition;
};
