#pragma once

#include "reports/etats.h"

#include <QWidget>

class EtudeOuverte;
class QCheckBox;
class QComboBox;
class QLabel;
class QListWidget;
class QToolBar;

// Where a report and its items are chosen, in the print dialog as in the export dialog.
class PageEtat : public QWidget {
    Q_OBJECT
public:
    // When the case file can't be read it says so, and offers the built-in reports.
    explicit PageEtat(const EtudeOuverte &etude, QWidget *parent = nullptr);

    bool bElementsCoches() const;
    // What is chosen, from the case file as it is now: see elaborerEtats().
    QList<Etat> elaborer();
    // Where that comes from: see origineEtat().
    QString strOrigine() const;
    // Remembers its two options for next time. Throws Erreur.
    void enregistrerOptions() const;

Q_SIGNALS:
    // bElementsCoches() may have changed.
    void cochesChangees();

private:
    void lireAffaire();
    QToolBar *creerOutils();
    void disposer();
    void choisirEtat();
    void completer();
    void restreindre();
    void cocherTout(Qt::CheckState coche);
    ChoixEtat choix() const;

    const EtudeOuverte &m_etude;
    ModeleEtude m_modele; // as it was read last
    ListesAffaire m_listes;
    QList<EntreeCatalogue> m_catalogue;
    QList<Article> m_articles; // all that the chosen report can be applied to

    QComboBox *m_cboEtats;
    QCheckBox *m_chkSelectionTitre;
    QLabel *m_staApplique;
    QListWidget *m_lisElements;
    QCheckBox *m_chkElementsSelectionnes;
    QCheckBox *m_chkTableauInverse;
};
