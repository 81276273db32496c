#include "support/dialogues.h"
#include "casefile/tablesfiches.h"
#include "casefile/tablespreuves.h"
#include "plans/steps/commandesetapes.h"
#include "proofs/dlgjugement.h"
#include "proofs/dlgpreuves.h"
#include "proofs/vuequadrillage.h"
#include "study/arbre.h"
#include "study/enregistrement.h"
#include "support/essaifenetre.h"
#include "support/pannes.h"
#include "support/preuves.h"
#include "support/reponses.h"

#include <QtTest>
#include <QtWidgets>

using namespace preuves;

namespace {

VueQuadrillage *grille(const QWidget *dialogue) {
    return dialogue->findChild<VueQuadrillage *>({}, Qt::FindDirectChildrenOnly);
}

QPoint milieu(const QWidget *dialogue, Cellule c) {
    const VueQuadrillage *vue = grille(dialogue);
    return vue->visualRect(vue->model()->index(c.nRangee, c.nColonne)).center();
}

void cliquer(const QWidget *dialogue, Cellule c) {
    QTest::mouseClick(grille(dialogue)->viewport(), Qt::LeftButton, {}, milieu(dialogue, c));
}

void doubleCliquer(const QWidget *dialogue, Cellule c) {
    cliquer(dialogue, c);
    QTest::mouseDClick(grille(dialogue)->viewport(), Qt::LeftButton, {}, milieu(dialogue, c));
}

void outil(const QWidget *dialogue, const QString &strCle) {
    presser(dialogue, u"tobOutils_"_qs + strCle);
}

// Opens a cell's popup and does something in it.
void dansMenu(const QWidget *dialogue, Cellule c, const std::function<void(QMenu *)> &gestes) {
    dansPopup(gestes);
    QContextMenuEvent clic(QContextMenuEvent::Mouse, milieu(dialogue, c), {});
    QApplication::sendEvent(grille(dialogue)->viewport(), &clic);
}

void choisir(const QWidget *dialogue, Cellule c, const QString &strEntree) {
    dansMenu(dialogue, c, [&](QMenu *popup) { choisirEntree(popup, strEntree); });
}

// Gives the next editor a label and confirms it.
void nommer(const QString &strDialogue, const QString &strLibelle) {
    dansDialogue(strDialogue, [strLibelle](QDialog *editeur) {
        auto *liste = editeur->findChild<QComboBox *>(u"cboLibelle"_qs);
        QLineEdit *ligne =
            liste ? liste->lineEdit() : controle<QLineEdit>(editeur, u"ediLibelle"_qs);
        ligne->selectAll();
        QTest::keyClicks(ligne, strLibelle);
        confirmer(editeur);
    });
}

// The rows of the grid, "|" between their cells.
QString texte(const QWidget *dialogue) {
    const QAbstractItemModel *modele = grille(dialogue)->model();
    QStringList rangees;
    for (int r = 0; r < modele->rowCount(); ++r) {
        QStringList cellules;
        for (int c = 0; c < modele->columnCount(); ++c)
            cellules += modele->index(r, c).data().toString();
        rangees += cellules.join(u'|');
    }
    return rangees.join(u' ');
}

} // namespace

class TestDialoguesPreuves : public EssaiFenetre {
    Q_OBJECT
private Q_SLOTS:
    void init();
    void cleanup() { m_fenetre.reset(); }
    void etablir();
    void annuler();
    void enleverSansPause();
    void libelleEnDouble();
    void ecrituresEnEchec();
    void collegue();
    void marqueDepassee();
    void fichiers();
    void hauteurs();
    void motSansFin();
    void jugerEtape();
    void jugerHypothese();
    void verrouPerdu_data();
    void verrouPerdu();
    void rienAJuger();

private:
    // The slots of the tree.
    enum {
        nNoeud = 2,
        nHypothese,
        nAutreHypothese,
        nArgument,
        nContre,
        nAutreContre,
        nArgumentSeul
    };
    static constexpr Sujet etape{1, nNoeud};

    const ModeleEtude &modele() const { return m_fenetre->modele(); }
    const tElement &element(int nIndElement) const { return modele().tabElements[nIndElement]; }
    // Behind the back of the study, whose mark isn't set.
    void stocker(int nIndElement, const QString &strPreuves) {
        Transaction transaction(*m_connexion);
        remplacerPreuves(*m_connexion, element(nIndElement).lId, preuvesDe(strPreuves));
        transaction.valider();
    }
    QString stockees(int nIndElement) {
        return ecrire(lirePreuves(*m_connexion, element(nIndElement).lId));
    }
    std::unique_ptr<dlgPreuves> editer() {
        auto dialogue = std::make_unique<dlgPreuves>(*m_fenetre, etape, QString(), m_fenetre.get());
        dialogue->show();
        return dialogue;
    }
    void lancer(Commande commande, Sujet sujet) {
        m_fenetre->commandes().lancer(commande, {sujet});
    }

    std::unique_ptr<wndEtude> m_fenetre;
};

void TestDialoguesPreuves::init() {
    preparer({"Update ETUDE Set ID_MODELE=1", "Insert Into IDENTIFIANT Values (100,1)",
              "Insert Into TEMOIN (ID_TEMOIN,LIB_TEMOIN) Values (11,'Ana'),(12,'Luc')",
              "Insert Into PIECE (ID_PIECE,LIB_PIECE) Values (21,'Bidon'),(22,'Sac')"});
    m_fenetre = ouvrir();
    QVERIFY(m_fenetre->etude().executer(ajouterEtape(modele(), {1, 1}, u"Feu"_qs)));
    QVERIFY(m_fenetre->etude().executer(ajouterEtape(modele(), {2, 1}, u"Fuite"_qs)));
    QVERIFY(m_fenetre->etude().executer(Edition::de([](ModeleEtude &m) {
        ajouterNoeudEtape(m, 1);
        ajouterFils(m, nNoeud, u"H1"_qs);
        ajouterFils(m, nNoeud, u"H2"_qs);
        ajouterFils(m, nHypothese, u"A1"_qs);
        ajouterFils(m, nArgument, u"C1"_qs);
        ajouterFils(m, nArgument, u"C2"_qs);
        ajouterFils(m, nHypothese, u"A2"_qs);
    })));
}

void TestDialoguesPreuves::etablir() {
    dansDialogue(u"dlgPreuves"_qs, [](QDialog *d) {
        QCOMPARE(controle<QLabel>(d, u"staElement"_qs)->text(), u"de l'étape : Feu"_qs);
        QVERIFY(!okPossible(d));
        nommer(u"dlgTemoin"_qs, u"Luc"_qs);
        outil(d, u"Creer"_qs);
        nommer(u"dlgComplement"_qs, u"vu"_qs);
        doubleCliquer(d, {Temoignages, 0});
        nommer(u"dlgComplement"_qs, u"lu"_qs);
        choisir(d, {Temoins, 0}, u"mnuTemoin_5"_qs);
        outil(d, u"Monter"_qs);
        QVERIFY(!controle<QAbstractButton>(d, u"tobOutils_Monter"_qs)->isEnabled());
        QTest::keyClick(grille(d), Qt::Key_Down);
        QVERIFY(controle<QAbstractButton>(d, u"tobOutils_Monter"_qs)->isEnabled());

        nommer(u"dlgPiece"_qs, u"Gant"_qs);
        doubleCliquer(d, {Pieces, 2});
        nommer(u"dlgComplement"_qs, u"noir"_qs);
        doubleCliquer(d, {Caracteristiques, 2});
        nommer(u"dlgTemoin"_qs, u"Ana"_qs);
        choisir(d, {Pieces, 2}, u"mnuPiece_2"_qs);
        nommer(u"dlgTemoin"_qs, u"Zoe"_qs);
        outil(d, u"Modifier"_qs);
        QCOMPARE(texte(d), u"lu|Luc|||| vu||||| |Zoe|||Gant|noir |||||"_qs);
        confirmer(d);
    });
    lancer(Commande::EtablirPreuves, etape);
    const QString strGant = lire(u"Max(ID_PIECE)"_qs, u"PIECE"_qs);
    QCOMPARE(stockees(nNoeud), u"Luc#12(lu,vu) Zoe#11{Gant#%1(noir)}"_qs.arg(strGant));
    QVERIFY(modele().tabEtapes[1].bPresencePreuves && element(nNoeud).bPresencePreuves);
    QCOMPARE(m_fenetre->etude().affaire().pieces.rowCount(), 3);

    const auto d = editer();
    outil(d.get(), u"Detruire"_qs);
    outil(d.get(), u"Detruire"_qs);
    confirmer(d.get());
    QVERIFY(!modele().tabEtapes[1].bPresencePreuves && !element(nNoeud).bPresencePreuves);
    QCOMPARE(lire(u"Count(*)"_qs, u"TEMOIGNAGE"_qs), u"0"_qs);
}

void TestDialoguesPreuves::annuler() {
    stocker(nNoeud, u"Ana#11(vu) {Sac#22}"_qs);
    m_connexion->executer(u"Insert Into TEMOIGNAGE (ID_TEMOIGNAGE) Values (50)"_qs);
    QTest::keyClick(editer().get(), Qt::Key_Escape);
    QCOMPARE(lire(u"Count(*)"_qs, u"TEMOIGNAGE"_qs), u"2"_qs); // no purge without an edit

    const auto d = editer();
    nommer(u"dlgComplement"_qs, u"revu"_qs);
    doubleCliquer(d.get(), {Temoignages, 0});
    nommer(u"dlgComplement"_qs, u"lu"_qs);
    outil(d.get(), u"Creer"_qs);
    choisir(d.get(), {Pieces, 2}, u"mnuPiece_9"_qs);
    QTest::keyClick(grille(d.get()), Qt::Key_Escape);
    QVERIFY(d->isVisible());
    QCOMPARE(texte(d.get()), u"revu|Ana|||| lu||||| |||||"_qs);
    d->close();
    QCOMPARE(stockees(nNoeud), u"Ana#11(revu) {Sac#22}"_qs);
    QCOMPARE(lire(u"Count(*)"_qs, u"TEMOIGNAGE"_qs), u"1"_qs);
}

void TestDialoguesPreuves::enleverSansPause() {
    stocker(nNoeud, u"Ana#11(vu) Luc#12"_qs);
    const auto d = editer();
    cliquerSansPause(controle(d.get(), u"tobOutils_Detruire"_qs));
    QCOMPARE(texte(d.get()), u"|Luc|||| |||||"_qs);
}

void TestDialoguesPreuves::libelleEnDouble() {
    stocker(nNoeud, u"Ana#11(vu){Sac#22(noir,vide)} Luc#12"_qs);
    const auto d = editer();
    Reponses reponses({QMessageBox::No});
    nommer(u"dlgComplement"_qs, u"vu"_qs); // another witness has it
    doubleCliquer(d.get(), {Temoignages, 2});
    nommer(u"dlgComplement"_qs, u"Noir"_qs); // its own
    doubleCliquer(d.get(), {Caracteristiques, 0});
    dansDialogue(u"dlgComplement"_qs, [](QDialog *editeur) {
        QCOMPARE(controle<QLabel>(editeur, u"staElementPere"_qs)->text(), u"de la pièce : Sac"_qs);
        controle<QLineEdit>(editeur, u"ediLibelle"_qs)->setText(u" VIDE "_qs);
        confirmer(editeur);
    });
    outil(d.get(), u"Creer"_qs);
    QCOMPARE(reponses.textes,
             {u"Le libellé existe déjà pour une autre caractéristique de cette pièce. "
              "Souhaitez-vous créer tout de même la caractéristique ?"_qs});
    QCOMPARE(texte(d.get()), u"vu|Ana|||Sac|Noir |||||vide vu|Luc|||| |||||"_qs);
}

void TestDialoguesPreuves::ecrituresEnEchec() {
    stocker(nNoeud, u"Ana#11(vu){Sac#22(noir)}"_qs);
    const auto d = editer();
    Reponses reponses;
    int nEchecs = 0;
    const auto valider = [&](QDialog *dialogue) {
        const int n = echouerAChaqueEcriture(*m_connexion, [&] {
            confirmer(dialogue);
            return !dialogue->isVisible();
        });
        QVERIFY(n > 0);
        nEchecs += n;
    };
    dansDialogue(u"dlgComplement"_qs, [&](QDialog *editeur) {
        controle<QLineEdit>(editeur, u"ediLibelle"_qs)->setText(u"lu"_qs);
        valider(editeur);
    });
    cliquer(d.get(), {Temoignages, 0});
    outil(d.get(), u"Creer"_qs);
    valider(d.get());
    QCOMPARE(reponses.textes.size(), nEchecs);
    QCOMPARE(stockees(nNoeud), u"Ana#11(vu,lu){Sac#22(noir)}"_qs);
}

// While the editor is open he purges what was just typed, and destroys a witness and an exhibit.
void TestDialoguesPreuves::collegue() {
    stocker(nNoeud, u"Ana#11(ouï){Bidon#21}{Sac#22(noir)} Luc#12"_qs);
    const auto d = editer();
    nommer(u"dlgComplement"_qs, u"vu"_qs);
    doubleCliquer(d.get(), {Temoignages, 2});
    nommer(u"dlgComplement"_qs, u"lu"_qs);
    outil(d.get(), u"Creer"_qs);
    detruireFiche(*m_connexion, TypeFiche::Temoin, {11, {}});
    detruireFiche(*m_connexion, TypeFiche::Piece, {21, {}});
    DetruireTemoignagesCaracteristiquesNonUtilises(*m_connexion);

    const Reponses reponses;
    nommer(u"dlgComplement"_qs, u"relu"_qs);
    outil(d.get(), u"Modifier"_qs);
    confirmer(d.get());
    QVERIFY(d->isVisible());
    QCOMPARE(reponses.textes.size(), 1);
    QVERIFY(reponses.textes.first().startsWith(u"<Ana>, <Bidon> n'existent plus"));
    QCOMPARE(texte(d.get()), u"vu|Luc|||| relu||||| ||||Sac|noir |||||"_qs);
    confirmer(d.get());
    QVERIFY(!d->isVisible());
    QCOMPARE(stockees(nNoeud), u"Luc#12(vu,relu) {Sac#22(noir)}"_qs);
}

// The mark follows what he has cited or destroyed as soon as the user sees it.
void TestDialoguesPreuves::marqueDepassee() {
    for (const bool bPreuves : {true, false}) {
        stocker(nNoeud, bPreuves ? u"Ana#11"_qs : QString());
        editer();
        QCOMPARE(modele().tabEtapes[1].bPresencePreuves, bPreuves);
        QCOMPARE(element(nNoeud).bPresencePreuves, bPreuves);
    }
}

void TestDialoguesPreuves::fichiers() {
    remplacerFichiers(*m_connexion, TypeFiche::Piece,
                      {.lId = 22, .fichiers = {CheminFichier(u"R&D.txt"_qs)}});
    stocker(nNoeud, u"Ana#11{Sac#22}"_qs);
    const auto d = editer();
    dansMenu(d.get(), {Temoins, 0},
             [](QMenu *popup) { QVERIFY(!popup->findChild<QAction *>(u"mnuTemoin_11"_qs)); });
    dansMenu(d.get(), {Pieces, 0}, [](QMenu *popup) {
        QCOMPARE(controle<QAction>(popup, u"mnuPieceFichier_1"_qs)->text(), u"R&&D.txt"_qs);
    });
    Reponses reponses;
    choisir(d.get(), {FichiersPieces, 0}, u"mnuFichiers_1"_qs);
    QCOMPARE(reponses.textes, {u"Le fichier [R&D.txt] n'existe pas."_qs});
    QVERIFY(!okPossible(d.get()));
}

// A row follows its text, also one without blanks, and the width of the window.
void TestDialoguesPreuves::hauteurs() {
    stocker(nNoeud, u"Ana#11(%1,vu)"_qs.arg(QString(200, u'm')));
    const auto d = editer();
    const VueQuadrillage *vue = grille(d.get());
    const QAbstractItemModelTester regles(vue->model());
    const int nHaute = vue->rowHeight(0);
    QVERIFY(nHaute > 2 * vue->rowHeight(1));
    d->resize(2 * d->width(), d->height());
    QTRY_VERIFY(vue->rowHeight(0) < nHaute);
    QCOMPARE(vue->horizontalHeader()->length(), vue->viewport()->width());
}

// "OK" stays on the screen.
void TestDialoguesPreuves::motSansFin() {
    dlgPreuves d(*m_fenetre, etape, QString(240, u'W'), m_fenetre.get());
    d.show();
    QVERIFY(d.width() <= d.screen()->availableSize().width());
}

void TestDialoguesPreuves::jugerEtape() {
    stocker(nHypothese, u"Ana#11{Sac#22}"_qs);
    stocker(nAutreHypothese, u"{Sac#22}"_qs);
    m_fenetre->etude().executer(juger({0, nAutreHypothese}, {3, {}}));
    m_fenetre->etude().executer(juger(etape, {1, u"Avant"_qs}));
    dansDialogue(u"dlgJugementEtape"_qs, [this](QDialog *d) {
        QCOMPARE(texte(d), u"H1|X|X H2||X"_qs);
        const QAbstractItemModel *vues = grille(d)->model();
        QVERIFY(!vues->index(0, 0).data(Qt::BackgroundRole).isValid());
        QCOMPARE(vues->index(1, 2).data(Qt::BackgroundRole),
                 couleurQt(m_cadre->reglages().lCouleurNonValide));
        QVERIFY(controle<QRadioButton>(d, u"optJugement_1"_qs)->isChecked());
        QVERIFY(!okPossible(d));
        presser(d, u"optJugement_2"_qs);
        controle<QPlainTextEdit>(d, u"ediJustification"_qs)->appendPlainText(u"et l'après  "_qs);
        confirmer(d);
    });
    lancer(Commande::EtablirJugement, etape);
    QCOMPARE(lire(u"JUGEMENT_ETAPE||JUSTIFICATION_ETAPE"_qs, u"ETAPE Where POS_X_ETAPE=1"_qs),
             u"2Avant\r\net l'après"_qs);
    QCOMPARE(modele().tabEtapes[1].nJugement, 2);
    QCOMPARE(element(nNoeud).nJugement, 2);
}

// The proofs of a child are stored although the judgement is given up.
void TestDialoguesPreuves::jugerHypothese() {
    stocker(nArgumentSeul, u"Luc#12"_qs);
    dansDialogue(u"dlgJugementHypothese"_qs, [](QDialog *d) {
        QCOMPARE(texte(d), u"A1|||C1|| |||C2|| A2|X||||"_qs);
        for (Cellule vide : {Cellule{1, 1}, Cellule{3, 2}}) {
            doubleCliquer(d, vide);
            QVERIFY(!estActif(d, u"btnPreuves"_qs));
        }
        presser(d, u"optJugement_4"_qs);
        dansDialogue(u"dlgPreuves"_qs, [](QDialog *editeur) {
            nommer(u"dlgPiece"_qs, u"Bidon"_qs);
            doubleCliquer(editeur, {Pieces, 0});
            confirmer(editeur);
        });
        doubleCliquer(d, {4, 1});
        QCOMPARE(texte(d), u"A1|||C1|| |||C2||X A2|X||||"_qs);
        presser(d, u"btnAnnuler"_qs);
    });
    lancer(Commande::EtablirJugement, {0, nHypothese});
    QCOMPARE(stockees(nAutreContre), u"{Bidon#21}"_qs);
    QVERIFY(element(nAutreContre).bPresencePreuves);
    QCOMPARE(lire(u"Max(JUGEMENT_HYPOTHESE)"_qs, u"HYPOTHESE"_qs), u"0"_qs);
}

void TestDialoguesPreuves::verrouPerdu_data() {
    QTest::addColumn<bool>("temoignage");
    QTest::newRow("proofs") << false;
    QTest::newRow("testimony") << true;
}

// No dialog stays with an "OK" that can do nothing any more.
void TestDialoguesPreuves::verrouPerdu() {
    QFETCH(bool, temoignage);
    stocker(nArgument, u"Luc#12(vu)"_qs);
    m_connexion->executer(u"Update ETUDE Set ID_CONNECTE_ETUDE='2222222222'"_qs);
    Reponses reponses;
    dansDialogue(u"dlgJugementHypothese"_qs, [=](QDialog *d) {
        dansDialogue(u"dlgPreuves"_qs, [=](QDialog *editeur) {
            if (temoignage) {
                nommer(u"dlgComplement"_qs, u"revu"_qs);
                doubleCliquer(editeur, {Temoignages, 0});
            } else {
                outil(editeur, u"Detruire"_qs);
                confirmer(editeur);
            }
            QVERIFY(!editeur->isVisible());
        });
        presser(d, u"btnPreuves"_qs);
        QVERIFY(!d->isVisible());
    });
    lancer(Commande::EtablirJugement, {0, nHypothese});
    QCOMPARE(reponses.textes.size(), 1);
    QCOMPARE(stockees(nArgument), u"Luc#12(vu)"_qs);
}

void TestDialoguesPreuves::rienAJuger() {
    lancer(Commande::EtablirJugement, {0, nArgument});
    lancer(Commande::EtablirJugement, {0, ModeleEtude::nRacine});
    lancer(Commande::EtablirPreuves, {0, ModeleEtude::nRacine});
    QCOMPARE(m_cadre->strDernierMessage, QString());
    lancer(Commande::EtablirJugement, {2, 0});
    QCOMPARE(m_cadre->strDernierMessage,
             u"Cette étape doit être dans le plan 'Hypothèses' pour être jugée."_qs);

    dlgJugement sansFils(*m_fenetre, nAutreHypothese);
    sansFils.show();
    QVERIFY(!estActif(&sansFils, u"btnPreuves"_qs));
    const QAbstractItemModelTester regles(grille(&sansFils)->model());
    QTest::keyClick(grille(&sansFils), Qt::Key_C, Qt::ControlModifier);
}

QTEST_MAIN(TestDialoguesPreuves)
#include "dialogues.moc"
