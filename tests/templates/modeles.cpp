#include "study/basemodeles.h"
#include "support/dialogues.h"
#include "support/essaifenetre.h"
#include "support/pannes.h"
#include "support/reponses.h"
#include "templates/concepts.h"
#include "templates/dlgmodeles.h"
#include "templates/grilleitems.h"

#include <QtTest>
#include <QtWidgets>

// The templates database, and the two ways in which the user changes it.
class TestModeles : public EssaiFenetre {
    Q_OBJECT

private Q_SLOTS:
    void init() { preparer(); }
    void libellesLibres();
    void collegue();
    void lignesManquantes();
    void gestion();
    void libelleRefuse_data();
    void libelleRefuse();
    void sansModele();
    void ecritureEnEchec();
    void formes_data();
    void formes();
    void bande();
    void modeleGenere();
    void titreEnEchec();

private:
    Connexion &base() { return *m_cadre->baseModeles; }
    QStringList enregistrer(const RecueilModeles &avant, const RecueilModeles &apres) {
        return enregistrerRecueil(base(), avant, apres, m_autres);
    }
    QString modeles() { return lireRecueil(base()).libelles().join(u", "_qs); }
    void gerer(const std::function<void(QDialog *)> &gestes) {
        dansDialogue(u"dlgModeles"_qs, gestes);
        GererModeles(*m_cadre, nullptr);
    }
    // Both leave the text pending.
    static QComboBox *taperLibelle(QDialog *dialogue, const QString &strLibelle) {
        auto *liste = controle<QComboBox>(dialogue, u"cboModeles"_qs);
        liste->lineEdit()->selectAll();
        QTest::keyClicks(liste, strLibelle);
        return liste;
    }
    static void taperItem(QDialog *dialogue, int item, const QString &strTexte) {
        auto *grille = controle<GrilleItems>(dialogue, u"griItems"_qs);
        grille->setCurrentCell(item - 1, GrilleItems::Generique);
        grille->editItem(grille->currentItem());
        QTest::keyClicks(grille->findChildren<QLineEdit *>().constLast(), strTexte);
    }
    // x: in the band's own units. Answers whether the box has opened.
    static bool cliquerTitre(wndEtude &etude, int x,
                             Qt::KeyboardModifiers touches = Qt::ControlModifier) {
        etude.show();
        etude.afficher(Onglet::Hypotheses);
        ImagePlan *bande = etude.planHypotheses()->titres();
        QTest::mouseClick(bande, Qt::LeftButton, touches, bande->repere().pixel({x, 0}));
        return etude.estEnSaisie();
    }
    static void taperTitre(wndEtude &etude, const QString &strTitre, Qt::Key fin = Qt::Key_Return) {
        QWidget *boite = controle(&etude, u"ediModificationConcept"_qs);
        QTest::keyClicks(boite, strTitre);
        QTest::keyClick(boite, fin);
    }

    Concurrence m_autres;
};

void TestModeles::libellesLibres() {
    RecueilModeles recueil{{}, {{1, u"NOUVEAU MODÈLE"_qs}, {2, u"Nouveau modèle (3)"_qs}}};
    recueil.creer();
    recueil.creer();
    recueil.dupliquer(1);
    recueil.dupliquer(1);
    QCOMPARE(recueil.libelles().mid(2),
             (QStringList{u"Nouveau modèle (2)"_qs, u"Nouveau modèle (4)"_qs,
                          u"Nouveau modèle (3) (2)"_qs, u"Nouveau modèle (3) (3)"_qs}));
}

// Somebody else writes between the reading of a draft and its "OK".
void TestModeles::collegue() {
    const RecueilModeles lu = lireRecueil(base());
    RecueilModeles sien = lu, mien = lu;
    sien.creer();
    sien.modeles[0].traductions.definir(1, u"fait"_qs);
    sien.modeles[0].traductions.definir(2, u"faits"_qs);
    enregistrer(lu, sien);

    mien.modeles[0].traductions.definir(31, u"cause"_qs);
    mien.creer();
    QVERIFY_THROWS_EXCEPTION(Erreur, enregistrer(lu, mien));
    QCOMPARE(lireVocabulaire(base(), 1)[31], u"hypothèse"_qs);

    mien.modeles[1].strLibelle = u"Audit"_qs;
    enregistrer(lu, mien);
    QCOMPARE(modeles(), u"Audit, Enquête, Nouveau modèle"_qs);
    QCOMPARE(lireVocabulaire(base(), 1)[1], u"fait"_qs);
    QCOMPARE(lireVocabulaire(base(), 1)[31], u"cause"_qs);

    // What he has written isn't replaced unseen. One message shows all of it.
    mien.modeles[0].traductions.definir(1, u"acte"_qs);
    mien.modeles[0].traductions.definir(2, u"actes"_qs);
    QVERIFY_THROWS_EXCEPTION(Erreur, enregistrer(lu, mien));
    QCOMPARE(lireVocabulaire(base(), 1)[1], u"fait"_qs);
    mien.modeles.removeLast();
    enregistrer(lu, mien);
    QCOMPARE(lireVocabulaire(base(), 1)[1], u"acte"_qs);

    // Nor destroyed.
    RecueilModeles vide = lu;
    vide.modeles.clear();
    QCOMPARE(enregistrer(lu, vide), QStringList(u"Enquête"_qs));
    QCOMPARE(modeles(), u"Audit, Enquête, Nouveau modèle"_qs);

    detruireModele(base(), 1);
    QVERIFY_THROWS_EXCEPTION(Erreur, enregistrer(lu, mien));
}

void TestModeles::lignesManquantes() {
    base().executer(u"Delete From R_MODELE_ITEM Where ID_ITEM In (2,3)"_qs);
    const RecueilModeles lu = lireRecueil(base());
    QCOMPARE(lu.modeles[0].traductions[2], QString());
    QCOMPARE(lu.modeles[0].traductions[4], u"de l'étape"_qs);
    RecueilModeles brouillon = lu;
    brouillon.modeles[0].traductions.definir(2, u"l'un | l'autre"_qs);
    enregistrer(lu, brouillon);
    QVERIFY(lireRecueil(base()) == brouillon);
    QCOMPARE(base().selectionnerEntier(u"Select Count(*) From R_MODELE_ITEM"_qs), 260);
}

// Nothing is confirmed before a button is pressed or another template chosen.
void TestModeles::gestion() {
    m_connexion->executer(u"Update ETUDE Set ID_MODELE=1"_qs);
    const auto etude = ouvrir();
    const Reponses reponses({QMessageBox::Yes});
    gerer([this](QDialog *dialogue) {
        QTest::keyClicks(controle(dialogue, u"ediDescription"_qs), u"Ancien. "_qs);
        taperLibelle(dialogue, u"Police"_qs);
        taperItem(dialogue, 122, u" experts "_qs);
        presser(dialogue, u"tobOutils_Dupliquer"_qs);
        taperLibelle(dialogue, u"Audit"_qs)->setCurrentIndex(0);
        QVERIFY(controle<QPlainTextEdit>(dialogue, u"ediDescription"_qs)
                    ->toPlainText()
                    .startsWith(u"Ancien. Les mots"));
        taperLibelle(dialogue, u"Ancien"_qs);
        presser(dialogue, u"tobOutils_Detruire"_qs);
        taperItem(dialogue, 1, u"constat"_qs);
        QCOMPARE(modeles(), u"Enquête"_qs);
        confirmer(dialogue);
    });
    QCOMPARE(reponses.textes,
             QStringList(u"Etes-vous sûr(e) de vouloir détruire le modèle [Ancien] ?"_qs));
    QCOMPARE(modeles(), u"Audit"_qs);
    const FicheModele copie = lireRecueil(base()).modeles.at(0);
    QCOMPARE(copie.traductions[1] + u' ' + copie.traductions[122], u"constat experts"_qs);
    QCOMPARE(copie.strDescription, QString());
    QCOMPARE(base().selectionnerEntier(u"Select Count(*) From R_MODELE_ITEM"_qs), 260);
    // The study doesn't take the new template for its own.
    QCOMPARE(etude->windowTitle(), u"Générique : Vol [Affaire.mdb]"_qs);
}

void TestModeles::libelleRefuse_data() {
    QTest::addColumn<QString>("strTape");
    QTest::addColumn<QStringList>("messages");
    QTest::addColumn<QString>("strLibelle");
    QTest::newRow("blank") << u"  "_qs << QStringList(u"Le libellé du modèle ne peut être vide."_qs)
                           << u"Audit"_qs;
    const QStringList unique(u"Le libellé du modèle doit être unique."_qs);
    QTest::newRow("another one's") << u"Vol"_qs << unique << u"Audit"_qs;
    QTest::newRow("in capitals") << u"VOL"_qs << unique << u"Audit"_qs;
    QTest::newRow("its own in capitals") << u"AUDIT "_qs << QStringList() << u"AUDIT"_qs;
}

void TestModeles::libelleRefuse() {
    base().executer(u"Insert Into MODELE (ID_MODELE,LIB_MODELE) Values (2,'Audit'),(3,'Vol')"_qs);
    const Reponses reponses;
    gerer([](QDialog *dialogue) {
        QFETCH(QString, strTape);
        QComboBox *liste = taperLibelle(dialogue, strTape);
        QTest::keyClick(liste, Qt::Key_Return);
        QVERIFY(dialogue->isVisible());
        QCOMPARE(liste->currentIndex(), 0);
        QCOMPARE(liste->count(), 3);
        QTEST(liste->currentText(), "strLibelle");
    });
    QTEST(reponses.textes, "messages");
    QCOMPARE(modeles(), u"Audit, Enquête, Vol"_qs);
}

void TestModeles::sansModele() {
    detruireModele(base(), 1);
    const Reponses reponses;
    gerer([](QDialog *dialogue) {
        const QStringList noms{u"cboModeles"_qs, u"griItems"_qs, u"tobOutils_Detruire"_qs,
                               u"tobOutils_Dupliquer"_qs, u"btnOk"_qs};
        for (const QString &strNom : noms)
            QVERIFY(!estActif(dialogue, strNom));
        presser(dialogue, u"tobOutils_Creer"_qs);
        for (const QString &strNom : noms)
            QVERIFY(estActif(dialogue, strNom));
        confirmer(dialogue);
    });
    QCOMPARE(modeles(), u"Nouveau modèle"_qs);
    QCOMPARE(reponses.textes,
             QStringList(u"Au moins un item du modèle [Nouveau modèle] n'est pas traduit."_qs));
}

void TestModeles::ecritureEnEchec() {
    preparerPannes(base());
    armerPanne(base(), 300);
    const Reponses reponses;
    gerer([this](QDialog *dialogue) {
        presser(dialogue, u"tobOutils_Dupliquer"_qs);
        confirmer(dialogue);
        QVERIFY(dialogue->isVisible());
        QCOMPARE(modeles(), u"Enquête"_qs);
        armerPanne(base(), 0);
        confirmer(dialogue);
    });
    QCOMPARE(reponses.textes.size(), 1);
    QCOMPARE(modeles(), u"Enquête, Enquête (2)"_qs);
}

void TestModeles::formes_data() {
    QTest::addColumn<QStringList>("titres");
    QTest::newRow("once") << QStringList{u"fait"_qs};
    QTest::newRow("twice") << QStringList{u"indice"_qs, u"fait"_qs};
    QTest::newRow("holding the old one") << QStringList{u"cas"_qs, u"cas du cas"_qs, u"fait"_qs};
    QTest::newRow("part of other words") << QStringList{u"A"_qs, u"e"_qs, u"fait"_qs};
    QTest::newRow("like a pattern") << QStringList{u"(a+ %1\\"_qs, u"fait"_qs};
}

// Whatever a heading was before, all the forms of its concept follow, and no other text.
void TestModeles::formes() {
    QFETCH(QStringList, titres);
    const Vocabulaire generique = lireVocabulaire(base(), 0);
    for (Concept notion : conceptsArbre) {
        Vocabulaire Chaines = generique;
        for (const QString &strTitre : titres)
            Chaines = renommerConcept(Chaines, notion, strTitre);
        const QRegularExpression ancien(u"concept(s?) "_qs + QChar(u'A' + int(notion)));
        for (int item = 1; item <= Vocabulaire::nNbChaines; ++item)
            QCOMPARE(Chaines[item], QString(generique[item]).replace(ancien, u"fait\\1"_qs));
    }
}

// All that renames nothing.
void TestModeles::bande() {
    const auto etude = ouvrir();
    QVERIFY(!cliquerTitre(*etude, 60, {}));
    QVERIFY(!cliquerTitre(*etude, 134));
    QVERIFY(!cliquerTitre(*ouvrir({u"Bob"_qs, u"2222222222"_qs}), 60));
    const std::pair<QString, Qt::Key> saisies[] = {{{}, Qt::Key_Return},
                                                   {u"fait"_qs, Qt::Key_Escape}};
    for (const auto &[strTitre, fin] : saisies) {
        QVERIFY(cliquerTitre(*etude, 60));
        taperTitre(*etude, strTitre, fin);
        QVERIFY(!etude->estEnSaisie());
    }
    // A colleague has renamed it.
    m_connexion->executer(u"Update ETUDE Set ID_MODELE=1"_qs);
    const auto instruite = ouvrir();
    base().executer(u"Update R_MODELE_ITEM Set LIB_INSTANCIE='piste' Where ID_ITEM=31"_qs);
    QVERIFY(cliquerTitre(*instruite, 200));
    QCOMPARE(controle<QPlainTextEdit>(instruite.get(), u"ediModificationConcept"_qs)->toPlainText(),
             u"piste"_qs);
    taperTitre(*instruite, {}, Qt::Key_Escape);

    QVERIFY(cliquerTitre(*etude, 60));
    taperTitre(*etude, u"  "_qs);
    QCOMPARE(m_cadre->strDernierMessage, u"Libellé nul impossible."_qs);
    etude->planHypotheses()->zoomer(1);
    QVERIFY(!cliquerTitre(*etude, 60));
    QCOMPARE(modeles(), u"Enquête"_qs);
}

void TestModeles::modeleGenere() {
    const auto etude = ouvrir();
    QVERIFY(cliquerTitre(*etude, 200));
    taperTitre(*etude, u"cause"_qs);
    QCOMPARE(etude->windowTitle(), u"Nouveau modèle : Vol [Affaire.mdb]"_qs);
    const int lIdModele = etude->modele().lIdModele;
    QCOMPARE(lire(u"ID_MODELE"_qs, u"ETUDE"_qs), QString::number(lIdModele));

    const auto autre = ouvrir({u"Bob"_qs, u"2222222222"_qs});
    QVERIFY(cliquerTitre(*etude, 60));
    taperTitre(*etude, u"fait"_qs);
    QCOMPARE(modeles(), u"Enquête, Nouveau modèle"_qs);
    QCOMPARE(composer(u"[étapes], [nouvelle hypothèse], [arguments]", autre->modele().Chaines),
             u"faits, nouveau cause, concepts C"_qs);
    QVERIFY(etude->modele().Chaines == autre->modele().Chaines);

    // A colleague destroys it under the box. Another study may still bear its number.
    const Reponses reponses;
    QVERIFY(cliquerTitre(*etude, 60));
    detruireModele(base(), lIdModele);
    taperTitre(*etude, u"acte"_qs);
    QCOMPARE(reponses.textes, QStringList());
    QCOMPARE(modeles(), u"Enquête, Nouveau modèle"_qs);
    QCOMPARE(etude->modele().Chaines[1], u"acte"_qs);
    QVERIFY(etude->modele().lIdModele != lIdModele);
}

// In the templates, then in the case file: neither leaves a template behind.
void TestModeles::titreEnEchec() {
    const auto etude = ouvrir();
    const Reponses reponses;
    preparerPannes(base());
    preparerPannes(*m_connexion);
    const auto avant = contenuBase(base());
    QVERIFY(cliquerTitre(*etude, 60));
    for (const auto &[fichier, nEcriture] : {std::pair(&base(), 270), {m_connexion.get(), 1}}) {
        armerPanne(*fichier, nEcriture);
        taperTitre(*etude, u"fait"_qs);
        armerPanne(*fichier, 0);
        QVERIFY(etude->estEnSaisie() && contenuBase(base()) == avant);
        QCOMPARE(etude->modele().Chaines[1], u"concept A"_qs);
    }
    QCOMPARE(reponses.textes.size(), 2);
    taperTitre(*etude, {});
    QCOMPARE(etude->modele().Chaines[1], u"fait"_qs);
}

QTEST_MAIN(TestModeles)
#include "modeles.moc"
