#pragma once

#include "foundation/litteraux.h"

#include <QPlainTextEdit>

class QLineEdit;

// Shows a text in a box of one line. nLongueurMax limits what is typed; a longer text that the file
// holds stays whole.
void definirLigne(QLineEdit &ligne, const QString &strTexte, int nLongueurMax = nLongueurLibelle);

// A box for a text of several lines. Lines end with CR LF outside, as in the case file, and with LF
// inside.
class ChampTexte : public QPlainTextEdit {
    Q_OBJECT
public:
    // nLongueurMax limits what is typed or pasted; a longer text that was set stays whole.
    explicit ChampTexte(const QString &strNom, int nLongueurMax = 0, QWidget *parent = nullptr);

    void definirTexte(const QString &strTexte);
    // Without outer blanks.
    QString texte() const;

    // The height of so many lines.
    int hauteur(int nNbLignes) const;
    QSize sizeHint() const override;

protected:
    void insertFromMimeData(const QMimeData *source) override;

private:
    void limiter();

    int m_nLongueurMax;
    int m_nPosition = 0; // of the last insertion
    int m_nAjoutes = 0;
};
