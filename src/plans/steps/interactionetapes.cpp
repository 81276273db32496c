#include "plans/steps/interactionetapes.h"

#include "foundation/reglages.h"
#include "frame/cadre.h"
#include "frame/menupopup.h"
#include "plans/steps/commandesgrille.h"
#include "plans/steps/curseur.h"
#include "plans/steps/gestiongrille.h"
#include "study/wndetude.h"

#include <QApplication>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QMenu>
#include <QMouseEvent>

InteractionEtapes::InteractionEtapes(wndEtude &fenetre, Cadre &cadre)
    : m_fenetre(fenetre)
    , m_cadre(cadre)
    , m_page(*fenetre.planEtapes())
    , m_saisies(fenetre, cadre)
    , m_grille(new GestionGrille(m_page.image())) {
    m_page.image()->setContextMenuPolicy(Qt::PreventContextMenu);
    m_page.image()->installEventFilter(this);
    // It looks at the mouse first, being the last filter.
    m_deplacementVue = std::make_unique<DeplacementVue>(m_page, cadre);
    connect(m_deplacementVue.get(), &DeplacementVue::annule, this, &InteractionEtapes::montrer);
    m_page.installEventFilter(this);
    connect(&m_page, &PagePlan::defilee, this, &InteractionEtapes::montrer);
    connect(m_grille, &GestionGrille::choisi, this, &InteractionEtapes::gererGrille);
}

ContexteGestes InteractionEtapes::contexte() const {
    return {m_fenetre.modele(), m_page.vue(), m_cadre.outil(), m_fenetre.bAdministration(),
            menuPopupOuvert()};
}

// A study is the current one also while the program is in the background.
static bool estCourante(const wndEtude &fenetre) {
    const auto *cadre = qobject_cast<QMdiSubWindow *>(fenetre.parentWidget());
    const QMdiArea *zone = cadre ? cadre->mdiArea() : nullptr;
    return !zone || zone->currentSubWindow() == cadre;
}

bool InteractionEtapes::eventFilter(QObject *objet, QEvent *evenement) {
    const bool bImage = objet == m_page.image();
    // All events come here while a flow is being created. A press elsewhere gives it up, and so
    // does another study.
    const bool bAppuiAilleurs =
        !bImage && objet->isWidgetType() && evenement->type() == QEvent::MouseButtonPress;
    if (m_gestes.bCreationFlux() && (bAppuiAilleurs || !estCourante(m_fenetre))) {
        m_gestes.annuler();
        montrer();
    }
    switch (evenement->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseMove:
        return bImage && filtrerSouris(*static_cast<QMouseEvent *>(evenement));
    case QEvent::MouseButtonDblClick:
        return bImage;
    case QEvent::KeyPress:
    case QEvent::KeyRelease:
        return objet == &m_page && filtrerTouche(*static_cast<QKeyEvent *>(evenement));
    case QEvent::FocusOut:
        if (bImage && m_gestes.lacher(Qt::Key_Shift))
            montrer();
        return false;
    case QEvent::Hide:
        if (bImage && m_gestes.annuler())
            montrer();
        return false;
    default:
        return false;
    }
}

bool InteractionEtapes::filtrerSouris(const QMouseEvent &evenement) {
    const EtatSouris souris{evenement.position(), evenement.buttons(), evenement.modifiers()};
    const ContexteGestes c = contexte();
    if (evenement.type() == QEvent::MouseButtonPress) {
        poursuivre(m_gestes.appuyer(c, souris, evenement.button()));
    } else if (evenement.type() == QEvent::MouseButtonRelease) {
        poursuivre(m_gestes.relacher(c, souris));
    } else if (estCourante(m_fenetre)) {
        m_gestes.bouger(c, souris);
        if (m_gestes.bDefilement())
            m_page.suivrePointeur(souris.pixel);
        montrer();
    }
    return true;
}

bool InteractionEtapes::filtrerTouche(const QKeyEvent &evenement) {
    const int nTouche = evenement.key();
    if (m_saisies.estOuvert())
        return false;
    if (evenement.isAutoRepeat())
        return nTouche == Qt::Key_Shift || nTouche == Qt::Key_Space;
    const bool bAppui = evenement.type() == QEvent::KeyPress;
    if (bAppui && nTouche == Qt::Key_F5 && !m_gestes.bEnCours()) {
        m_page.image()->repaint();
        return true;
    }
    const bool bUtile = bAppui ? m_gestes.enfoncer(contexte(), nTouche) : m_gestes.lacher(nTouche);
    if (bUtile)
        montrer();
    return bUtile;
}

bool InteractionEtapes::SortirModeGestionShift() {
    m_saisies.confirmer();
    if (m_gestes.SortirModeGestionShift())
        montrer();
    return !m_saisies.estOuvert();
}

void InteractionEtapes::poursuivre(const Suite &suite) {
    // What the gesture showed is gone before a question or a dialog comes.
    montrer();
    std::visit([this](const auto &demande) { faire(demande); }, suite);
    if (std::holds_alternative<std::monostate>(suite))
        return;
    m_strIndication.reset(); // a refusal may have taken its place
    montrer();
}

void InteractionEtapes::faire(const Edition &edition) {
    m_fenetre.executer(edition);
}

void InteractionEtapes::faire(const DemandeEtape &demande) {
    if (demande.nIndEtape)
        m_saisies.ModifierEtape(demande.nIndEtape, demande.bCtrl);
    else
        m_saisies.CreerEtape(demande.place, demande.bCtrl);
}

void InteractionEtapes::faire(const DemandeFlux &demande) {
    m_saisies.ModifierFlux(demande.clic, demande.bCtrl);
}

void InteractionEtapes::faire(const DemandeNouveauFlux &demande) {
    m_saisies.CreerFlux(demande.source, demande.cible, demande.bCtrl);
}

static void remplir(QMenu &menu, const MenuPopup &popup) {
    menu.setObjectName(popup.strNom + u"Popup"_qs);
    for (const EntreeMenu &entree : popup.entrees) {
        QAction *action = entree.strTexte.isEmpty()   ? menu.addSeparator()
                          : entree.sousMenu.isEmpty() ? menu.addAction(entree.strTexte)
                                                      : menu.addMenu(entree.strTexte)->menuAction();
        int nIndex = 0;
        for (const QString &strTexte : entree.sousMenu)
            action->menu()->addAction(strTexte)->setObjectName(
                u"%1Copier_%2"_qs.arg(popup.strNom).arg(++nIndex));
        action->setObjectName(popup.strNom + u'_' + QString::number(entree.nIndex));
        action->setEnabled(entree.bPossible);
        action->setCheckable(entree.bCoche.has_value());
        action->setChecked(entree.bCoche.value_or(false));
        action->setData(int(entree.action));
    }
}

void InteractionEtapes::faire(const DemandeMenu &demande) {
    QMenu menu;
    remplir(menu, menuClic(m_fenetre.modele(), m_page.vue(), demande.clic,
                           m_cadre.reglages().bPresenceCoordonneesEtapes));
    const QAction *choisie = GererMenuPopup(menu);
    const Action action = choisie ? Action(choisie->data().toInt()) : Action::Aucune;
    if (action == Action::AfficherCoordonnees)
        m_fenetre.mnuAffichage_Click(13);
    else
        poursuivre(m_gestes.agir(contexte(), action, demande.clic));
}

void InteractionEtapes::gererGrille(const BoutonGrille &bouton) {
    using Commande = Edition (*)(const ModeleEtude &, int);
    const Commande commandes[] = {AjouterColonne, AjouterLigne, DetruireLigne, DetruireColonne};
    SortirModeGestionShift();
    poursuivre(commandes[bouton.type](m_fenetre.modele(), bouton.nIndex));
}

void InteractionEtapes::montrer() {
    if (std::exchange(m_bEnCours, m_gestes.bEnCours()) != m_bEnCours) {
        m_deplacementVue->suspendre(m_bEnCours);
        if (m_bEnCours)
            m_page.DebuterDeplacementCadre();
        else
            m_page.CloturerDeplacementCadre();
    }
    const Affichage affichage = m_gestes.affichage(contexte());
    m_page.image()->montrerRetour(affichage.retour);
    if (std::exchange(m_pointeur, affichage.pointeur) != affichage.pointeur)
        m_page.image()->setCursor(pointeur(affichage.pointeur));
    indiquer(affichage);

    if (m_gestes.bCreationFlux())
        qApp->installEventFilter(this);
    else
        qApp->removeEventFilter(this);
    m_page.suivreCurseurs(!m_gestes.bModeGestionShift());
    if (!m_gestes.bModeGestionShift())
        m_grille->hide();
    else if (m_grille->isHidden())
        m_grille->montrer(boutonsGrille(m_fenetre.modele(), m_page.image()->repere()));
}

// The overview has something to say all the time, whatever others have written since.
void InteractionEtapes::indiquer(const Affichage &affichage) {
    if ((m_page.vue().bVue || m_strIndication != affichage.strIndication) &&
        m_cadre.GES_AfficherMessageStatus(affichage.strIndication, affichage.genre, false, false))
        m_strIndication = affichage.strIndication;
}
