#include "frame/zoneetudes.h"

#include "foundation/chaines.h"
#include "foundation/controles.h"
#include "foundation/odbc.h"
#include "frame/mosaique.h"
#include "window/wndetude.h"

#include <QActionGroup>
#include <QApplication>
#include <QMainWindow>
#include <QMdiSubWindow>
#include <QMenu>
#include <QMenuBar>
#include <QMouseEvent>
#include <QStyle>
#include <QWindow>

#include <functional>

static QMdiSubWindow *fenetre(const wndEtude *etude) {
    return qobject_cast<QMdiSubWindow *>(etude->parentWidget());
}

ZoneEtudes::ZoneEtudes(QWidget *parent) : QMdiArea(parent) {
    setObjectName(u"zoneEtudes"_qs);
    setActivationOrder(ActivationHistoryOrder);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAsNeeded);
    setVerticalScrollBarPolicy(Qt::ScrollBarAsNeeded);
    // Qt's own Ctrl+Tab stops at minimised ones too.
    tournerPar(Qt::CTRL | Qt::Key_Tab, *this, [this] { tourner(1); });
    tournerPar(Qt::CTRL | Qt::SHIFT | Qt::Key_Tab, *this, [this] { tourner(-1); });
    connect(this, &QMdiArea::subWindowActivated, this, &ZoneEtudes::rendreTouches,
            Qt::QueuedConnection);
}

// The windows that are left go later, and still tell of their state then.
ZoneEtudes::~ZoneEtudes() {
    for (QMdiSubWindow *ouverte : subWindowList())
        ouverte->disconnect(this);
}

void ZoneEtudes::ajouter(wndEtude *etude) {
    const bool bPremiere = subWindowList().isEmpty();
    QMdiSubWindow *nouvelle = addSubWindow(etude);
    nouvelle->setWindowIcon(etude->windowIcon());
    nouvelle->setGeometry(
        placesCascade(int(subWindowList().size()), viewport()->size()).constLast());
    connect(nouvelle, &QMdiSubWindow::windowStateChanged, this,
            [this](Qt::WindowStates, Qt::WindowStates etat) {
                if (etat.testFlags(Qt::WindowMinimized | Qt::WindowActive))
                    activerVisible();
            });
    if (bPremiere)
        nouvelle->showMaximized();
    else
        nouvelle->show(); // as large as the current one when that fills the area
    etude->setFocus();
    window()->activateWindow(); // two dialogs that close at once leave some desktops without focus
}

QList<QMdiSubWindow *> ZoneEtudes::visibles(WindowOrder ordre) const {
    QList<QMdiSubWindow *> fenetres = subWindowList(ordre);
    fenetres.removeIf(std::mem_fn(&QMdiSubWindow::isMinimized));
    return fenetres;
}

// The commands act on a study that shows: the last one that was used, when any does.
void ZoneEtudes::activerVisible() {
    const QList<QMdiSubWindow *> fenetres = visibles(ActivationHistoryOrder);
    if (!fenetres.isEmpty())
        setActiveSubWindow(fenetres.constLast());
}

void ZoneEtudes::tourner(int nPas) {
    const QList<QMdiSubWindow *> fenetres = visibles(CreationOrder);
    const qsizetype nNombre = fenetres.size();
    if (nNombre > 1)
        passerA(fenetres.at((fenetres.indexOf(currentSubWindow()) + nPas + nNombre) % nNombre));
}

void ZoneEtudes::passerA(QMdiSubWindow *autre) {
    wndEtude *courante = EtudeCourante();
    if (!courante || courante->terminerSaisie())
        qobject_cast<wndEtude *>(autre->widget())->mettreDevant();
}

// Qt gives a study's keys back to what had them last: maybe a box that is gone since.
void ZoneEtudes::rendreTouches() {
    wndEtude *etude = EtudeCourante();
    const QWidget *page = etude ? etude->focusProxy() : nullptr;
    if (page && page->isVisible() && !page->isAncestorOf(window()->focusWidget()))
        etude->setFocus();
}

bool ZoneEtudes::fermer(wndEtude *etude) {
    return fenetre(etude)->close();
}

void ZoneEtudes::remplacer(wndEtude *ancienne, wndEtude *nouvelle) {
    if (!fenetre(nouvelle)->isMaximized() && !fenetre(ancienne)->isMinimized())
        fenetre(nouvelle)->setGeometry(fenetre(ancienne)->geometry());
    fermer(ancienne);
    nouvelle->mettreDevant();
}

wndEtude *ZoneEtudes::EtudeCourante() const {
    const QMdiSubWindow *courante = currentSubWindow();
    return courante ? qobject_cast<wndEtude *>(courante->widget()) : nullptr;
}

wndEtude *ZoneEtudes::trouver(const QString &strBase, std::optional<int> lIdEtude) const {
    for (const QMdiSubWindow *ouverte : subWindowList()) {
        auto *etude = qobject_cast<wndEtude *>(ouverte->widget());
        if (etude && (!lIdEtude || etude->modele().lIdEtude == *lIdEtude) &&
            etude->etude().connexion()->aPourFichier(strBase))
            return etude;
    }
    return nullptr;
}

void ZoneEtudes::brancher(Commandes &commandes) {
    for (Commande commande : {Commande::MosaiqueHorizontale, Commande::MosaiqueVerticale,
                              Commande::Cascade, Commande::ReorganiserIcones})
        commandes.brancher(commande, [this, commande] { arranger(commande); });
}

void ZoneEtudes::arranger(Commande commande) {
    // A cascade ends with the current one, which lies in front.
    const QList<QMdiSubWindow *> fenetres =
        visibles(commande == Commande::Cascade ? ActivationHistoryOrder : CreationOrder);
    QList<QMdiSubWindow *> icones = subWindowList();
    icones.removeIf(std::not_fn(std::mem_fn(&QMdiSubWindow::isMinimized)));
    const int nBas = icones.isEmpty() ? 0 : icones.constFirst()->height();
    if (commande != Commande::ReorganiserIcones)
        disposer(commande, fenetres, viewport()->size() - QSize(0, nBas));
    reorganiserIcones(icones);
}

QList<QRect> ZoneEtudes::placesCascade(int nNombre, QSize taille) const {
    return disposerCascade(nNombre, taille, style()->pixelMetric(QStyle::PM_TitleBarHeight) + 4);
}

void ZoneEtudes::disposer(Commande commande, const QList<QMdiSubWindow *> &fenetres, QSize taille) {
    QMdiSubWindow *courante = currentSubWindow();
    const int nNombre = int(fenetres.size());
    const QList<QRect> places =
        commande == Commande::Cascade
            ? placesCascade(nNombre, taille)
            : disposerMosaique(nNombre, taille, commande == Commande::MosaiqueHorizontale);
    for (int i = 0; i < fenetres.size(); ++i) {
        fenetres.at(i)->showNormal();
        fenetres.at(i)->setGeometry(places.at(i));
        fenetres.at(i)->raise();
    }
    setActiveSubWindow(courante);
}

// Side by side along the lower edge, further rows above.
void ZoneEtudes::reorganiserIcones(const QList<QMdiSubWindow *> &icones) {
    QPoint coin(0, viewport()->height());
    for (QMdiSubWindow *reduite : icones) {
        if (coin.x() && coin.x() + reduite->width() > viewport()->width())
            coin = {0, coin.y() - reduite->height()};
        reduite->move(coin.x(), coin.y() - reduite->height());
        coin.rx() += reduite->width();
    }
}

void ZoneEtudes::listerFenetres(QMenu &menu) {
    delete m_liste;
    m_liste = new QActionGroup(this);
    for (QMdiSubWindow *ouverte : subWindowList()) {
        const QString strNumero = QString::number(m_liste->actions().size() + 1);
        QAction *entree = m_liste->addAction(u'&' + strNumero + u' ' +
                                             STR_DoublerEsperluettes(ouverte->windowTitle()));
        entree->setCheckable(true);
        entree->setChecked(ouverte == currentSubWindow());
        connect(entree, &QAction::triggered, this, [this, ouverte] { passerA(ouverte); });
    }
    menu.addActions(m_liste->actions());
}

// An area for windows sees all events of the program.
bool ZoneEtudes::eventFilter(QObject *objet, QEvent *evenement) {
    if (!estAppui(*evenement) || objet != window()->windowHandle() ||
        QApplication::activePopupWidget())
        return QMdiArea::eventFilter(objet, evenement);
    // A press is caught before Qt looks for the widget that it meets: that widget would have the
    // focus by then.
    const QPointF position = static_cast<QMouseEvent *>(evenement)->position();
    QWidget *touche = window()->childAt(position.toPoint());
    // Where the cross of one study was, a second click would close the next one too. A study that
    // was made larger has something else there.
    const bool bCadre = qobject_cast<QMdiSubWindow *>(touche) ||
                        touche == qobject_cast<QMainWindow *>(window())->menuBar()->cornerWidget();
    if (m_cadres.estClicEgare(bCadre ? touche : this, *evenement))
        return true;
    // The press that leads to another study's window does nothing else there.
    while (touche && !qobject_cast<wndEtude *>(touche))
        touche = touche->parentWidget();
    if (!touche || touche == EtudeCourante() || evenement->type() != QEvent::MouseButtonPress)
        return false;
    qobject_cast<wndEtude *>(touche)->mettreDevant();
    return true;
}
