#include "foundation/appuisignores.h"

#include <QAbstractButton>
#include <QApplication>
#include <QDialog>
#include <QElapsedTimer>
#include <QKeyEvent>
#include <QShortcut>
#include <QStyleHints>
#include <QWindow>

bool estAppui(const QEvent &evenement) {
    return evenement.type() == QEvent::MouseButtonPress ||
           evenement.type() == QEvent::MouseButtonDblClick;
}

namespace {

class PremiersAppuis : public QObject {
public:
    using QObject::QObject;

    bool eventFilter(QObject *, QEvent *evenement) override {
        const QEvent::Type type = evenement->type();
        if (type == QEvent::Show)
            m_ouverture.start();
        const bool bOuverture = !m_ouverture.hasExpired(QApplication::doubleClickInterval());
        if (type != QEvent::KeyPress)
            return bOuverture && estAppui(*evenement);
        const auto *touche = static_cast<QKeyEvent *>(evenement);
        if (touche->text().isEmpty() || (!bOuverture && !touche->isAutoRepeat()))
            return false;
        m_ouverture.start(); // until there is a pause
        return true;
    }

private:
    QElapsedTimer m_ouverture;
};

class PremierClic : public QObject {
public:
    using QObject::QObject;

    bool eventFilter(QObject *, QEvent *evenement) override { return m_serie.prolonge(*evenement); }

private:
    SerieAppuis m_serie;
};

bool estAuMemeLieu(const QMouseEvent &appui, QPointF lieu) {
    return (appui.globalPosition() - lieu).manhattanLength() <=
           QGuiApplication::styleHints()->mouseDoubleClickDistance();
}

// Under Wayland no window knows where it lies: the places in each count from its own corner, but
// those in a menu or list from that of the window that it hangs on.
bool estSansLieu() {
    return QGuiApplication::platformName().startsWith(u"wayland");
}

const QObject *repere(QObject *destinataire) {
    auto *fenetre = estSansLieu() ? qobject_cast<const QWindow *>(destinataire) : nullptr;
    while (fenetre && fenetre->type() == Qt::Popup)
        fenetre = fenetre->transientParent();
    return fenetre;
}

} // namespace

// For Qt the third press is a first one again.
bool SerieAppuis::prolonge(const QEvent &evenement, const QObject *repere) {
    if (!estAppui(evenement))
        return false;
    const auto &appui = static_cast<const QMouseEvent &>(evenement);
    const QPointF ancienLieu = std::exchange(m_lieu, appui.globalPosition());
    const quint64 lPause = appui.timestamp() - std::exchange(m_lMoment, appui.timestamp());
    const bool bMemeBouton = appui.button() == std::exchange(m_bouton, appui.button());
    const bool bMemeRepere = repere == std::exchange(m_repere, repere);
    return appui.type() == QEvent::MouseButtonDblClick ||
           (bMemeBouton && lPause < quint64(QApplication::doubleClickInterval()) &&
            (!bMemeRepere || estAuMemeLieu(appui, ancienLieu)));
}

bool SuiviAppuis::estClicEgare(QObject *destinataire, const QEvent &evenement) {
    if (evenement.type() == QEvent::Close && evenement.spontaneous()) {
        m_fermeture.setRemainingTime(QApplication::doubleClickInterval());
        m_lieuFermeture = QCursor::pos();
    }
    if (!estAppui(evenement))
        return false;
    if (!m_serie.prolonge(evenement, repere(destinataire)))
        m_premier = suitFermeture(evenement) ? nullptr : destinataire;
    return m_premier != destinataire;
}

bool SuiviAppuis::suitFermeture(const QEvent &appui) const {
    return !m_fermeture.hasExpired() &&
           (estSansLieu() ||
            estAuMemeLieu(static_cast<const QMouseEvent &>(appui), m_lieuFermeture));
}

// Until the dialog has the keys, Qt still finds the shortcuts of the control that had them before.
bool estRaccourciEgare(const QObject *destinataire, const QEvent &evenement) {
    if (evenement.type() != QEvent::Shortcut || !qobject_cast<const QShortcut *>(destinataire))
        return false;
    const QWidget *dialogue = QApplication::activeModalWidget();
    const auto *controle = qobject_cast<const QWidget *>(destinataire->parent());
    return dialogue && controle && controle->window() != dialogue;
}

void ignorerPremiersAppuis(QDialog &message) {
    auto *filtre = new PremiersAppuis(&message);
    for (auto *bouton : message.findChildren<QAbstractButton *>())
        bouton->installEventFilter(filtre);
}

void ignorerClicsSuivants(QWidget *bouton) {
    bouton->installEventFilter(new PremierClic(bouton));
}
