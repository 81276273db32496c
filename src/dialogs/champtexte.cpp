#include "dialogs/champtexte.h"

#include "foundation/chaines.h"

#include <QKeyEvent>
#include <QLineEdit>
#include <QMimeData>
#include <QTextCursor>
#include <QTextDocument>
#include <QValidator>

namespace {

// A text that is moved into a box stays where it comes from when not all of it came in.
void garderReste(QDropEvent &depot, qsizetype lEntres) {
    if (lEntres < depot.mimeData()->text().size())
        depot.setDropAction(Qt::CopyAction);
}

// Qt cuts at the length of a box even through a character that takes two units.
class LimiteLigne : public QValidator {
public:
    explicit LimiteLigne(QLineEdit *ligne) : QValidator(ligne) { ligne->installEventFilter(this); }

    State validate(QString &strTexte, int &nPosition) const override {
        for (qsizetype i = strTexte.size(); i-- > 0;) {
            const bool bSuivi = i + 1 < strTexte.size() && strTexte.at(i + 1).isLowSurrogate();
            if (!strTexte.at(i).isHighSurrogate() || bSuivi)
                continue;
            strTexte.remove(i, 1);
            nPosition -= i < nPosition;
        }
        return Acceptable;
    }

protected:
    bool eventFilter(QObject *objet, QEvent *evenement) override {
        if (evenement->type() != QEvent::Drop)
            return false;
        auto *ligne = static_cast<QLineEdit *>(objet);
        const qsizetype lAvant = ligne->text().size();
        ligne->event(evenement);
        garderReste(static_cast<QDropEvent &>(*evenement), ligne->text().size() - lAvant);
        return true;
    }
};

} // namespace

void limiterLigne(QLineEdit &ligne, int nLongueurMax) {
    ligne.setMaxLength(nLongueurMax);
    if (!ligne.validator())
        ligne.setValidator(new LimiteLigne(&ligne));
}

void definirLigne(QLineEdit &ligne, const QString &strTexte, int nLongueurMax) {
    limiterLigne(ligne, std::max(nLongueurMax, int(strTexte.size())));
    ligne.setText(strTexte);
}

ChampTexte::ChampTexte(const QString &strNom, int nLongueurMax, QWidget *parent)
    : QPlainTextEdit(parent), m_nLongueurMax(nLongueurMax), m_nLimite(nLongueurMax) {
    setObjectName(strNom);
    setTabChangesFocus(true);
}

void ChampTexte::definirTexte(const QString &strTexte) {
    const QSignalBlocker silence(this);
    setPlainText(QString(strTexte).replace(u"\r\n"_qs, u"\n"_qs));
    m_nLimite = std::max(m_nLongueurMax, document()->characterCount() - 1);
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

void ChampTexte::couperLigne() {
    insertPlainText(admettre(u"\n"_qs));
}

void ChampTexte::keyPressEvent(QKeyEvent *evenement) {
    const QString strTape = evenement->text();
    const QChar premier = strTape.isEmpty() ? QChar() : strTape.front();
    const bool bEcrit =
        (premier.isPrint() || premier.isHighSurrogate() || premier == u'\r') &&
        (evenement->modifiers() & (Qt::ControlModifier | Qt::AltModifier)) != Qt::ControlModifier;
    if (!bEcrit || admettre(strTape) == strTape)
        QPlainTextEdit::keyPressEvent(evenement);
}

void ChampTexte::inputMethodEvent(QInputMethodEvent *evenement) {
    const int nRemplaces = evenement->replacementLength();
    evenement->setCommitString(admettre(evenement->commitString(), nRemplaces),
                               evenement->replacementStart(), nRemplaces);
    QPlainTextEdit::inputMethodEvent(evenement);
}

// Pasted, or dropped. Qt 6.4 crashes when that is nothing, as on a middle click with no text
// selected.
void ChampTexte::insertFromMimeData(const QMimeData *source) {
    const QString strTexte = source ? admettre(source->text()) : QString();
    if (strTexte.isEmpty())
        return;
    QMimeData admis;
    admis.setText(strTexte);
    QPlainTextEdit::insertFromMimeData(&admis);
}

// Whoever moves a text here keeps it when not all of it came in.
void ChampTexte::dropEvent(QDropEvent *evenement) {
    const int nAvant = document()->characterCount();
    QPlainTextEdit::dropEvent(evenement);
    garderReste(*evenement, document()->characterCount() - nAvant);
}

// The part of a text that there is room for. It takes the place of the selection, and of
// nRemplaces characters more.
QString ChampTexte::admettre(QString strTexte, int nRemplaces) const {
    strTexte.replace(u"\r\n"_qs, u"\n"_qs);
    if (!m_nLongueurMax)
        return strTexte;
    const QTextCursor curseur = textCursor();
    const int nReste = document()->characterCount() - 1 - nRemplaces -
                       (curseur.selectionEnd() - curseur.selectionStart());
    return STR_Debut(strTexte, std::max(0, m_nLimite - nReste));
}
