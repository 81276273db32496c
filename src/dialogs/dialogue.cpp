#include "dialogs/dialogue.h"

#include "foundation/reglages.h"

#include <QCheckBox>
#include <QDialogButtonBox>
#include <QLabel>
#include <QPushButton>
#include <QTabBar>
#include <QTabWidget>
#include <QVBoxLayout>

// It hangs on the main window: under a study's, Ctrl+Tab would go to the next study, not to the
// dialog's next tab.
Dialogue::Dialogue(const QString &strNom, QWidget *parent)
    : QDialog(parent ? parent->window() : nullptr,
              Qt::CustomizeWindowHint | Qt::WindowTitleHint | Qt::WindowCloseButtonHint)
    , m_contenu(new QVBoxLayout)
    , m_boutons(new QDialogButtonBox(this))
    , m_btnOk(m_boutons->addButton(u"OK"_qs, QDialogButtonBox::AcceptRole))
    , m_btnAnnuler(m_boutons->addButton(u"Annuler"_qs, QDialogButtonBox::RejectRole)) {
    setObjectName(strNom);
    m_btnOk->setObjectName(u"btnOk"_qs);
    m_btnOk->setDefault(true);
    m_btnAnnuler->setObjectName(u"btnAnnuler"_qs);
    connect(m_boutons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(m_boutons, &QDialogButtonBox::rejected, this, &QDialog::reject);

    auto *disposition = new QVBoxLayout(this);
    disposition->addLayout(m_contenu, 1);
    disposition->addWidget(m_boutons);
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

void Dialogue::ajouterLegende(const QString &strNom, const QString &strTexte) {
    auto *legende = creerControle<QLabel>(strNom);
    legende->setTextFormat(Qt::PlainText);
    legende->setWordWrap(true);
    legende->setText(strTexte);
    m_contenu->insertWidget(0, legende);
}
