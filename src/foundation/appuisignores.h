#pragma once

#include <QDeadlineTimer>
#include <QPoint>
#include <QPointer>

class QDialog;
class QEvent;
class QWidget;

// Clicks and keys that are ignored on purpose. These are against a double click, or more clicks
// than two, which find something else under the pointer than the first one did:
//
// - SuiviAppuis: they go to the window that had the first one, or nowhere. The first one on the
//   cross of a window goes to the desktop.
// - ignorerPremiersAppuis(): no message is answered in its first moment, nor by what is still being
//   typed.
// - ignorerClicsSuivants(): a button that takes something away takes one thing.
//
// estRaccourciEgare(): keys that were meant for a window do nothing there once a dialog lies over
// it.
//
// The others stand with what they belong to:
//
// - menuPopupOuvert(): for a moment after a popup menu was dismissed, clicks on a plan were meant
//   for it.
// - Appui (plans/gestures): on a plan the rest of a double click can only drag.
// - EditeurLibelle::eventFilter(): a press beside a label that is typed in place only confirms it,
//   unless it is on a tool, a menu, a tab or the frame of a study. The rest of the double click
//   that opened its box does nothing.
// - DialogueTache::occuper(): while a job runs, its dialog has nothing but "Annuler".
// - ZoneEtudes::eventFilter(): the press that leads to another study's window does nothing there,
//   and any number of fast clicks on the cross of a study closes one.

// A press of the mouse, also the second one of a double click, for which Qt has a name of its own.
bool estAppui(const QEvent &evenement);

// A double click, and all further presses at its place that come as fast.
class SerieAppuis {
public:
    // Answers whether the event is a press, but not the first one. Places in different `reperes`
    // can't be compared: there only the time and the button tell.
    bool prolonge(const QEvent &evenement, const QObject *repere = nullptr);

private:
    Qt::MouseButton m_bouton = Qt::NoButton;
    QPointF m_lieu;
    QPointer<const QObject> m_repere;
    quint64 m_lMoment = 0;
};

class SuiviAppuis {
public:
    // Asked for every event of the windows that it watches, before its receiver gets it.
    bool estClicEgare(QObject *destinataire, const QEvent &evenement);

private:
    bool suitFermeture(const QEvent &appui) const;

    SerieAppuis m_serie;
    QPointer<QObject> m_premier; // where it began
    QDeadlineTimer m_fermeture{0};
    QPoint m_lieuFermeture;
};

bool estRaccourciEgare(const QObject *destinataire, const QEvent &evenement);

void ignorerPremiersAppuis(QDialog &message);

void ignorerClicsSuivants(QWidget *bouton);
