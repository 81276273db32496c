#include "dialogs/dialogue.h"
#include "dialogs/dialoguetache.h"
#include "dialogs/saisiecellule.h"
#include "foundation/controles.h"
#include "foundation/menupopup.h"
#include "foundation/style.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QMenu>
#include <QRadioButton>
#include <QScreen>
#include <QTableWidget>
#include <QTabWidget>
#include <QToolBar>
#include <QtTest>

namespace {

// Its controls are made in another order than they stand in, and each page begins in its middle.
class Exemple : public Dialogue {
public:
    Exemple() : Dialogue(u"exemple"_qs, nullptr) {
        auto *milieu = creerControle<QLineEdit>(u"milieu"_qs, this);
        auto *autre = creerControle<QLineEdit>(u"autre"_qs, this);
        auto *gris = creerControle<QLineEdit>(u"gris"_qs);
        gris->setEnabled(false);
        auto *choisie = creerControle<QRadioButton>(u"choisie"_qs);
        auto *barre = new QToolBar;
        barre->widgetForAction(barre->addAction(u"Outil"_qs))->setObjectName(u"outil"_qs);

        QTabWidget *onglets = creerOnglets(u"onglets"_qs);
        QVBoxLayout *page = ajouterPage(onglets, u"Un"_qs, u"un"_qs, milieu);
        for (QWidget *controle : QWidgetList{new QRadioButton, choisie, milieu, gris, barre})
            page->addWidget(controle);
        choisie->setChecked(true);
        ajouterPage(onglets, u"Deux"_qs, u"deux"_qs, autre)->addWidget(autre);
        m_contenu->addWidget(onglets);
        milieu->setFocus();
    }

    // The controls that the focus goes through.
    QString taper(int nFois, Qt::Key touche, Qt::KeyboardModifiers modificateurs = {}) {
        QStringList noms;
        while (noms.size() < nFois) {
            QTest::keyClick(focusWidget(), touche, modificateurs);
            noms += focusWidget()->objectName();
        }
        return noms.join(u' ');
    }
};

// Begins its work at "OK", and answers whether it was told to stop after each of these gestures.
class Travailleur : public DialogueTache {
public:
    explicit Travailleur(const QList<std::function<void()>> &gestes)
        : DialogueTache(u"travailleur"_qs, nullptr), m_gestes(gestes), m_page(new QLineEdit) {
        m_contenu->addWidget(m_page);
        // As on some desktops, "OK" comes last.
        m_boutons->setStyleSheet(u"button-layout: 3"_qs);
    }
    void accept() override {
        accomplir(*m_page, [this] {
            for (const auto &geste : m_gestes) {
                estAnnule(); // lays the buttons out anew
                geste();
                arrets += estAnnule();
            }
            return true;
        });
    }

    QList<bool> arrets;

private:
    QList<std::function<void()>> m_gestes;
    QLineEdit *m_page;
};

} // namespace

// What every dialog and every menu does for a user without a mouse, with a small screen or with
// dark colours.
class TestClavier : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void tabFaitLeTour() {
        Exemple dialogue;
        dialogue.show();
        QVERIFY(QTest::qWaitForWindowActive(&dialogue));
        QCOMPARE(dialogue.taper(5, Qt::Key_Tab), u"outil btnOk btnAnnuler choisie milieu"_qs);
        QCOMPARE(dialogue.taper(3, Qt::Key_Backtab), u"choisie btnAnnuler btnOk"_qs);
        // From a button as from a page.
        QCOMPARE(dialogue.taper(3, Qt::Key_Tab, Qt::ControlModifier), u"autre milieu autre"_qs);
        QCOMPARE(dialogue.taper(3, Qt::Key_Tab), u"btnOk btnAnnuler autre"_qs);
        dialogue.taper(1, Qt::Key_Tab);
        QCOMPARE(dialogue.taper(1, Qt::Key_Tab, Qt::ControlModifier | Qt::ShiftModifier),
                 u"milieu"_qs);
    }

    void sortirDUneCellule() {
        Exemple dialogue;
        auto *table = new TableSaisie(2, 1);
        table->setItemDelegate(new SaisieCellule(table));
        dialogue.findChild<QWidget *>(u"un"_qs)->layout()->addWidget(table);
        dialogue.show();
        QVERIFY(QTest::qWaitForWindowActive(&dialogue));
        const auto quitter = [&](int nRangee, Qt::KeyboardModifiers modificateurs) {
            table->setFocus();
            table->setCurrentCell(nRangee, 0);
            dialogue.taper(2, Qt::Key_A);
            const QString strSuivant = dialogue.taper(1, Qt::Key_Tab, modificateurs);
            return table->model()->index(nRangee, 0).data().toString() + u' ' + strSuivant;
        };
        QCOMPARE(quitter(0, {}), u"aa btnOk"_qs);
        QCOMPARE(quitter(1, Qt::ControlModifier), u"aa autre"_qs);

        table->setFocus();
        table->setCurrentCell(0, 0);
        for (const Qt::Key touche : {Qt::Key_B, Qt::Key_Return, Qt::Key_C, Qt::Key_Enter})
            dialogue.taper(1, touche);
        QCOMPARE(table->item(0, 0)->text() + table->item(1, 0)->text(), u"bc"_qs);
        QVERIFY(table->currentRow() == 1 && dialogue.isVisible());
    }

    // Right after a click on the current cell, and with a dead key.
    void uneCellulePrendLaPremiereLettre() {
        TableSaisie table(2, 1);
        table.setCurrentCell(0, 0);
        table.show();
        QVERIFY(QTest::qWaitForWindowActive(&table));
        const auto saisi = [&] { return table.focusWidget()->property("text").toString(); };
        QTest::mouseClick(table.viewport(), Qt::LeftButton, {},
                          table.visualRect(table.currentIndex()).center());
        QTest::keyClick(&table, Qt::Key_D);
        QTest::keyClicks(table.focusWidget(), u"ocs"_qs);
        QCOMPARE(saisi(), u"docs"_qs);

        table.setCurrentCell(1, 0);
        table.setFocus();
        QInputMethodEvent lettre;
        lettre.setCommitString(u"ê"_qs);
        QCoreApplication::sendEvent(&table, &lettre);
        QTest::keyClicks(table.focusWidget(), u"tre"_qs);
        QCOMPARE(saisi(), u"être"_qs);
    }

    void unDialogueTientDansLEcran() {
        Exemple dialogue;
        dialogue.resize(5000, 5000);
        dialogue.show();
        QVERIFY(dialogue.screen()->availableGeometry().contains(dialogue.geometry()));
    }

    void uneEntreeGriseNePrendPasLaTouche() {
        QMenu menu;
        reglerTouchesAcces(menu);
        menu.addAction(u"Dé&ployer"_qs)->setEnabled(false);
        const QSignalSpy parametres(menu.addAction(u"&Paramètres"_qs), &QAction::triggered);
        menu.popup({});
        QTest::keyClick(&menu, Qt::Key_P);
        QCOMPARE(parametres.size(), 1);

        // Two that can be chosen take turns, and wait for Enter.
        const QAction *porter = menu.addAction(u"&Porter"_qs);
        menu.popup({});
        QTest::keyClicks(&menu, u"pp"_qs);
        QCOMPARE(menu.activeAction(), porter);
        QCOMPARE(parametres.size(), 1);
    }

    // Whoever confirms twice, by a double click or by Enter, doesn't cancel.
    void unTravailNeSArretePasParMegarde() {
        QPoint ok, annuler;
        QWindow *fenetre = nullptr;
        const auto cliquer = [&](const QPoint &place) {
            QTest::mouseClick(fenetre, Qt::LeftButton, {}, place);
        };
        const auto frapper = [&](Qt::Key touche) { QTest::keyClick(fenetre, touche); };
        for (const std::function<void()> &arreter :
             {std::function<void()>([&] { cliquer(annuler); }),
              {[&] { frapper(Qt::Key_Escape); }}}) {
            Travailleur dialogue({[&] { cliquer(ok); }, [&] { frapper(Qt::Key_Return); }, arreter});
            dialogue.show();
            QVERIFY(QTest::qWaitForWindowActive(&dialogue));
            fenetre = dialogue.windowHandle();
            const auto place = [&](const QString &strBouton) {
                const auto *bouton = dialogue.findChild<QWidget *>(strBouton);
                return bouton->mapTo(&dialogue, bouton->rect().center());
            };
            ok = place(u"btnOk"_qs);
            annuler = place(u"btnAnnuler"_qs);
            QVERIFY(annuler.x() < ok.x());
            frapper(Qt::Key_Return);
            QCOMPARE(dialogue.arrets, QList<bool>({false, false, true}));
        }
    }

    // Also where the desktop presses a box by Enter.
    void entreeConfirme() {
        struct Coche : QCheckBox {
            void keyPressEvent(QKeyEvent *) override { click(); }
        };
        Exemple dialogue;
        StyleVarek style;
        auto *coche = new Coche;
        dialogue.findChild<QWidget *>(u"un"_qs)->layout()->addWidget(coche);
        coche->setStyle(&style);
        dialogue.show();
        QVERIFY(QTest::qWaitForWindowActive(&dialogue));
        QTest::keyClick(coche, Qt::Key_Return);
        QVERIFY(dialogue.result() == QDialog::Accepted && !coche->isChecked());
    }

    // A list that is closed keeps what was chosen or typed.
    void moletteSurUneListe() {
        Exemple dialogue;
        StyleVarek style;
        auto *liste = new QComboBox(&dialogue);
        liste->setStyle(&style);
        liste->addItems({u"Inès"_qs, u"Paul"_qs});
        permettreFrappe(*liste);
        liste->setEditText(u"Nouveau"_qs);
        QWheelEvent cran({}, {}, {}, {0, -120}, {}, {}, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(liste, &cran);
        QCOMPARE(liste->currentText(), u"Nouveau"_qs);

        // Nor does it take the keys, with which the next letter would choose.
        auto *fermee = new QComboBox(&dialogue);
        fermee->setStyle(&style);
        fermee->ensurePolished();
        QCOMPARE(fermee->focusPolicy(), Qt::StrongFocus);
    }

    // Columns would cover the screen, and more.
    void unMenuTropLongAUneColonne() {
        StyleVarek style;
        QMenu menu;
        menu.setStyle(&style);
        for (int i = 1; i <= 100; ++i)
            menu.addAction(QString::number(i));
        const QList<QAction *> entrees = menu.actions();
        QCOMPARE(menu.actionGeometry(entrees.constLast()).x(),
                 menu.actionGeometry(entrees.constFirst()).x());
    }

    // Fusion's outline would vanish there, also when a program for colours stands in front of it.
    void uneCaseVideSeVoitSurFondSombre() {
        StyleVarek style;
        style.setBaseStyle(new QProxyStyle(u"fusion"_qs));
        QStyleOptionButton boite;
        boite.rect = {0, 0, 16, 16};
        boite.palette = QPalette(QColor(35, 35, 35));
        QImage image(boite.rect.size(), QImage::Format_RGB32);
        image.fill(boite.palette.color(QPalette::Window));
        QPainter peintre(&image);
        style.drawPrimitive(QStyle::PE_IndicatorCheckBox, &boite, &peintre, nullptr);
        QVERIFY(image.pixelColor(8, 0).lightness() > 128);
    }

    // The menu's command would go on in a dialog that has gone.
    void unDialogueSeFermeApresSonMenu() {
        Exemple dialogue;
        dialogue.show();
        QMenu menu;
        menu.addAction(u"Entrée"_qs);
        QTimer::singleShot(0, &dialogue, &QWidget::close);
        QVERIFY(!GererMenuPopup(menu, {}));
        QVERIFY(dialogue.isVisible());
        QTRY_VERIFY(!dialogue.isVisible());
    }
};

QTEST_MAIN(TestClavier)
#include "clavier.moc"
