#include "frame/dlgouvrir.h"

#include "foundation/icones.h"
#include "frame/choixbase.h"
#include "frame/grilleetudes.h"

#include <QLabel>
#include <QPushButton>
#include <QTabWidget>
#include <QVBoxLayout>

dlgOuvrir::dlgOuvrir(Mode mode, const QList<tModele> &modeles,
                     const std::optional<tEtudeRecente> &courante, QWidget *parent)
    : Dialogue(u"dlgOuvrir"_qs, parent)
    , m_choix(new ChoixBase(ChoixBase::Existante, modeles, courante))
    , m_griRecent(creerControle<GrilleEtudes>(u"griRecent"_qs, GrilleEtudes::PlusieursBases))
    , m_tabOuvrir(creerOnglets(u"tabOuvrir"_qs)) {
    setWindowTitle(mode == Ouverture ? u"Ouvrir..."_qs : u"Détruire..."_qs);
    if (mode == Destruction)
        setWindowIcon(icone(u"Detruire"_qs));
    m_griRecent->remplir(LireEtudesRecentes());
    m_tabOuvrir->addTab(m_choix, u"Existant"_qs);
    ajouterPage(m_tabOuvrir, u"Récent"_qs, u"cadRecent"_qs)->addWidget(m_griRecent);
    m_contenu->addWidget(m_tabOuvrir);
    ajouterAuPied(m_choix->information());

    const auto etablirOk = [this] { m_btnOk->setEnabled(grille()->rowCount() > 0); };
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
    else
        m_choix->donnerFocusChemin();
    etablirOk();
}

GrilleEtudes *dlgOuvrir::grille() const {
    return m_tabOuvrir->currentWidget() == m_choix ? m_choix->grille() : m_griRecent;
}

std::optional<tEtudeRecente> dlgOuvrir::etudeChoisie() const {
    return grille()->choisie();
}
