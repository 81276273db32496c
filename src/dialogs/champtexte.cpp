#include "dialogs/champtexte.h"

#include "foundation/chaines.h"

#include <QClipboard>
#include <QContextMenuEvent>
#include <QGuiApplication>
#include <QLineEdit>
#include <QMenu>
#include <QMimeData>
#include <QTextCursor>
#include <QTextDocument>

namespace {

// What a label takes of a text from elsewhere. A spreadsheet ends each cell with a line end, which
// wouldn't show.
QString sansFinDeLigne(QString strTexte) {
    strTexte.replace(u"\r\n"_qs, u"\n"_qs);
    while (strTexte.endsWith(u'\n'))
        strTexte.chop(1);
    return strTexte;
}

// A text that is moved into a box stays where it comes from when not all of it came in.
void garderReste(QDropEvent &depot, qsizetype lEntres) {
    if (lEntres < sansFinDeLigne(depot.mimeData()->text()).size())
        depot.setDropAction(Qt::CopyAction);
}

// Looks at all that enters a box of one line. Qt would keep line ends, which nobody sees there, and
// cut a text at the limit even through a character that takes two units.
// A QValidator would do in a third of the lines, but Ctrl+Z could then not take back a paste of
// several lines.
class EntreeLigne : public QObject {
    Q_OBJECT
public:
    EntreeLigne(QLineEdit &ligne, Lignes lignes)
        : QObject(&ligne), m_ligne(ligne), m_lignes(lignes) {
        ligne.installEventFilter(this);
        if (QWidget *liste = ligne.focusProxy()) // a drop-down list, which hands its keys on
            liste->installEventFilter(this);
    }

    bool eventFilter(QObject *objet, QEvent *evenement) override {
        QClipboard *pressePapiers = QGuiApplication::clipboard();
        switch (evenement->type()) {
        case QEvent::KeyPress: {
            const auto *touche = static_cast<QKeyEvent *>(evenement);
            if (!touche->matches(QKeySequence::Paste))
                return touche->text().size() > 1 && admettre(touche->text()) != touche->text();
            coller(pressePapiers->text());
            return true;
        }
        case QEvent::InputMethod: {
            auto *saisie = static_cast<QInputMethodEvent *>(evenement);
            const int nRemplaces = saisie->replacementLength();
            saisie->setCommitString(admettre(saisie->commitString(), nRemplaces),
                                    saisie->replacementStart(), nRemplaces);
            return false;
        }
        case QEvent::MouseButtonRelease:
            if (objet != &m_ligne || !pressePapiers->supportsSelection() ||
                static_cast<QMouseEvent *>(evenement)->button() != Qt::MiddleButton)
                return false;
            m_ligne.deselect();
            coller(pressePapiers->text(QClipboard::Selection));
            return true;
        case QEvent::ContextMenu:
            ouvrirMenu(static_cast<QContextMenuEvent *>(evenement)->globalPos());
            return true;
        case QEvent::Drop:
            deposer(*static_cast<QDropEvent *>(evenement));
            return true;
        default:
            return false;
        }
    }

private:
    // The part of a text that there is room for, in place of the selection and of nRemplaces
    // characters more.
    QString admettre(QString strTexte, int nRemplaces = 0) const {
        strTexte = sansFinDeLigne(strTexte);
        if (m_lignes == Lignes::Premiere)
            strTexte = strTexte.section(u'\n', 0, 0);
        std::ranges::replace_if(
            strTexte,
            [](QChar c) {
                return c < u' ' || c.category() == QChar::Separator_Line ||
                       c.category() == QChar::Separator_Paragraph;
            },
            u' ');
        const qsizetype lReste = m_ligne.text().size() - m_ligne.selectedText().size() - nRemplaces;
        return STR_Debut(strTexte, m_ligne.maxLength() - lReste);
    }

    void coller(const QString &strTexte) {
        if (m_ligne.isReadOnly())
            return;
        // Moving the cursor makes Qt undo the paste apart from what was typed before.
        if (const int nPosition = m_ligne.cursorPosition(); !m_ligne.hasSelectedText()) {
            m_ligne.setCursorPosition(nPosition ? 0 : 1);
            m_ligne.setCursorPosition(nPosition);
        }
        m_ligne.insert(admettre(strTexte));
    }

    void deposer(QDropEvent &depot) {
        m_ligne.deselect();
        QMimeData admis;
        admis.setText(admettre(depot.mimeData()->text()));
        QDropEvent reduit(depot.position(), depot.possibleActions(), &admis, depot.buttons(),
                          depot.modifiers());
        m_ligne.event(&reduit);
        depot.acceptProposedAction();
        garderReste(depot, admis.text().size());
    }

    void ouvrirMenu(QPoint point) {
        QMenu *menu = m_ligne.createStandardContextMenu();
        menu->setAttribute(Qt::WA_DeleteOnClose);
        for (QAction *action : menu->actions()) {
            if (!action->text().startsWith(QLineEdit::tr("&Paste")))
                continue;
            action->disconnect(&m_ligne);
            connect(action, &QAction::triggered, this,
                    [this] { coller(QGuiApplication::clipboard()->text()); });
        }
        menu->popup(point);
    }

    QLineEdit &m_ligne;
    const Lignes m_lignes;
};

} // namespace

void limiterLigne(QLineEdit &ligne, int nLongueurMax, Lignes lignes) {
    ligne.setMaxLength(nLongueurMax);
    if (!ligne.findChild<EntreeLigne *>())
        new EntreeLigne(ligne, lignes);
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
    QString strTexte = source ? source->text() : QString();
    if (m_nLongueurMax && textCursor().selectionEnd() == document()->characterCount() - 1)
        strTexte = sansFinDeLigne(strTexte);
    strTexte = admettre(strTexte);
    if (strTexte.isEmpty())
        return;
    QMimeData admis;
    admis.setText(strTexte);
    QPlainTextEdit::insertFromMimeData(&admis);
}

// While a button is held outside the text Qt scrolls it, and goes on with what the button began. A
// drag has taken the release, and would begin anew for ever.
void ChampTexte::timerEvent(QTimerEvent *evenement) {
    if (QGuiApplication::mouseButtons() & Qt::LeftButton)
        QPlainTextEdit::timerEvent(evenement);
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

#include "champtexte.moc"
