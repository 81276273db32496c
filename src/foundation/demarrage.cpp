#include "foundation/demarrage.h"

#include "foundation/accueil.h"
#include "foundation/chaines.h"
#include "foundation/journal.h"
#include "foundation/menupopup.h"
#include "foundation/message.h"
#include "foundation/odbc.h"
#include "foundation/reglages.h"
#include "foundation/sablier.h"
#include "foundation/style.h"

#include <QDir>
#include <QLibraryInfo>
#include <QLockFile>
#include <QSocketNotifier>
#include <QStandardPaths>
#include <QSysInfo>
#include <QTimer>
#include <QTranslator>
#include <QWindow>

#include <csignal>
#include <optional>

#include <sys/socket.h>
#include <unistd.h>

namespace {

int descripteursSignal[2];

// When the session ends the windows close as if the user had closed them, so that his studies
// don't stay locked.
class FinDeSession {
public:
    FinDeSession() {
        if (::socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, descripteursSignal) != 0)
            return;
        m_reveil.setSocket(descripteursSignal[1]);
        m_reveil.setEnabled(true);
        QObject::connect(&m_reveil, &QSocketNotifier::activated, &m_reveil, [this] {
            char octet;
            if (::read(descripteursSignal[1], &octet, 1) == 1 && !std::exchange(m_bDemandee, true))
                avancer();
        });
        // A handler may do next to nothing: it wakes the event loop.
        for (const int nSignal : {SIGTERM, SIGINT, SIGHUP}) {
            std::signal(nSignal, [](int) {
                [[maybe_unused]] const auto ecrits = ::write(descripteursSignal[0], "x", 1);
            });
        }
    }

    bool estDemandee() const { return m_bDemandee; }

private:
    // First goes whatever lies over the main window: menus and dialogs, a job, which stops where it
    // can, and what the closing windows have to say. A text that they can't store is lost.
    void avancer() {
        constexpr int nDelai = 100; // in which what was closed returns to its command
        QTimer::singleShot(nDelai, &m_reveil, [this] { avancer(); });
        if (fermerMenu())
            return;
        if (QWidget *dialogue = QApplication::activeModalWidget()) {
            dialogue->close();
        } else if (!std::exchange(m_bFermeture, true)) {
            QApplication::closeAllWindows();
            QApplication::exit();
        }
    }

    QSocketNotifier m_reveil{QSocketNotifier::Read};
    bool m_bDemandee = false;
    bool m_bFermeture = false;
};

void parlerFrancais() {
    auto *textesQt = new QTranslator(qApp);
    if (textesQt->load(u"qtbase_fr"_qs, QLibraryInfo::path(QLibraryInfo::TranslationsPath)))
        QApplication::installTranslator(textesQt);
}

// One lock for each machine: a home folder may be shared by several, and a lock that was left by a
// crash is only known as such where it was taken.
QString cheminVerrou() {
    const QDir dossier(QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) +
                       u"/Drevian"_qs);
    dossier.mkpath(u"."_qs);
    return dossier.filePath(u"Varek-%1.lock"_qs.arg(QSysInfo::machineHostName()));
}

Reglages preparerReglages() {
    Reglages reglages = INI_LireRegistration();
    MSG_ActiverModeDebug(reglages.bModeDebug);
    MSG_DetruireJournal();
    tenter([&] { INI_EcrireDefauts(reglages); });
    tenter([&] { INI_CopierModeles(reglages); });
    return reglages;
}

} // namespace

bool Application::notify(QObject *destinataire, QEvent *evenement) {
    try {
        return (destinataire->isWindowType() && m_appuis.estClicEgare(destinataire, *evenement)) ||
               estRaccourciEgare(destinataire, *evenement) ||
               QApplication::notify(destinataire, evenement);
    } catch (const std::exception &erreur) {
        // A window that can't paint itself would open a box again for every box.
        static bool bAffichee = false;
        if (!std::exchange(bAffichee, true)) {
            MSG_Afficher(erreur, u"Application"_qs);
            bAffichee = false;
        }
        return true;
    }
}

int demarrer(const OuvrirCadre &ouvrirCadre) {
    QApplication::setApplicationName(u"Varek"_qs);
    QApplication::setApplicationVersion(QStringLiteral(VAREK_VERSION));
    QApplication::setDesktopFileName(u"varek"_qs);
    QApplication::setWindowIcon(iconeVarek());
    QApplication::setStyle(new StyleVarek);
    parlerFrancais();
    // Wayland may give the keys to a window that has just closed. As soon as another one is then
    // activated, Qt reads the closed one's surface: it crashes where there is none.
    QObject::connect(qApp, &QGuiApplication::focusWindowChanged, [](QWindow *fenetre) {
        if (fenetre && !fenetre->handle())
            fenetre->create();
    });

    QLockFile verrou(cheminVerrou());
    verrou.setStaleLockTime(0);
    if (!verrou.tryLock() && verrou.error() == QLockFile::LockFailedError) {
        MSG_Afficher(MSG_LireMessage(202), Boutons::Exclamation, u"Main"_qs);
        return 1;
    }

    const FinDeSession fin;
    std::optional<dlgAccueil> accueil(std::in_place);
    accueil->show();

    Reglages reglages;
    std::unique_ptr<QWidget> cadre;
    {
        const Sablier sablier;
        QApplication::processEvents();
        if (!tenter(ODBC_Initialiser))
            return 1;
        reglages = preparerReglages();
        cadre = ouvrirCadre(reglages);
        accueil.reset();
    }
    // A signal that came while the program started has found no main window to close.
    return fin.estDemandee() ? 0 : QApplication::exec();
}
