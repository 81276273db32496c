#pragma once

#include "study/edition.h"
#include "templates/dialogueappliquer.h"

class Atelier;
class ChoixCouleur;
class QAbstractButton;
class QFormLayout;
class QLabel;
class QSlider;
class QSpinBox;
class Reglages;
struct ReglageEntier;

// The sizes and colours of a study, and how the user likes to see all studies.
class dlgParametres : public DialogueAppliquer {
    Q_OBJECT
public:
    dlgParametres(EtudeOuverte &etude, QWidget *parent);

private:
    // The count of the grid's rows or of its columns.
    struct Compteur {
        QSpinBox *valeur;
        QLabel *limites;
    };
    // A setting that is on while its button is checked.
    struct Option {
        QAbstractButton *bouton;
        bool Reglages::*bValeur;
        const ReglageEntier *reglage;
    };
    // What a page changes in a study.
    using Reporter = void (dlgParametres::*)(ModeleEtude &) const;

    void ajouterElement();
    void ajouterFlux();
    void ajouterGrille();
    void ajouterGeneral();
    QLayout *creerTailles(QPushButton *btnTous);
    // `generaliser` does the same for all studies in the file.
    QPushButton *creerAppliquerTous(const QString &strNom, Reporter reporter,
                                    const Ecriture &generaliser);
    ChoixCouleur *creerCouleur(const QString &strNom, int lCouleur, QPushButton *btnTous);
    Compteur ajouterCompteur(QFormLayout *page, const QString &strTitre, const QString &strNom);
    QAbstractButton *lierOption(QAbstractButton *bouton, bool Reglages::*bValeur,
                                const ReglageEntier &reglage);
    void montrerGrille();
    void changer(QPushButton *btnTous = nullptr);

    GeometrieEtude avecTailles(GeometrieEtude geometrie) const;
    void reporterElements(ModeleEtude &modele) const;
    void reporterFlux(ModeleEtude &modele) const;
    bool appliquer() override;
    bool appliquerOptions();
    bool appliquerATous(const Planification &reporter, const Ecriture &generaliser);

    QSlider *m_sldLargeurElement;
    QSlider *m_sldLignesElement;
    ChoixCouleur *m_cbcArgument;
    ChoixCouleur *m_cbcContreArgument;
    ChoixCouleur *m_cbcFluxH;
    ChoixCouleur *m_cbcFluxV;
    Compteur m_lignes;
    Compteur m_colonnes;
    QList<Option> m_options;
    bool m_bOptionsModifiees = false;
};

void brancherParametres(Atelier &atelier);
