#pragma once

#include "foundation/reglages.h"
#include "plans/drawing/planentier.h"

#include <QWidget>

class ApercuPage;
class ChoixDepart;
class QRadioButton;
class QSpinBox;

// How one of the plans is to be printed: on one page, as a mosaic, or one chosen page of that.
class ChoixPages : public QWidget {
    Q_OBJECT
public:
    ChoixPages(const ModeleEtude &modele, GenrePlan genre, const OptionsDessin &options,
               QWidget *parent = nullptr);

    // The printer's page has changed; the chosen page goes back into the plan's corner.
    void definirZone(QSizeF zoneMm);

    bool estVueEnsemble() const;
    // Framed as it is to be printed.
    PlanEntier plan() const;
    // Of the mosaic. Throws Erreur when there can be none.
    QList<QRectF> pages(const PlanEntier &plan) const;
    // Remembers the width for next time. Throws Erreur.
    void enregistrerOptions() const;

private:
    // Controls are named after the plan: "opt%1_0" gives optEtapes_0 or optHypotheses_0.
    template <typename T, typename... Arguments>
    T *creer(const QString &strMotif, Arguments &&...arguments) const;
    QLayout *creerDepart();
    QLayout *creerLargeur();
    QWidget *creerMosaique(const OptionsDessin &options);

    bool bEtapes() const { return m_genre == GenrePlan::Etapes; }
    PlanEntier cadrer(Cadrage cadrage) const;
    const ReglageEntier &reglageLargeur() const;
    void replacerPage();

    const ModeleEtude m_modele;
    const GenrePlan m_genre;
    QSizeF m_zoneMm;

    ChoixDepart *m_cboElements = nullptr; // of the tree alone
    QRadioButton *m_optMosaique;
    QSpinBox *m_udLargeur;
    QRadioButton *m_optUnePage;
    ApercuPage *m_apercu;
};
