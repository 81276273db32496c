#pragma once

#include "dialogs/dialogue.h"
#include "search/recherche.h"

class QButtonGroup;
class QLineEdit;
class QListView;
class QRadioButton;
class QStringListModel;

// Asks what to search for on one plan: a kind of object, and one of its labels or a text.
class dlgRechercher : public Dialogue {
    Q_OBJECT
public:
    // precedent: what was searched last on that plan.
    dlgRechercher(const ModeleEtude &modele, const Critere &precedent, QWidget *parent);

    Critere critere() const;

private:
    QWidget *creerCategories(Categorie choisie);
    QWidget *creerCriteres();
    void lister();
    void changer();

    const ModeleEtude m_modele;
    QButtonGroup *m_categories;
    QRadioButton *m_optSelection;
    QStringListModel *m_libelles;
    QListView *m_lisSelection;
    QRadioButton *m_optTexte;
    QLineEdit *m_ediTexte;
};
