#pragma once

#include <QString>

#include <functional>

class QAbstractButton;
class QComboBox;
class QGroupBox;
class QKeySequence;
class QLabel;
class QWidget;

// A new control with its name.
template <typename T, typename... Arguments>
T *creerControle(const QString &strNom, Arguments &&...arguments) {
    auto *controle = new T(std::forward<Arguments>(arguments)...);
    controle->setObjectName(strNom);
    return controle;
}

// A label that shows its text as it is, even one that looks like HTML.
QLabel *creerEtiquette(const QString &strNom, const QString &strTexte = {});
// The same on as many lines as it needs. It is as wide as its place, whatever it says: one long
// word would push the buttons of a dialog off the screen.
QLabel *creerParagraphe(const QString &strNom, const QString &strTexte = {});

// Controls one below the other, in a frame with a title.
QGroupBox *creerGroupe(const QString &strNom, const QString &strTitre,
                       std::initializer_list<QWidget *> controles);

// Leaves a gap where the control is hidden.
void garderPlace(QWidget &controle);
// Whoever clicks the option wants the keys in what it stands for.
void menerA(QAbstractButton &option, QWidget &suite);

// Keys that go on to the next window or tab from anywhere in the control. Not in the middle of a
// drag, whose release would be lost, nor under an open menu.
void tournerPar(const QKeySequence &touches, QWidget &controle, std::function<void()> tourner);

// Lets any text be typed into a list. It is neither completed nor added to the entries.
void permettreFrappe(QComboBox &liste);
