#pragma once

#include "dialogs/champtexte.h"
#include "foundation/appuisignores.h"

#include <functional>

class MesureTexte;

// A box that lies over a label on the picture of a plan while it is typed there. Enter confirms,
// Escape gives up, a press elsewhere confirms and does nothing more, unless it is on a tool, a
// menu, a tab or the frame of a study. Leaving the window, moving a study or opening a menu does
// neither.
class EditeurLibelle : public ChampTexte {
    Q_OBJECT
public:
    // Takes the text. Answers whether the edit is over; if not, it goes on with all of it selected.
    using Valider = std::function<bool(const QString &strTexte)>;

    EditeurLibelle(const QString &strNom, QWidget *image);

    // A text in the middle of a box of this size and colour.
    void ouvrirBoite(const QRect &place, const QColor &fond, const QString &strTexte,
                     Valider valider);
    // A text from its left edge on; the box grows with it.
    void ouvrirTexte(const QRect &place, const QString &strTexte, const MesureTexte &mesure,
                     Valider valider);

    bool estOuvert() const { return m_etat != Repos; }
    void confirmer();
    // Once the event under way has been dealt with: a question may have to be asked.
    void confirmerEnsuite();
    void abandonner();

protected:
    bool event(QEvent *evenement) override;
    void keyPressEvent(QKeyEvent *evenement) override;
    void focusOutEvent(QFocusEvent *evenement) override;
    void hideEvent(QHideEvent *evenement) override;
    bool eventFilter(QObject *objet, QEvent *evenement) override;

private:
    enum Etat { Repos, Saisie, Validation };
    void ouvrir(const QRect &place, const QColor &fond, Qt::Alignment alignement,
                const QString &strTexte, Valider valider);
    void ajuster();
    void grandir();
    void centrer();

    Etat m_etat = Repos;
    SerieAppuis m_serie;
    bool m_bAppuye = false; // the mouse, since it was opened
    Valider m_valider;
    const MesureTexte *m_mesure = nullptr;
    QSize m_tailleInitiale;
};
