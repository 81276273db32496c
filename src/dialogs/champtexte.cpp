#include "dialogs/champtexte.h"

#include <QLineEdit>
#include <QMimeData>
#include <QTextCursor>
#include <QTextDocument>

void definirLigne(QLineEdit &ligne, const QString &strTexte, int nLongueurMax) {
    ligne.setMaxLength(std::max(nLongueurMax, int(strTexte.size())));
    ligne.setText(strTexte);
}

ChampTexte::ChampTexte(const QString &strNom, int nLongueurMax, QWidget *parent)
    : QPlainTextEdit(parent), m_nLongueurMax(nLongueurMax) {
    setObjectName(strNom);
    setTabChangesFocus(true);
    if (!nLongueurMax)
        return;
    connect(document(), &QTextDocument::contentsChange, this, [this](int nPosition, int, int n) {
        m_nPosition = nPosition;
        m_nAjoutes = n;
    });
    connect(this, &QPlainTextEdit::textChanged, this, &ChampTexte::limiter);
}

void ChampTexte::definirTexte(const QString &strTexte) {
    const QSignalBlocker silence(this);
    setPlainText(QString(strTexte).replace(u"\r\n"_qs, u"\n"_qs));
}

QString ChampTexte::texte() const {
    // The plain text would have lost its no-break spaces.
    return texteStocke(document()->toRawText())
        .replace(QChar::LineSeparator, QChar::ParagraphSeparator)
        .replace(QChar::ParagraphSeparator, u"\r\n"_qs);
}

int ChampTexte::hauteur(int nNbLignes) const {
    return nNbLignes * fontMetrics().lineSpacing() +
           2 * (frameWidth() + int(document()->documentMargin()));
}

QSize ChampTexte::sizeHint() const {
    return {50 * fontMetrics().averageCharWidth(), hauteur(7)};
}

// Qt 6.4 crashes when there is nothing to paste, as on a middle click with no text selected.
void ChampTexte::insertFromMimeData(const QMimeData *source) {
    if (source && source->hasText())
        QPlainTextEdit::insertFromMimeData(source);
}

// Takes back the end of what was just inserted.
void ChampTexte::limiter() {
    const int nTrop = std::min(document()->characterCount() - 1 - m_nLongueurMax, m_nAjoutes);
    if (nTrop <= 0)
        return;
    QTextCursor curseur(document());
    curseur.joinPreviousEditBlock();
    curseur.setPosition(m_nPosition + m_nAjoutes - nTrop);
    curseur.setPosition(m_nPosition + m_nAjoutes, QTextCursor::KeepAnchor);
    curseur.removeSelectedText();
    curseur.endEditBlock();
}
