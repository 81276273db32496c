#pragma once

#include "foundation/litteraux.h"

#include <QPlainTextEdit>

class QLineEdit;

// What a box of one line takes of several: all, with blanks between them, or the first. Files that
// were copied together come as one path a line.
enum class Lignes { Toutes, Premiere };

// Limits what enters a box of one line.
void limiterLigne(QLineEdit &ligne, int nLongueurMax = nLongueurLibelle,
                  Lignes lignes = Lignes::Toutes);

// Shows a text in a box of one line, which then takes nLongueurMax characters, or as many as that
// text has.
void definirLigne(QLineEdit &ligne, const QString &strTexte, int nLongueurMax = nLongueurLibelle);

// A box for a text of several lines. Lines end with CR LF outside, as in the case file, and with LF
// inside.
class ChampTexte : public QPlainTextEdit {
    Q_OBJECT
public:
    // nLongueurMax limits what enters the box: of a text that is too long only its beginning does,
    // and what stands there already stays whole. 0: no limit.
    explicit ChampTexte(const QString &strNom, int nLongueurMax = 0, QWidget *parent = nullptr);

    // A text that is longer than the limit raises it.
    void definirTexte(const QString &strTexte);
    // Without outer blanks.
    QString texte() const;

    // The height of so many lines.
    int hauteur(int nNbLignes) const;
    QSize sizeHint() const override;

protected:
    // As the Enter key does in other boxes.
    void couperLigne();

    void keyPressEvent(QKeyEvent *evenement) override;
    void inputMethodEvent(QInputMethodEvent *evenement) override;
    void insertFromMimeData(const QMimeData *source) override;
    void timerEvent(QTimerEvent *evenement) override;
    void dropEvent(QDropEvent *evenement) override;

private:
    QString admettre(QString strTexte, int nRemplaces = 0) const;

    const int m_nLongueurMax;
    int m_nLimite;
};
