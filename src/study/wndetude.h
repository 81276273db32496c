#pragma once

#include "frame/cadre.h"
#include "plans/steps/edition.h"
#include "study/chargement.h"
#include "study/deplacementvue.h"
#include "study/listesaffaire.h"
#include "study/pageplan.h"

#include <QWidget>

class InteractionEtapes;
class QTabWidget;

// The window of one open study: its two plans and the lists of its case, each on a tab.
class wndEtude : public QWidget {
    Q_OBJECT
public:
    wndEtude(EtudeChargee etude, std::shared_ptr<Connexion> connexion, Cadre &cadre,
             QWidget *parent = nullptr);
    ~wndEtude() override;

    const ModeleEtude &modele() const { return m_modele; }
    const OptionsDessin &options() const { return m_options; }

    // Carries out an editing command: says why it can't be done, or asks its questions, stores the
    // change and shows it. Answers whether it was done; if not, nothing has changed.
    bool executer(const Edition &edition);

    const std::shared_ptr<Connexion> &connexion() const { return m_connexion; }
    PageEtapes *planEtapes() const { return m_etapes; }
    PageHypotheses *planHypotheses() const { return m_hypotheses; }

    // Words the study by another template, 0 for none; one that is gone counts as none. The words
    // are read again when it stays the same only if bChangementForce. Answers whether it was done.
    bool EtablirModele(int lIdModele, bool bChangementForce);

    bool bAdministration() const { return m_verrou != nullptr; } // the study may be changed
    // What the frame's menus and buttons depend on. etatChange() says that it may have changed.
    EtatEtude etat() const;

    // An entry of the frame's menu, by its number there.
    void mnuAffichage_Click(int nIndex);
    // Ends the grid mode of the steps plan and what is being edited in place.
    void SortirModeGestionShift();

    // Shows the plans by the settings as they are now.
    void appliquerReglages();

Q_SIGNALS:
    void etatChange();

protected:
    void changeEvent(QEvent *evenement) override;
    void closeEvent(QCloseEvent *evenement) override;

private:
    void calculerTraces(ModeleEtude &modele) const;
    void abandonner();
    // The study as an edit has stored it, with its traces: shows it in place of the former one.
    void adopter(ModeleEtude modele);
    void construire();
    void montrer();
    void reprendreActeurs();
    void disposerArbre();
    PagePlan *planAffiche() const;
    void indiquerVue();
    void zoomer(int nSens);
    void basculerCoordonnees();

    Cadre &m_cadre;
    std::shared_ptr<Connexion> m_connexion;
    std::unique_ptr<Verrou> m_verrou; // null: the study may only be read
    std::shared_ptr<AffaireOuverte> m_affaire;
    ModeleEtude m_modele;
    OptionsDessin m_options;

    QTabWidget *m_tabAffichage;
    PageEtapes *m_etapes;
    PageHypotheses *m_hypotheses;
    DeplacementVue m_deplacementVue;
    std::unique_ptr<InteractionEtapes> m_gestesEtapes; // ends before the plan does
};
