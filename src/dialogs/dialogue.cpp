#include "dialogs/dialogue.h"

#include "foundation/menupopup.h"
#include "foundation/reglages.h"

#include <QCheckBox>
#include <QDialogButtonBox>
#include <QGuiApplication>
#include <QHideEvent>
#include <QLabel>
#include <QPushButton>
#include <QRadioButton>
#include <QScreen>
#include <QShortcut>
#include <QStyle>
#include <QTabBar>
#include <QTabWidget>
#include <QToolButton>
#include <QVBoxLayout>

namespace {

// A group of options is one stop, the chosen one: the arrows lead to the others. The buttons of a
// toolbar are stops, though a click gives them no focus.
bool estUnArret(const QWidget &controle) {
    if (const auto *option = qobject_cast<const QRadioButton *>(&controle))
        return option->isChecked();
    return controle.focusPolicy() & Qt::TabFocus || qobject_cast<const QToolButton *>(&controle);
}

// The controls that are shown, in the order of their layouts.
void listerControles(const QLayout &disposition, QWidgetList &controles) {
    for (int i = 0; i < disposition.count(); ++i) {
        QLayoutItem *place = disposition.itemAt(i);
        QWidget *controle = place->widget();
        if (const auto *onglets = qobject_cast<QTabWidget *>(controle))
            controle = onglets->currentWidget();
        if (const QLayout *interieure = controle ? controle->layout() : place->layout())
            listerControles(*interieure, controles);
        else if (controle && controle->isVisible())
            controles.append(controle);
    }
}

} // namespace

// It hangs on the main window: under a study's, Ctrl+Tab would go to the next study, not to the
// dialog's next tab.
Dialogue::Dialogue(const QString &strNom, QWidget *parent)
    : QDialog(parent ? parent->window() : nullptr,
              Qt::CustomizeWindowHint | Qt::WindowTitleHint | Qt::WindowCloseButtonHint)
    , m_contenu(new QVBoxLayout)
    , m_boutons(new QDialogButtonBox(this))
    , m_btnOk(m_boutons->addButton(u"OK"_qs, QDialogButtonBox::AcceptRole))
    , m_btnAnnuler(m_boutons->addButton(u"Annuler"_qs, QDialogButtonBox::RejectRole))
    , m_pied(new QHBoxLayout) {
    setObjectName(strNom);
    m_btnOk->setObjectName(u"btnOk"_qs);
    m_btnOk->setDefault(true);
    m_btnAnnuler->setObjectName(u"btnAnnuler"_qs);
    connect(m_boutons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(m_boutons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    // As a key, Ctrl+Tab wouldn't reach the tabs from the buttons, nor from a drop-down list.
    new QShortcut(Qt::CTRL | Qt::Key_Tab, this, [this] { changerOnglet(1); });
    new QShortcut(Qt::CTRL | Qt::SHIFT | Qt::Key_Tab, this, [this] { changerOnglet(-1); });

    auto *disposition = new QVBoxLayout(this);
    disposition->addLayout(m_contenu, 1);
    disposition->addLayout(m_pied);
    m_pied->addWidget(m_boutons);
}

void Dialogue::enregistrerPar(std::function<bool()> enregistrer) {
    m_enregistrer = std::move(enregistrer);
}

void Dialogue::done(int nResultat) {
    if (nResultat != Accepted || !m_enregistrer || m_enregistrer())
        QDialog::done(nResultat);
}

void Dialogue::ajouterLegende(const QString &strNom, const QString &strTexte) {
    m_contenu->insertWidget(0, creerParagraphe(strNom, strTexte));
}

void Dialogue::ajouterAuPied(QWidget *controle) {
    m_pied->insertWidget(0, controle, 1);
}

// Qt's own chain follows the order in which the controls were made, and takes a container with a
// focus proxy for a stop: it would skip controls, or never leave a page.
bool Dialogue::focusNextPrevChild(bool bSuivant) {
    QWidgetList controles;
    listerControles(*layout(), controles);
    if (!bSuivant)
        std::ranges::reverse(controles);
    const auto courant = std::ranges::find_if(
        controles, [this](QWidget *controle) { return controle->isAncestorOf(focusWidget()); });
    if (courant != controles.end())
        std::ranges::rotate(controles, courant + 1);
    for (QWidget *controle : std::as_const(controles)) {
        if (controle->isEnabled() && estUnArret(*controle)) {
            setAttribute(Qt::WA_KeyboardFocusChange);
            controle->setFocus(bSuivant ? Qt::TabFocusReason : Qt::BacktabFocusReason);
            return true;
        }
    }
    return false;
}

// The strip of tabs that holds the focus, or else the outermost one.
void Dialogue::changerOnglet(int nPas) {
    auto *onglets = findChild<QTabWidget *>();
    for (QWidget *controle = focusWidget(); controle; controle = controle->parentWidget()) {
        if (auto *proches = qobject_cast<QTabWidget *>(controle)) {
            onglets = proches;
            break;
        }
    }
    if (onglets && onglets->isEnabled())
        onglets->setCurrentIndex((onglets->currentIndex() + nPas + onglets->count()) %
                                 onglets->count());
}

// Qt would give it two thirds of the screen at most, or else any size that it asks for. The frame
// isn't known yet: there is room for two title bars.
void Dialogue::showEvent(QShowEvent *evenement) {
    const int nCadre = 2 * style()->pixelMetric(QStyle::PM_TitleBarHeight, nullptr, this);
    const QSize voulue = testAttribute(Qt::WA_Resized) ? size() : size().expandedTo(sizeHint());
    if (!evenement->spontaneous())
        resize(voulue.boundedTo(screen()->availableSize() - QSize(nCadre, nCadre)));
    QDialog::showEvent(evenement);
}

void Dialogue::closeEvent(QCloseEvent *evenement) {
    if (!fermerApresMenu(*this, *evenement))
        QDialog::closeEvent(evenement);
}

// A dialog that closes right behind its message box leaves some desktops without focus.
void Dialogue::hideEvent(QHideEvent *evenement) {
    QDialog::hideEvent(evenement);
    if (!evenement->spontaneous() && parentWidget() &&
        QGuiApplication::applicationState() == Qt::ApplicationActive)
        parentWidget()->activateWindow();
}

QTabWidget *creerOnglets(const QString &strNom) {
    auto *onglets = creerControle<QTabWidget>(strNom);
    onglets->tabBar()->setFocusPolicy(Qt::NoFocus);
    QObject::connect(onglets, &QTabWidget::currentChanged, onglets, [onglets] {
        if (QWidget *page = onglets->currentWidget(); page && page->focusProxy())
            page->setFocus();
    });
    return onglets;
}

QVBoxLayout *ajouterPage(QTabWidget *onglets, const QString &strTitre, const QString &strCadre,
                         QWidget *premier) {
    auto *cadre = creerControle<QWidget>(strCadre);
    onglets->addTab(cadre, strTitre);
    cadre->setFocusProxy(premier);
    return new QVBoxLayout(cadre);
}

QCheckBox *creerOption(const QString &strNom, const QString &strTexte,
                       const ReglageEntier &reglage) {
    auto *option = creerControle<QCheckBox>(strNom, strTexte);
    option->setChecked(SYS_LireLongRegistration(reglage));
    return option;
}
