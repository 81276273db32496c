#include "print/choiximprimante.h"

#include "foundation/controles.h"
#include "foundation/icones.h"
#include "foundation/message.h"
#include "foundation/reglages.h"
#include "print/imprimante.h"

#include <QActionGroup>
#include <QComboBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QPushButton>
#include <QToolBar>

namespace {

// As the settings hold them.
constexpr int nPortrait = 1, nPaysage = 2;

} // namespace

QPageLayout::Orientation orientationRetenue(const Reglages &reglages) {
    return reglages.nOrientation == nPortrait ? QPageLayout::Portrait : QPageLayout::Landscape;
}

ChoixImprimante::ChoixImprimante(Imprimante &imprimante, QWidget *parent)
    : QGroupBox(u"Imprimante"_qs, parent), m_imprimante(imprimante) {
    const QStringList noms = Imprimante::noms();
    imprimante.remplacerSiAbsente();

    auto *cboImprimantes = creerControle<QComboBox>(u"cboImprimantes"_qs);
    cboImprimantes->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    cboImprimantes->addItems(noms);
    cboImprimantes->setCurrentText(imprimante.nom());
    connect(cboImprimantes, &QComboBox::currentTextChanged, this, [this](const QString &strNom) {
        m_imprimante.choisir(strNom);
        montrer();
    });

    auto *btnProprietes = creerControle<QPushButton>(u"btnProprietes"_qs, u"Propriétés..."_qs);
    btnProprietes->setAutoDefault(false);
    connect(btnProprietes, &QPushButton::clicked, this, &ChoixImprimante::regler);
    m_staOrientation = creerControle<QLabel>(u"staOrientation"_qs);
    m_staOrientation->setMinimumWidth(24 * fontMetrics().averageCharWidth()); // for either text

    // One row: a small screen needs its height for the preview.
    auto *rangee = new QHBoxLayout(this);
    rangee->addWidget(cboImprimantes, 1);
    rangee->addWidget(btnProprietes);
    rangee->addWidget(creerOrientations());
    rangee->addWidget(m_staOrientation);
    montrer();
}

QToolBar *ChoixImprimante::creerOrientations() {
    auto *tobOrientation = creerControle<QToolBar>(u"tobOrientation"_qs);
    auto *groupe = new QActionGroup(this);
    const auto ajouter = [&](const QString &strCle, QPageLayout::Orientation orientation) {
        QAction *action = groupe->addAction(ajouterBouton(tobOrientation, strCle, strCle, strCle));
        action->setCheckable(true);
        connect(action, &QAction::triggered, this, [=, this] { orienter(orientation); });
        return action;
    };
    m_portrait = ajouter(u"Portrait"_qs, QPageLayout::Portrait);
    m_paysage = ajouter(u"Paysage"_qs, QPageLayout::Landscape);
    return tobOrientation;
}

void ChoixImprimante::orienter(QPageLayout::Orientation orientation) {
    tenter([&] {
        m_imprimante.orienter(orientation);
        SYS_EcrireLongRegistration(reglage::Orientation,
                                   orientation == QPageLayout::Portrait ? nPortrait : nPaysage);
    });
    montrer(); // a refusal releases the button
}

void ChoixImprimante::regler() {
    tenter([&] {
        if (m_imprimante.regler(this))
            montrer();
    });
}

void ChoixImprimante::montrer() {
    const bool bPortrait = m_imprimante.orientation() == QPageLayout::Portrait;
    (bPortrait ? m_portrait : m_paysage)->setChecked(true);
    m_staOrientation->setText(bPortrait ? u"Orientation : Portrait"_qs
                                        : u"Orientation : Paysage"_qs);
    Q_EMIT pageChangee();
}
