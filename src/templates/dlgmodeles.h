#pragma once

#include "dialogs/dialogue.h"
#include "study/concurrence.h"
#include "study/recueil.h"

#include <optional>

class Cadre;
class ChampTexte;
class Connexion;
class GrilleItems;
class QComboBox;
class QTabWidget;
class QToolBar;

// The templates manager. It works on a draft, which "OK" writes: the database is never kept from
// colleagues while the dialog is open.
class dlgModeles : public Dialogue {
    Q_OBJECT
public:
    // Throws Erreur when the templates can't be read.
    dlgModeles(Connexion &modeles, QWidget *parent);

protected:
    void keyPressEvent(QKeyEvent *evenement) override;

private:
    void preparerListe();
    QToolBar *creerOutils();
    void preparerOnglets();

    void Creer();
    void Dupliquer();
    void Detruire();
    void Imprimer();
    void choisir(int nModele);

    // Bring into the draft what is still being typed. They answer false when the label is refused.
    bool prendreLibelle();
    bool prendreSaisies();
    void signalerNonTraduit();
    bool enregistrer();
    // Shows the draft and this template of it; -1 when it has none.
    void montrer(int nModele);
    void changer();
    FicheModele &courant() { return m_brouillon.modeles[m_nCourant]; }

    Connexion &m_modeles;
    const RecueilModeles m_lu;
    RecueilModeles m_brouillon;
    Concurrence m_autres;
    int m_nCourant = -1;
    std::optional<QString> m_strLibelleTape; // the list overwrites it when another one is chosen

    QComboBox *m_cboModeles;
    QTabWidget *m_tabModeles;
    GrilleItems *m_griItems;
    ChampTexte *m_ediDescription;
    QList<QAction *> m_outilsDuModele; // those that need a template
};

// Shows the manager; the open studies follow what it has written.
void GererModeles(Cadre &cadre, QWidget *parent);
