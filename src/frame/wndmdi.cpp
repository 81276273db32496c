#include "frame/wndmdi.h"

#include "foundation/accueil.h"
#include "foundation/menupopup.h"
#include "foundation/message.h"
#include "foundation/odbc.h"
#include "foundation/reglages.h"
#include "frame/barreetat.h"
#include "frame/exemple.h"
#include "frame/gestionetudes.h"
#include "frame/menus.h"
#include "frame/zoneetudes.h"
#include "templates/dlgmodeles.h"
#include "window/wndetude.h"

#include <QCloseEvent>
#include <QDesktopServices>
#include <QFileInfo>
#include <QMdiSubWindow>
#include <QMenu>
#include <QScreen>
#include <QUrl>

wndMDI::wndMDI(Reglages &reglages)
    : m_reglages(reglages)
    , m_zone(new ZoneEtudes(this))
    , m_etudes(new GestionEtudes(*this, *m_zone))
    , m_menus(new Menus(*this, m_commandes, reglages.bModeDebug))
    , m_stbBarre(new BarreEtat(this)) {
    setObjectName(u"wndMDI"_qs);
    setWindowTitle(reglages.bModeDebug ? u"Varek [Mode debug]"_qs : u"Varek"_qs);
    setContextMenuPolicy(Qt::NoContextMenu); // it would hide the toolbars
    setCentralWidget(m_zone);
    setStatusBar(m_stbBarre);
    const QRect ecran = screen()->availableGeometry();
    // Some room stays for the frame that the desktop draws.
    resize((ecran.size() * 3 / 4).expandedTo({887, 632}).boundedTo(ecran.size() * 9 / 10));
    move(ecran.center() - rect().center());

    connect(m_zone, &QMdiArea::subWindowActivated, this, &wndMDI::activerEtude);
    connect(m_etudes, &GestionEtudes::recentesChangees, this, &wndMDI::lireRecentes);
    connect(m_menus, &Menus::commandeChoisie, this, &wndMDI::lancer);
    connect(m_menus, &Menus::outilChoisi, this, [this] {
        if (m_etudeCourante)
            m_etudeCourante->terminerSaisie();
    });
    connect(m_menus->menuFenetre(), &QMenu::aboutToShow, this,
            [this] { m_zone->listerFenetres(*m_menus->menuFenetre()); });
    connect(m_stbBarre, &BarreEtat::messageEcoule, this, &wndMDI::indiquerVue);
    brancher();
    actualiser();
    ConnecterBaseModeles();
    lireRecentes();
}

// The studies still speak to the frame while they go.
wndMDI::~wndMDI() {
    delete m_zone;
}

// Without the templates the program still starts: what has to be mended may be a setting.
void wndMDI::ConnecterBaseModeles() {
    tenter([this] {
        m_modeles = connecterModeles(m_reglages.strBaseModeles);
        // A newcomer sees it at once.
        if (proposerExemple(*m_modeles))
            QMetaObject::invokeMethod(
                this, [this] { lancer(Commande::Recente1); }, Qt::QueuedConnection);
    });
}

bool wndMDI::GES_AfficherMessageStatus(const QString &strMessage, Genre genre, bool bRedemarrer,
                                       bool bArreter) {
    return m_stbBarre->afficher(strMessage, genre, bRedemarrer, bArreter);
}

Outil wndMDI::outil() const {
    return m_menus->outil();
}

void wndMDI::lireRecentes() {
    m_recentes = LireEtudesRecentes();
    m_menus->montrerRecentes(m_recentes);
}

void wndMDI::brancher() {
    Commandes &c = m_commandes;
    c.brancher(Commande::Nouveau, [this] { m_etudes->Creer(); });
    c.brancher(Commande::Ouvrir, [this] { m_etudes->Ouvrir(); });
    c.brancher(Commande::Fermer, [this] { m_zone->fermer(m_etudeCourante); });
    c.brancher(Commande::Dupliquer, [this] { m_etudes->Dupliquer(); });
    c.brancher(Commande::Detruire, [this] { m_etudes->Detruire(); });
    c.brancher(Commande::GestionModeles, [this] { GererModeles(*this, this); });
    // A copy: the next command replaces the list.
    for (int i = 0; i < std::ssize(commandesRecentes); ++i)
        c.brancher(commandesRecentes[i],
                   [this, i] { m_etudes->Ouvrir(tEtudeRecente(m_proposees.at(i))); });
    c.brancher(Commande::Quitter, [this] { close(); });
    m_zone->brancher(c);
    c.brancher(Commande::EditerJournal, [] {});
    c.brancher(Commande::Aide, [this] { ouvrirAide({}); });
    c.brancher(Commande::UtiliserAide, [this] { ouvrirAide(u"aide"_qs); });
    c.brancher(Commande::APropos, [this] { dlgApropos(m_reglages, this).exec(); });
}

// What fails is told here, once for all commands.
void wndMDI::lancer(Commande commande) {
    m_proposees = m_recentes; // which may change once what is being typed is stored
    const auto faire = [&] {
        if (m_etudeCourante && !m_etudeCourante->terminerSaisie())
            return;
        if (!m_commandes.lancer(commande) && m_etudeCourante)
            m_etudeCourante->commandes().lancer(commande);
    };
    tenter(faire, u"wndMDI"_qs);
}

void wndMDI::ouvrirAide(const QString &strSujet) {
    QUrl aide = QUrl::fromLocalFile(m_reglages.strAideEnLigne);
    aide.setFragment(strSujet);
    if (!QFileInfo::exists(m_reglages.strAideEnLigne) || !QDesktopServices::openUrl(aide))
        throw Erreur(u"L'aide ["_qs + m_reglages.strAideEnLigne + u"] ne peut pas être ouverte."_qs,
                     u"mnuAbout_Click"_qs);
}

// Also comes when the program goes to the background and back: the study stays the current one.
void wndMDI::activerEtude() {
    wndEtude *etude = m_zone->EtudeCourante();
    if (etude == m_etudeCourante)
        return;
    if (m_etudeCourante)
        m_etudeCourante->disconnect(this);
    m_etudeCourante = etude;
    if (etude)
        connect(etude, &wndEtude::etatChange, this, &wndMDI::actualiser);
    indiquerVue();
    actualiser();
}

void wndMDI::actualiser() {
    m_menus->actualiser(m_etudeCourante);
}

// What the status line says when there is nothing else to say.
void wndMDI::indiquerVue() {
    const bool bVue = m_etudeCourante && m_etudeCourante->etat().bVueAffichee();
    maintenir(bVue ? strIndicationVue.toString() : QString());
}

void wndMDI::closeEvent(QCloseEvent *evenement) {
    if (fermerApresMenu(*this, *evenement))
        return;
    // Before any study closes: the answer to a question may be that all go on.
    if (m_etudeCourante && !m_etudeCourante->terminerSaisie())
        return evenement->ignore();
    m_zone->closeAllSubWindows();
    evenement->setAccepted(m_zone->subWindowList().isEmpty());
}
