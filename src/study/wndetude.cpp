#include "study/wndetude.h"

#include "commands/libelles.h"
#include "foundation/message.h"
#include "foundation/odbc.h"
#include "foundation/reglages.h"
#include "plans/drawing/disposition.h"
#include "plans/hypotheses/deploiement.h"
#include "plans/routing/routage.h"
#include "plans/steps/interactionetapes.h"
#include "study/enregistrement.h"
#include "study/pageliste.h"

#include <QApplication>
#include <QCloseEvent>
#include <QFileInfo>
#include <QMdiSubWindow>
#include <QTabBar>
#include <QTabWidget>
#include <QVBoxLayout>

namespace {

constexpr QStringView onglets[] = {u"Etapes", u"Hypotheses", u"Temoins", u"Pieces", u"Acteurs"};

// The plans are drawn in black on the colour of the windows. On a dark desktop that colour would
// hide them, so they stay on light grey there.
int couleurBoutons(const QPalette &palette) {
    const QColor couleur = palette.color(QPalette::Button);
    return couleur.lightness() < 160 ? OptionsDessin().lCouleurBoutons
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

wndEtude::wndEtude(EtudeChargee etude, std::shared_ptr<Connexion> connexion, Cadre &cadre,
                   QWidget *parent)
    : QWidget(parent)
    , m_cadre(cadre)
    , m_connexion(std::move(connexion))
    , m_verrou(std::move(etude.verrou))
    , m_affaire(AffaireOuverte::partager(m_connexion->chemin(), etude.listes))
    , m_modele(std::move(etude.modele))
    , m_options(optionsEcran(cadre.reglages(), palette()))
    , m_tabAffichage(new QTabWidget(this))
    , m_etapes(new PageEtapes(m_modele, m_options, this))
    , m_hypotheses(new PageHypotheses(m_modele, m_options, this))
    , m_deplacementVue(*m_hypotheses, cadre) {
    // A manual anchor that had left its link has moved: only who may edit the study stores it.
    if (m_verrou)
        m_modele = modifierEtude(*m_connexion, m_modele,
                                 [this](ModeleEtude &modele) { calculerTraces(modele); });
    else
        calculerTraces(m_modele);
    construire();
    m_gestesEtapes = std::make_unique<InteractionEtapes>(*this, m_cadre);
    montrer();
}

wndEtude::~wndEtude() = default;

void wndEtude::calculerTraces(ModeleEtude &modele) const {
    CAL_CalculerTraces(modele, m_cadre.reglages().bPlacementAutoLibelles);
}

void wndEtude::construire() {
    m_tabAffichage->setObjectName(u"tabAffichage"_qs);
    m_tabAffichage->tabBar()->setFocusPolicy(Qt::NoFocus);
    QWidget *const pages[] = {m_etapes, m_hypotheses,
                              new PageListe(u"Temoins"_qs, m_affaire->temoins),
                              new PageListe(u"Pieces"_qs, m_affaire->pieces),
                              new PageListe(u"Acteurs"_qs, m_affaire->acteurs)};
    for (QWidget *page : pages) {
        page->setAutoFillBackground(true);
        m_tabAffichage->addTab(page, QString());
    }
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
    for (PagePlan *plan : std::initializer_list<PagePlan *>{m_etapes, m_hypotheses}) {
        connect(plan, &PagePlan::echelleChangee, this, &wndEtude::etatChange);
        connect(plan, &PagePlan::vueBasculee, this, [this] {
            indiquerVue();
            Q_EMIT etatChange();
        });
    }
    connect(&m_deplacementVue, &DeplacementVue::annule, this, &wndEtude::indiquerVue);
    connect(m_etapes, &PagePlan::defilee, this, &wndEtude::SortirModeGestionShift);
    connect(m_etapes, &PagePlan::vueBasculee, this, &wndEtude::SortirModeGestionShift);
    const auto reprendre = [this] { reprendreActeurs(); };
    connect(&m_affaire->acteurs, &ListeAffaire::dataChanged, this, reprendre);
    connect(&m_affaire->acteurs, &ListeAffaire::rowsRemoved, this, reprendre);
    connect(&m_affaire->acteurs, &ListeAffaire::modelReset, this, reprendre);
}

bool wndEtude::executer(const Edition &edition) {
    if (!m_verrou)
        return false;
    if (!edition.strRefus.isEmpty()) {
        m_cadre.GES_AfficherMessageStatus(edition.strRefus, edition.genreRefus, true, false);
        return false;
    }
    if (!edition.planifier)
        return false;
    for (const QString &strQuestion : edition.questions) {
        if (MSG_Afficher(strQuestion, Boutons::Question, u"executer"_qs) != Reponse::Oui)
            return false;
    }
    try {
        adopter(modifierEtude(*m_connexion, m_modele, [&](ModeleEtude &modele) {
            edition.planifier(modele);
            calculerTraces(modele);
        }));
        return true;
    } catch (const ErreurLigneAbsente &) {
        abandonner();
    } catch (const std::exception &erreur) {
        MSG_Afficher(erreur);
    }
    return false;
}

// The file has changed underneath, so the study on the screen can't be trusted any more. Without
// its lock the window refuses every further command, also while the message stands there.
void wndEtude::abandonner() {
    m_verrou.reset();
    Q_EMIT etatChange();
    MSG_Afficher(u"Erreur inattendue. Veuillez réouvrir l'étude."_qs, Boutons::Exclamation,
                 u"executer"_qs);
    QWidget *cadre = qobject_cast<QMdiSubWindow *>(parentWidget());
    QMetaObject::invokeMethod(cadre ? cadre : this, &QWidget::close, Qt::QueuedConnection);
}

void wndEtude::adopter(ModeleEtude modele) {
    m_modele = std::move(modele);
    montrer();
    Q_EMIT etatChange();
}

bool wndEtude::EtablirModele(int lIdModele, bool bChangementForce) {
    ModeleEtude apres = m_modele;
    try {
        appliquerModele(apres, m_cadre.modeles().get(), lIdModele);
    } catch (const std::exception &erreur) {
        MSG_Afficher(erreur);
        return false;
    }
    if (!bChangementForce && apres.lIdModele == m_modele.lIdModele)
        return true;
    if (m_verrou) {
        Edition edition;
        edition.planifier = [&apres](ModeleEtude &modele) { modele = apres; };
        return executer(edition);
    }
    adopter(apres);
    return true;
}

void wndEtude::montrer() {
    const QHash<QString, QString> libelles = libellesEtude(m_modele.Chaines);
    for (int i = 0; i < m_tabAffichage->count(); ++i)
        m_tabAffichage->setTabText(i, libelles.value(u"tabAffichage_"_qs + onglets[i].toString()));
    setWindowTitle(m_modele.strLibelleModele + u" : "_qs + m_modele.strLibelleEtude + u" ["_qs +
                   QFileInfo(m_connexion->chemin()).fileName() + u']');
    m_etapes->actualiser();
    disposerArbre();
}

void wndEtude::disposerArbre() {
    m_hypotheses->definirEtendue(AFH_CalculerDisposition(m_modele));
    m_hypotheses->actualiser();
}

// An actor who was renamed or destroyed is so on the lanes too.
void wndEtude::reprendreActeurs() {
    QHash<int, QString> strLibelles;
    for (const tObjetAffaire &acteur : m_affaire->acteurs.objets())
        strLibelles.insert(acteur.lId, acteur.strLibelle);
    for (tActeurRangee &rangee : m_modele.tabActeurs) {
        if (!rangee.lId)
            continue;
        if (strLibelles.contains(rangee.lId))
            rangee.strLibelle = strLibelles.value(rangee.lId);
        else
            rangee = {};
    }
    m_etapes->actualiser();
}

EtatEtude wndEtude::etat() const {
    EtatEtude etat;
    etat.onglet = Onglet(m_tabAffichage->currentIndex());
    etat.bAdministration = bAdministration();
    etat.bCommentaire = m_modele.bCommentaire;
    etat.etapes = {m_modele.tabEtapes.estVide(), m_etapes->vue().bVue, m_etapes->vue().nIndiceZoom,
                   0};
    etat.hypotheses = {!m_modele.tabElements[ModeleEtude::nRacine].nIndPremierFils,
                       m_hypotheses->vue().bVue, m_hypotheses->vue().nIndiceZoom, 0};
    etat.bToutDeploye = TesterToutDeploiement(m_modele);
    etat.bToutReplie = TesterToutRepliement(m_modele);
    return etat;
}

void wndEtude::SortirModeGestionShift() {
    m_gestesEtapes->SortirModeGestionShift();
}

void wndEtude::mnuAffichage_Click(int nIndex) {
    switch (nIndex) {
    case 1:
    case 2:
    case 3:
    case 4:
        m_tabAffichage->setCurrentIndex(nIndex - 1);
        break;
    case 6:
    case 7:
        (nIndex == 6 ? DeployerTout : ReplierTout)(m_modele);
        disposerArbre();
        Q_EMIT etatChange();
        break;
    case 9:
    case 10:
    case 11:
        zoomer(10 - nIndex);
        break;
    case 13:
        basculerCoordonnees();
        break;
    default:
        break;
    }
}

PagePlan *wndEtude::planAffiche() const {
    return qobject_cast<PagePlan *>(m_tabAffichage->currentWidget());
}

// nSens: 1 larger, -1 smaller, 0 back to the natural size.
void wndEtude::zoomer(int nSens) {
    PagePlan *plan = planAffiche();
    if (!plan)
        return;
    const int nIndice = nSens ? plan->vue().nIndiceZoom + nSens : 0;
    if (nIndice >= nZoomMinimal && nIndice <= nZoomMaximal)
        plan->zoomer(nIndice);
}

void wndEtude::basculerCoordonnees() {
    if (!planAffiche())
        return;
    const bool bEtapes = planAffiche() == m_etapes;
    Reglages &reglages = m_cadre.reglages();
    bool &bPresence =
        bEtapes ? reglages.bPresenceCoordonneesEtapes : reglages.bPresenceCoordonneesElements;
    bPresence = !bPresence;
    for (wndEtude *etude : window()->findChildren<wndEtude *>())
        etude->appliquerReglages();
    Q_EMIT etatChange();
    try {
        SYS_EcrireLongRegistration(bEtapes ? reglage::PresenceCoordonneesEtapes
                                           : reglage::PresenceCoordonneesElements,
                                   bPresence);
    } catch (const Erreur &erreur) {
        MSG_Afficher(erreur);
    }
}

void wndEtude::appliquerReglages() {
    m_options = optionsEcran(m_cadre.reglages(), palette());
    m_etapes->actualiser();
    m_hypotheses->actualiser();
}

void wndEtude::indiquerVue() {
    if (etat().bVueAffichee())
        m_cadre.GES_AfficherMessageStatus(strIndicationVue.toString(), Genre::Information, false,
                                          false);
    else
        m_cadre.GES_AfficherMessageStatus(QString(), Genre::Aucun, false, true);
}

void wndEtude::changeEvent(QEvent *evenement) {
    QWidget::changeEvent(evenement);
    if (evenement->type() == QEvent::PaletteChange)
        appliquerReglages();
}

// The right to edit ends here, not with the object, which Qt deletes later: by then the same user
// may have opened the study again.
void wndEtude::closeEvent(QCloseEvent *evenement) {
    // The desktop can close a window under its menu: what is open has to come back to its command
    // first. What is being typed in place is stored.
    QWidget *menu = QApplication::activePopupWidget();
    if (menu)
        menu->close();
    if (menu || QApplication::activeModalWidget() || !m_gestesEtapes->SortirModeGestionShift())
        return evenement->ignore();
    m_verrou.reset();
    QWidget::closeEvent(evenement);
}
