#include "search/recherche.h"
#include "search/dlgrechercher.h"
#include "support/croquis.h"
#include "support/dialogues.h"
#include "support/essaifenetre.h"
#include "support/plan.h"

#include <QtTest>
#include <QtWidgets>

class TestRecherche : public EssaiFenetre {
    Q_OBJECT
private Q_SLOTS:
    void textes_data();
    void textes();
    void flux();
    void ordre();
    void dialogue();
    void fenetre();
    void consultation();
    void etudeReduite();

private:
    static void chercher(wndEtude &etude, const QString &strOption, const QString &strTexte) {
        dansDialogue(u"dlgRechercherHypotheses"_qs, [=](QDialog *dialogue) {
            presser(dialogue, strOption);
            controle<QLineEdit>(dialogue, u"ediTexte"_qs)->setText(strTexte);
            confirmer(dialogue);
        });
        etude.commandes().lancer(Commande::Rechercher);
    }
    // The height of what the pointer is on, in the tree.
    static int hauteurPointeur(const wndEtude &etude) {
        const ImagePlan *image = etude.planHypotheses()->image();
        return image->repere().logique(image->mapFromGlobal(QCursor::pos())).y;
    }
    std::unique_ptr<wndEtude> ouvrirArbre(const QString &strArbre) {
        preparer();
        auto etude = ouvrir();
        etude->etude().executer(Edition::de([&](ModeleEtude &m) { planter(m, strArbre); }));
        etude->afficher(Onglet::Hypotheses);
        etude->show();
        return etude;
    }
};

void TestRecherche::textes_data() {
    QTest::addColumn<QString>("strLibelle");
    QTest::addColumn<QString>("strTexte");
    QTest::addColumn<bool>("bTrouve");
    const auto cas = [](const char *strLibelle, const char *strTexte, bool bTrouve) {
        QTest::addRow("%s in %s", strTexte, strLibelle) << strLibelle << strTexte << bTrouve;
    };
    cas("Évacuation du dépôt", "evacuation du DEPOT", true);
    cas("Depart", "épa", true);
    cas("De\u0301part", "dép", true);
    cas("La SŒUR d’Anne", "soeur d'anne", true);
    cas("Appel\r\nmasqué", "appel masque", true);
    cas("Départ", "d.part", false);
    cas("Départ", "départs", false);
    cas("Noël", "¨", false);
}

void TestRecherche::textes() {
    QFETCH(QString, strLibelle);
    QFETCH(QString, strTexte);
    Plan plan;
    plan.etape(1, 1, strLibelle);
    QTEST(!Recherche(plan.modele, {Categorie::Etapes, strTexte}).estVide(), "bTrouve");
}

void TestRecherche::flux() {
    ModeleEtude modele = Plan(u"A1>B1 A2>B2 A3>B3 A4>B4 A5>B5"_qs).modele;
    modele.tabFluxH.modifier(1).strLibelle = u"appel"_qs;
    modele.tabFluxH.modifier(2).strLibelle = u"Écoute"_qs;
    modele.tabFluxH.modifier(3).strLibelle = u"Appel"_qs;
    modele.tabFluxH.modifier(4).strCondition = u"si rappel"_qs;
    QCOMPARE(listerLibelles(modele, Categorie::FluxH), QStringList({u"appel"_qs, u"Écoute"_qs}));

    const auto bilan = [&](const Critere &critere) {
        return Recherche(modele, critere).bilan(modele.Chaines);
    };
    QCOMPARE(bilan({Categorie::FluxH, u"appel"_qs}), u"3 flux horizontaux trouvés."_qs);
    QCOMPARE(bilan({.categorie = Categorie::FluxH, .strTexte = u"appel"_qs, .bSelection = true}),
             u"2 flux horizontaux trouvés."_qs);
    QCOMPARE(bilan({Categorie::FluxH, u"eco"_qs}), u"1 flux horizontal trouvé."_qs);
    QCOMPARE(bilan({Categorie::FluxV, u"appel"_qs}), u"Aucun flux vertical trouvé."_qs);
}

// That of the outline, not of their making; round and round, without those that are gone.
void TestRecherche::ordre() {
    ModeleEtude modele;
    planter(modele, u"x(x1(x) x2) F[x3]"_qs);
    deplacerBranche(modele, elementNomme(modele, u"F"_qs), 0);
    Recherche recherche(modele, {Categorie::Hypotheses, u"x"_qs});
    const auto suivants = [&](int n) {
        QStringList libelles;
        while (n--)
            libelles += modele.tabElements[recherche.suivant(modele)].strLibelle;
        return libelles.join(u' ');
    };
    QCOMPARE(suivants(4), u"x3 x1 x2 x3"_qs);
    detruireBranche(modele, elementNomme(modele, u"x1"_qs));
    ajouterFils(modele, elementNomme(modele, u"F"_qs), u"x4"_qs);
    QCOMPARE(suivants(3), u"x2 x3 x2"_qs);
}

void TestRecherche::dialogue() {
    ModeleEtude modele;
    planter(modele, u"E(I(A) H)"_qs);
    const QString strDeuxLignes = u"I\r\nbis"_qs;
    modele.tabElements.modifier(elementNomme(modele, u"I"_qs)).strLibelle = strDeuxLignes;
    dlgRechercher dialogue(modele, {Categorie::Hypotheses}, nullptr);
    const auto *ok = controle(&dialogue, u"btnOk"_qs);
    auto *liste = controle<QListView>(&dialogue, u"lisSelection"_qs);
    QCOMPARE(controle<QAbstractButton>(&dialogue, u"optArguments"_qs)->text(), u"M62"_qs);
    controle<QLineEdit>(&dialogue, u"ediTexte"_qs)->setText(u"  "_qs);
    QVERIFY(!ok->isEnabled());

    liste->setCurrentIndex(liste->model()->index(1, 0));
    QVERIFY(ok->isEnabled() && dialogue.critere().bSelection);
    QCOMPARE(dialogue.critere().strTexte, strDeuxLignes);
    QCOMPARE(qobject_cast<QStyledItemDelegate *>(liste->itemDelegate())
                 ->displayText(strDeuxLignes, QLocale()),
             u"I bis"_qs);
    presser(&dialogue, u"optArguments"_qs);
    QVERIFY(!ok->isEnabled());
    QCOMPARE(liste->model()->rowCount(), 1);

    // What is chosen gets the keys, and keeps them while the user says where to search.
    dialogue.show();
    presser(&dialogue, u"optSelection"_qs);
    QCOMPARE(dialogue.focusWidget(), liste);
    presser(&dialogue, u"optTexte"_qs);
    QTest::mouseClick(controle(&dialogue, u"optHypotheses"_qs), Qt::LeftButton, {}, {10, 10});
    QCOMPARE(liste->model()->rowCount(), 2);
    QCOMPARE(dialogue.focusWidget()->objectName(), u"ediTexte"_qs);
}

void TestRecherche::fenetre() {
    const auto etude = ouvrirArbre(u"E[H[A1] I[B]] F[J[A2]]"_qs);
    const ModeleEtude &modele = etude->modele();
    Commandes &commandes = etude->commandes();
    QVERIFY(!commandes.estPossible(Commande::RechercherSuivant));
    chercher(*etude, u"optArguments"_qs, u"a"_qs);
    QCOMPARE(m_cadre->strDernierMessage, u"2 m71."_qs);
    QCOMPARE(croquis(modele), u"E(H(A1) I[B]) F[J[A2]]"_qs);

    // Cancelled: the hits stay. They are those of one plan.
    chercher(*etude, u"optContres"_qs, {});
    commandes.lancer(Commande::RechercherSuivant);
    QCOMPARE(hauteurPointeur(*etude), modele.tabElements[elementNomme(modele, u"A2"_qs)].lY);
    for (Onglet onglet : {Onglet::Etapes, Onglet::Temoins, Onglet::Hypotheses}) {
        etude->afficher(onglet);
        QCOMPARE(commandes.estPossible(Commande::RechercherSuivant), onglet == Onglet::Hypotheses);
    }

    // What the search has deployed isn't stored with the next edit.
    etude->etude().executer(Edition::de([](ModeleEtude &m) {
        detruireBranche(m, elementNomme(m, u"A1"_qs));
        detruireBranche(m, elementNomme(m, u"A2"_qs));
    }));
    QCOMPARE(lire(u"sum(DEPLOIEMENT_ELEMENT)"_qs, u"ELEMENT"_qs), u"0"_qs);
    const QSignalSpy etat(etude.get(), &Atelier::etatChange);
    commandes.lancer(Commande::RechercherSuivant);
    QCOMPARE(m_cadre->strDernierMessage, u"Renouveler votre recherche."_qs);
    QVERIFY(!etat.isEmpty() && !commandes.estPossible(Commande::RechercherSuivant));

    chercher(*etude, u"optContres"_qs, u"b"_qs);
    QCOMPARE(m_cadre->strDernierMessage, u"M102."_qs);
}

void TestRecherche::consultation() {
    const auto proprietaire = ouvrirArbre(u"E[H[A]]"_qs);
    const auto etude = ouvrir({u"Bruno"_qs, u"2"_qs});
    etude->afficher(Onglet::Hypotheses);
    chercher(*etude, u"optArguments"_qs, u"a"_qs);
    QCOMPARE(croquis(etude->modele()), u"E(H(A))"_qs);
}

// What is found has to be seen.
void TestRecherche::etudeReduite() {
    QMdiArea zone;
    const auto etude = ouvrirArbre(u"E(H)"_qs);
    QMdiSubWindow *fenetre = zone.addSubWindow(etude.get());
    zone.show();
    fenetre->showMinimized();
    chercher(*etude, u"optHypotheses"_qs, u"absente"_qs);
    QVERIFY(fenetre->isMinimized());
    chercher(*etude, u"optHypotheses"_qs, u"h"_qs);
    QVERIFY(!fenetre->isMinimized());
}

QTEST_MAIN(TestRecherche)
#include "recherche.moc"
