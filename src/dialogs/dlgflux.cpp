#include "dialogs/dlgflux.h"

#include "dialogs/champtexte.h"
#include "foundation/chaines.h"
#include "foundation/litteraux.h"

#include <QCheckBox>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QTabWidget>
#include <QVBoxLayout>

namespace {

constexpr int nLongueurCondition = 100;

// Enter is left to the dialog, as in a label of one line; with Ctrl it breaks the line.
class ChampLibelle : public ChampTexte {
public:
    using ChampTexte::ChampTexte;

protected:
    void keyPressEvent(QKeyEvent *evenement) override {
        if (evenement->key() != Qt::Key_Return && evenement->key() != Qt::Key_Enter)
            ChampTexte::keyPressEvent(evenement);
        else if (evenement->modifiers() & (Qt::ControlModifier | Qt::ShiftModifier))
            couperLigne();
        else
            evenement->ignore();
    }
};

} // namespace

dlgFlux::dlgFlux(const ModeleEtude &modele, bool bVertical, const tLibelleFlux *flux,
                 QWidget *parent)
    : DialogueSaisie(u"dlgFlux"_qs, u"tabFlux"_qs, parent)
    , m_modele(modele)
    , m_bVertical(bVertical)
    , m_bModification(flux)
    , m_strLibelleInitial(flux ? flux->strLibelle : QString())
    , m_chkCondition(creerControle<QCheckBox>(u"chkCondition"_qs))
    , m_ediCondition(creerControle<QLineEdit>(u"ediCondition"_qs)) {
    setWindowTitle((flux ? u"Modification du flux "_qs : u"Création d'un flux "_qs) +
                   (bVertical ? u"vertical"_qs : u"horizontal"_qs));
    ajouterDescription(flux ? *flux : tLibelleFlux());
}

dlgFlux::dlgFlux(const ModeleEtude &modele, bool bVertical, QWidget *parent)
    : dlgFlux(modele, bVertical, nullptr, parent) {
    m_btnOk->setEnabled(true);
}

dlgFlux::dlgFlux(const ModeleEtude &modele, const FluxChoisi &flux, QWidget *parent)
    : dlgFlux(modele, flux.nIndFluxV, &flux.textes(modele), parent) {
    ajouterDessin(flux);
}

void dlgFlux::ajouterDescription(const tLibelleFlux &flux) {
    auto *ediLibelle = new ChampLibelle(u"ediLibelle"_qs, nLongueurLibelle);
    ediLibelle->definirTexte(flux.strLibelle);
    ediLibelle->setFixedHeight(ediLibelle->hauteur(3));
    m_ediLibelle = ediLibelle;
    m_cadDescription->addWidget(new QLabel(u"Libellé :"_qs));
    m_cadDescription->addWidget(ediLibelle);
    connect(ediLibelle, &QPlainTextEdit::textChanged, this, &dlgFlux::changer);

    definirLigne(*m_ediCondition, flux.strCondition, nLongueurCondition);
    garderPlace(*m_ediCondition); // the line keeps its height
    auto *condition = new QHBoxLayout;
    condition->addWidget(m_chkCondition);
    condition->addWidget(m_ediCondition, 1);
    m_cadDescription->addLayout(condition);

    m_chkCondition->setChecked(flux.bAvecCondition);
    montrerCondition(flux.bAvecCondition);
    connect(m_chkCondition, &QCheckBox::toggled, this, [this](bool bCondition) {
        montrerCondition(bCondition);
        if (bCondition) {
            m_ediCondition->selectAll();
            m_ediCondition->setFocus();
        }
        changer();
    });
    connect(m_ediCondition, &QLineEdit::textChanged, this, &dlgFlux::changer);
    ajouterCommentaire(flux.strCommentaire);
    selectionnerLibelle();
}

void dlgFlux::montrerCondition(bool bCondition) {
    m_ediCondition->setVisible(bCondition);
    m_chkCondition->setText(bCondition ? u"Condition :"_qs : u"Condition"_qs);
}

// A box can only hand its part back to the program: once ticked it is locked.
void dlgFlux::ajouterDessin(const FluxChoisi &flux) {
    QVBoxLayout *cadDessin = ajouterOnglet(u"Dessin"_qs, u"cadDessin"_qs);
    m_onglets->setTabToolTip(1, u"Tracé du flux, position du libellé et du point d'ancrage"_qs);
    const auto ajouter = [&](const QString &strNom, const QString &strTitre, Qt::CheckState etat,
                             bool bVerrouille = false) {
        auto *caseACocher = creerControle<QCheckBox>(strNom, strTitre);
        caseACocher->setCheckState(etat);
        caseACocher->setEnabled(etat == Qt::Unchecked && !bVerrouille);
        connect(caseACocher, &QCheckBox::toggled, this, &dlgFlux::changer);
        cadDessin->addWidget(caseACocher);
        return caseACocher;
    };
    const auto etat = [](bool bAuto) { return bAuto ? Qt::Checked : Qt::Unchecked; };
    const tLibelleFlux &textes = flux.textes(m_modele);
    const bool bUnLien = flux.nIndFluxI;
    m_chkTrace =
        ajouter(u"chkTrace"_qs, u"Tracé automatique du flux"_qs,
                bUnLien ? etat(m_modele.tabFluxI[flux.nIndFluxI].bTraceAuto) : Qt::PartiallyChecked,
                bUnLien && estTraceVerrouille(m_modele, flux.nIndFluxH));
    m_chkLibelle = ajouter(u"chkLibelle"_qs, u"Placement automatique du libellé"_qs,
                           etat(textes.bPosAutoLibelle));
    m_chkAncrage =
        ajouter(u"chkAncrage"_qs, u"Placement automatique du point d'ancrage du libellé"_qs,
                etat(textes.bPosAutoAncrage));
    cadDessin->addStretch();

    connect(m_onglets, &QTabWidget::currentChanged, this, [this](int nOnglet) {
        const QList<QWidget *> dessin{m_chkTrace, m_chkLibelle, m_chkAncrage, m_btnOk,
                                      m_btnAnnuler};
        if (nOnglet == 1)
            (*std::ranges::find_if(dessin, &QWidget::isEnabled))->setFocus();
    });
}

SaisieFlux dlgFlux::saisie() const {
    SaisieFlux saisie;
    saisie.strLibelle = static_cast<ChampTexte *>(m_ediLibelle)->texte();
    saisie.strCommentaire = m_ediCommentaire->texte();
    saisie.bAvecCondition = m_chkCondition->isChecked();
    if (saisie.bAvecCondition)
        saisie.strCondition = texteStocke(m_ediCondition->text());
    const auto coche = [](const QCheckBox *c) { return c && c->checkState() == Qt::Checked; };
    saisie.bTraceAuto = coche(m_chkTrace);
    saisie.bPosAutoLibelle = coche(m_chkLibelle);
    saisie.bPosAutoAncrage = coche(m_chkAncrage);
    return saisie;
}

QString dlgFlux::questionDoublon() const {
    const QString strLibelle = saisie().strLibelle;
    if (strLibelle.isEmpty() ||
        (m_bModification && STR_MemeLibelle(strLibelle, m_strLibelleInitial)))
        return {};
    return questionDoublonFlux(m_modele, m_bVertical, strLibelle, m_bModification);
}
