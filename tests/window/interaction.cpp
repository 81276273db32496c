#include "foundation/menupopup.h"
#include "support/dialogues.h"
#include "support/essaifenetre.h"
#include "support/reponses.h"
#include "window/gestiongrille.h"

#include <QtTest>
#include <QtWidgets>

// The mouse and the keyboard on the steps plan of a real study window. The study has one step, in
// the top left cell.
class TestInteraction : public EssaiFenetre {
    Q_OBJECT
private Q_SLOTS:
    void init();
    void glisser();
    void glissementInterrompu();
    void defilementPendantAppui();
    void appuiACoteDuCadre();
    void menu();
    void fermetureSousMenu();
    void fermeturePendantSaisie();
    void fluxAbandonneAilleurs();
    void appuiPendantSaisie();
    void saisieDeplacee_data();
    void saisieDeplacee();
    void grille();
    void boutonsSuperposes();

private:
    void montrer(wndEtude *etude) {
        etude->show();
        etude->activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(etude));
        m_image = etude->planEtapes()->image();
        m_image->setFocus();
    }
    // The middle of the box in a cell.
    QPoint lieu(const ModeleEtude &modele, int nColonne, int nLigne) const {
        const GeometrieEtude &g = modele.geometrie;
        return m_image->repere().pixel({(nColonne - 1) * g.nLargeurColonne + g.nLargeurElement / 2,
                                        (nLigne - 1) * g.nHauteurLigne});
    }

    ImagePlan *m_image = nullptr;
};

void TestInteraction::init() {
    preparer({"Insert Into ELEMENT (ID_ELEMENT,ID_ETUDE,LIB_ELEMENT,COORD_ELEMENT) Values "
              "(3,1,'Entree','0')",
              "Insert Into ETAPE (ID_ETAPE,ID_ETUDE,POS_X_ETAPE,POS_Y_ETAPE) Values (3,1,1,1)"});
}

void TestInteraction::glisser() {
    const auto etude = ouvrir();
    montrer(etude.get());
    QTest::mousePress(m_image, Qt::LeftButton, {}, lieu(etude->modele(), 1, 1));
    QTest::mouseMove(m_image, lieu(etude->modele(), 2, 3));
    QVERIFY(m_cadre->strDernierMessage.contains(u"dupliquer"_qs));
    QTest::mouseRelease(m_image, Qt::LeftButton, {}, lieu(etude->modele(), 2, 3));
    QCOMPARE(lire(u"POS_X_ETAPE || ',' || POS_Y_ETAPE"_qs, u"ETAPE"_qs), u"2,3"_qs);
    QCOMPARE(m_cadre->strDernierMessage, QString());

    // Soon after a click a press comes as a double click.
    const QPoint depart = lieu(etude->modele(), 2, 3);
    QMouseEvent second(QEvent::MouseButtonDblClick, depart, m_image->mapToGlobal(depart),
                       Qt::LeftButton, Qt::LeftButton, {});
    QCoreApplication::sendEvent(m_image, &second);
    QTest::mouseMove(m_image, lieu(etude->modele(), 1, 1));
    QTest::mouseRelease(m_image, Qt::LeftButton, {}, lieu(etude->modele(), 1, 1));
    QCOMPARE(lire(u"POS_X_ETAPE || ',' || POS_Y_ETAPE"_qs, u"ETAPE"_qs), u"1,1"_qs);
}

void TestInteraction::glissementInterrompu() {
    const auto etude = ouvrir();
    montrer(etude.get());
    QTest::mousePress(m_image, Qt::LeftButton, {}, lieu(etude->modele(), 1, 1));
    QTest::mouseMove(m_image, lieu(etude->modele(), 2, 3));
    m_image->clearFocus();
    QCOMPARE(m_cadre->strDernierMessage, QString());
    QTest::mouseRelease(m_image, Qt::LeftButton, {}, lieu(etude->modele(), 2, 3));
    QCOMPARE(lire(u"POS_X_ETAPE || ',' || POS_Y_ETAPE"_qs, u"ETAPE"_qs), u"1,1"_qs);
}

// The wheel scrolls the plan under a pointer that rests. What is dragged comes along, but a click
// drags nothing.
void TestInteraction::defilementPendantAppui() {
    const auto etude = ouvrir();
    etude->resize(400, 300);
    montrer(etude.get());
    PagePlan *plan = etude->planEtapes();
    for (const int nColonne : {1, 2}) {
        plan->placerTete(0, 0);
        const QPoint depart = lieu(etude->modele(), nColonne, 1);
        const auto bouger = [&] { QTest::mouseMove(m_image, depart + QPoint(5, 0)); };
        const auto defiler = [&] {
            plan->placerTete(etude->modele().geometrie.nLargeurColonne, 0);
        };
        QTest::mousePress(m_image, Qt::LeftButton, {}, depart);
        nColonne == 1 ? defiler() : bouger();
        nColonne == 1 ? bouger() : defiler();
        QTest::mouseRelease(m_image, Qt::LeftButton, {}, depart);
        QCOMPARE(lire(u"POS_X_ETAPE"_qs, u"ETAPE"_qs), QString::number(nColonne + 1));
    }
    plan->placerTete(0, 0);
    const QPoint depart = lieu(etude->modele(), 2, 1);
    QTest::mousePress(m_image, Qt::LeftButton, {}, depart);
    plan->placerTete(etude->modele().geometrie.nLargeurColonne, 0);
    QTest::mouseRelease(m_image, Qt::LeftButton, {}, depart);
    QCOMPARE(lire(u"POS_X_ETAPE"_qs, u"ETAPE"_qs), u"3"_qs);
}

// Whoever holds the space bar means the overview's frame, even when he misses it.
void TestInteraction::appuiACoteDuCadre() {
    const auto etude = ouvrir();
    etude->resize(400, 300);
    montrer(etude.get());
    PagePlan *plan = etude->planEtapes();
    plan->placerTete(100000, 100000);
    plan->basculerVue();
    QTest::keyPress(m_image, Qt::Key_Space);
    QTest::mousePress(m_image, Qt::LeftButton, {}, lieu(etude->modele(), 1, 1));
    QTest::mouseMove(m_image, lieu(etude->modele(), 1, 3));
    QTest::mouseRelease(m_image, Qt::LeftButton, {}, lieu(etude->modele(), 1, 3));
    QTest::keyRelease(m_image, Qt::Key_Space);
    QCOMPARE(lire(u"POS_Y_ETAPE"_qs, u"ETAPE"_qs), u"1"_qs);
}

void TestInteraction::menu() {
    const auto etude = ouvrir();
    montrer(etude.get());
    Reponses reponses({QMessageBox::Yes});
    QString strMenu;
    dansPopup([&](QMenu *popup) {
        strMenu = popup->objectName();
        // Wayland places it by that one.
        QCOMPARE(popup->windowHandle()->transientParent(), etude->windowHandle());
        choisirEntree(popup, u"mnuEtape_8"_qs);
    });
    QTest::mouseClick(m_image, Qt::RightButton, {}, lieu(etude->modele(), 1, 1));
    QCOMPARE(strMenu, u"mnuEtapePopup"_qs);
    QCOMPARE(reponses.textes.size(), 1);
    QCOMPARE(lire(u"count(*)"_qs, u"ETAPE"_qs), u"0"_qs);

    // For a while after it was dismissed, clicks are still meant for the menu.
    dansPopup([](QMenu *) {});
    QTest::mouseClick(m_image, Qt::RightButton, {}, lieu(etude->modele(), 1, 1));
    m_cadre->outilPresse = Outil::Flux;
    QTest::mouseClick(m_image, Qt::LeftButton, {}, lieu(etude->modele(), 1, 1));
    QCOMPARE(m_cadre->strDernierMessage, QString());
    QTRY_VERIFY(!menuPopupOuvert());
}

// Whoever closes the window under its menu closes the menu.
void TestInteraction::fermetureSousMenu() {
    const auto etude = ouvrir();
    montrer(etude.get());
    QTimer::singleShot(0, etude.get(), &QWidget::close);
    QTest::mouseClick(m_image, Qt::RightButton, {}, lieu(etude->modele(), 1, 1));
    QVERIFY(!QApplication::activePopupWidget());
    QVERIFY(etude->isVisible() && etude->etude().bAdministration());
    QVERIFY(etude->close());
    QTRY_VERIFY(!menuPopupOuvert());
}

// The window stays open when what is typed in place can't be taken as it is.
void TestInteraction::fermeturePendantSaisie() {
    const auto etude = ouvrir();
    montrer(etude.get());
    QTest::mouseClick(m_image, Qt::LeftButton, Qt::ControlModifier, lieu(etude->modele(), 2, 2));
    auto *boite = etude->findChild<QPlainTextEdit *>(u"ediModificationEtape"_qs);
    QTest::keyClicks(boite, u"Entree"_qs);
    const Reponses reponses({QMessageBox::Cancel}); // two steps would bear the same label
    QVERIFY(!etude->close());
    QCOMPARE(reponses.textes.size(), 1);
    QVERIFY(boite->isVisible() && etude->etude().bAdministration());
}

// A press beside the plan gives up the flow that was begun, and so does another tab.
void TestInteraction::fluxAbandonneAilleurs() {
    m_cadre->outilPresse = Outil::Flux;
    const auto etude = ouvrir();
    montrer(etude.get());
    QTest::mouseClick(m_image, Qt::LeftButton, {}, lieu(etude->modele(), 1, 1));
    QVERIFY(m_cadre->strDernierMessage.contains(u"Echap"_qs));
    QTest::mouseClick(etude->planEtapes()->titres(), Qt::LeftButton);
    QCOMPARE(m_cadre->strDernierMessage, QString());
    QTest::mouseMove(m_image, lieu(etude->modele(), 2, 2));
    QCOMPARE(m_cadre->strDernierMessage, QString());

    QTest::mouseClick(m_image, Qt::LeftButton, {}, lieu(etude->modele(), 1, 1));
    QVERIFY(m_cadre->strDernierMessage.contains(u"Echap"_qs));
    etude->commandes().lancer(Commande::AfficherHypotheses);
    QCOMPARE(m_cadre->strDernierMessage, QString());
    etude->commandes().lancer(Commande::AfficherEtapes);
    QTest::mouseMove(m_image, lieu(etude->modele(), 1, 1));
    QCOMPARE(m_cadre->strDernierMessage, QString());
}

// While a label is typed in place, a press on the plan takes the text and does nothing more.
void TestInteraction::appuiPendantSaisie() {
    const auto etude = ouvrir();
    montrer(etude.get());
    QTest::mouseClick(m_image, Qt::LeftButton, Qt::ControlModifier, lieu(etude->modele(), 2, 2));
    auto *boite = etude->findChild<QPlainTextEdit *>(u"ediModificationEtape"_qs);
    QTRY_VERIFY(boite->isVisible());
    QTest::keyClicks(boite, u"Sortie"_qs);
    QTest::mouseClick(m_image, Qt::LeftButton, {}, lieu(etude->modele(), 3, 3));
    QTRY_VERIFY(!boite->isVisible());
    const auto creees = [this] {
        return lire(u"group_concat(LIB_ELEMENT)"_qs, u"ELEMENT Where ID_ELEMENT<>3"_qs);
    };
    QCOMPARE(creees(), u"Sortie"_qs);

    // So does the end of the window.
    QTest::mouseClick(m_image, Qt::LeftButton, Qt::ControlModifier, lieu(etude->modele(), 3, 3));
    QTRY_VERIFY(boite->isVisible());
    QTest::keyClicks(boite, u"Fuite"_qs);
    etude->close();
    QCOMPARE(creees(), u"Sortie,Fuite"_qs);
}

void TestInteraction::saisieDeplacee_data() {
    QTest::addColumn<QString>("strGeste");
    for (const char *geste : {"size", "scroll", "tab", "other study", "minimised"})
        QTest::newRow(geste) << QString::fromUtf8(geste);
}

// Whatever moves or hides the open box, the question comes after it. Answered "Annuler", the box is
// there again, on its label and with the keys.
void TestInteraction::saisieDeplacee() {
    QFETCH(QString, strGeste);
    QMdiArea zone;
    zone.resize(700, 400);
    zone.show();
    const auto etude = ouvrir();
    QMdiSubWindow *fenetre = zone.addSubWindow(etude.get());
    auto *autre = zone.addSubWindow(new QLineEdit);
    autre->show();
    fenetre->showMaximized();
    QVERIFY(QTest::qWaitForWindowActive(&zone));
    PagePlan *plan = etude->planEtapes();
    m_image = plan->image();
    plan->placerTete(10000, 0);
    const int nColonnes = etude->modele().geometrie.nNbColonnes;
    QTest::mouseClick(m_image, Qt::LeftButton, Qt::ControlModifier,
                      lieu(etude->modele(), nColonnes, 1));
    auto *boite = etude->findChild<QPlainTextEdit *>(u"ediModificationEtape"_qs);
    QVERIFY(boite->hasFocus());
    QTest::keyClicks(boite, u"Entree"_qs); // the other step's label

    const Reponses reponses({QMessageBox::Cancel});
    if (strGeste == u"size")
        zone.resize(1400, 400);
    else if (strGeste == u"scroll")
        plan->placerTete(0, 0);
    else if (strGeste == u"tab")
        etude->afficher(Onglet::Hypotheses);
    else if (strGeste == u"other study")
        zone.setActiveSubWindow(autre);
    else
        fenetre->showMinimized();
    QCOMPARE(reponses.textes, QStringList());
    QTRY_COMPARE(reponses.textes.size(), 1);
    QTRY_COMPARE(zone.focusWidget(), boite);
    QVERIFY(boite->isVisible());
    QVERIFY(m_image->rect().contains(boite->geometry()));
    QVERIFY(boite->geometry().contains(lieu(etude->modele(), nColonnes, 1)));
    QTest::keyClicks(boite, u"Sortie"_qs);
    QTest::keyClick(boite, Qt::Key_Return);
    QVERIFY(!boite->isVisible());
    QCOMPARE(lire(u"LIB_ELEMENT"_qs, u"ELEMENT Where ID_ELEMENT<>3"_qs), u"Sortie"_qs);
    etude->setParent(nullptr);
}

void TestInteraction::grille() {
    const auto etude = ouvrir();
    montrer(etude.get());
    auto *boutons = etude->findChild<QWidget *>(u"gestionGrille"_qs);
    QTest::keyPress(m_image, Qt::Key_Shift);
    QVERIFY(boutons->isVisible());
    // The second button above the grid inserts a column after the first one.
    const QPoint bord = lieu(etude->modele(), 1, 1) + QPoint(90, 0);
    const int nNbColonnes = etude->modele().geometrie.nNbColonnes;
    QTest::mouseClick(boutons, Qt::LeftButton, Qt::ShiftModifier, {bord.x() + 5, 15});
    QVERIFY(!boutons->isVisible());
    QCOMPARE(etude->modele().geometrie.nNbColonnes, nNbColonnes + 1);

    // The button above the middle of that column deletes it.
    QTest::keyRelease(m_image, Qt::Key_Shift);
    QTest::keyPress(m_image, Qt::Key_Shift);
    QTest::mouseClick(boutons, Qt::LeftButton, Qt::ShiftModifier,
                      {lieu(etude->modele(), 2, 1).x(), 15});
    QCOMPARE(etude->modele().geometrie.nNbColonnes, nNbColonnes);

    QTest::keyRelease(m_image, Qt::Key_Shift);
    QTest::keyPress(m_image, Qt::Key_Shift);
    QVERIFY(boutons->isVisible());
    m_image->clearFocus();
    QVERIFY(!boutons->isVisible());

    // The plan stays below the buttons until the thumb of a scroll bar is let go.
    QTest::keyPress(m_image, Qt::Key_Shift);
    auto *barre = etude->findChild<QScrollBar *>(u"hscEtapes"_qs);
    barre->setSliderDown(true);
    barre->setSliderPosition(50);
    QVERIFY(boutons->isVisible());
    QCOMPARE(etude->planEtapes()->vue().lTeteX, 0);
    barre->setSliderDown(false);
    QVERIFY(!boutons->isVisible());
    QCOMPARE(etude->planEtapes()->vue().lTeteX, 50);
}

// In the overview of a large plan the buttons overlap: the one that was pressed is meant.
void TestInteraction::boutonsSuperposes() {
    QWidget image;
    image.resize(40, 20);
    GestionGrille boutons(&image);
    QList<BoutonGrille> choisis;
    connect(&boutons, &GestionGrille::choisi, this, [&](const auto &b) { choisis += b; });
    const BoutonGrille ajout{BoutonGrille::AjoutColonne, 1, {0, 0, 12, 12}};
    boutons.montrer({ajout, {BoutonGrille::DestructionColonne, 1, {6, 0, 12, 12}}});
    QTest::mousePress(&boutons, Qt::LeftButton, {}, {2, 5});
    QTest::mouseRelease(&boutons, Qt::LeftButton, {}, {9, 5});
    QCOMPARE(choisis, QList{ajout});
}

QTEST_MAIN(TestInteraction)
#include "interaction.moc"
