#pragma once

#include "foundation/controles.h"

#include <QDialog>

#include <functional>

struct ReglageEntier;
class QCheckBox;
class QDialogButtonBox;
class QHBoxLayout;
class QPushButton;
class QTabWidget;
class QVBoxLayout;

// What all dialogs have in common: the same margins, a frame that can only be closed and fits the
// screen, "OK" and "Annuler" at their foot, and a Tab key that follows their layouts.
class Dialogue : public QDialog {
    Q_OBJECT
public:
    // "OK" closes the dialog only once `enregistrer` answers that all is stored. If not, the user
    // has been told why, and what he has typed is still there.
    void enregistrerPar(std::function<bool()> enregistrer);
    void done(int nResultat) override;

protected:
    Dialogue(const QString &strNom, QWidget *parent);

    // The first line, which says what the dialog is about.
    void ajouterLegende(const QString &strNom, const QString &strTexte);
    // Puts it at the left of the buttons.
    void ajouterAuPied(QWidget *controle);

    bool focusNextPrevChild(bool bSuivant) override;
    void showEvent(QShowEvent *evenement) override;
    void closeEvent(QCloseEvent *evenement) override;
    void hideEvent(QHideEvent *evenement) override;

    QVBoxLayout *m_contenu; // all that stands above the buttons
    QDialogButtonBox *m_boutons;
    QPushButton *m_btnOk;
    QPushButton *m_btnAnnuler;

private:
    void changerOnglet(int nPas);

    QHBoxLayout *m_pied;
    std::function<bool()> m_enregistrer;
};

// A check box, ticked as the setting says.
QCheckBox *creerOption(const QString &strNom, const QString &strTexte,
                       const ReglageEntier &reglage);

// A strip of tabs that leaves the focus to its pages.
QTabWidget *creerOnglets(const QString &strNom);
// The controls of a new page, one below the other. `premier`, which the caller puts among them,
// gets the focus whenever the page is chosen.
QVBoxLayout *ajouterPage(QTabWidget *onglets, const QString &strTitre, const QString &strCadre,
                         QWidget *premier = nullptr);
