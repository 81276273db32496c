#include "study/wndetude.h"

#include <QTabWidget>
#include <QVBoxLayout>

wndEtude::wndEtude(ModeleEtude modele, Cadre &cadre, QWidget *parent)
    : QWidget(parent)
    , m_cadre(cadre)
    , m_modele(std::move(modele))
    , m_tabAffichage(new QTabWidget(this)) {
    m_tabAffichage->setObjectName(u"tabAffichage"_qs);
    const std::pair<const char16_t *, const char16_t *> pages[] = {
        {u"cadEtapes", u"Plan Étapes"},
        {u"cadHypotheses", u"Plan Hypothèses"},
        {u"cadTemoins", u"Témoins"},
        {u"cadPieces", u"Pièces"},
        {u"cadActeurs", u"Acteurs"}};
    for (const auto &[nom, titre] : pages) {
        auto *page = new QWidget;
        page->setObjectName(QString::fromUtf16(nom));
        m_tabAffichage->addTab(page, QString::fromUtf16(titre));
    }
    auto *disposition = new QVBoxLayout(this);
    disposition->setContentsMargins(4, 4, 4, 4);
    disposition->addWidget(m_tabAffichage);
    connect(m_tabAffichage, &QTabWidget::currentChanged, this, &wndEtude::etatChange);
}

Onglet wndEtude::onglet() const {
    return Onglet(m_tabAffichage->currentIndex());
}

void wndEtude::afficherOnglet(Onglet onglet) {
    m_tabAffichage->setCurrentIndex(int(onglet));
}

EtatEtude wndEtude::etat() const {
    EtatEtude etat;
    etat.onglet = onglet();
    etat.bCommentaire = m_modele.bCommentaire;
    etat.etapes.bVide = m_modele.tabEtapes.estVide();
    etat.hypotheses.bVide = !m_modele.tabElements[ModeleEtude::nRacine].nIndPremierFils;
    return etat;
}

void wndEtude::mnuEdition_Click(int) {}

void wndEtude::mnuEditionCopier_Click(int) {}

void wndEtude::mnuAffichage_Click(int nIndex) {
    if (nIndex >= 1 && nIndex <= 4)
        afficherOnglet(Onglet(nIndex - 1));
}

void wndEtude::SortirModeGestionShift() {}
