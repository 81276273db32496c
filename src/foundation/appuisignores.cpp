#include "foundation/appuisignores.h"

#include <QAbstractButton>
#include <QApplication>
#include <QDialog>
#include <QElapsedTimer>
#include <QKeyEvent>
#include <QShortcut>
#include <QStyleHints>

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

} // namespace

// For Qt the third press is a first one again.
bool SerieAppuis::prolonge(const QEvent &evenement) {
    if (!estAppui(evenement))
        return false;
    const auto &appui = static_cast<const QMouseEvent &>(evenement);
    const QPointF ecart = appui.globalPosition() - std::exchange(m_lieu, appui.globalPosition());
    const quint64 lPause = appui.timestamp() - std::exchange(m_lMoment, appui.timestamp());
    const bool bMemeBouton = appui.button() == std::exchange(m_bouton, appui.button());
    return appui.type() == QEvent::MouseButtonDblClick ||
           (bMemeBouton && lPause < quint64(QApplication::doubleClickInterval()) &&
            ecart.manhattanLength() <= QGuiApplication::styleHints()->mouseDoubleClickDistance());
}

bool SuiviAppuis::estClicEgare(QObject *destinataire, const QEvent &evenement) {
    if (!estAppui(evenement))
        return false;
    if (!m_serie.prolonge(evenement))
        m_premier = destinataire;
    return m_premier != destinataire;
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
