#include "print/choixpages.h"

#include "foundation/controles.h"
#include "print/apercupage.h"
#include "print/pages.h"
#include "reports/choixdepart.h"

#include <QBoxLayout>
#include <QButtonGroup>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QRadioButton>
#include <QSpinBox>

template <typename T, typename... Arguments>
T *ChoixPages::creer(const QString &strMotif, Arguments &&...arguments) const {
    return creerControle<T>(strMotif.arg(bEtapes() ? u"Etapes" : u"Hypotheses"),
                            std::forward<Arguments>(arguments)...);
}

ChoixPages::ChoixPages(const ModeleEtude &modele, GenrePlan genre, const OptionsDessin &options,
                       QWidget *parent)
    : QWidget(parent), m_modele(modele), m_genre(genre) {
    auto *disposition = new QVBoxLayout(this);
    disposition->setContentsMargins({});
    if (!bEtapes())
        disposition->addLayout(creerDepart());
    auto *optEnsemble = creer<QRadioButton>(u"opt%1_0"_qs, u"Vue d'ensemble (une seule page)"_qs);
    optEnsemble->setChecked(true);
    disposition->addWidget(optEnsemble);
    disposition->addLayout(creerLargeur());
    disposition->addWidget(creerMosaique(options), 1);

    // Left to themselves, they would count the options within the mosaic among their own.
    auto *groupe = new QButtonGroup(this);
    groupe->addButton(optEnsemble);
    groupe->addButton(m_optMosaique);
}

QLayout *ChoixPages::creerDepart() {
    m_cboElements = new ChoixDepart(m_modele);
    connect(m_cboElements, &QComboBox::currentIndexChanged, this,
            [this] { m_apercu->montrer(cadrer(Cadrage::Grille)); });
    auto *rangee = new QHBoxLayout;
    rangee->addWidget(creerControle<QLabel>(u"staTexte_2"_qs, u"à partir de :"_qs));
    rangee->addWidget(m_cboElements, 1);
    return rangee;
}

QLayout *ChoixPages::creerLargeur() {
    m_optMosaique = creer<QRadioButton>(
        u"opt%1_1"_qs, bEtapes() ? composerMenu(u"Mosaïque selon la largeur [de l'étape] (en mm) :",
                                                m_modele.Chaines)
                                 : u"Mosaïque selon la largeur de l'élément (en mm)  : "_qs);
    m_udLargeur = creer<QSpinBox>(u"ud%1"_qs);
    m_udLargeur->setRange(1, 100);
    m_udLargeur->setValue(SYS_LireLongRegistration(reglageLargeur()));
    m_udLargeur->setAlignment(Qt::AlignCenter);
    m_udLargeur->findChild<QLineEdit *>()->setObjectName(bEtapes() ? u"staLargeurEtapes"_qs
                                                                   : u"staLargeurHypotheses"_qs);
    connect(m_udLargeur, &QSpinBox::valueChanged, this, &ChoixPages::replacerPage);

    auto *rangee = new QHBoxLayout;
    rangee->addWidget(m_optMosaique);
    rangee->addWidget(m_udLargeur);
    rangee->addWidget(
        creerControle<QLabel>(u"staTexte_%1"_qs.arg(bEtapes() ? 0 : 1), u"(100 mm max.)"_qs), 1);
    return rangee;
}

QWidget *ChoixPages::creerMosaique(const OptionsDessin &options) {
    auto *optToutes = creer<QRadioButton>(u"optChoixMosaique%1_0"_qs, u"toutes les pages"_qs);
    optToutes->setChecked(true);
    m_optUnePage = creer<QRadioButton>(u"optChoixMosaique%1_1"_qs, u"la page sélectionnée :"_qs);
    auto *btnChoix = creer<QPushButton>(u"btnChoixMosaique%1"_qs, u"Choix de la page"_qs);
    btnChoix->setAutoDefault(false);
    m_apercu = creer<ApercuPage>(u"pic%1"_qs, cadrer(Cadrage::Grille), options);
    m_apercu->hide();

    auto *cadre = creer<QWidget>(u"cadMosaique%1"_qs);
    auto *grille = new QGridLayout(cadre);
    grille->setContentsMargins(24, 0, 0, 0);
    grille->addWidget(optToutes, 0, 0);
    grille->addWidget(m_optUnePage, 0, 1);
    grille->addWidget(btnChoix, 1, 1, Qt::AlignTop | Qt::AlignLeft);
    grille->addWidget(m_apercu, 1, 0, 1, 2);
    grille->setHorizontalSpacing(24);
    grille->setVerticalSpacing(6);
    grille->setColumnStretch(1, 1);
    grille->setRowStretch(1, 1);
    setFocusProxy(btnChoix);

    // Whoever chooses among the pages of a mosaic wants one.
    for (QRadioButton *option : {optToutes, m_optUnePage})
        connect(option, &QRadioButton::clicked, m_optMosaique, &QRadioButton::click);
    connect(m_apercu, &ApercuPage::pageSaisie, m_optUnePage, &QRadioButton::click);
    connect(btnChoix, &QPushButton::clicked, this, [this, btnChoix] {
        m_optUnePage->click();
        m_apercu->show();
        setFocusProxy(m_apercu);
        m_apercu->setFocus();
        btnChoix->hide();
    });
    return cadre;
}

const ReglageEntier &ChoixPages::reglageLargeur() const {
    return bEtapes() ? reglage::LargeurEtapeMosaique : reglage::LargeurHypotheseMosaique;
}

void ChoixPages::enregistrerOptions() const {
    SYS_EcrireLongRegistration(reglageLargeur(), m_udLargeur->value());
}

void ChoixPages::definirZone(QSizeF zoneMm) {
    m_zoneMm = zoneMm;
    replacerPage();
}

void ChoixPages::replacerPage() {
    m_apercu->dimensionnerPage(taillePage(m_modele.geometrie, m_zoneMm, m_udLargeur->value()));
}

bool ChoixPages::estVueEnsemble() const {
    return !m_optMosaique->isChecked();
}

PlanEntier ChoixPages::cadrer(Cadrage cadrage) const {
    return {m_modele,
            {m_genre, m_cboElements ? m_cboElements->nIndElement() : ModeleEtude::nRacine},
            cadrage};
}

PlanEntier ChoixPages::plan() const {
    return cadrer(estVueEnsemble() ? Cadrage::AvecActeurs : Cadrage::Mosaique);
}

QList<QRectF> ChoixPages::pages(const PlanEntier &plan) const {
    if (m_optUnePage->isChecked())
        return {m_apercu->page()};
    return pagesMosaique(m_modele.geometrie, plan.taille(), m_apercu->page().size());
}
