#pragma once

#include "plans/drawing/dessin.h"
#include "print/entete.h"

#include <QWidget>

#include <optional>

class QCheckBox;
class QLineEdit;
class QRadioButton;

// The page of the print dialog with the header's parts and the choice of colours.
class ParametresImpression : public QWidget {
    Q_OBJECT
public:
    explicit ParametresImpression(QWidget *parent = nullptr);

    // strTitre: the view's or the report's own. strArticle: what one table is about.
    EnTete enTete(const QString &strTitre, const std::optional<QString> &strArticle,
                  const QString &strEtude) const;
    OptionsDessin colorer(OptionsDessin options) const;
    // Remembers them for next time. Throws Erreur.
    void enregistrerOptions() const;

private:
    QWidget *creerTitre();

    QCheckBox *m_chkTitre;
    QRadioButton *m_optTitreVue;
    QLineEdit *m_ediTitre;
    QCheckBox *m_chkDate;
    QCheckBox *m_chkEtude;
    QCheckBox *m_chkCouleurElements;
    QCheckBox *m_chkCouleurFlux;
};
