#include "proofs/dlgjugement.h"

#include "casefile/tablespreuves.h"
#include "dialogs/champtexte.h"
#include "foundation/chaines.h"
#include "foundation/icones.h"
#include "proofs/dlgpreuves.h"
#include "proofs/vuequadrillage.h"
#include "workbench/atelier.h"

#include <QButtonGroup>
#include <QPushButton>
#include <QRadioButton>
#include <QTabWidget>
#include <QVBoxLayout>

using namespace preuves;

dlgJugement::dlgJugement(Atelier &atelier, int nIndElement)
    : Dialogue(u"dlgJugement"_qs, &atelier)
    , m_atelier(atelier)
    , m_descendance(atelier.modele(), nIndElement)
    , m_preuves(lirePreuvesElements(*atelier.etude().connexion(), m_descendance.identifiants()))
    , m_griHypotheses(creerControle<VueQuadrillage>(u"griHypotheses"_qs))
    , m_optJugement(new QButtonGroup(this))
    , m_ediJustification(new ChampTexte(u"ediJustification"_qs))
    , m_btnPreuves(creerControle<QPushButton>(u"btnPreuves"_qs)) {
    const Vocabulaire &Chaines = atelier.modele().Chaines;
    const tElement &juge = atelier.modele().tabElements[nIndElement];
    const QString strGenre = juge.nType == TypeElement::Etape ? u"Etape"_qs : u"Hypothese"_qs;
    setObjectName(objectName() + strGenre);
    setWindowTitle(u"Jugement..."_qs);
    m_btnPreuves->setIcon(icone(u"Preuves"_qs));
    m_btnPreuves->setText(composerMenu(u"Accès aux %1 ([témoins]/[pièces])", Chaines,
                                       {composer(u"[preuves]", Chaines).toLower()}));

    ajouterLegende(u"sta"_qs + strGenre,
                   legende(Chaines, conceptElement(juge.nType), juge.strLibelle));
    m_contenu->addWidget(m_griHypotheses, 1);
    auto *bas = new QHBoxLayout;
    m_contenu->addLayout(bas);
    bas->addWidget(construireOnglets(juge), 1);
    bas->addWidget(m_btnPreuves, 0, Qt::AlignTop);

    connect(m_griHypotheses, &VueQuadrillage::activeChangee, this,
            [this] { m_btnPreuves->setEnabled(m_descendance.element(m_griHypotheses->active())); });
    connect(m_griHypotheses, &VueQuadrillage::doubleClic, m_btnPreuves, &QPushButton::click);
    connect(m_btnPreuves, &QPushButton::clicked, this, &dlgJugement::etablirPreuves);
    const auto changer = [this] { m_btnOk->setEnabled(true); };
    connect(m_optJugement, &QButtonGroup::idToggled, this, changer);
    connect(m_ediJustification, &ChampTexte::textChanged, this, changer);

    m_btnOk->setEnabled(false);
    m_btnPreuves->setEnabled(false);
    montrer({});
    m_griHypotheses->setFocus();
}

QWidget *dlgJugement::construireOnglets(const tElement &juge) {
    m_ediJustification->definirTexte(juge.strJustification);
    QTabWidget *onglets = creerOnglets(u"tabJugement"_qs);
    ajouterOptions(*ajouterPage(onglets, u"Jugement"_qs, u"cadJugement"_qs, m_griHypotheses), juge);
    ajouterPage(onglets, u"Justification"_qs, u"cadJustification"_qs, m_ediJustification)
        ->addWidget(m_ediJustification);
    return onglets;
}

void dlgJugement::ajouterOptions(QVBoxLayout &disposition, const tElement &juge) {
    const Vocabulaire &Chaines = m_atelier.modele().Chaines;
    for (int n = 0; n < std::ssize(m_atelier.options().couleursJugement); ++n) {
        auto *option = creerControle<QRadioButton>(
            u"optJugement_%1"_qs.arg(n),
            STR_DoublerEsperluettes(libelleJugement(Chaines, conceptElement(juge.nType), n)));
        option->setChecked(n == juge.nJugement);
        m_optJugement->addButton(option, n);
        disposition.addWidget(option);
    }
}

Jugement dlgJugement::jugement() const {
    return {m_optJugement->checkedId(), m_ediJustification->texte()};
}

void dlgJugement::montrer(Cellule active) {
    m_griHypotheses->montrer(
        m_descendance.disposer(m_preuves, m_atelier.options().couleursJugement), active);
}

void dlgJugement::etablirPreuves() {
    static const QString debuts[] = {u"de l'hypothèse : "_qs, u"de l'argument : "_qs,
                                     u"du contre argument : "_qs};
    m_griHypotheses->setFocus();
    const Cellule active = m_griHypotheses->active();
    const int nIndElement = m_descendance.element(active);
    const tElement fils = m_atelier.modele().tabElements[nIndElement];
    const auto editer = [&] {
        dlgPreuves dialogue(m_atelier, {.nIndElement = nIndElement},
                            debuts[fils.nType - TypeElement::Hypothese] + fils.strLibelle, this);
        if (dialogue.exec() == QDialog::Accepted) {
            m_preuves.insert(fils.lId, dialogue.resultat());
            montrer(active);
        }
    };
    tenter(editer, u"btnPreuves_Click"_qs);
}
