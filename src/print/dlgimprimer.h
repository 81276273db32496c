#pragma once

#include "dialogs/dialoguetache.h"
#include "plans/drawing/dessin.h"

class Atelier;
class ChoixPages;
class Connexion;
class Imprimante;
class PageEtat;
class ParametresImpression;
class QTabWidget;

// Prints a plan of a study, as it was when the dialog opened, or a report.
class dlgImprimer : public DialogueTache {
    Q_OBJECT
public:
    // Throws Erreur when the system has no printer.
    dlgImprimer(Atelier &atelier, Imprimante &imprimante);

    // Prints. After a failure the dialog stays, so that another printer can be tried.
    void accept() override;

private:
    void ajouterChoix(const QString &strCadre, const QString &strTitre, QWidget *page);
    void mesurer();
    void autoriser();
    void enregistrerOptions() const;

    // They answer false when the user gave up before anything was printed.
    bool imprimer();
    bool imprimerPlan(const ChoixPages &choix, const QString &strPlan);
    bool ImprimerEtat();

    const ModeleEtude m_modele;
    const OptionsDessin m_options;
    const std::shared_ptr<Connexion> m_connexion;
    Imprimante &m_imprimante;

    QTabWidget *m_tabImprimer;
    QTabWidget *m_tabChoix;
    ChoixPages *m_etapes;
    ChoixPages *m_hypotheses;
    PageEtat *m_etat;
    ParametresImpression *m_parametres;
};

void brancherImpression(Atelier &atelier);
