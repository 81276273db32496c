#include "support/croquis.h"
#include "support/dialogues.h"
#include "support/essaifenetre.h"
#include "support/pannes.h"
#include "support/reponses.h"

#include <QtTest>
#include <QtWidgets>

// The mouse and the keyboard on the hypotheses plan of a real study window.
class TestArbre : public EssaiFenetre {
    Q_OBJECT
private Q_SLOTS:
    void init() { preparer(); }
    void cleanup() { m_etude.reset(); }
    void dialogues();
    void surPlace();
    void clicsSurPlace();
    void creerHorsDeVue();
    void replierSousLePointeur();
    void attacher();
    void outilsDesAutres();
    void passages();
    void consultation();

private:
    void montrer(const QString &strArbre) {
        m_etude = ouvrir();
        m_etude->etude().executer(Edition::de([&](ModeleEtude &m) { planter(m, strArbre); }));
        afficher();
    }
    void afficher() {
        m_etude->afficher(Onglet::Hypotheses);
        m_etude->show();
        m_etude->activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(m_etude.get()));
        m_image = m_etude->planHypotheses()->image();
    }
    QPoint lieu(const QString &strLibelle, QPoint ecart = {60, 0}) const {
        const ModeleEtude &modele = m_etude->modele();
        const tElement &element = modele.tabElements[elementNomme(modele, strLibelle)];
        return m_image->repere().pixel({element.lX + ecart.x(), element.lY + ecart.y()});
    }
    QPoint bouton(const QString &strLibelle) const {
        const GeometrieEtude &g = m_etude->modele().geometrie;
        return lieu(strLibelle, {g.nLargeurElement + 5, 4 - g.nHauteurElement / 2});
    }
    void cliquer(Outil outil, const QString &strLibelle, Qt::KeyboardModifiers touches = {}) {
        m_cadre->outilPresse = outil;
        QTest::mouseClick(m_image, Qt::LeftButton, touches, lieu(strLibelle));
    }
    void choisir(const QString &strLibelle, const QString &strEntree,
                 Qt::KeyboardModifiers touches = {}) {
        dansPopup([strEntree](QMenu *popup) { choisirEntree(popup, strEntree); });
        QTest::mouseClick(m_image, Qt::RightButton, touches, lieu(strLibelle));
    }
    QPlainTextEdit *boite() const {
        return controle<QPlainTextEdit>(m_image, u"ediModificationElement"_qs);
    }
    void taper(const QString &strTexte) {
        QTest::keyClicks(boite(), strTexte);
        QTest::keyClick(boite(), Qt::Key_Return);
    }
    // As another user finds it.
    QString arbreEnregistre() { return croquis(ouvrir({u"Bruno"_qs, u"2"_qs})->modele()); }

    std::unique_ptr<wndEtude> m_etude;
    ImagePlan *m_image = nullptr;
};

void TestArbre::dialogues() {
    montrer(u"E(H I)"_qs);
    const Reponses reponses({QMessageBox::Yes});
    QStringList vu;
    const auto saisir = [&](const QString &strDialogue, const QString &strLibelle) {
        dansDialogue(strDialogue, [&vu, strLibelle](QDialog *dialogue) {
            const auto *pere = dialogue->findChild<QLabel *>(u"staElementPere"_qs);
            vu += dialogue->windowTitle() + (pere ? u" / "_qs + pere->text() : QString());
            controle<QLineEdit>(dialogue, u"ediLibelle"_qs)->setText(strLibelle);
            controle<QPlainTextEdit>(dialogue, u"ediCommentaire"_qs)
                ->setPlainText(strLibelle + u'?');
            confirmer(dialogue);
        });
    };
    saisir(u"dlgElement"_qs, u" I "_qs);
    cliquer(Outil::Creation, u"H"_qs);
    saisir(u"dlgElement"_qs, u"h"_qs);
    choisir(u"H"_qs, u"mnuHypothese_2"_qs);
    saisir(u"dlgElement"_qs, u"H"_qs);
    cliquer(Outil::Modification, u"h"_qs);
    saisir(u"dlgEtape"_qs, u"F"_qs);
    cliquer(Outil::Modification, u"E"_qs);

    QCOMPARE(vu, QStringList({u"Création m64 / m34 : H"_qs, u"Création m34 / m4 : E"_qs,
                              u"Modification m34 / m4 : E"_qs, u"Modification m4"_qs}));
    QCOMPARE(reponses.textes,
             {u"Le libellé existe déjà pour m37. Souhaitez-vous créer tout de même m33 ?"_qs});
    QCOMPARE(arbreEnregistre(), u"F(H(I) H I)"_qs);
    QCOMPARE(lire(u"group_concat(COM_ELEMENT)"_qs, u"ELEMENT"_qs), u"F?,I ?,H?"_qs);
    QCOMPARE(m_etude->modele().tabEtapes[1].strLibelle, u"F"_qs);
}

void TestArbre::surPlace() {
    montrer(u"E(H I)"_qs);
    preparerPannes(*m_connexion);
    const Reponses reponses({QMessageBox::Cancel, QMessageBox::No});
    choisir(u"H"_qs, u"mnuHypothese_4"_qs, Qt::ControlModifier);
    taper(u"i"_qs);
    QVERIFY(boite()->isVisible());
    QCOMPARE(boite()->textCursor().selectedText(), u"i"_qs);
    taper(u"I"_qs);
    QVERIFY(!boite()->isVisible());

    cliquer(Outil::Creation, u"I"_qs, Qt::ControlModifier);
    QCOMPARE(arbreEnregistre(), u"E(H I(M69))"_qs);
    armerPanne(*m_connexion, 1);
    taper(u"A"_qs);
    QCOMPARE(reponses.textes.size(), 3);
    QVERIFY(boite()->isVisible());
    armerPanne(*m_connexion, 0);
    taper({});
    QCOMPARE(arbreEnregistre(), u"E(H I(A))"_qs);
}

// No further click is a press beside the box, or the choice of a place or a word in it.
void TestArbre::clicsSurPlace() {
    montrer(u"E(H I)"_qs);
    const auto cliquerEncore = [this](Outil outil, const QString &strLibelle) {
        m_cadre->outilPresse = outil;
        cliquerSansPause(m_etude->windowHandle(), m_image->mapTo(m_etude.get(), lieu(strLibelle)),
                         Qt::ControlModifier);
    };
    cliquerEncore(Outil::Creation, u"I"_qs);
    QVERIFY(boite()->hasFocus());
    taper(u"A B"_qs);
    cliquerEncore(Outil::Modification, u"A B"_qs);
    QCOMPARE(boite()->textCursor().selectedText(), u"A B"_qs);
}

// The last of many children is born below the picture.
void TestArbre::creerHorsDeVue() {
    montrer(u"E(%1)"_qs.arg(u"H "_qs.repeated(40)));
    cliquer(Outil::Creation, u"E"_qs, Qt::ControlModifier);
    QVERIFY(boite()->isVisible() && m_image->rect().contains(boite()->geometry()));
    QVERIFY(boite()->geometry().contains(lieu(u"M39"_qs)));
}

// Even at the end of the tree, where the view then reaches beyond it.
void TestArbre::replierSousLePointeur() {
    const QString strFils = u"H "_qs.repeated(40);
    montrer(u"E(%1) F(%1) G(%1)"_qs.arg(strFils));
    for (const QString &strLibelle : {u"E"_qs, u"F"_qs, u"G"_qs}) {
        const ModeleEtude &modele = m_etude->modele();
        const int lY = modele.tabElements[elementNomme(modele, strLibelle)].lY;
        m_etude->planHypotheses()->placerTete(0, lY);
        const QPoint place = bouton(strLibelle);
        for (const bool bDeploye : {false, true}) {
            QTest::mouseClick(m_image, Qt::LeftButton, {}, place);
            QCOMPARE(m_etude->etat().bToutDeploye, bDeploye);
            QCOMPARE(bouton(strLibelle), place);
        }
    }
    m_etude->commandes().lancer(Commande::ReplierTout);
    QVERIFY(m_image->rect().contains(lieu(u"E"_qs)));
}

// Begun by the popup, it ends with the next click whatever the tool.
void TestArbre::attacher() {
    montrer(u"E(H(A) I) F"_qs);
    choisir(u"H"_qs, u"mnuHypothese_9"_qs);
    QVERIFY(m_cadre->strDernierMessage.contains(u"Echap"_qs));
    QTest::mouseClick(m_etude->planHypotheses()->titres(), Qt::LeftButton);
    QCOMPARE(m_cadre->strDernierMessage, QString());

    // A command of the menus gives it up too, when it comes from the keyboard.
    QMenuBar menus(m_etude.get());
    menus.addMenu(u"&Fichier"_qs)->addAction(u"Imprimer"_qs)->setShortcut(u"Ctrl+P"_qs);
    menus.show();
    for (const auto &[touche, avec] :
         {std::pair(Qt::Key_P, Qt::ControlModifier), {Qt::Key_F, Qt::AltModifier}}) {
        choisir(u"H"_qs, u"mnuHypothese_9"_qs);
        QVERIFY(m_cadre->strDernierMessage.contains(u"Echap"_qs));
        m_etude->activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(m_etude.get()));
        QTest::keyClick(m_image, touche, avec);
        QCOMPARE(m_cadre->strDernierMessage, QString());
        if (QWidget *menu = QApplication::activePopupWidget())
            menu->close();
    }

    choisir(u"H"_qs, u"mnuHypothese_9"_qs);
    cliquer(Outil::Destruction, u"F"_qs);
    QCOMPARE(arbreEnregistre(), u"E(I) F(H(A))"_qs);
    QCOMPARE(lire(u"COORD_ELEMENT"_qs, u"ELEMENT Where LIB_ELEMENT='A'"_qs), u"2.1.1"_qs);
    QCOMPARE(lire(u"count(DISTINCT ID_ETAPE)"_qs, u"HYPOTHESE"_qs), u"2"_qs);
}

void TestArbre::outilsDesAutres() {
    montrer(u"E(H)"_qs);
    QList<Sujet> sujets;
    for (Commande commande : {Commande::EtablirPreuves, Commande::EtablirJugement})
        m_etude->commandes().brancher(
            commande, Commandes::Traitement{[&](const Cible &c) { sujets += c.sujet; }});
    cliquer(Outil::Preuves, u"E"_qs);
    cliquer(Outil::Jugement, u"H"_qs);
    QCOMPARE(sujets, (QList<Sujet>{{1, 2}, {0, 3}}));
}

// In a tree taller than 32,767 units, at another zoom, on a tab that was never shown. Where the
// pointer can't be moved a frame lies there too, until the plan scrolls.
void TestArbre::passages() {
    qputenv("WAYLAND_DISPLAY", "wayland-0");
    const QString strGrande = u"G(%1)"_qs.arg(u"H "_qs.repeated(700));
    m_etude = ouvrir();
    m_etude->etude().executer(Edition::de([&](ModeleEtude &m) {
        m.geometrie.nNbLignes = 40;
        planter(m, u"a b c d e f g h %1 %1 E i j k l m n"_qs.arg(strGrande));
    }));
    m_etude->show();
    m_etude->planHypotheses()->zoomer(3);
    m_image = m_etude->planHypotheses()->image();
    const Sujet sujet = sujetElement(m_etude->modele(), elementNomme(m_etude->modele(), u"E"_qs));

    m_etude->commandes().lancer(Commande::AccederHypotheses, {sujet});
    QCoreApplication::processEvents();
    QVERIFY(m_image->isVisible());
    QVERIFY(std::abs(lieu(u"E"_qs).y() - m_image->height() / 2) <= 2);
    QCOMPARE(m_image->mapFromGlobal(QCursor::pos()), lieu(u"E"_qs));
    const auto *cadre = m_image->findChild<QWidget *>(u"cadDesignation"_qs);
    QVERIFY(cadre->isVisible());
    QVERIFY((cadre->geometry().center() - lieu(u"E"_qs)).manhattanLength() <= 2);

    choisir(u"E"_qs, u"mnuEtapeHypotheses_7"_qs);
    const ImagePlan *etapes = m_etude->planEtapes()->image();
    const tEtape &etape = m_etude->modele().tabEtapes[sujet.nIndEtape];
    QVERIFY(etapes->isVisible());
    QVERIFY(std::abs(etapes->repere().pixel({etape.lX, etape.lY}).y() - etapes->height() / 2) <= 2);
    m_etude->planHypotheses()->placerTete(0, 0);
    QVERIFY(cadre->isHidden());
}

void TestArbre::consultation() {
    montrer(u"E(H(A))"_qs);
    QTest::mouseClick(m_image, Qt::LeftButton, {}, bouton(u"H"_qs));
    QCOMPARE(arbreEnregistre(), u"E(H[A])"_qs);

    const auto proprietaire = std::exchange(m_etude, ouvrir({u"Bruno"_qs, u"2"_qs}));
    afficher();
    QTest::mouseClick(m_image, Qt::LeftButton, {}, bouton(u"H"_qs));
    QTest::mouseClick(m_image, Qt::RightButton, {}, lieu(u"H"_qs));
    cliquer(Outil::Creation, u"H"_qs, Qt::ControlModifier);
    QCOMPARE(croquis(m_etude->modele()), u"E(H[A])"_qs);
}

QTEST_MAIN(TestArbre)
#include "arbre.moc"
