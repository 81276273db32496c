#include "support/dialogues.h"
#include "support/essaifenetre.h"
#include "support/pannes.h"
#include "support/reponses.h"

#include <QtTest>
#include <QtWidgets>

namespace {

const Utilisateur alice{u"Alice"_qs, u"1111111111"_qs};
const Utilisateur bruno{u"Bruno"_qs, u"2222222222"_qs};

// Gives the step another label and another row, which stand in two tables.
Edition retoucher() {
    Edition edition;
    edition.planifier = [](ModeleEtude &modele) {
        tEtape &etape = modele.tabEtapes.modifier(1);
        etape.strLibelle = u"Toiture"_qs;
        etape.nLigne = 2;
        modele.tabElements.modifier(etape.nIndElement).strLibelle = etape.strLibelle;
    };
    return edition;
}

void tournerMolette(PagePlan *plan, QPoint angle, Qt::KeyboardModifiers touches = {}) {
    QWheelEvent molette({}, {}, {}, angle, {}, touches, Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(plan, &molette);
}

} // namespace

// The study windows of one case.
class TestFenetre : public EssaiFenetre {
    Q_OBJECT

private Q_SLOTS:
    void init();
    void verrouRenduALaFermeture();
    void consultationNEcritRien();
    void ancrageRamene();
    void edition();
    void editionRefusee();
    void editionEnEchec();
    void fichierChange();
    void verrouPerdu_data();
    void verrouPerdu();
    void etudeReprise();
    void verrouNonRendu();
    void ligneDeLAffaireDisparue();
    void marquesSuiventLAffaire();
    void changementDeModele();
    void etatSuitLaFenetre();
    void zoomBorne();
    void vueEnsemble();
    void vueEnsembleRedimensionnee();
    void vueDeplacee();
    void molette();
    void defilementParGeste();
    void listesPartagees();
    void triDeChaqueFenetre();

private:
    std::unique_ptr<wndEtude> montrer(const Utilisateur &utilisateur = alice) {
        auto etude = ouvrir(utilisateur);
        etude->resize(700, 400);
        etude->show();
        return etude;
    }
    QString detenteur() { return lire(u"ID_CONNECTE_ETUDE"_qs, u"ETUDE"_qs); }
    QString libelleEtape() { return lire(u"LIB_ELEMENT"_qs, u"ELEMENT Where ID_ELEMENT=3"_qs); }
};

// An actor on the first lane, and a step with a hypothesis in the tree.
void TestFenetre::init() {
    preparer({"Insert Into ACTEUR (ID_ACTEUR,LIB_ACTEUR) Values (2,'Couvreurs')",
              "Insert Into R_ETUDE_ACTEUR Values (2,1,1)",
              "Insert Into ELEMENT (ID_ELEMENT,ID_ETUDE,LIB_ELEMENT,COORD_ELEMENT) Values "
              "(3,1,'Entrée','1'),(4,1,'Clé volée','1.1')",
              "Insert Into ETAPE (ID_ETAPE,ID_ETUDE,PRESENCE_HYPOTHESES_ETAPE,POS_X_ETAPE,"
              "POS_Y_ETAPE) Values (3,1,1,1,1)",
              "Insert Into HYPOTHESE (ID_HYPOTHESE,ID_ETAPE) Values (4,3)"});
}

void TestFenetre::verrouRenduALaFermeture() {
    auto etude = montrer();
    QCOMPARE(detenteur(), alice.marque());
    etude->close();
    QCOMPARE(detenteur(), QString());

    // The same user opens the study again before Qt has deleted the closed window.
    const auto suivante = montrer();
    etude.reset();
    QCOMPARE(detenteur(), alice.marque());
}

void TestFenetre::consultationNEcritRien() {
    const auto editee = montrer();
    const auto consultee = montrer(bruno);
    QVERIFY(editee->etat().bAdministration);
    QVERIFY(!consultee->etat().bAdministration);
    consultee->close();
    QCOMPARE(detenteur(), alice.marque());
}

// An anchor that no longer lies on its link moves back onto it when the study is opened.
void TestFenetre::ancrageRamene() {
    m_connexion->executer(u"Insert Into FLUXH (ID_FLUXH,LIB_FLUXH) Values (5,'Sortie')"_qs);
    m_connexion->executer(
        u"Insert Into FLUXI (ID_FLUXI,ID_FLUXH,ID_ETUDE,ID_AMONT_ETAPE,TRACE_AUTO_FLUXI,"
        "POS_AUTO_LIB_FLUXI,POS_AUTO_ANCR_FLUXI,POS_X_ANCR_FLUXI,POS_Y_ANCR_FLUXI,SEGT_ANCR_FLUXI) "
        "Values (6,5,1,3,1,1,0,0.8,5,1)"_qs);
    const auto ancrage = [this] { return lire(u"POS_Y_ANCR_FLUXI"_qs, u"FLUXI"_qs).toDouble(); };
    ecrireDetenteur(*m_connexion, 1, alice, {});
    QCOMPARE(montrer(bruno)->modele().tabFluxH[1].lYAncrage, 0);
    QCOMPARE(ancrage(), 5.0);
    // When that can't be stored the study stays closed, and nothing is left of its window.
    m_connexion->executer(u"Create Temp Trigger PANNE Before Update On FLUXI "
                          "Begin Select Raise(Abort,'disque'); End"_qs);
    const qsizetype nFenetres = QApplication::topLevelWidgets().size();
    QVERIFY_THROWS_EXCEPTION(ErreurODBC, montrer());
    QCOMPARE(QApplication::topLevelWidgets().size(), nFenetres);
    QCOMPARE(detenteur(), QString());
    m_connexion->executer(u"Drop Trigger PANNE"_qs);
    QCOMPARE(montrer()->modele().tabFluxH[1].lYAncrage, 0);
    QCOMPARE(ancrage(), 0.0);
}

void TestFenetre::edition() {
    const auto etude = montrer();
    Edition edition = retoucher();
    edition.questions = {u"Renommer ?"_qs, u"Vraiment ?"_qs};
    {
        const Reponses reponses({QMessageBox::Yes, QMessageBox::No});
        QVERIFY(!etude->etude().executer(edition));
        QCOMPARE(reponses.textes, edition.questions);
        QCOMPARE(libelleEtape(), u"Entrée"_qs);
    }
    const Reponses reponses({QMessageBox::Yes, QMessageBox::Yes});
    QVERIFY(etude->etude().executer(edition));
    QCOMPARE(libelleEtape(), u"Toiture"_qs);
    QCOMPARE(etude->modele().tabEtapes[1].strLibelle, u"Toiture"_qs);
}

void TestFenetre::editionRefusee() {
    const auto etude = montrer();
    Edition refus = retoucher();
    refus.strRefus = u"Impossible."_qs;
    QVERIFY(!etude->etude().executer(refus));
    QCOMPARE(m_cadre->strDernierMessage, u"Impossible."_qs);
    QVERIFY(!etude->etude().executer({}));
    QVERIFY(!montrer(bruno)->etude().executer(retoucher()));
    QCOMPARE(libelleEtape(), u"Entrée"_qs);
}

void TestFenetre::editionEnEchec() {
    const auto etude = montrer();
    m_connexion->executer(u"Create Temp Trigger PANNE Before Update On ETAPE "
                          "Begin Select Raise(Abort,'disque'); End"_qs);
    const ModeleEtude avant = etude->modele();
    const Reponses reponses;
    QVERIFY(!etude->etude().executer(retoucher()));
    QCOMPARE(reponses.textes.size(), 1);
    QCOMPARE(libelleEtape(), u"Entrée"_qs);
    QVERIFY(etude->modele() == avant);

    m_connexion->executer(u"Drop Trigger PANNE"_qs);
    QVERIFY(etude->etude().executer(retoucher()));
}

// Another program has deleted the step that is being changed.
void TestFenetre::fichierChange() {
    const auto etude = montrer();
    m_connexion->executer(u"Delete From ETAPE"_qs);
    const Reponses reponses;
    QVERIFY(!etude->etude().executer(retoucher()));
    QCOMPARE(reponses.textes, {u"Erreur inattendue. Veuillez réouvrir l'étude."_qs});
    QCOMPARE(libelleEtape(), u"Entrée"_qs);
    QVERIFY(!etude->etude().executer(retoucher()));
    QCOMPARE(libelleEtape(), u"Entrée"_qs);
    QVERIFY(etude->isVisible());
    QTRY_VERIFY(!etude->isVisible());
    QCOMPARE(detenteur(), QString());
}

void TestFenetre::verrouPerdu_data() {
    QTest::addColumn<QString>("strDetenteur");
    QTest::addColumn<QString>("strMessage");
    QTest::newRow("cleared") << QString() << u"ne vous est plus réservée"_qs;
    QTest::newRow("taken") << u"22"_qs << u"l'utilisateur Bruno [22]"_qs;
    QTest::newRow("taken on another computer")
        << u"1111111111/7914"_qs << u"l'utilisateur Bruno [1111111111]"_qs;
}

void TestFenetre::verrouPerdu() {
    QFETCH(QString, strDetenteur);
    QFETCH(QString, strMessage);
    const auto etude = montrer();
    m_connexion->executer(u"Update ETUDE Set NOM_CONNECTE_ETUDE='Bruno',ID_CONNECTE_ETUDE=?"_qs,
                          {strDetenteur});
    const Reponses reponses;
    bool bFait = true;
    etude->ouvrirBoite({u"ediEssai"_qs, etude->planEtapes()->image(), {}, {80, 20}, {}},
                       [&](const QString &) {
                           bFait = etude->etude().executer(retoucher());
                           return true;
                       });
    QVERIFY2(!etude->terminerSaisie(), "no command goes on");
    QVERIFY(!bFait);
    QCOMPARE(reponses.textes.filter(strMessage).size(), 1);
    QTRY_VERIFY(!etude->isVisible());
    QCOMPARE(libelleEtape(), u"Entrée"_qs);
    QCOMPARE(detenteur(), strDetenteur);
}

// What another computer may have changed isn't given out any more.
void TestFenetre::etudeReprise() {
    for (const Commande commande :
         {Commande::CopierAvecCouleurs, Commande::Exporter, Commande::Imprimer}) {
        const auto etude = montrer();
        m_connexion->executer(u"Update ETUDE Set ID_CONNECTE_ETUDE='1111111111/7914'"_qs);
        const Reponses reponses;
        etude->commandes().lancer(commande);
        QCOMPARE(reponses.textes.size(), 1);
        QVERIFY(!reponses.textes.first().contains(u"enregistrée"));
        QTRY_VERIFY(!etude->isVisible());
    }
}

void TestFenetre::verrouNonRendu() {
    const auto etude = montrer();
    preparerPannes(*m_connexion);
    armerPanne(*m_connexion, 1);
    const Reponses reponses;
    QVERIFY(etude->close());
    QCOMPARE(reponses.textes.filter(u"vous reste réservée"_qs).size(), 1);
}

// What the case has lost is no reason to close a study.
void TestFenetre::ligneDeLAffaireDisparue() {
    const auto fenetre = montrer();
    EtudeOuverte &etude = fenetre->etude();
    m_connexion->executer(u"Delete From ACTEUR"_qs);
    const auto renommer = [](Connexion &base) {
        base.executerUneLigne(u"Update ACTEUR Set LIB_ACTEUR='Zingueurs'"_qs);
    };
    Edition edition = retoucher();
    edition.ecrire = [&](Connexion &base, ModeleEtude &) { renommer(base); };
    const Reponses reponses;
    QVERIFY(!etude.executer(edition));
    QVERIFY(!etude.affaire().executer(renommer));
    QCOMPARE(reponses.textes.filter(u"n'existe plus"_qs).size(), 2);
    QCOMPARE(libelleEtape(), u"Entrée"_qs);
    QVERIFY(etude.affaire().acteurs.objets().isEmpty());
    QCOMPARE(etude.modele().tabActeurs.at(1), tActeurRangee());
    QVERIFY(etude.executer(retoucher()));
}

void TestFenetre::marquesSuiventLAffaire() {
    const auto fenetre = montrer();
    const auto consultee = montrer(bruno);
    AffaireOuverte &affaire = fenetre->etude().affaire();
    QVERIFY(affaire.executer([](Connexion &base) {
        base.executer(u"Insert Into TEMOIN (ID_TEMOIN) Values (9)"_qs);
        base.executer(u"Insert Into R_ELEMENT_TEMOIN Values (4,9,NULL)"_qs);
    }));
    Q_EMIT affaire.preuvesChangees();
    const ModeleEtude &modele = consultee->modele();
    QVERIFY(modele.tabElements[3].bPresencePreuves);
    QVERIFY(!modele.tabEtapes[1].bPresencePreuves && !modele.tabElements[2].bPresencePreuves);
}

void TestFenetre::changementDeModele() {
    m_cadre->baseModeles->executer(
        u"Insert Into MODELE (ID_MODELE,LIB_MODELE) Values (7,'Fraude')"_qs);
    m_cadre->baseModeles->executer(u"Insert Into R_MODELE_ITEM (ID_MODELE,ID_ITEM,LIB_INSTANCIE) "
                                   "Values (7,122,'auditeurs')"_qs);
    const auto etude = montrer();
    const auto consultee = montrer(bruno);
    const auto onglet = [](const wndEtude &fenetre) {
        return fenetre.findChild<QTabWidget *>()->tabText(int(Onglet::Temoins));
    };
    const auto enregistre = [this] { return lire(u"ID_MODELE"_qs, u"ETUDE"_qs); };

    QVERIFY(etude->etude().EtablirModele(7, false));
    QCOMPARE(onglet(*etude), u"Auditeurs"_qs);
    QVERIFY(etude->windowTitle().startsWith(u"Fraude : "));
    QCOMPARE(enregistre(), u"7"_qs);

    m_cadre->baseModeles->executer(u"Update R_MODELE_ITEM Set LIB_INSTANCIE='experts'"_qs);
    m_cadre->baseModeles->executer(u"Update MODELE Set LIB_MODELE=hex(zeroblob(5000))"_qs);
    QVERIFY(etude->etude().EtablirModele(7, false));
    QCOMPARE(onglet(*etude), u"Auditeurs"_qs);
    QVERIFY(etude->etude().EtablirModele(7, true));
    QCOMPARE(onglet(*etude), u"Experts"_qs);
    QVERIFY(etude->windowTitle().size() < 1000); // a longer one can freeze the desktop
    QVERIFY(consultee->etude().EtablirModele(1, false));
    QCOMPARE(enregistre(), u"7"_qs);

    m_cadre->baseModeles->executer(u"Delete From MODELE Where ID_MODELE=7"_qs);
    QVERIFY(etude->etude().EtablirModele(7, true));
    QVERIFY(etude->windowTitle().startsWith(u"Générique : "));
    QCOMPARE(enregistre(), u"7"_qs);
}

void TestFenetre::etatSuitLaFenetre() {
    const auto etude = montrer();
    QSignalSpy changements(etude.get(), &wndEtude::etatChange);
    etude->commandes().lancer(Commande::AfficherHypotheses);
    QCOMPARE(etude->etat().onglet, Onglet::Hypotheses);
    QVERIFY(!changements.isEmpty());

    QVERIFY(etude->etat().bToutDeploye && !etude->etat().bToutReplie);
    etude->commandes().lancer(Commande::ReplierTout);
    QVERIFY(!etude->etat().bToutDeploye && etude->etat().bToutReplie);
    etude->commandes().lancer(Commande::DeployerTout);
    QVERIFY(etude->etat().bToutDeploye);
}

void TestFenetre::zoomBorne() {
    const auto etude = montrer();
    PagePlan *plan = etude->planEtapes();
    plan->placerTete(100, 50);
    etude->commandes().lancer(Commande::ZoomAvant);
    QCOMPARE(plan->vue().nIndiceZoom, 1);
    QCOMPARE(plan->vue().lTeteX, 0); // each scale begins at the plan's origin
    QCOMPARE(plan->vue().lTeteY, 0);

    for (int i = 0; i < 30; ++i)
        etude->commandes().lancer(Commande::ZoomAvant);
    QCOMPARE(plan->vue().nIndiceZoom, 19);
    for (int i = 0; i < 30; ++i)
        etude->commandes().lancer(Commande::ZoomArriere);
    QCOMPARE(plan->vue().nIndiceZoom, -9);

    plan->placerTete(0, 0);
    etude->commandes().lancer(Commande::AfficherTemoins); // a list has no scale
    etude->commandes().lancer(Commande::VueNormale);
    QCOMPARE(plan->vue().nIndiceZoom, -9);
    QCOMPARE(etude->planHypotheses()->vue().nIndiceZoom, 0);
}

void TestFenetre::vueEnsemble() {
    const auto etude = montrer();
    PagePlan *plan = etude->planEtapes();
    plan->placerTete(200, 30);
    const EtatVue avant = plan->vue();
    auto *bouton = etude->findChild<QAbstractButton *>(u"btnVueEtapes"_qs);

    bouton->click();
    QVERIFY(etude->etat().etapes.bVue);
    QVERIFY(m_cadre->strDernierMessage.contains(u"barre d'espace"));
    QVERIFY(plan->vue().image.width() > avant.image.width());
    QCOMPARE(plan->vue().fenetre, avant.fenetre);
    etude->commandes().lancer(Commande::ZoomAvant);
    QCOMPARE(plan->vue().nIndiceZoom, 0);

    bouton->click();
    QCOMPARE(plan->vue(), avant);
    QCOMPARE(m_cadre->strDernierMessage, QString());
}

// What the overview leaves behind is brought back into a plan that now needs less scrolling.
void TestFenetre::vueEnsembleRedimensionnee() {
    const auto etude = montrer();
    PagePlan *plan = etude->planEtapes();
    plan->basculerVue();
    plan->placerTete(100000, 100000);
    etude->resize(1000, 600);
    plan->basculerVue();
    const Barres barres = barresEtapes(etude->modele().geometrie, plan->vue());
    QCOMPARE(plan->vue().lTeteX, barres.horizontale.nMax);
    QCOMPARE(plan->vue().lTeteY, barres.verticale.nMax);
    QVERIFY(barres.horizontale.nMax > 0);
}

// In the overview the frame of the view is dragged with the space bar held.
void TestFenetre::vueDeplacee() {
    const auto etude = montrer();
    etude->resize(300, 120); // smaller than the tree
    etude->commandes().lancer(Commande::AfficherHypotheses);
    PagePlan *plan = etude->planHypotheses();
    QWidget *image = plan->image();
    plan->basculerVue();
    const RectLogique cadre = plan->cadreVue();
    const PointLogique milieu{(cadre.gauche + cadre.droite) / 2, (cadre.haut + cadre.bas) / 2};
    const QPoint debut = plan->image()->repere().pixel(milieu), fin = debut + QPoint(30, 0);
    const auto glisser = [&] {
        QTest::mousePress(image, Qt::LeftButton, {}, debut);
        QMouseEvent mouvement(QEvent::MouseMove, fin, image->mapToGlobal(fin), Qt::NoButton,
                              Qt::LeftButton, {});
        QCoreApplication::sendEvent(image, &mouvement);
    };
    glisser();
    QTest::mouseRelease(image, Qt::LeftButton, {}, fin);
    QCOMPARE(plan->cadreVue(), cadre);

    QTest::keyPress(image, Qt::Key_Space);
    glisser();
    QVERIFY(plan->cadreVue().gauche > cadre.gauche);
    QTest::keyClick(image, Qt::Key_Escape);
    QCOMPARE(plan->cadreVue(), cadre);
    QTest::mouseRelease(image, Qt::LeftButton, {}, fin);
    QVERIFY(plan->vue().bVue);

    QTest::keyPress(image, Qt::Key_Space);
    glisser();
    const int lTeteX = plan->vue().lTeteX;
    QTest::mouseRelease(image, Qt::LeftButton, {}, fin);
    QVERIFY(!plan->vue().bVue);
    QCOMPARE(plan->vue().lTeteX, lTeteX);
    QVERIFY(lTeteX > 0);
}

void TestFenetre::molette() {
    const auto etude = montrer();
    PagePlan *plan = etude->planEtapes();
    const int nCran = QApplication::wheelScrollLines() * 20;
    tournerMolette(plan, {0, -120});
    QCOMPARE(plan->vue().lTeteY, nCran);
    tournerMolette(plan, {0, -120}, Qt::ShiftModifier);
    QCOMPARE(plan->vue().lTeteX, nCran);
    for (int i = 0; i < 120; ++i) // a touch pad
        tournerMolette(plan, {0, 1});
    QCOMPARE(plan->vue().lTeteY, 0);
}

// The plan scrolls under a gesture whose pointer rests beside the picture, up to its edge.
void TestFenetre::defilementParGeste() {
    struct Geste : QObject {
        PagePlan *plan;
        bool eventFilter(QObject *, QEvent *evenement) override {
            if (evenement->type() == QEvent::MouseMove)
                plan->suivrePointeur(static_cast<QMouseEvent *>(evenement)->position());
            return false;
        }
    } geste;
    const auto etude = montrer();
    geste.plan = etude->planEtapes();
    QWidget *image = geste.plan->image();
    image->installEventFilter(&geste);
    geste.plan->placerTete(34, 20);
    geste.plan->DebuterDeplacementCadre();
    QCursor::setPos(image->mapToGlobal(QPoint(-1, 5)));
    QTRY_COMPARE(geste.plan->vue().lTeteX, 0);
    QCOMPARE(geste.plan->vue().lTeteY, 20);

    geste.plan->CloturerDeplacementCadre();
    QCursor::setPos(image->mapToGlobal(QPoint(image->width(), 5)));
    QTest::qWait(50);
    QCOMPARE(geste.plan->vue().lTeteX, 0);
}

void TestFenetre::listesPartagees() {
    const auto etude = montrer();
    const auto autre = montrer(bruno);
    const tActeurRangee acteur = autre->modele().tabActeurs.at(1);
    QVERIFY(acteur.lId);

    const auto affaire = AffaireOuverte::partager(m_connexion, lireListesAffaire(*m_connexion));
    affaire->annoncer(TypeFiche::Acteur, {{acteur.lId, u"Étancheurs"_qs}});
    QCOMPARE(etude->modele().tabActeurs.at(1).strLibelle, u"Étancheurs"_qs);
    QCOMPARE(autre->modele().tabActeurs.at(1).strLibelle, u"Étancheurs"_qs);

    affaire->annoncerDestruction(TypeFiche::Acteur, acteur.lId);
    QCOMPARE(etude->modele().tabActeurs.at(1), tActeurRangee());
}

void TestFenetre::triDeChaqueFenetre() {
    const auto etude = montrer();
    const auto autre = montrer(bruno);
    const auto libelles = [](const wndEtude &fenetre) {
        const auto *modele = fenetre.findChild<QTableView *>(u"griTemoins"_qs)->model();
        QStringList resultat;
        for (int i = 0; i < modele->rowCount(); ++i)
            resultat.append(modele->index(i, ListeAffaire::Libelle).data().toString());
        return resultat;
    };
    const auto affaire = AffaireOuverte::partager(m_connexion, lireListesAffaire(*m_connexion));
    affaire->temoins.remplacer({{2, u"étienne"_qs}, {3, u"Eva"_qs}, {1, u"Zoé"_qs}});
    presser(autre.get(), u"tobTrieTemoins_Descendant"_qs);
    affaire->annoncer(TypeFiche::Temoin, {{4, u"Fanny"_qs}});
    QCOMPARE(libelles(*etude), QStringList({u"étienne"_qs, u"Eva"_qs, u"Fanny"_qs, u"Zoé"_qs}));
    QCOMPARE(libelles(*autre), QStringList({u"Zoé"_qs, u"Fanny"_qs, u"Eva"_qs, u"étienne"_qs}));
}

QTEST_MAIN(TestFenetre)
#include "fenetre.moc"
