#pragma once

#include <QPointer>

class QDialog;
class QEvent;
class QWidget;

// Clicks and keys that are ignored on purpose. These three are against the second half of a double
// click, which finds something else under the pointer than the first half did:
//
// - SuiviAppuis: it goes to the window that had the first half, or nowhere.
// - ignorerPremiersAppuis(): no message is answered in its first moment, nor by what is still being
//   typed.
// - ignorerSecondClic(): a button that takes something away takes one thing.
//
// The others stand with what they belong to:
//
// - menuPopupOuvert(): for a moment after a popup menu was dismissed, clicks on a plan were meant
//   for it.
// - Appui (plans/gestures): on a plan the second half of a double click can only drag.
// - EditeurLibelle::eventFilter(): a press beside a label that is typed in place only confirms it,
//   and the second half of the double click that opened its box does nothing.
// - DialogueTache::occuper(): while a job runs, its dialog has nothing but "Annuler".
// - ZoneEtudes::eventFilter(): the press that leads to another study's window does nothing there,
//   and a double click on the cross of a study closes one.

class SuiviAppuis {
public:
    // Asked for every event of the program, before its receiver gets it.
    bool estClicEgare(QObject *destinataire, const QEvent &evenement);

private:
    QPointer<QObject> m_precedente, m_derniere; // the windows of the last two presses
};

void ignorerPremiersAppuis(QDialog &message);

void ignorerSecondClic(QWidget *bouton);
