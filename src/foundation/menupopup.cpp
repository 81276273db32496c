#include "foundation/menupopup.h"

#include <QCursor>
#include <QDeadlineTimer>
#include <QMenu>

static QDeadlineTimer garde;

QAction *GererMenuPopup(QMenu &menu) {
    menu.setAttribute(Qt::WA_NoMouseReplay);
    garde = QDeadlineTimer(QDeadlineTimer::Forever);
    QAction *choisie = menu.exec(QCursor::pos());
    garde.setRemainingTime(choisie ? 0 : 500);
    return choisie;
}

bool menuPopupOuvert() {
    return !garde.hasExpired();
}
