#include "print/dlgimprimer.h"

#include "foundation/chaines.h"
#include "foundation/sablier.h"
#include "print/choiximprimante.h"
#include "print/choixpages.h"
#include "print/impressionplan.h"
#include "print/impressiontableau.h"
#include "print/imprimante.h"
#include "print/parametresimpression.h"
#include "reports/pageetat.h"
#include "workbench/atelier.h"

#include <QBoxLayout>
#include <QPushButton>
#include <QTabWidget>

namespace {

// Of tabChoix.
enum Choix { ChoixEtapes, ChoixHypotheses, ChoixTableau };

// It belongs to the main window: all studies share it while the program runs.
Imprimante &imprimanteRetenue(Atelier &atelier) {
    QWidget *fenetre = atelier.window();
    auto *imprimante = fenetre->findChild<Imprimante *>(QString(), Qt::FindDirectChildrenOnly);
    return imprimante ? *imprimante
                      : *new Imprimante(orientationRetenue(atelier.cadre().reglages()), fenetre);
}

// Printers that write files name them after the first 60 characters or so: there each table of a
// selection differs, even where two labels begin alike, and so does the same table of two studies.
QString nomDocument(const Etat &etat, const QString &strEtude, int nRang, int nNombre) {
    QString strRang, strArticle;
    if (etat.strArticle) {
        strRang = u" (%1 sur %2)"_qs.arg(nRang).arg(nNombre);
        strArticle = u" - "_qs + STR_SurUneLigne(*etat.strArticle);
    }
    const QString strTableau = STR_Abreger(etat.strTitre, 36 - int(strRang.size())) + strRang;
    return strTableau + u" - "_qs + STR_Abreger(strEtude, 57 - int(strTableau.size())) + strArticle;
}

} // namespace

dlgImprimer::dlgImprimer(Atelier &atelier, Imprimante &imprimante)
    : DialogueTache(u"dlgImprimer"_qs, &atelier)
    , m_modele(atelier.modele())
    , m_options(atelier.options())
    , m_connexion(atelier.etude().connexion())
    , m_imprimante(imprimante) {
    const Sablier sablier;
    setWindowTitle(u"Imprimer..."_qs);
    auto *cadImprimante = creerControle<ChoixImprimante>(u"cadImprimante"_qs, imprimante, this);
    m_tabImprimer = creerOnglets(u"tabImprimer"_qs);
    m_tabChoix = creerOnglets(u"tabChoix"_qs);
    m_tabChoix->setUsesScrollButtons(false);
    m_tabChoix->setElideMode(Qt::ElideMiddle);
    m_contenu->addWidget(m_tabImprimer);
    QVBoxLayout *cadChoix = ajouterPage(m_tabImprimer, u"Choix"_qs, u"cadChoix"_qs, cadImprimante);
    cadChoix->addWidget(cadImprimante);
    cadChoix->addWidget(m_tabChoix, 1);

    m_etapes = new ChoixPages(m_modele, GenrePlan::Etapes, m_options);
    m_hypotheses = new ChoixPages(m_modele, GenrePlan::Hypotheses, m_options);
    m_etat = new PageEtat(atelier.etude());
    ajouterChoix(u"cadEtapes"_qs, u"Graphique du plan '[Étapes]'"_qs, m_etapes);
    ajouterChoix(u"cadHypotheses"_qs, u"Graphique du plan '[Hypothèses]'"_qs, m_hypotheses);
    ajouterChoix(u"cadEtat"_qs, u"Etat (tableau)"_qs, m_etat);

    m_parametres = new ParametresImpression;
    ajouterPage(m_tabImprimer, u"Paramètres"_qs, u"cadParametres"_qs, m_parametres)
        ->addWidget(m_parametres);

    connect(cadImprimante, &ChoixImprimante::pageChangee, this, &dlgImprimer::mesurer);
    connect(m_tabChoix, &QTabWidget::currentChanged, this, &dlgImprimer::autoriser);
    connect(m_etat, &PageEtat::cochesChangees, this, &dlgImprimer::autoriser);
    mesurer();
    cadImprimante->setFocus();
    resize(sizeHint().expandedTo({620, 560}).boundedTo({1000, 700}));
}

void dlgImprimer::ajouterChoix(const QString &strCadre, const QString &strTitre, QWidget *page) {
    ajouterPage(m_tabChoix, composerMenu(strTitre, m_modele.Chaines), strCadre, page)
        ->addWidget(page);
}

void dlgImprimer::mesurer() {
    for (ChoixPages *choix : {m_etapes, m_hypotheses})
        choix->definirZone(m_imprimante.zoneMm());
}

void dlgImprimer::autoriser() {
    m_btnOk->setEnabled(m_tabChoix->currentIndex() != ChoixTableau || m_etat->bElementsCoches());
}

// What can't be remembered is printed all the same.
void dlgImprimer::enregistrerOptions() const {
    tenter([&] {
        m_parametres->enregistrerOptions();
        m_etapes->enregistrerOptions();
        m_hypotheses->enregistrerOptions();
        m_etat->enregistrerOptions();
    });
}

void dlgImprimer::accept() {
    enregistrerOptions();
    m_tabImprimer->setCurrentIndex(0);
    accomplir(*m_tabImprimer, [this] { return imprimer(); });
}

bool dlgImprimer::imprimer() {
    switch (m_tabChoix->currentIndex()) {
    case ChoixEtapes:
        return imprimerPlan(*m_etapes, m_modele.Chaines.mot(Concept::Etape, Tournure::Pluriel));
    case ChoixHypotheses:
        return imprimerPlan(*m_hypotheses,
                            m_modele.Chaines.mot(Concept::Hypothese, Tournure::Pluriel));
    default:
        return ImprimerEtat();
    }
}

bool dlgImprimer::imprimerPlan(const ChoixPages &choix, const QString &strPlan) {
    const PlanEntier plan = choix.plan();
    const OptionsDessin options = m_parametres->colorer(m_options);
    if (estAnnule())
        return false;
    if (choix.estVueEnsemble()) {
        const QString strTitre =
            composer(u"Vue d'ensemble du plan '%^1'", m_modele.Chaines, {strPlan});
        ImpressionVue(
            m_imprimante, plan, options,
            m_parametres->enTete(strTitre, std::nullopt, origineEtat(m_modele, *m_connexion)));
    } else {
        ImpressionMosaique(m_imprimante, plan, options, choix.pages(plan),
                           [this] { return estAnnule(); });
    }
    return true;
}

bool dlgImprimer::ImprimerEtat() {
    const QList<Etat> etats = m_etat->elaborer();
    int nNbImprimes = 0;
    for (const Etat &etat : etats) {
        if (estAnnule())
            break;
        imprimerTableau(
            m_imprimante,
            nomDocument(etat, m_modele.strLibelleEtude, ++nNbImprimes, int(etats.size())),
            m_parametres->enTete(etat.strTitre, etat.strArticle, m_etat->strOrigine()),
            etat.tableau, [this] { return estAnnule(); });
    }
    return nNbImprimes > 0;
}

void brancherImpression(Atelier &atelier) {
    atelier.commandes().brancher(Commande::Imprimer, [&atelier] {
        if (atelier.etude().estActuelle())
            dlgImprimer(atelier, imprimanteRetenue(atelier)).exec();
    });
}
