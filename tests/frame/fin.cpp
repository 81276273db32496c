#include "foundation/demarrage.h"
#include "foundation/menupopup.h"
#include "foundation/message.h"
#include "foundation/odbc.h"
#include "foundation/reglages.h"
#include "frame/wndmdi.h"
#include "support/bac.h"
#include "support/dialogues.h"
#include "window/wndetude.h"

#include <QtTest>
#include <QtWidgets>

#include <csignal>

namespace {

// Opens something over the study that is shown, and then has the program end.
using Ouverture = std::function<void(wndMDI &, const std::function<void()> &finir)>;

ImagePlan *plan(const wndMDI &cadre) {
    return controle<QMdiArea>(&cadre, u"zoneEtudes"_qs)
        ->currentSubWindow()
        ->findChild<wndEtude *>()
        ->planEtapes()
        ->image();
}

void cliquerEtape(const wndMDI &cadre, Qt::MouseButton bouton, Qt::KeyboardModifiers touches = {}) {
    ImagePlan *image = plan(cadre);
    QTest::mouseClick(image, bouton, touches, image->repere().pixel({50, 0}));
}

void ouvrirSousMenu() {
    QWidget *popup = QApplication::activePopupWidget();
    static_cast<QMenu *>(popup)->setActiveAction(controle<QAction>(popup, u"mnuEtape_12"_qs));
    QTest::keyClick(popup, Qt::Key_Right);
    QVERIFY(QApplication::activePopupWidget() != popup);
}

} // namespace

// However the program ends, and whatever is open then, it ends, and both studies are free again.
class TestFin : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void fin_data();
    void fin();
};

void TestFin::fin_data() {
    QTest::addColumn<Ouverture>("ouvrir");
    QTest::addColumn<bool>("bBureau");
    const auto cas = [](const char *strNom, const Ouverture &ouvrir) {
        QTest::addRow("session, %s", strNom) << ouvrir << false;
    };
    // A dialog stops the desktop from closing the main window, but a menu doesn't.
    const auto casMenu = [&](const char *strNom, const Ouverture &ouvrir) {
        cas(strNom, ouvrir);
        QTest::addRow("desktop, %s", strNom) << ouvrir << true;
    };
    casMenu("popup", [](wndMDI &cadre, const auto &finir) {
        QTimer::singleShot(0, &cadre, [=] {
            QVERIFY(QApplication::activePopupWidget());
            finir();
        });
        cliquerEtape(cadre, Qt::RightButton);
    });
    casMenu("submenu", [](wndMDI &cadre, const auto &finir) {
        QTimer::singleShot(0, &cadre, [=] {
            ouvrirSousMenu();
            finir();
        });
        cliquerEtape(cadre, Qt::RightButton);
    });
    casMenu("menu bar", [](wndMDI &cadre, const auto &finir) {
        cadre.menuBar()->setActiveAction(
            controle<QMenu>(&cadre, u"mnuFichierPopup"_qs)->menuAction());
        QVERIFY(QApplication::activePopupWidget());
        finir();
    });
    cas("question", [](wndMDI &cadre, const auto &finir) {
        QTimer::singleShot(0, &cadre, finir);
        MSG_Afficher(u"?"_qs, Boutons::Question, {});
    });
    // Its label is that of another step: the window wants to ask before it closes.
    cas("typed label", [](wndMDI &cadre, const auto &finir) {
        presser(&cadre, u"tobOutils_Modification"_qs);
        cliquerEtape(cadre, Qt::LeftButton, Qt::ControlModifier);
        QTest::keyClicks(controle(plan(cadre), u"ediModificationEtape"_qs),
                         u"Chariots mis en charge"_qs);
        finir();
    });
    cas("job", [](wndMDI &cadre, const auto &finir) {
        dansDialogue(u"dlgExporter"_qs, [=](QDialog *dialogue) {
            controle<QLineEdit>(dialogue, u"ediNomFichierGraphiqueEtapes"_qs)->setText("plan.gif");
            finir();
            confirmer(dialogue);
        });
        controle<QAction>(&cadre, u"mnuFichier_8"_qs)->trigger();
    });
}

void TestFin::fin() {
    QFETCH(Ouverture, ouvrir);
    QFETCH(bool, bBureau);
    QTRY_VERIFY(!menuPopupOuvert()); // that of the case before
    const Bac bac;
    QStringList bases;
    for (const QString &strNom : {u"A.mdb"_qs, u"B.mdb"_qs}) {
        bases += bac.copier(u"exemple/Incendie du quai aux Grains.mdb"_qs, strNom);
        StockerRegistration({1, strNom, bases.last(), {}});
    }
    const auto nombreVerrous = [&] {
        int n = 0;
        for (const QString &strBase : std::as_const(bases))
            n += ODBC_Connecter(u"Essai"_qs, strBase)
                     ->selectionnerEntier(
                         u"Select Count(*) From ETUDE Where ID_CONNECTE_ETUDE Is Not Null"_qs);
        return n;
    };

    int nOuvertes = 0;
    bool bResteOuvert = false;
    const int nCode = demarrer([&](Reglages &reglages) {
        reglages.strBaseModeles =
            bac.copier(u"Modèles pour l'application VAREK.mdb"_qs, u"Modèles.mdb"_qs);
        auto cadre = std::make_unique<wndMDI>(reglages);
        cadre->show();
        QTimer::singleShot(0, cadre.get(), [&, fenetre = cadre.get()] {
            for (const QString &strRecente : {u"mnuFichier_16"_qs, u"mnuFichier_17"_qs})
                controle<QAction>(fenetre, strRecente)->trigger();
            nOuvertes = nombreVerrous();
            ouvrir(*fenetre, [=] {
                if (bBureau)
                    fenetre->windowHandle()->close();
                else
                    std::raise(SIGTERM);
            });
        });
        QTimer::singleShot(20'000, cadre.get(), [&] {
            bResteOuvert = true;
            QApplication::exit();
        });
        return cadre;
    });
    QCOMPARE(nOuvertes, 2);
    QVERIFY(!bResteOuvert);
    QCOMPARE(nCode, 0);
    QCOMPARE(nombreVerrous(), 0);
    QVERIFY(!QFile::exists(bac.chemin(u"plan.gif"_qs)));
}

int main(int argc, char **argv) {
    const Application application(argc, argv);
    TestFin test;
    return QTest::qExec(&test, argc, argv);
}
#include "fin.moc"
