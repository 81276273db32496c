#include "print/parametresimpression.h"

#include "dialogs/dialogue.h"
#include "foundation/reglages.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QGroupBox>
#include <QLineEdit>
#include <QRadioButton>

ParametresImpression::ParametresImpression(QWidget *parent)
    : QWidget(parent)
    , m_chkTitre(creerOption(u"chkTitre"_qs, u"Apparition du titre"_qs, reglage::ApparitionTitre))
    , m_optTitreVue(
          creerControle<QRadioButton>(u"optTitre_0"_qs, u"Le libellé de la vue ou de l'état"_qs))
    , m_ediTitre(
          creerControle<QLineEdit>(u"ediTitre"_qs, SYS_LireChaineRegistration(reglage::Titre)))
    , m_chkDate(creerOption(u"chkDate"_qs, u"Apparition de la date"_qs, reglage::ApparitionDate))
    , m_chkEtude(creerOption(u"chkEtude"_qs, u"Apparition du libellé de l'étude et de l'affaire"_qs,
                             reglage::ApparitionEtude))
    , m_chkCouleurElements(creerOption(u"chkInterpretationCouleurElements"_qs,
                                       u"Interprétation de la couleur des éléments"_qs,
                                       reglage::CouleurElements))
    , m_chkCouleurFlux(creerOption(u"chkInterpretationCouleurFlux"_qs,
                                   u"Interprétation de la couleur des flux"_qs,
                                   reglage::CouleurFlux)) {
    auto *disposition = new QVBoxLayout(this);
    disposition->setContentsMargins({});
    disposition->addWidget(creerGroupe(u"cadEnTete"_qs,
                                       u"En-tête sur les vues d'ensemble ou les états"_qs,
                                       {m_chkTitre, creerTitre(), m_chkDate, m_chkEtude}));
    disposition->addWidget(
        creerGroupe(u"cadCouleur"_qs, u"Graphique"_qs, {m_chkCouleurElements, m_chkCouleurFlux}));
    disposition->addStretch();
    setFocusProxy(m_chkTitre);
}

QWidget *ParametresImpression::creerTitre() {
    auto *optTexte = creerControle<QRadioButton>(u"optTitre_1"_qs, u"Le texte suivant :"_qs);
    (SYS_LireLongRegistration(reglage::PresenceEtatTitre) ? m_optTitreVue : optTexte)
        ->setChecked(true);
    menerA(*optTexte, *m_ediTitre);
    return creerGroupe(u"cadTitre"_qs, u"Titre"_qs, {m_optTitreVue, optTexte, m_ediTitre});
}

EnTete ParametresImpression::enTete(const QString &strTitre,
                                    const std::optional<QString> &strArticle,
                                    const QString &strEtude) const {
    QStringList lignes;
    if (m_chkTitre->isChecked())
        lignes += m_optTitreVue->isChecked() ? strTitre : m_ediTitre->text().trimmed();
    if (strArticle)
        lignes += *strArticle;
    if (m_chkEtude->isChecked())
        lignes += strEtude;
    lignes.removeAll(QString());
    return {.bDate = m_chkDate->isChecked(), .lignes = lignes};
}

OptionsDessin ParametresImpression::colorer(OptionsDessin options) const {
    options.bCouleurEtapes = options.bCouleurElements = m_chkCouleurElements->isChecked();
    options.bCouleurFlux = m_chkCouleurFlux->isChecked();
    return options;
}

void ParametresImpression::enregistrerOptions() const {
    SYS_EcrireLongRegistration(reglage::CouleurElements, m_chkCouleurElements->isChecked());
    SYS_EcrireLongRegistration(reglage::CouleurFlux, m_chkCouleurFlux->isChecked());
    SYS_EcrireLongRegistration(reglage::ApparitionEtude, m_chkEtude->isChecked());
    SYS_EcrireLongRegistration(reglage::ApparitionDate, m_chkDate->isChecked());
    SYS_EcrireChaineRegistration(reglage::Titre, m_ediTitre->text().trimmed());
    SYS_EcrireLongRegistration(reglage::ApparitionTitre, m_chkTitre->isChecked());
    SYS_EcrireLongRegistration(reglage::PresenceEtatTitre, m_optTitreVue->isChecked());
}
