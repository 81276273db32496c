#pragma once

#include "frame/cadre.h"
#include "study/modele.h"

#include <QWidget>

class QTabWidget;

// The window of one open study: its two plans and the lists of its case, each on a tab.
class wndEtude : public QWidget {
    Q_OBJECT
public:
    wndEtude(ModeleEtude modele, Cadre &cadre, QWidget *parent = nullptr);

    const ModeleEtude &modele() const { return m_modele; }
    // What the frame's menus and buttons depend on. etatChange() says that it may have changed.
    EtatEtude etat() const;

    // Entries of the frame's menus, by their numbers there.
    void mnuEdition_Click(int nIndex);
    void mnuEditionCopier_Click(int nIndex);
    void mnuAffichage_Click(int nIndex);
    // Ends the grid mode of the steps plan and what is being edited in place.
    void SortirModeGestionShift();

Q_SIGNALS:
    void etatChange();

private:
    Onglet onglet() const;
    void afficherOnglet(Onglet onglet);

    Cadre &m_cadre;
    ModeleEtude m_modele;
    QTabWidget *m_tabAffichage;
};
