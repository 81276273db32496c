#pragma once

#include <QPoint>

class QAction;
class QMenu;

// Shows a popup menu at a point of the screen until it is closed, and returns the entry that was
// chosen. The caller then does what the entry says: the menu is gone by that time.
QAction *GererMenuPopup(QMenu &menu, QPoint point);

// A popup menu is open, or was dismissed only just now: a click on a plan was meant for it.
bool menuPopupOuvert();

// An access key that several entries share goes to those that can be chosen, and starts the entry
// when only one is left. Left to itself, Qt counts the grey ones too and gets stuck on them.
void reglerTouchesAcces(QMenu &menu);
