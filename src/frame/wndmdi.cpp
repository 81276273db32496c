#include "frame/wndmdi.h"

#include "commands/libelles.h"
#include "foundation/accueil.h"
#include "foundation/message.h"
#include "foundation/odbc.h"
#include "foundation/reglages.h"
#include "frame/barreetat.h"
#include "frame/exemple.h"
#include "frame/gestionetudes.h"
#include "frame/menus.h"
#include "frame/zoneetudes.h"
#include "study/wndetude.h"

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
    , m_menus(new Menus(*this, reglages.bModeDebug))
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
    connect(m_menus, &Menus::entreeChoisie, this, &wndMDI::choisirEntree);
    connect(m_menus, &Menus::boutonChoisi, this, &wndMDI::choisirBouton);
    connect(m_menus, &Menus::outilChoisi, this, [this] {
        if (m_etudeCourante)
            m_etudeCourante->SortirModeGestionShift();
    });
    connect(m_menus->menuFenetre(), &QMenu::aboutToShow, this,
            [this] { m_zone->listerFenetres(*m_menus->menuFenetre()); });
    connect(m_stbBarre, &BarreEtat::messageEcoule, this, &wndMDI::indiquerVue);
    ConnecterBaseModeles();
    lireRecentes();
}

// The studies still speak to the frame while they go.
wndMDI::~wndMDI() {
    delete m_zone;
}

// Without the templates the program still starts: what has to be mended may be a setting.
void wndMDI::ConnecterBaseModeles() {
    try {
        m_modeles = ODBC_Connecter(u"Modèles VAREK"_qs, m_reglages.strBaseModeles);
        // A newcomer sees it at once.
        if (proposerExemple(*m_modeles))
            QMetaObject::invokeMethod(
                this, [this] { choisirEntree(u"mnuFichier"_qs, 16); }, Qt::QueuedConnection);
    } catch (const Erreur &erreur) {
        MSG_Afficher(erreur);
    }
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

// What fails is told here, once for all commands.
void wndMDI::choisirEntree(const QString &strMenu, int nIndex) {
    try {
        if (strMenu == u"mnuFichier")
            mnuFichier_Click(nIndex);
        else if (strMenu == u"mnuAbout")
            mnuAbout_Click(nIndex);
        else if (strMenu == u"mnuFenetre")
            m_zone->mnuFenetre_Click(nIndex);
        else if (strMenu == u"mnuAffichage" && m_etudeCourante)
            m_etudeCourante->mnuAffichage_Click(nIndex);
    } catch (const std::exception &erreur) {
        MSG_Afficher(erreur, strMenu + u"_Click"_qs);
    }
}

// Each button stands for an entry of a menu.
void wndMDI::choisirBouton(const QString &strCle) {
    static const QHash<QString, std::pair<QString, int>> entrees{
        {u"Nouveau"_qs, {u"mnuFichier"_qs, 1}},
        {u"Ouvrir"_qs, {u"mnuFichier"_qs, 2}},
        {u"Imprimer"_qs, {u"mnuFichier"_qs, 12}},
        {u"Copier"_qs, {u"mnuEditionCopier"_qs, 1}},
        {u"Rechercher"_qs, {u"mnuEdition"_qs, 3}},
        {u"Rechercher_suivant"_qs, {u"mnuEdition"_qs, 4}},
        {u"Zoom_Avant"_qs, {u"mnuAffichage"_qs, 9}},
        {u"Zoom_normal"_qs, {u"mnuAffichage"_qs, 10}},
        {u"Zoom_arriere"_qs, {u"mnuAffichage"_qs, 11}},
        {u"Aide"_qs, {u"mnuAbout"_qs, 1}}};
    if (m_etudeCourante)
        m_etudeCourante->SortirModeGestionShift();
    const auto [strMenu, nIndex] = entrees.value(strCle);
    choisirEntree(strMenu, nIndex);
}

void wndMDI::mnuFichier_Click(int nIndex) {
    switch (nIndex) {
    case 1:
        return m_etudes->Creer();
    case 2:
        return m_etudes->Ouvrir();
    case 3:
        m_zone->fermer(m_etudeCourante);
        return;
    case 6:
        return m_etudes->Detruire();
    case 16:
    case 17:
    case 18:
    case 19:
        // A copy: the list changes when the study is opened.
        return m_etudes->Ouvrir(tEtudeRecente(m_recentes.at(nIndex - 16)));
    case 30:
        close();
        return;
    default:
        return;
    }
}

void wndMDI::mnuAbout_Click(int nIndex) {
    if (nIndex == 4)
        dlgApropos(m_reglages, this).exec();
    else
        ouvrirAide(nIndex == 2 ? u"aide"_qs : QString());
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
    if (!m_etudeCourante) {
        m_menus->actualiser({}, false);
        return;
    }
    const EtatEtude etat = m_etudeCourante->etat();
    m_menus->nommer(libellesEtude(m_etudeCourante->modele().Chaines));
    m_menus->actualiser(etat, etat.onglet == Onglet::Etapes
                                  ? m_reglages.bPresenceCoordonneesEtapes
                                  : etat.onglet == Onglet::Hypotheses &&
                                        m_reglages.bPresenceCoordonneesElements);
}

// What the status line says when there is nothing else to say.
void wndMDI::indiquerVue() {
    if (m_etudeCourante && m_etudeCourante->etat().bVueAffichee())
        GES_AfficherMessageStatus(strIndicationVue.toString(), Genre::Information, false, true);
    else
        GES_AfficherMessageStatus(QString(), Genre::Aucun, false, true);
}

void wndMDI::closeEvent(QCloseEvent *evenement) {
    m_zone->closeAllSubWindows();
    evenement->setAccepted(m_zone->subWindowList().isEmpty());
}
