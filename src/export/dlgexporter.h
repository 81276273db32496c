#pragma once

#include "dialogs/dialoguetache.h"
#include "export/choixfichier.h"
#include "foundation/erreur.h"
#include "plans/drawing/planentier.h"

#include <optional>

class Atelier;
class ChoixDepart;
class PageEtat;

// Exports a plan as a picture, or a report as a workbook. The export runs while the dialog is
// shown; to close it then is to cancel.
class dlgExporter : public DialogueTache {
    Q_OBJECT
public:
    explicit dlgExporter(Atelier &atelier);

    void accept() override;

private:
    // In the order of the tabs.
    enum Page { Etapes, Hypotheses, Rapport };

    QVBoxLayout *creerPage(const QString &strNom, const QString &strTitre, int nTexte,
                           ChoixFichier::Contenu contenu);
    void creerPageEtapes();
    void creerPageHypotheses();
    void creerPageEtat(const Atelier &atelier);

    ChoixFichier &fichier() const;
    void autoriser();
    std::optional<Erreur> enregistrerOptions() const;
    void refuser();
    void lancer(const QString &strChemin, const std::optional<Erreur> &echecOptions);
    bool exporter(const QString &strChemin);

    const ModeleEtude m_modele;
    const OptionsDessin m_options;
    ChoixFichier::Dossiers m_dossiers;

    QTabWidget *m_tabExporter;
    QList<ChoixFichier *> m_fichiers; // by page
    QCheckBox *m_chkCouleurEtapes = nullptr;
    QCheckBox *m_chkCouleurFlux = nullptr;
    QCheckBox *m_chkCouleurElements = nullptr;
    ChoixDepart *m_cboElements = nullptr;
    PageEtat *m_etat = nullptr;
};

// The command "Exporter".
void brancherExportation(Atelier &atelier);
