#include "foundation/appuisignores.h"

#include <QAbstractButton>
#include <QApplication>
#include <QDialog>
#include <QElapsedTimer>
#include <QKeyEvent>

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
            return bOuverture &&
                   (type == QEvent::MouseButtonPress || type == QEvent::MouseButtonDblClick);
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

    bool eventFilter(QObject *, QEvent *evenement) override {
        return evenement->type() == QEvent::MouseButtonDblClick;
    }
};

} // namespace

// Qt tells a window of the second press too, right before the double click.
bool SuiviAppuis::estClicEgare(QObject *destinataire, const QEvent &evenement) {
    if (!destinataire->isWindowType())
        return false;
    if (evenement.type() == QEvent::MouseButtonPress)
        m_precedente = std::exchange(m_derniere, destinataire);
    return evenement.type() == QEvent::MouseButtonDblClick && m_precedente != destinataire;
}

void ignorerPremiersAppuis(QDialog &message) {
    auto *filtre = new PremiersAppuis(&message);
    for (auto *bouton : message.findChildren<QAbstractButton *>())
        bouton->installEventFilter(filtre);
}

void ignorerSecondClic(QWidget *bouton) {
    bouton->installEventFilter(new PremierClic(bouton));
}
