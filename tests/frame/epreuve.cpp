#include "foundation/menupopup.h"
#include "foundation/reglages.h"
#include "frame/ecart.h"
#include "frame/recentes.h"
#include "frame/wndmdi.h"
#include "plans/drawing/boite.h"
#include "plans/drawing/disposition.h"
#include "study/etudes.h"
#include "study/grille.h"
#include "support/bac.h"
#include "support/pannes.h"
#include "window/wndetude.h"

#include <QtTest>
#include <QtWidgets>

#include <csignal>
#include <cstdio>
#include <random>
#include <unistd.h>

namespace {

const QString strSource = u"Base Etudes VAREK"_qs;

extern "C" void arreterBoucle(int) {
    constexpr char strTexte[] = "epreuve: no event for a long time, an endless loop?\n";
    [[maybe_unused]] const auto n = write(STDERR_FILENO, strTexte, sizeof strTexte - 1);
    std::abort();
}

// Fills an empty study: a step in two cells of three, and flows of every kind between them.
void remplir(ModeleEtude &modele, const MesureTexte &mesure, std::mt19937 &hasard) {
    const auto tirer = [&](int n) { return int(hasard() % unsigned(n)); };
    QList<int> etapes;
    for (int c = 1; c <= modele.geometrie.nNbColonnes; ++c) {
        for (int l = 1; l <= modele.geometrie.nNbLignes; ++l) {
            if (tirer(3) == 0)
                continue;
            tEtape etape;
            etape.strLibelle = u"Le témoin %1 quitte le quai"_qs.arg(etapes.size());
            placerEtape(modele.geometrie, etape, c, l);
            etapes += modele.tabEtapes.ajouter(etape);
        }
    }
    for (int i = 0; i < 2 * etapes.size(); ++i) {
        tFluxH flux;
        if (tirer(2)) {
            flux.strLibelle = u"appel %1"_qs.arg(i);
            const QSize taille = mesure.mesurer(flux.strLibelle);
            flux.nLargeurLibelle = taille.width();
            flux.nHauteurLibelle = taille.height();
        }
        const int f = modele.tabFluxH.ajouter(flux);
        tFluxI lien;
        lien.nIndFluxH = f;
        lien.nIndEtapeAmont = tirer(9) ? etapes[tirer(int(etapes.size()))] : 0;
        do
            lien.nIndEtapeAval =
                lien.nIndEtapeAmont && !tirer(9) ? 0 : etapes[tirer(int(etapes.size()))];
        while (lien.nIndEtapeAval && lien.nIndEtapeAmont &&
               modele.tabEtapes[lien.nIndEtapeAval].nColonne ==
                   modele.tabEtapes[lien.nIndEtapeAmont].nColonne);
        modele.tabFluxH.modifier(f).nIndPremierFluxI = modele.tabFluxI.ajouter(lien);
    }
}

// Somebody who does anything at all in the main window: with the mouse, the keyboard, menus and
// dialogs, while the file fails now and then. It goes on in whatever opens.
class Etourdi : public QObject {
public:
    Etourdi(unsigned nGraine, const QString &strBase, const QString &strModeles,
            const QString &strJournal)
        : m_hasard(nGraine)
        , m_strBase(strBase)
        , m_reglages(INI_LireRegistration())
        , m_journal(std::fopen(qUtf8Printable(strJournal), "w")) {
        m_duree.start();
        m_reglages.strNomUtilisateur = u"Alice"_qs;
        m_reglages.strBaseModeles = strModeles;
        m_autre = ODBC_Connecter(u"Essai"_qs, strBase);
    }
    ~Etourdi() override { std::fclose(m_journal); }

    // Answers what went wrong; nothing when all went well.
    QString jouer(int nNbEvenements, bool bRemplir, Onglet onglet) {
        m_onglet = onglet;
        alarm(30);
        m_cadre = std::make_unique<wndMDI>(m_reglages);
        m_cadre->resize(1000, 700);
        m_cadre->show();
        rouvrir();
        if (bRemplir) {
            Edition edition;
            edition.planifier = [this](ModeleEtude &modele) {
                remplir(modele, m_cadre->mesure(), m_hasard);
            };
            etude()->etude().executer(edition);
        }
        m_nReste = nNbEvenements;
        QTimer::singleShot(0, this, &Etourdi::agir);
        m_boucle.exec();
        alarm(0);
        if (m_nReste > 0 && m_strFaute.isEmpty())
            m_strFaute = u"the program has ended by itself"_qs;
        m_cadre.reset();
        return m_strFaute;
    }

private:
    int tirer(int n) { return int(m_hasard() % unsigned(n)); }
    template <typename... Mots> void noter(const char *format, Mots... mots) {
        std::fprintf(m_journal, "%d %lld ms ", m_nReste, m_duree.elapsed());
        std::fprintf(m_journal, format, mots...);
        std::fputc('\n', m_journal);
        std::fflush(m_journal);
    }
    template <typename T> int choisir(const Liste<T> &liste) {
        int place = 0;
        for (int n = liste.estVide() ? 0 : 1 + tirer(liste.nombre()); n; --n)
            place = liste.suivante(place);
        return place;
    }

    wndEtude *etude() const { return m_cadre->findChild<wndEtude *>(); }
    PagePlan *plan() const {
        return etude()->planAffiche() ? etude()->planAffiche() : etude()->planEtapes();
    }
    void rouvrir();
    void agir();
    void faire();
    void verifier();
    QString comparerImage();

    PointLogique viserPlan(const ModeleEtude &modele);
    PointLogique viserArbre(const ModeleEtude &modele);
    QPoint viser();
    void souris(QWidget *fenetre, QPoint point, QEvent::Type type, Qt::MouseButton bouton);
    void cliquerSouris(QWidget *fenetre);
    void touche();
    void taper(int nTouche, const QString &strTexte = {});
    void repondre(QWidget *dialogue);
    void choisirMenu();
    void troubler();
    void manier();

    std::mt19937 m_hasard;
    const QString m_strBase;
    Reglages m_reglages;
    std::unique_ptr<wndMDI> m_cadre;
    std::FILE *m_journal;
    QElapsedTimer m_duree;
    QEventLoop m_boucle;
    Onglet m_onglet = Onglet::Etapes; // where he mostly works
    int m_nReste = 0;
    QString m_strFaute;

    Qt::MouseButtons m_boutons;
    Qt::KeyboardModifiers m_touches;
    QPoint m_point;
    ModeleEtude m_vu;                   // the study as it was compared last
    bool m_bFichierChange = false;      // by somebody else: the study needn't equal it
    std::shared_ptr<Connexion> m_autre; // somebody else's
    std::unique_ptr<Transaction> m_blocage;
    int m_nAttente = 0;
    int m_nImageDouteuse = 0; // how often it differed in a row
    QPoint m_tete;            // of the view when it last did
};

void Etourdi::rouvrir() {
    m_blocage.reset();
    m_bFichierChange = false;
    m_vu = {};
    // A write that fails would keep the study shut for the rest of the run.
    armerPanne(*ODBC_Connecter(strSource, m_autre->chemin()), 0);
    noter("open");
    QAction *recente = m_cadre->findChild<QAction *>(u"mnuFichier_16"_qs);
    if (recente->isVisible())
        recente->trigger();
    else
        m_nReste = 0; // the user has destroyed his study
    if (etude())
        etude()->afficher(m_onglet);
}

void Etourdi::agir() {
    alarm(30);
    if (!m_strFaute.isEmpty() || --m_nReste <= 0) {
        // Whatever is open has to end first.
        if (QWidget *ouvert = QApplication::activePopupWidget() ? QApplication::activePopupWidget()
                                                                : QApplication::activeModalWidget())
            ouvert->close();
        else
            return m_boucle.quit();
        m_nReste = std::min(m_nReste, 0);
        QTimer::singleShot(0, this, &Etourdi::agir);
        return;
    }
    // A nested event loop needs a next event too.
    QTimer::singleShot(m_nAttente, this, &Etourdi::agir);
    m_nAttente = 0;
    verifier();
    if (m_strFaute.isEmpty() && !m_nImageDouteuse)
        faire();
}

void Etourdi::faire() {
    if (QApplication::activePopupWidget())
        return choisirMenu();
    if (QWidget *dialogue = QApplication::activeModalWidget())
        return repondre(dialogue);
    if (!etude())
        return rouvrir();
    if (menuPopupOuvert() && tirer(4)) {
        m_nAttente = 100;
        return;
    }
    // There is nothing to compare until the study is opened again.
    if (m_bFichierChange && tirer(20) == 0)
        return void(m_cadre->findChild<QMdiSubWindow *>()->close());
    const int n = tirer(100);
    if (n < 72)
        cliquerSouris(m_cadre.get());
    else if (n < 87)
        touche();
    else if (n < 97)
        manier();
    else
        troubler();
}

// Near something that the plan shows, or anywhere.
PointLogique Etourdi::viserPlan(const ModeleEtude &modele) {
    const GeometrieEtude &g = modele.geometrie;
    const int e = choisir(modele.tabEtapes), l = choisir(modele.tabFluxI);
    const int f = choisir(modele.tabFluxH), v = choisir(modele.tabFluxV);
    const int n = tirer(10);
    PointLogique p{tirer(g.nNbColonnes * g.nLargeurColonne) - 40,
                   tirer(g.nNbLignes * g.nHauteurLigne) - 40};
    if (n < 3 && e)
        p = {modele.tabEtapes[e].lX + tirer(g.nLargeurElement), modele.tabEtapes[e].lY};
    else if (n < 6 && l) {
        const tFluxI &lien = modele.tabFluxI[l];
        const int i = 1 + tirer(lien.nNbPoints - 1);
        const PointLogique a = lien.tabPoints[i], b = lien.tabPoints[i + 1];
        p = tirer(2) ? a : PointLogique{(a.x + b.x) / 2, (a.y + b.y) / 2};
    } else if (n < 8 && (f || v)) {
        const tLibelleFlux &flux = f && (!v || tirer(3))
                                       ? static_cast<const tLibelleFlux &>(modele.tabFluxH[f])
                                       : modele.tabFluxV[v];
        p = tirer(2) ? PointLogique{flux.lXAncrage, flux.lYAncrage}
                     : PointLogique{flux.lXLibelle + 3, flux.lYLibelle + 3};
    }
    return {p.x + tirer(5) - 2, p.y + tirer(5) - 2};
}

// On an element, on the small box beside it, or near them.
PointLogique Etourdi::viserArbre(const ModeleEtude &modele) {
    const tElement &element = modele.tabElements[choisir(modele.tabElements)];
    const RectLogique boite = cadreBoite(modele.geometrie, element.lX, element.lY);
    if (tirer(6) == 0)
        return {boite.droite + 5, boite.haut + 4};
    return {boite.gauche - 10 + tirer(boite.largeur() + 20),
            boite.haut - 5 + tirer(boite.hauteur() + 10)};
}

// A place of the main window.
QPoint Etourdi::viser() {
    const wndEtude *fenetre = etude();
    ImagePlan *image = fenetre ? plan()->image() : nullptr;
    if (tirer(15) == 0 || !image || !image->isVisible())
        return {tirer(m_cadre->width() + 60) - 30, tirer(m_cadre->height() + 60) - 30};
    QPoint pixel;
    for (int n = 0; n < 10; ++n) {
        pixel =
            image->repere().pixel(plan() == fenetre->planEtapes() ? viserPlan(fenetre->modele())
                                                                  : viserArbre(fenetre->modele()));
        if (image->rect().contains(pixel))
            break;
    }
    return image->mapTo(m_cadre.get(), pixel);
}

void Etourdi::souris(QWidget *fenetre, QPoint point, QEvent::Type type, Qt::MouseButton bouton) {
    if (type != QEvent::MouseMove)
        m_boutons.setFlag(bouton, type == QEvent::MouseButtonPress);
    m_point = point;
    noter("mouse %d at %d,%d button %d held %d keys %x", int(type), point.x(), point.y(),
          int(bouton), int(m_boutons), int(m_touches));
    const QPoint ecran = fenetre->mapToGlobal(point);
    QCursor::setPos(ecran);
    qt_handleMouseEvent(fenetre->windowHandle(), point, ecran, m_boutons, bouton, type, m_touches,
                        int(QDateTime::currentMSecsSinceEpoch() & 0x3fffffff));
}

void Etourdi::cliquerSouris(QWidget *fenetre) {
    const QPoint point = m_boutons && tirer(4) == 0 ? m_point : viser();
    if (m_boutons ? tirer(2) : tirer(3) == 0)
        return souris(fenetre, point, QEvent::MouseMove, Qt::NoButton);
    const Qt::MouseButton bouton = tirer(5) ? Qt::LeftButton : Qt::RightButton;
    if (m_boutons && tirer(8)) {
        const Qt::MouseButton tenu = m_boutons & Qt::LeftButton ? Qt::LeftButton : Qt::RightButton;
        return souris(fenetre, point, QEvent::MouseButtonRelease, tenu);
    }
    if (!(m_boutons & bouton))
        souris(fenetre, point, QEvent::MouseButtonPress, bouton);
    if (tirer(2))
        souris(fenetre, m_point, QEvent::MouseButtonRelease, bouton);
}

void Etourdi::taper(int nTouche, const QString &strTexte) {
    QWindow *fenetre = QGuiApplication::focusWindow();
    if (!fenetre)
        fenetre = m_cadre->windowHandle();
    noter("key %x keys %x", nTouche, int(m_touches));
    qt_handleKeyEvent(fenetre, QEvent::KeyPress, nTouche, m_touches, strTexte);
    qt_handleKeyEvent(fenetre, QEvent::KeyRelease, nTouche, m_touches, strTexte);
}

void Etourdi::touche() {
    struct Maintenue {
        int nTouche;
        Qt::KeyboardModifier drapeau;
    };
    const Maintenue maintenues[] = {{Qt::Key_Shift, Qt::ShiftModifier},
                                    {Qt::Key_Control, Qt::ControlModifier},
                                    {Qt::Key_Space, Qt::NoModifier}};
    if (const int n = tirer(8); n < 6) {
        const auto [nTouche, drapeau] = maintenues[n % 3];
        const bool bAppui = !(m_touches & drapeau) && tirer(2);
        noter("key %x %s", nTouche, bAppui ? "down" : "up");
        QWindow *fenetre = QGuiApplication::focusWindow();
        qt_handleKeyEvent(fenetre ? fenetre : m_cadre->windowHandle(),
                          bAppui ? QEvent::KeyPress : QEvent::KeyRelease, nTouche, m_touches,
                          drapeau ? QString() : u" "_qs, tirer(10) == 0);
        if (drapeau)
            m_touches.setFlag(drapeau, bAppui);
        return;
    }
    const int touches[] = {Qt::Key_Escape, Qt::Key_Delete,    Qt::Key_Return,
                           Qt::Key_F5,     Qt::Key_Left,      Qt::Key_Down,
                           Qt::Key_Tab,    Qt::Key_Backspace, Qt::Key_F3};
    if (tirer(2))
        taper(touches[tirer(int(std::size(touches)))]);
    else
        taper(Qt::Key_A, QString(1 + tirer(tirer(9) ? 5 : 120), u'é'));
}

// Never stays for long in a dialog or a message box.
void Etourdi::repondre(QWidget *dialogue) {
    const auto *boite = qobject_cast<QMessageBox *>(dialogue);
    noter("dialog %s", qUtf8Printable(boite ? boite->text() : dialogue->objectName()));
    m_blocage.reset(); // each write waits for a second
    const int n = tirer(8);
    auto *ok = dialogue->findChild<QPushButton *>(u"btnOk"_qs);
    if (n == 0) {
        dialogue->close();
    } else if (n < 3 || (n < 6 && ok && !ok->isEnabled())) {
        taper(Qt::Key_A, QString(1 + tirer(5), u'a'));
    } else {
        QList<QAbstractButton *> boutons;
        for (QAbstractButton *bouton : dialogue->findChildren<QAbstractButton *>()) {
            if (bouton->isEnabled() && bouton->isVisible())
                boutons += bouton;
        }
        if (boutons.isEmpty() || qobject_cast<QFileDialog *>(dialogue))
            return void(dialogue->close());
        QAbstractButton *bouton = ok && n < 6 ? ok : boutons[tirer(int(boutons.size()))];
        noter("button %s", qUtf8Printable(bouton->text()));
        QMetaObject::invokeMethod(bouton, &QAbstractButton::click, Qt::QueuedConnection);
    }
}

void Etourdi::choisirMenu() {
    noter("popup %s", qUtf8Printable(QApplication::activePopupWidget()->objectName()));
    const int n = tirer(10);
    if (etude() && tirer(50) == 0) // the desktop can close a window under its menu
        m_cadre->findChild<QMdiSubWindow *>()->close();
    else if (n < 6)
        taper(Qt::Key_Down);
    else if (n < 8)
        taper(Qt::Key_Return);
    else if (n < 9)
        taper(Qt::Key_Escape);
    else
        cliquerSouris(m_cadre.get());
}

// What else happens to a window.
void Etourdi::manier() {
    wndEtude *fenetre = etude();
    auto *cadre = qobject_cast<QMdiSubWindow *>(fenetre->parentWidget());
    const int n = tirer(24);
    noter("handle %d", n);
    const QString outils[] = {u"Creation"_qs, u"Flux"_qs, u"Modification"_qs, u"Destruction"_qs,
                              u"Creation"_qs, u"Flux"_qs, u"Preuves"_qs,      u"Jugement"_qs};
    switch (n) {
    case 0:
        return m_cadre->resize(300 + tirer(1200), 200 + tirer(800));
    case 1:
        cadre->setWindowState(Qt::WindowStates::fromInt(tirer(3) ? Qt::WindowMaximized : tirer(3)));
        return;
    case 2:
        return QApplication::setActiveWindow(nullptr);
    case 3:
    case 4:
        return QApplication::setActiveWindow(m_cadre.get());
    case 5:
        if (tirer(4) == 0)
            cadre->close();
        return;
    case 6:
        return fenetre->afficher(tirer(3) ? m_onglet : Onglet(tirer(5)));
    case 7:
        return void(fenetre->commandes().lancer(Commande(int(Commande::ZoomAvant) + tirer(3))));
    case 8:
        return m_cadre->findChild<QAction *>(u"mnuEdition_3"_qs)->trigger();
    case 9:
        return void(fenetre->commandes().lancer(Commande::VueNormale));
    case 10:
        return void(fenetre->commandes().lancer(Commande::Coordonnees));
    case 11:
        return plan()->basculerVue();
    case 12:
    case 13:
    case 14: {
        QWidget *image = plan()->image();
        QWheelEvent molette(m_point, m_cadre->mapToGlobal(m_point), {}, {0, 120 * (tirer(5) - 2)},
                            m_boutons, m_touches, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(image, &molette);
        return;
    }
    case 15:
        m_nAttente = tirer(200);
        return;
    default:
        m_cadre->findChild<QAbstractButton *>(u"tobOutils_"_qs + outils[n - 16])->click();
    }
}

// The file is held by somebody else, fails to be written, or loses a row.
void Etourdi::troubler() {
    const int n = tirer(12);
    noter("trouble %d", n);
    if (m_blocage) {
        m_blocage.reset();
    } else if (n == 0) {
        const QString tables[] = {u"ELEMENT"_qs, u"FLUXH"_qs, u"FLUXI"_qs, u"FLUXV"_qs};
        const QString strTable = tables[tirer(4)];
        m_bFichierChange = true;
        m_autre->executer(
            u"Delete From %1 Where ID_%1 In (Select ID_%1 From %1 Limit 1 Offset %2)"_qs
                .arg(strTable)
                .arg(tirer(10)));
    } else if (n < 3) {
        m_blocage = std::make_unique<Transaction>(*m_autre);
    } else {
        armerPanne(*ODBC_Connecter(strSource, m_autre->chemin()), tirer(2) ? tirer(8) : 0);
    }
}

void Etourdi::verifier() {
    const wndEtude *fenetre = etude();
    if (!fenetre || m_bFichierChange || !fenetre->etude().bAdministration())
        return;
    if (!(m_vu == fenetre->modele())) {
        m_vu = fenetre->modele();
        noter("changed");
        m_strFaute = ecartAvecFichier(*fenetre);
    }
    if (m_strFaute.isEmpty() && (m_nImageDouteuse || tirer(8) == 0) &&
        !QApplication::activePopupWidget() && !QApplication::activeModalWidget())
        m_strFaute = comparerImage();
    if (!m_strFaute.isEmpty())
        noter("FAULT %s", qUtf8Printable(m_strFaute));
}

// Slanted lines come out a shade lighter or darker as more or less of a picture is painted.
static bool seVoitPareil(const QImage &a, const QImage &b) {
    const auto ecart = [](QRgb p, QRgb q) {
        return std::max({std::abs(qRed(p) - qRed(q)), std::abs(qGreen(p) - qGreen(q)),
                         std::abs(qBlue(p) - qBlue(q))});
    };
    for (int y = 0; y < a.height(); ++y) {
        for (int x = 0; x < a.width(); ++x) {
            if (ecart(a.pixel(x, y), b.pixel(x, y)) > 8)
                return false;
        }
    }
    return true;
}

// What stands on the screen must be what a repaint gives.
QString Etourdi::comparerImage() {
    ImagePlan *image = plan()->image();
    for (const QPlainTextEdit *boite : image->findChildren<QPlainTextEdit *>()) {
        if (boite->isVisible()) {
            m_nImageDouteuse = 0;
            return {};
        }
    }
    const QRect visible = image->visibleRegion().boundingRect();
    if (visible.isEmpty())
        return {};
    const QPoint coin = image->mapTo(m_cadre.get(), visible.topLeft());
    const QImage avant =
        m_cadre->screen()
            ->grabWindow(m_cadre->winId(), coin.x(), coin.y(), visible.width(), visible.height())
            .toImage()
            .convertToFormat(QImage::Format_RGB32);
    const QImage repeint =
        m_cadre->grab().toImage().copy({coin, avant.size()}).convertToFormat(QImage::Format_RGB32);
    if (seVoitPareil(avant, repeint)) {
        m_nImageDouteuse = 0;
        return {};
    }
    // An update may still be under way, or the plan scrolls on by itself.
    m_nAttente = 20;
    const EtatVue &vue = plan()->vue();
    const QPoint tete(vue.lTeteX, vue.lTeteY);
    if (std::exchange(m_tete, tete) != tete)
        m_nImageDouteuse = 0;
    if (++m_nImageDouteuse < 10)
        return {};
    avant.save(u"epreuve-ecran.png"_qs);
    repeint.save(u"epreuve-repeint.png"_qs);
    return u"the picture changes when it is painted again"_qs;
}

} // namespace

// Random events on a study window. The file must always equal the screen, and nothing may stop the
// program. The journal of a run lies in the working directory; EPREUVE="first seed,last
// seed,events" plays others, for as long as one likes.
class TestEpreuve : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void initTestCase() { std::signal(SIGALRM, arreterBoucle); }
    void hasard_data();
    void hasard();
};

void TestEpreuve::hasard_data() {
    QTest::addColumn<unsigned>("graine");
    QTest::addColumn<int>("evenements");
    const QStringList choix = qEnvironmentVariable("EPREUVE", u"1,4,200"_qs).split(u',');
    for (unsigned nGraine = choix.value(0).toUInt(); nGraine <= choix.value(1).toUInt(); ++nGraine)
        QTest::addRow("%u", nGraine) << nGraine << choix.value(2).toInt();
}

void TestEpreuve::hasard() {
    QFETCH(unsigned, graine);
    QFETCH(int, evenements);
    const Bac bac;
    const bool bArbre = graine % 4 == 0, bExemple = bArbre || graine % 3 == 0;
    const QString strBase =
        bExemple ? bac.copier(u"exemple/Incendie du quai aux Grains.mdb"_qs, u"Exemple.mdb"_qs)
                 : bac.creerAffaire();
    const auto connexion = ODBC_Connecter(strSource, strBase);
    int lIdEtude = 0;
    if (bExemple)
        lIdEtude = connexion->selectionnerEntier(u"Select Min(ID_ETUDE) From ETUDE"_qs);
    else
        lIdEtude = creerEtude(*connexion, u"Vol"_qs, 0, {u"Alice"_qs, u"1"_qs});
    connexion->executer(u"Update ETUDE Set ID_CONNECTE_ETUDE=NULL,NOM_CONNECTE_ETUDE=NULL"_qs);
    connexion->executer(u"PRAGMA synchronous=OFF"_qs);
    connexion->executer(u"PRAGMA busy_timeout=50"_qs);
    preparerPannes(*connexion);
    for (const tEtudeRecente &etude : LireEtudesRecentes())
        EnleverRegistration(etude);
    StockerRegistration({lIdEtude, u"Vol"_qs, strBase, {}});
    const QString strModeles =
        bac.copier(u"Modèles pour l'application VAREK.mdb"_qs, u"Modèles.mdb"_qs);
    Etourdi etourdi(graine, strBase, strModeles, u"epreuve-%1.log"_qs.arg(graine));
    const QString strFaute = etourdi.jouer(evenements, !bExemple && graine % 3 == 2,
                                           bArbre ? Onglet::Hypotheses : Onglet::Etapes);
    QVERIFY2(strFaute.isEmpty(), qUtf8Printable(strFaute));
}

QTEST_MAIN(TestEpreuve)
#include "epreuve.moc"
