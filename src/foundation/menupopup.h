#pragma once

#include <QPoint>

class QAction;
class QCloseEvent;
class QMenu;
class QWidget;

// Shows a popup menu at a point of the screen until it is closed, and returns the entry that was
// chosen. The caller then does what the entry says: the menu is gone by that time.
QAction *GererMenuPopup(QMenu &menu, QPoint point);

// A popup menu is open, or was dismissed only just now: a click on a plan was meant for it.
bool menuPopupOuvert();

// Closes the menu or list that is open over everything else, and answers whether there was one. Its
// command goes on only once the caller has returned.
bool fermerMenu();

// For closeEvent(), as the desktop can close a window under its menu, whose command would return to
// what has gone. The menu goes first, and then the window is asked again: true.
bool fermerApresMenu(QWidget &fenetre, QCloseEvent &evenement);

// An access key that several entries share goes to those that can be chosen, and starts the entry
// when only one is left. Left to itself, Qt counts the grey ones too and gets stuck on them.
void reglerTouchesAcces(QMenu &menu);
