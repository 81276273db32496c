#include "foundation/demarrage.h"

#include "foundation/accueil.h"
#include "foundation/reglages.h"
#include "support/bac.h"
#include "support/reponses.h"

#include <QLabel>
#include <QLockFile>
#include <QMenu>
#include <QProcess>
#include <QPushButton>
#include <QShortcut>
#include <QtTest>

#include <csignal>

class TestDemarrage : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void version();
    void aPropos();
    void demarrage();
    void secondeInstance();
    void programmeReel();
    void doubleClicSurDeuxFenetres();
    void doubleClicSansLieu();
    void doubleClicSurUneCroix();
    void raccourciSousUnDialogue();
    void finSousUnMenu();
    void finPendantDemarrage();

private:
    // A quick click, 50 ms after the last one.
    void cliquer(const QWidget &fenetre, QPoint lieu = {5, 5}) {
        for (const QEvent::Type type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease})
            qt_handleMouseEvent(fenetre.windowHandle(), lieu, fenetre.mapToGlobal(lieu),
                                type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton,
                                Qt::LeftButton, type, {}, m_nTemps += 50);
    }

    Bac m_bac;
    int m_nTemps = 100'000;
};

void TestDemarrage::version() {
    QCOMPARE(texteVersion({1, 0, 0}), u"Varek v 1.0"_qs);
    QCOMPARE(texteVersion({1, 0, 3}), u"Varek v 1.0.3"_qs);
}

void TestDemarrage::aPropos() {
    Reglages reglages;
    reglages.strNomUtilisateur = u"<b>Ana</b>"_qs;
    reglages.strNumeroUtilisateur = u"0123456789"_qs;
    const dlgApropos boite(reglages);
    const auto *staNom = boite.findChild<QLabel *>(u"staNomUtilisateur"_qs);
    QVERIFY(staNom);
    QCOMPARE(staNom->text(), u"<b>Ana</b> (Id. : 0123456789)"_qs);
    QCOMPARE(staNom->textFormat(), Qt::PlainText);
}

void TestDemarrage::demarrage() {
    QFile ancienJournal(m_bac.chemin(u"Varek.LOG"_qs));
    QVERIFY(ancienJournal.open(QFile::WriteOnly));
    ancienJournal.close();

    QString strNumero;
    const int nCode = demarrer([&](Reglages &reglages) {
        strNumero = reglages.strNumeroUtilisateur;
        auto cadre = std::make_unique<QWidget>();
        cadre->show();
        QTimer::singleShot(0, cadre.get(), &QWidget::close);
        return cadre;
    });
    QCOMPARE(nCode, 0);
    QCOMPARE(strNumero.size(), 10);
    QCOMPARE(INI_LireRegistration().strNumeroUtilisateur, strNumero);
    QVERIFY(!ancienJournal.exists());
    QVERIFY(!QApplication::overrideCursor());
}

void TestDemarrage::secondeInstance() {
    const Reponses reponses;
    bool bCadre = false;
    demarrer([&](Reglages &) {
        demarrer([&](Reglages &) {
            bCadre = true;
            return nullptr;
        });
        auto cadre = std::make_unique<QWidget>();
        cadre->show();
        QTimer::singleShot(0, cadre.get(), &QWidget::close);
        return cadre;
    });
    QVERIFY(!bCadre);
    QCOMPARE(reponses.textes,
             QStringList(u"Vous ne pouvez pas lancer deux fois cette application."_qs));
    QCOMPARE(reponses.titres, QStringList(u"Varek"_qs));
}

// The program itself starts, and closes as it should when the session ends.
void TestDemarrage::programmeReel() {
    QProcess varek;
    varek.setProcessChannelMode(QProcess::MergedChannels);
    varek.start(qEnvironmentVariable("VAREK_DONNEES") + u"/varek"_qs, QStringList());
    QVERIFY(varek.waitForStarted());
    // Once it has its lock it soon listens to signals.
    QTRY_VERIFY_WITH_TIMEOUT(
        !QDir(m_bac.chemin(u"config/Drevian"_qs)).entryList({u"*.lock"_qs}).isEmpty(), 30000);
    QVERIFY(!varek.waitForFinished(500));
    ::kill(pid_t(varek.processId()), SIGTERM);
    QVERIFY(varek.waitForFinished(30000));
    QCOMPARE(varek.exitStatus(), QProcess::NormalExit);
    QVERIFY2(varek.exitCode() == 0, varek.readAll().constData());
}

// The session may end under an open menu, where a study's window refuses to close.
void TestDemarrage::finSousUnMenu() {
    struct Cadre : QWidget {
        bool bSousMenu = false;
        void closeEvent(QCloseEvent *evenement) override { evenement->setAccepted(!bSousMenu); }
    };
    bool bResteOuvert = false;
    demarrer([&](Reglages &) {
        auto cadre = std::make_unique<Cadre>();
        cadre->show();
        QTimer::singleShot(0, cadre.get(), [&bResteOuvert, fenetre = cadre.get()] {
            QMenu menu(fenetre);
            menu.addAction(u"Entrée"_qs);
            QTimer::singleShot(0, [] { std::raise(SIGTERM); });
            fenetre->bSousMenu = true;
            menu.exec(QPoint());
            fenetre->bSousMenu = false;
            QTimer::singleShot(3000, fenetre, [&] {
                bResteOuvert = true;
                QApplication::quit();
            });
        });
        return cadre;
    });
    QVERIFY(!bResteOuvert);
}

// The session may end before the main window is there.
void TestDemarrage::finPendantDemarrage() {
    bool bResteOuvert = false;
    demarrer([&](Reglages &) {
        std::raise(SIGTERM);
        QTest::qWait(20);
        auto cadre = std::make_unique<QWidget>();
        cadre->show();
        QTimer::singleShot(1000, cadre.get(), [&] {
            bResteOuvert = true;
            QApplication::quit();
        });
        return cadre;
    });
    QVERIFY(!bResteOuvert);
}

// A window that the first click opens gets none of the next ones.
void TestDemarrage::doubleClicSurDeuxFenetres() {
    QPushButton dessous, dessus;
    for (QPushButton *fenetre : {&dessous, &dessus})
        fenetre->show();
    const QSignalSpy dessousClique(&dessous, &QPushButton::clicked);
    const QSignalSpy dessusClique(&dessus, &QPushButton::clicked);
    cliquer(dessous);
    cliquer(dessus);
    cliquer(dessus);
    QCOMPARE(dessusClique.size(), 0);
    cliquer(dessous);
    cliquer(dessous);
    QCOMPARE(dessousClique.size(), 3);
}

// Where windows don't know their place, one tells nothing of another's.
void TestDemarrage::doubleClicSansLieu() {
    const QObject question, plan;
    SerieAppuis serie;
    int nTemps = 100'000;
    const auto appuyer = [&](const QObject &repere, QPointF lieu) {
        QMouseEvent appui(QEvent::MouseButtonPress, lieu, lieu, Qt::LeftButton, Qt::LeftButton, {});
        appui.setTimestamp(nTemps += 50);
        return serie.prolonge(appui, &repere);
    };
    QVERIFY(!appuyer(question, {5, 5}));
    QVERIFY(!appuyer(question, {50, 50}));
    QVERIFY(appuyer(plan, {300, 300}));
    QVERIFY(!appuyer(plan, {5, 5}));
    nTemps += 10'000;
    QVERIFY(!appuyer(question, {5, 5}));
}

// The first press on the cross goes to the desktop, which then closes the window.
void TestDemarrage::doubleClicSurUneCroix() {
    QPushButton dessous;
    QDialog question;
    dessous.resize(100, 100);
    dessous.show();
    question.show();
    const QSignalSpy clique(&dessous, &QPushButton::clicked);
    QCursor::setPos(dessous.mapToGlobal(QPoint(5, 5)));
    QCloseEvent fermeture;
    QSpontaneKeyEvent::setSpontaneous(&fermeture);
    qApp->notify(question.windowHandle(), &fermeture);
    QVERIFY(!question.isVisible());
    cliquer(dessous);
    cliquer(dessous);
    QCOMPARE(clique.size(), 0);
    cliquer(dessous, {50, 50});
    QCOMPARE(clique.size(), 1);
}

// A dialog may take a while to come, and the window below still has the keys.
void TestDemarrage::raccourciSousUnDialogue() {
    QPushButton fenetre;
    QShortcut raccourci(Qt::Key_F2, &fenetre, nullptr, nullptr, Qt::WidgetShortcut);
    const QSignalSpy employe(&raccourci, &QShortcut::activated);
    fenetre.show();
    fenetre.setFocus();
    QVERIFY(QTest::qWaitForWindowActive(&fenetre));
    QTest::keyClick(&fenetre, Qt::Key_F2);
    QDialog dialogue(&fenetre);
    dialogue.setAttribute(Qt::WA_ShowWithoutActivating);
    dialogue.setModal(true);
    dialogue.show();
    QTest::keyClick(&fenetre, Qt::Key_F2);
    QCOMPARE(employe.size(), 1);
}

int main(int argc, char **argv) {
    const Application application(argc, argv);
    TestDemarrage test;
    return QTest::qExec(&test, argc, argv);
}

#include "demarrage.moc"
