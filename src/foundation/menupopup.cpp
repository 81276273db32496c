#include "foundation/menupopup.h"

#include <QApplication>
#include <QCloseEvent>
#include <QDeadlineTimer>
#include <QMenu>
#include <QTimer>

namespace {

QDeadlineTimer garde;

class TouchesAcces : public QObject {
public:
    using QObject::QObject;

    bool eventFilter(QObject *objet, QEvent *evenement) override {
        return evenement->type() == QEvent::KeyPress &&
               choisir(*static_cast<QMenu *>(objet), *static_cast<QKeyEvent *>(evenement));
    }

private:
    static bool choisir(QMenu &menu, const QKeyEvent &touche) {
        const QKeySequence acces(Qt::ALT | Qt::Key(touche.key()));
        QList<QAction *> entrees = menu.actions();
        entrees.removeIf(
            [&](const QAction *entree) { return QKeySequence::mnemonic(entree->text()) != acces; });
        const auto nNbGrises =
            entrees.removeIf([](const QAction *entree) { return !entree->isEnabled(); });
        if (!nNbGrises || entrees.isEmpty() || touche.modifiers() & Qt::ControlModifier)
            return false;
        menu.setActiveAction(
            entrees.at((entrees.indexOf(menu.activeAction()) + 1) % entrees.size()));
        if (entrees.size() == 1) {
            QKeyEvent entree(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier);
            QCoreApplication::sendEvent(&menu, &entree);
        }
        return true;
    }
};

} // namespace

void reglerTouchesAcces(QMenu &menu) {
    menu.installEventFilter(new TouchesAcces(&menu));
}

QAction *GererMenuPopup(QMenu &menu, QPoint point) {
    menu.setAttribute(Qt::WA_NoMouseReplay);
    reglerTouchesAcces(menu);
    garde = QDeadlineTimer(QDeadlineTimer::Forever);
    QAction *choisie = menu.exec(point);
    garde.setRemainingTime(choisie ? 0 : 500);
    return choisie;
}

bool menuPopupOuvert() {
    return !garde.hasExpired();
}

bool fermerMenu() {
    QWidget *menu = QApplication::activePopupWidget();
    if (menu)
        menu->close();
    return menu;
}

bool fermerApresMenu(QWidget &fenetre, QCloseEvent &evenement) {
    if (!fermerMenu())
        return false;
    constexpr int nDelai = 100; // in which it returns to its command
    QTimer::singleShot(nDelai, &fenetre, &QWidget::close);
    evenement.ignore();
    return true;
}
