#include "frame/dlgouvrir.h"

#include "foundation/icones.h"
#include "frame/choixbase.h"
#include "frame/grilleetudes.h"

#include <QPushButton>
#include <QTabBar>
#include <QTabWidget>
#include <QVBoxLayout>

dlgOuvrir::dlgOuvrir(Mode mode, const QList<tModele> &modeles,
                     const std::optional<tEtudeRecente> &courante, QWidget *parent)
    : QDialog(parent)
    , m_choix(new ChoixBase(ChoixBase::Existante, modeles, courante))
    , m_griRecent(new GrilleEtudes(GrilleEtudes::PlusieursBases))
    , m_tabOuvrir(new QTabWidget) {
    setObjectName(u"dlgOuvrir"_qs);
    setWindowTitle(mode == Ouverture ? u"Ouvrir..."_qs : u"Détruire..."_qs);
    if (mode == Destruction)
        setWindowIcon(icone(u"Detruire"_qs));
    m_griRecent->setObjectName(u"griRecent"_qs);
    m_griRecent->remplir(LireEtudesRecentes());
    m_tabOuvrir->setObjectName(u"tabOuvrir"_qs);
    m_tabOuvrir->tabBar()->setFocusPolicy(Qt::NoFocus);
    m_tabOuvrir->addTab(m_choix, u"Existant"_qs);
    auto *cadRecent = new QWidget;
    cadRecent->setObjectName(u"cadRecent"_qs);
    (new QVBoxLayout(cadRecent))->addWidget(m_griRecent);
    m_tabOuvrir->addTab(cadRecent, u"Récent"_qs);

    auto *disposition = new QVBoxLayout(this);
    disposition->addWidget(m_tabOuvrir, 1);
    disposition->addLayout(m_choix->creerPied(*this));

    const auto etablirOk = [this] { m_choix->btnOk()->setEnabled(grille()->rowCount() > 0); };
    connect(m_choix, &ChoixBase::verifie, this, etablirOk);
    connect(m_tabOuvrir, &QTabWidget::currentChanged, this, [this, etablirOk] {
        etablirOk();
        grille()->setFocus();
    });
    connect(m_choix, &ChoixBase::baseChoisie, this, [this] {
        if (grille()->rowCount())
            m_choix->grille()->setFocus();
    });
    for (GrilleEtudes *grille : {m_choix->grille(), m_griRecent})
        connect(grille, &GrilleEtudes::cellDoubleClicked, this, &dlgOuvrir::accept);
    if (courante)
        grille()->setFocus();
    etablirOk();
}

GrilleEtudes *dlgOuvrir::grille() const {
    return m_tabOuvrir->currentWidget() == m_choix ? m_choix->grille() : m_griRecent;
}

std::optional<tEtudeRecente> dlgOuvrir::etudeChoisie() const {
    return grille()->choisie();
}
