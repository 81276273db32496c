#include "foundation/menupopup.h"

#include <QDeadlineTimer>
#include <QMenu>

static QDeadlineTimer garde;

QAction *GererMenuPopup(QMenu &menu, QPoint point) {
    menu.setAttribute(Qt::WA_NoMouseReplay);
    garde = QDeadlineTimer(QDeadlineTimer::Forever);
    QAction *choisie = menu.exec(point);
    garde.setRemainingTime(choisie ? 0 : 500);
    return choisie;
}

bool menuPopupOuvert() {
    return !garde.hasExpired();
}
