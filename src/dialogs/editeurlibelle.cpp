#include "dialogs/editeurlibelle.h"

#include "plans/drawing/surface_qt.h"

#include <QApplication>
#include <QKeyEvent>
#include <QTextBlock>
#include <QWindow>

EditeurLibelle::EditeurLibelle(const QString &strNom, QWidget *image)
    : ChampTexte(strNom, 100, image) {
    hide();
    setFont(policePlans());
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    document()->setDocumentMargin(0);
    setAutoFillBackground(true);
    // A press that the text has no use for would reach the picture, and count as one elsewhere.
    setAttribute(Qt::WA_NoMousePropagation);
    viewport()->setAttribute(Qt::WA_NoMousePropagation);
    connect(this, &QPlainTextEdit::textChanged, this, &EditeurLibelle::ajuster);
}

void EditeurLibelle::ouvrirBoite(const QRect &place, const QColor &fond, const QString &strTexte,
                                 Valider valider) {
    m_mesure = nullptr;
    setFrameStyle(QFrame::Box | QFrame::Plain);
    setWordWrapMode(QTextOption::WordWrap);
    ouvrir(place, fond, Qt::AlignHCenter, strTexte, std::move(valider));
}

void EditeurLibelle::ouvrirTexte(const QRect &place, const QString &strTexte,
                                 const MesureTexte &mesure, Valider valider) {
    m_mesure = &mesure;
    setFrameStyle(QFrame::NoFrame);
    setWordWrapMode(QTextOption::NoWrap);
    ouvrir(place, parentWidget()->palette().color(QPalette::Window), Qt::AlignLeft, strTexte,
           std::move(valider));
}

void EditeurLibelle::ouvrir(const QRect &place, const QColor &fond, Qt::Alignment alignement,
                            const QString &strTexte, Valider valider) {
    QPalette couleurs = palette();
    couleurs.setColor(QPalette::Base, fond);
    couleurs.setColor(QPalette::Window, fond);
    couleurs.setColor(QPalette::Text, fond.lightness() > 127 ? Qt::black : Qt::white);
    setPalette(couleurs);
    QTextOption option = document()->defaultTextOption();
    option.setAlignment(alignement);
    document()->setDefaultTextOption(option);

    m_valider = std::move(valider);
    m_etat = Saisie;
    m_bAppuye = false;
    // Beyond the picture it would hide what is typed.
    setGeometry(place & parentWidget()->rect());
    m_tailleInitiale = size();
    definirTexte(strTexte);
    selectAll();
    show();
    centrer(); // it has its new width by now
    setFocus();
    qApp->installEventFilter(this);
}

void EditeurLibelle::confirmer() {
    if (m_etat != Saisie)
        return;
    m_etat = Validation;
    if (m_valider(texte())) {
        abandonner();
        return;
    }
    m_etat = Saisie;
    selectAll();
    setFocus();
}

void EditeurLibelle::abandonner() {
    m_etat = Repos;
    qApp->removeEventFilter(this);
    // Left in a hidden box, the keys go to the first control of the window when it comes back from
    // behind a question: to another study.
    if (window()->focusWidget() == this)
        parentWidget()->setFocus();
    hide();
}

void EditeurLibelle::confirmerEnsuite() {
    if (m_etat == Saisie)
        QMetaObject::invokeMethod(this, &EditeurLibelle::confirmer, Qt::QueuedConnection);
}

void EditeurLibelle::keyPressEvent(QKeyEvent *evenement) {
    const bool bEntree = evenement->key() == Qt::Key_Return || evenement->key() == Qt::Key_Enter;
    const bool bNouvelleLigne = evenement->modifiers() & Qt::ControlModifier;
    if (evenement->key() == Qt::Key_Escape)
        abandonner();
    else if (bEntree && !bNouvelleLigne)
        confirmer();
    else if (bEntree && m_mesure)
        couperLigne();
    else if (!bEntree)
        ChampTexte::keyPressEvent(evenement);
}

void EditeurLibelle::focusOutEvent(QFocusEvent *evenement) {
    ChampTexte::focusOutEvent(evenement);
    const Qt::FocusReason raison = evenement->reason();
    if (raison == Qt::PopupFocusReason || raison == Qt::MenuBarFocusReason ||
        raison == Qt::ActiveWindowFocusReason)
        return;
    // A press on what takes no focus sends it to the window around, which gives it back.
    const auto confirmerSansFocus = [this] {
        if (!hasFocus())
            confirmer();
    };
    QMetaObject::invokeMethod(this, confirmerSansFocus, Qt::QueuedConnection);
}

// The margin above the text belongs to it.
bool EditeurLibelle::event(QEvent *evenement) {
    const auto dedans = [this](QPointF lieu) { return viewport()->mapFrom(this, lieu); };
    if (const auto *souris = dynamic_cast<QMouseEvent *>(evenement)) {
        QMouseEvent clic(souris->type(), dedans(souris->position()), souris->globalPosition(),
                         souris->button(), souris->buttons(), souris->modifiers());
        return QCoreApplication::sendEvent(viewport(), &clic);
    }
    const auto *menu = dynamic_cast<QContextMenuEvent *>(evenement);
    if (menu && menu->reason() == QContextMenuEvent::Mouse) {
        QContextMenuEvent demande(menu->reason(), dedans(menu->pos()).toPoint(), menu->globalPos(),
                                  menu->modifiers());
        return QCoreApplication::sendEvent(viewport(), &demande);
    }
    return ChampTexte::event(evenement);
}

// With the page or the window that it lies in.
void EditeurLibelle::hideEvent(QHideEvent *evenement) {
    ChampTexte::hideEvent(evenement);
    if (!evenement->spontaneous())
        confirmerEnsuite();
}

bool EditeurLibelle::eventFilter(QObject *objet, QEvent *evenement) {
    if (!estAppui(*evenement) || m_etat != Saisie)
        return ChampTexte::eventFilter(objet, evenement);
    // The first half of a double click has opened the box. Once Qt has found the widget that the
    // rest of it meets, that one has the keys.
    if (objet == window()->windowHandle())
        return m_serie.prolonge(*evenement) && !m_bAppuye;
    const auto *controle = qobject_cast<QWidget *>(objet);
    if (!controle || controle->window() != window())
        return false;
    m_bAppuye = true;
    if (controle == this || isAncestorOf(controle))
        return false;
    // Tools, menus and tabs, which take no focus, and the frame of a study are meant, and end the
    // edit when it is in their way. What none of them wants arrives at a window.
    const bool bSansFocus = !(controle->focusPolicy() & Qt::ClickFocus) && !controle->isWindow();
    const QPoint lieu = static_cast<QMouseEvent *>(evenement)->position().toPoint();
    const bool bCadre = controle->windowType() == Qt::SubWindow && !controle->childAt(lieu);
    if (bSansFocus || bCadre)
        return false;
    confirmerEnsuite();
    return true;
}

void EditeurLibelle::ajuster() {
    if (m_mesure)
        grandir();
    else
        centrer();
}

void EditeurLibelle::grandir() {
    const QString strTexte = toPlainText();
    const QSize texte = m_mesure->mesurer(strTexte);
    const int nLargeur = texte.width() + 10;
    const int nHauteur = texte.height() + m_mesure->mesurer(u"une ligne"_qs).height() + 2;
    if (nLargeur > m_tailleInitiale.width())
        resize(std::min(nLargeur, parentWidget()->width() - x()), height());
    if (nHauteur > m_tailleInitiale.height())
        resize(width(), nHauteur);
}

// The lines of a box stand in its middle, as the plan writes them.
void EditeurLibelle::centrer() {
    double fTexte = 0;
    for (QTextBlock bloc = document()->begin(); bloc.isValid(); bloc = bloc.next())
        fTexte += blockBoundingRect(bloc).height();
    const int nReste = contentsRect().height() - int(fTexte);
    setViewportMargins(0, m_mesure ? 0 : std::max(0, nReste / 2), 0, 0);
}
