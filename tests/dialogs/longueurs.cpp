#include "dialogs/dialoguesujet.h"
#include "dialogs/dlgflux.h"
#include "dialogs/editeurlibelle.h"
#include "support/dialogues.h"
#include "support/plan.h"

#include <QtTest>
#include <QtWidgets>

// What enters a box that takes a limited number of characters, by every way in. Only what is new is
// ever cut, and never through a character.
class TestLongueurs : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void initTestCase();
    void cleanupTestCase() { m_fenetre.reset(); }
    void entrees_data();
    void entrees();
    void textePlusLong();
    void uneSeuleLigne();
    void lettresRemplacees();

private:
    // The limited boxes, each in a window of its own.
    struct Boite {
        const char *nom;
        int nLongueurMax;
        std::function<QWidget *()> ouvrir;
    };
    QList<Boite> m_boites;
    std::unique_ptr<QWidget> m_fenetre;
};

namespace {

QString texteDe(const QWidget *boite) {
    const auto *champ = qobject_cast<const QPlainTextEdit *>(boite);
    return champ ? champ->toPlainText() : boite->property("text").toString();
}

void definir(QWidget *boite, const QString &strTexte) {
    if (auto *champ = qobject_cast<ChampTexte *>(boite))
        champ->definirTexte(strTexte);
    else
        definirLigne(*qobject_cast<QLineEdit *>(boite), strTexte);
}

// Text is typed, and the rest stands in brackets: <Home>, <Ctrl+A>, <Shift+Right> are keys, <+text>
// is pasted, <^ê> made with a dead key, and <!text> moved from elsewhere to the beginning.
void jouer(QWidget *boite, const QString &strGestes) {
    static const QRegularExpression geste(u"<([+^!]?)([^>]+)>|[^<]"_qs);
    auto *champ = qobject_cast<QPlainTextEdit *>(boite);
    for (auto i = geste.globalMatch(strGestes); i.hasNext();) {
        const QRegularExpressionMatch m = i.next();
        const QString strGenre = m.captured(1), strTexte = m.captured(2);
        if (strTexte.isEmpty()) {
            QTest::keyClicks(boite, m.captured());
        } else if (strGenre.isEmpty()) {
            const QKeyCombination touche = QKeySequence(strTexte)[0];
            const bool bBout = touche.key() == Qt::Key_Home || touche.key() == Qt::Key_End;
            QTest::keyClick(boite, touche.key(),
                            bBout && champ ? Qt::ControlModifier : touche.keyboardModifiers());
        } else if (strGenre == u"+") {
            QApplication::clipboard()->setText(strTexte);
            QTest::keyClick(boite, Qt::Key_V, Qt::ControlModifier);
        } else if (strGenre == u"^") {
            QInputMethodEvent lettre;
            lettre.setCommitString(strTexte);
            QCoreApplication::sendEvent(boite, &lettre);
        } else {
            QMimeData donnees;
            donnees.setText(strTexte);
            const QPoint debut(1, champ ? 5 : boite->height() / 2);
            QWidget *cible = champ ? champ->viewport() : boite;
            QDragEnterEvent entree(debut, Qt::MoveAction | Qt::CopyAction, &donnees, Qt::LeftButton,
                                   Qt::ShiftModifier);
            QCoreApplication::sendEvent(cible, &entree);
            QDropEvent depot(debut, Qt::MoveAction | Qt::CopyAction, &donnees, Qt::LeftButton,
                             Qt::ShiftModifier);
            QCoreApplication::sendEvent(cible, &depot);
            // What doesn't come in whole stays where it was.
            QCOMPARE(depot.dropAction(),
                     texteDe(boite).contains(strTexte) ? Qt::MoveAction : Qt::CopyAction);
        }
    }
}

} // namespace

void TestLongueurs::initTestCase() {
    static const ModeleEtude modele = Plan(u"A1>B1"_qs).modele;
    const auto montrer = [this](QWidget *nouvelle, const QString &strBoite) {
        m_fenetre.reset(nouvelle);
        nouvelle->resize(500, 300);
        nouvelle->show();
        auto *boite = controle(nouvelle, strBoite);
        boite->setFocus();
        return boite;
    };
    m_boites = {
        {"in place", 100,
         [=] {
             auto *image = new QWidget;
             (new EditeurLibelle(u"boite"_qs, image))
                 ->ouvrirBoite({0, 0, 400, 80}, Qt::white, {},
                               [](const QString &) { return true; });
             return montrer(image, u"boite"_qs);
         }},
        {"label of a flow", 255,
         [=] { return montrer(new dlgFlux(modele, false, nullptr), u"ediLibelle"_qs); }},
        {"label of a step", 255,
         [=] { return montrer(new dlgEtape(modele, 0, nullptr), u"ediLibelle"_qs); }},
    };
}

// The box holds "a-----z", two characters less than it takes.
void TestLongueurs::entrees_data() {
    QTest::addColumn<QString>("strGestes");
    QTest::addColumn<QString>("strDebut"); // what stands before the "-"
    QTest::addColumn<QString>("strFin");
    QTest::newRow("keys") << u"<End>xyz"_qs << u"a"_qs << u"zxy"_qs;
    QTest::newRow("keys over a selection") << u"<Home><Shift+Right>wxyz"_qs << u"wxy"_qs << u"z"_qs;
    QTest::newRow("dead keys") << u"<End>x<^ê><^î>"_qs << u"a"_qs << u"zxê"_qs;
    QTest::newRow("paste at the start") << u"<Home><+xyz>"_qs << u"xya"_qs << u"z"_qs;
    QTest::newRow("paste in the middle") << u"<Home><Right><+xyz>"_qs << u"axy"_qs << u"z"_qs;
    QTest::newRow("paste at the end") << u"<End><+xyz>"_qs << u"a"_qs << u"zxy"_qs;
    QTest::newRow("paste a cell") << u"<End><+x\r\n>"_qs << u"a"_qs << u"zx"_qs;
    QTest::newRow("paste over a selection")
        << u"<Home><Shift+Right><+wxyz>"_qs << u"wxy"_qs << u"z"_qs;
    QTest::newRow("paste into a full box") << u"<End>xy<+z>"_qs << u"a"_qs << u"zxy"_qs;
    QTest::newRow("half a character") << u"<End><+x😀>"_qs << u"a"_qs << u"zx"_qs;
    QTest::newRow("drop") << u"<!xy>"_qs << u"xya"_qs << u"z"_qs;
    QTest::newRow("drop too much") << u"<!xyz>"_qs << u"xya"_qs << u"z"_qs;
    QTest::newRow("undo a paste") << u"<Ctrl+A><+wxyz><Ctrl+Z>"_qs << u"a"_qs << u"z"_qs;
    QTest::newRow("undo a paste into a full box")
        << u"<End>x<+yz><Ctrl+Z><Ctrl+Z>"_qs << u"a"_qs << u"z"_qs;
}

void TestLongueurs::entrees() {
    QFETCH(QString, strGestes);
    QFETCH(QString, strDebut);
    QFETCH(QString, strFin);
    for (const Boite &b : std::as_const(m_boites)) {
        QWidget *boite = b.ouvrir();
        const QString strMilieu(b.nLongueurMax - 4, u'-');
        definir(boite, u'a' + strMilieu + u'z');
        jouer(boite, strGestes);
        QVERIFY2(texteDe(boite) == strDebut + strMilieu + strFin,
                 qPrintable(QString::fromUtf8(b.nom) + u" : "_qs + texteDe(boite)));
    }
}

// A text that the file holds may be longer than the box takes: it can be kept, changed and undone,
// and its words can be moved.
void TestLongueurs::textePlusLong() {
    for (const Boite &b : std::as_const(m_boites)) {
        QWidget *boite = b.ouvrir();
        const QString strLong = QString(b.nLongueurMax, u'-') + u" et la fin"_qs;
        definir(boite, strLong);
        jouer(boite, u"<End>x<+x><Ctrl+A>x<Ctrl+Z>"_qs);
        QCOMPARE(texteDe(boite), strLong);
        jouer(boite, u"<End><Shift+Left><Shift+Left><Shift+Left>FIN!"_qs);
        QCOMPARE(texteDe(boite), strLong.chopped(3) + u"FIN"_qs);
        jouer(boite, u"<End><Ctrl+Shift+Left><Ctrl+X><Home><Ctrl+V>"_qs);
        QCOMPARE(texteDe(boite), u"FIN"_qs + strLong.chopped(3));
    }
}

// A spreadsheet ends each cell with a line end, which wouldn't show.
void TestLongueurs::uneSeuleLigne() {
    QWidget *boite = m_boites.constLast().ouvrir();
    definir(boite, u"a"_qs);
    jouer(boite, u"<Ctrl+A><+Claire\r\nAubin\n>"_qs);
    QCOMPARE(texteDe(boite), u"Claire Aubin"_qs);
    jouer(boite, u"<Ctrl+Z>"_qs);
    QCOMPARE(texteDe(boite), u"a"_qs);
    jouer(boite, u"<!b><End><^d\te>"_qs);
    QCOMPARE(texteDe(boite), u"bad e"_qs);
}

// An input method may take back letters that it wrote, also in a full box.
void TestLongueurs::lettresRemplacees() {
    for (const Boite &b : std::as_const(m_boites)) {
        QWidget *boite = b.ouvrir();
        definir(boite, QString(b.nLongueurMax, u'-'));
        jouer(boite, u"<End>"_qs);
        QInputMethodEvent correction;
        correction.setCommitString(u"xyz"_qs, -2, 2);
        QCoreApplication::sendEvent(boite, &correction);
        QCOMPARE(texteDe(boite), QString(b.nLongueurMax - 2, u'-') + u"xy"_qs);
    }
}

QTEST_MAIN(TestLongueurs)
#include "longueurs.moc"
