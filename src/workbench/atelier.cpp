#include "workbench/atelier.h"

#include "dialogs/dialogue.h"
#include "dialogs/editeurlibelle.h"
#include "foundation/chaines.h"
#include "foundation/controles.h"
#include "foundation/litteraux.h"
#include "foundation/menupopup.h"
#include "foundation/reglages.h"
#include "plans/hypotheses/deploiement.h"

#include <QApplication>
#include <QCloseEvent>
#include <QFileInfo>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QTabBar>
#include <QTabWidget>
#include <QVBoxLayout>

namespace {

// The plans are drawn in black on the colour of the windows, and their grid in white. A dark colour
// would hide the plans, and a nearly white one the grid: there they stay on light grey.
int couleurBoutons(const QPalette &palette) {
    const QColor couleur = palette.color(QPalette::Button);
    return couleur.lightness() < 160 || couleur.lightness() > 240
               ? OptionsDessin().lCouleurBoutons
               : couleur.blue() << 16 | couleur.green() << 8 | couleur.red();
}

OptionsDessin optionsEcran(const Reglages &reglages, const QPalette &palette) {
    OptionsDessin o;
    o.bPresenceGrille = reglages.bPresenceGrille;
    o.bPresenceCoordonneesEtapes = reglages.bPresenceCoordonneesEtapes;
    o.bPresenceCoordonneesElements = reglages.bPresenceCoordonneesElements;
    o.lCouleurBoutons = couleurBoutons(palette);
    o.lCouleurFond = reglages.bCouleurFondSysteme ? o.lCouleurBoutons : nBlanc;
    o.couleursJugement = {nBlanc, reglages.lCouleurValide, reglages.lCouleurPartiellementValide,
                          reglages.lCouleurNonValide, reglages.lCouleurAutre};
    return o;
}

} // namespace

Atelier::Atelier(EtudeChargee etude, std::shared_ptr<Connexion> connexion, Cadre &cadre,
                 QWidget *parent)
    : QWidget(parent)
    , m_etude(std::move(etude), std::move(connexion), cadre)
    , m_options(optionsEcran(cadre.reglages(), palette()))
    , m_tabAffichage(creerControle<QTabWidget>(u"tabAffichage"_qs, this))
    , m_etapes(new PageEtapes(modele(), m_options, this))
    , m_hypotheses(new PageHypotheses(modele(), m_etude.etendueArbre(), m_options, this))
    , m_editeur(new EditeurLibelle(QString(), m_etapes->image())) {
    m_tabAffichage->tabBar()->setFocusPolicy(Qt::NoFocus);
    ajouterOnglet(m_etapes, u"Espace 1"_qs);
    ajouterOnglet(m_hypotheses, u"Espace 2"_qs);
    auto *disposition = new QVBoxLayout(this);
    disposition->setContentsMargins(4, 4, 4, 4);
    disposition->addWidget(m_tabAffichage);
    setFocusProxy(m_etapes);

    connect(m_tabAffichage, &QTabWidget::currentChanged, this, [this] {
        setFocusProxy(m_tabAffichage->currentWidget());
        setFocus();
        indiquerVue();
        Q_EMIT etatChange();
    });
    // Also on the tab that is shown already.
    connect(m_tabAffichage, &QTabWidget::tabBarClicked, m_editeur,
            &EditeurLibelle::confirmerEnsuite);
    // Ctrl+Tab goes to the next study, and no menu leads to the actors.
    tournerPar(Qt::CTRL | Qt::Key_PageDown, *this, [this] { tournerOnglets(1); });
    tournerPar(Qt::CTRL | Qt::Key_PageUp, *this, [this] { tournerOnglets(-1); });
    suivrePlan(m_etapes);
    suivrePlan(m_hypotheses);
    connect(&m_etude, &EtudeOuverte::changee, this, &Atelier::montrer);
    connect(&m_etude, &EtudeOuverte::abandonnee, this, [this] {
        QMetaObject::invokeMethod(&cadreFenetre(), &QWidget::close, Qt::QueuedConnection);
    });
    connect(&cadre.annonces, &Annonces::reglagesChanges, this, &Atelier::appliquerReglages);
    montrer();
}

// The pages look at the study, and the features at both.
Atelier::~Atelier() {
    m_editeur->abandonner();
    while (!m_equipements.empty())
        m_equipements.pop_back();
    m_tabAffichage->disconnect(this);
    delete m_tabAffichage;
}

void Atelier::tournerOnglets(int nPas) {
    if (!terminerSaisie())
        return;
    const int nNombre = m_tabAffichage->count();
    m_tabAffichage->setCurrentIndex((m_tabAffichage->currentIndex() + nPas + nNombre) % nNombre);
}

void Atelier::suivrePlan(PagePlan *plan) {
    const auto suivre = [this] {
        if (estEnSaisie())
            m_editeur->move(placeBoite().topLeft());
    };
    // A question can't be asked before the window has its new size.
    for (auto signal : {&PagePlan::defilee, &PagePlan::echelleChangee, &PagePlan::vueBasculee})
        connect(plan, signal, this, [=, this] {
            suivre();
            if (plan != planAffiche())
                return;
            m_editeur->confirmerEnsuite();
            Q_EMIT modesQuittes();
        });
    connect(plan->image(), &ImagePlan::redimensionnee, this, [=, this] {
        suivre();
        if (estEnSaisie() && !m_boite.image->rect().contains(m_editeur->geometry()))
            m_editeur->confirmerEnsuite();
    });
    connect(plan, &PagePlan::echelleChangee, this, &Atelier::etatChange);
    connect(plan, &PagePlan::vueBasculee, this, [this] {
        indiquerVue();
        Q_EMIT etatChange();
    });
}

// What closes with it.
QWidget &Atelier::cadreFenetre() {
    auto *fenetre = qobject_cast<QMdiSubWindow *>(parentWidget());
    return fenetre ? *fenetre : static_cast<QWidget &>(*this);
}

QRect Atelier::placeBoite() const {
    return {m_boite.image->repere().pixel(m_boite.coin), m_boite.taille};
}

void Atelier::mettreDevant() {
    if (auto *fenetre = qobject_cast<QMdiSubWindow *>(parentWidget())) {
        if (fenetre->isMinimized())
            fenetre->showNormal();
        fenetre->mdiArea()->setActiveSubWindow(fenetre);
    }
}

// The headings beside a plan scroll with it, so their boxes are placed like its own.
void Atelier::amenerBoite() {
    mettreDevant();
    PagePlan *plan = m_etapes;
    if (m_hypotheses->isAncestorOf(m_boite.image))
        plan = m_hypotheses;
    m_tabAffichage->setCurrentWidget(plan);
    if (plan->vue().bVue)
        plan->basculerVue();
    const Repere repere = plan->image()->repere();
    const QRect place = placeBoite();
    const PointLogique coin = repere.logique(place.topLeft());
    const PointLogique oppose = repere.logique(place.bottomRight());
    plan->amenerEnVue({coin.x, coin.y, oppose.x, oppose.y});
}

void Atelier::montrer() {
    for (int i = 0; i < m_tabAffichage->count(); ++i)
        m_tabAffichage->setTabText(i, composerMenu(m_motifsOnglets.at(i), modele().Chaines));
    setWindowTitle(STR_Abreger(modele().strLibelleModele, nLongueurLibelle) + u" : "_qs +
                   STR_Abreger(modele().strLibelleEtude, nLongueurLibelle) + u" ["_qs +
                   QFileInfo(m_etude.connexion()->chemin()).fileName() + u']');
    m_etapes->actualiser();
    m_hypotheses->actualiser();
    Q_EMIT etatChange();
}

void Atelier::appliquerReglages() {
    m_options = optionsEcran(cadre().reglages(), palette());
    montrer();
}

PagePlan *Atelier::planAffiche() const {
    return qobject_cast<PagePlan *>(m_tabAffichage->currentWidget());
}

void Atelier::ajouterOnglet(QWidget *page, const QString &strMotif) {
    page->setAutoFillBackground(true);
    m_motifsOnglets.append(strMotif);
    m_tabAffichage->addTab(page, composerMenu(strMotif, modele().Chaines));
}

void Atelier::afficher(Onglet onglet) {
    m_tabAffichage->setCurrentIndex(int(onglet));
}

EtatEtude Atelier::etat() const {
    EtatEtude etat;
    etat.onglet = Onglet(m_tabAffichage->currentIndex());
    etat.bAdministration = m_etude.bAdministration();
    etat.bCommentaire = modele().bCommentaire;
    etat.bCoordonnees = etat.onglet == Onglet::Etapes ? m_options.bPresenceCoordonneesEtapes
                                                      : etat.onglet == Onglet::Hypotheses &&
                                                            m_options.bPresenceCoordonneesElements;
    etat.etapes = {modele().tabEtapes.estVide(), m_etapes->vue().bVue, m_etapes->vue().nIndiceZoom};
    etat.hypotheses = {!modele().tabElements[ModeleEtude::nRacine].nIndPremierFils,
                       m_hypotheses->vue().bVue, m_hypotheses->vue().nIndiceZoom};
    etat.bToutDeploye = TesterToutDeploiement(modele());
    etat.bToutReplie = TesterToutRepliement(modele());
    return etat;
}

bool Atelier::estCourant() const {
    const auto *fenetre = qobject_cast<QMdiSubWindow *>(parentWidget());
    const QMdiArea *zone = fenetre ? fenetre->mdiArea() : nullptr;
    return !zone || zone->currentSubWindow() == fenetre;
}

bool Atelier::saisir(Dialogue &dialogue, const std::function<Edition()> &edition) {
    connect(&m_etude, &EtudeOuverte::abandonnee, &dialogue, &QDialog::reject);
    dialogue.enregistrerPar([this, edition] { return m_etude.executer(edition()); });
    return m_etude.bAdministration() && dialogue.exec() == QDialog::Accepted;
}

void Atelier::editerSurPlace(const BoiteSaisie &boite,
                             std::function<Edition(const QString &)> edition, Boutons boutons) {
    ouvrirBoite(boite, [this, editer = std::move(edition), boutons](const QString &strTexte) {
        Edition changement = editer(strTexte);
        for (const QString &strQuestion : std::exchange(changement.questions, {})) {
            const Reponse reponse = MSG_Afficher(strQuestion, boutons, u"ModifierLibelle"_qs);
            if (reponse != Reponse::Oui)
                return reponse == Reponse::Non;
        }
        return m_etude.executer(changement) || !changement.aUnEffet() || !m_etude.bAdministration();
    });
}

void Atelier::ouvrirBoite(const BoiteSaisie &boite, std::function<bool(const QString &)> valider) {
    if (!terminerSaisie())
        return;
    m_boite = boite;
    amenerBoite();
    const auto validerOuReprendre = [this, valider = std::move(valider)](const QString &strTexte) {
        const bool bFermer = valider(strTexte);
        if (!bFermer)
            amenerBoite();
        return bFermer;
    };
    m_editeur->setObjectName(boite.strNom);
    m_editeur->setParent(boite.image);
    QFont police = m_editeur->font();
    police.setPixelSize(boite.nTaille);
    m_editeur->setFont(police);
    if (boite.fond)
        m_editeur->ouvrirBoite(placeBoite(), *boite.fond, boite.strTexte, validerOuReprendre);
    else
        m_editeur->ouvrirTexte(placeBoite(), boite.strTexte, cadre().mesure(), validerOuReprendre);
}

bool Atelier::estEnSaisie() const {
    return m_editeur->estOuvert();
}

bool Atelier::terminerSaisie() {
    const bool bAdministration = m_etude.bAdministration();
    m_editeur->confirmer();
    Q_EMIT modesQuittes();
    return !estEnSaisie() && m_etude.bAdministration() == bAdministration;
}

void Atelier::indiquerVue() {
    if (etat().bVueAffichee())
        cadre().indiquer(strIndicationVue.toString());
    else
        cadre().maintenir({});
}

void Atelier::changeEvent(QEvent *evenement) {
    QWidget::changeEvent(evenement);
    if (evenement->type() == QEvent::PaletteChange)
        appliquerReglages();
}

// The right to edit ends here, not with the object, which Qt deletes later: by then the same user
// may have opened the study again.
void Atelier::closeEvent(QCloseEvent *evenement) {
    if (fermerApresMenu(cadreFenetre(), *evenement))
        return;
    // What is open has to come back to its command first, and what is being typed is stored.
    if (QApplication::activeModalWidget() || !terminerSaisie())
        return evenement->ignore();
    m_etude.rendreVerrou();
    QWidget::closeEvent(evenement);
}
