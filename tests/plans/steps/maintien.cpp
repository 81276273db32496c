#include "plans/steps/maintien.h"

#include "plans/steps/commandesetapes.h"
#include "plans/steps/commandestraces.h"
#include "plans/steps/modifications.h"
#include "support/controle.h"
#include "support/plan.h"

#include <QTest>

class TestMaintien : public QObject {
    Q_OBJECT

    // Routed, with all of it placed by hand where the program would put it.
    static ModeleEtude placer(const QString &texte) {
        ModeleEtude m = Plan(texte, 5, 4).modele;
        for (int f = 0; (f = m.tabFluxH.suivante(f));) {
            m.tabFluxH.modifier(f).nLargeurLibelle = 40;
            m.tabFluxH.modifier(f).nHauteurLibelle = 14;
        }
        CAL_CalculerTraces(m);
        for (int l = 0; (l = m.tabFluxI.suivante(l));)
            m.tabFluxI.modifier(l).bTraceAuto = false;
        for (int f = 0; (f = m.tabFluxH.suivante(f));)
            m.tabFluxH.modifier(f).bPosAutoLibelle = false;
        return m;
    }
    static int nbDefauts(const ModeleEtude &m) {
        const Defauts d = Controle(m).defauts();
        return d.nTraversees + d.nObliques + d.nLibellesCaches;
    }

    static void ajouterPlans() {
        QTest::addColumn<QString>("plan");
        for (const char *plan :
             {"A1>C2 C2>E1 E3>B1 B2", "A1>C1,D2,E3 B3", "A1,B3,C2>E2 D4", ">C2,E1 B2", "A1,C2> B2"})
            QTest::newRow(plan) << QString::fromLatin1(plan);
    }

private Q_SLOTS:
    // Wherever a step goes or comes, no box covers what was free, and no link leaves its steps.
    void resterLibre_data() { ajouterPlans(); }
    void resterLibre() {
        QFETCH(QString, plan);
        const ModeleEtude avant = placer(plan);
        QCOMPARE(nbDefauts(avant), 0);
        for (int nCase = 0; nCase < 20; ++nCase) {
            const Case cible{nCase % 5 + 1, nCase / 5 + 1};
            QList<Edition> editions{ajouterEtape(avant, cible)};
            for (const auto [e, etape] : avant.tabEtapes)
                editions.append(DeplacerEtape(avant, e, cible));
            for (const Edition &edition : editions) {
                ModeleEtude apres = avant;
                appliquerEdition(apres, edition);
                QCOMPARE(nbDefauts(apres), 0);
            }
        }
    }

    // Boxes of another height take along what was placed by hand, there and back again.
    void changerHauteur_data() { ajouterPlans(); }
    void changerHauteur() {
        QFETCH(QString, plan);
        const ModeleEtude avant = placer(plan);
        for (int nNbLignes = 1; nNbLignes <= 5; ++nNbLignes) {
            ModeleEtude m = avant;
            for (const int n : {nNbLignes, avant.geometrie.nNbLignesElement}) {
                appliquerEdition(m, Edition::de([n](ModeleEtude &apres) {
                                     apres.geometrie.nNbLignesElement = n;
                                     apres.geometrie.calculer(14);
                                 }));
                QCOMPARE(nbDefauts(m), 0);
            }
            for (const auto [l, lien] : avant.tabFluxI)
                QCOMPARE(m.tabFluxI[l].tabPoints, lien.tabPoints);
            for (const auto [f, flux] : avant.tabFluxH)
                QCOMPARE(m.tabFluxH[f].boiteLibelle(), flux.boiteLibelle());
        }
    }

    // A step comes upon the anchor of a vertical flow that passes its cell.
    void ancrageVertical() {
        Plan p(u"A1 A3"_qs);
        tFluxV flux;
        flux.nIndEtapeAmont = 1;
        flux.nIndEtapeAval = 2;
        flux.bPosAutoAncrage = false;
        flux.fYAncrage = 1;
        p.modele.tabFluxV.ajouter(flux);
        CAL_CalculerTraces(p.modele);
        appliquerEdition(p.modele, ajouterEtape(p.modele, {2, 2}));
        QVERIFY(!p.modele.tabFluxV[1].bPosAutoAncrage);
        appliquerEdition(p.modele, ajouterEtape(p.modele, {1, 2}));
        QVERIFY(p.modele.tabFluxV[1].bPosAutoAncrage);
    }

    // A way out of the plan ends so near to a new box that it would seem to lead there.
    void sortieVersBoite() {
        Plan p(u"A1>D2,"_qs);
        poserTraces(p.modele, {Plan::lireTrace(1, u"120,0 160,0 160,65 540,65"_qs),
                               Plan::lireTrace(2, u"120,0 160,0 160,6 178,6"_qs)});
        appliquerEdition(p.modele, ajouterEtape(p.modele, {2, 1}));
        QCOMPARE(p.traces(), u"120,0 160,0 160,65 540,65; 120,0 135,0 135,6 153,6"_qs);
    }

    // Words added to a label at the edge of the plan don't run out of it.
    void libelleAgrandi() {
        Plan p(u"A1>E1"_qs, 5, 4);
        ModeleEtude &m = p.modele;
        appliquerEdition(m, DeplacerLibelleFluxH(m, 1, {900, 200}));
        for (const auto &[libelle, x] : {std::pair{u"fin"_qs, 900}, {u"fin de la garde"_qs, 840}}) {
            appliquerEdition(m, renommerFlux(m, {1}, libelle));
            QCOMPARE(m.tabFluxH[1].boiteLibelle().gauche, x);
        }
    }

    // The label of a flow from A1 to E1, 60 wide, after a step has gone to a free cell.
    void libelle_data() {
        QTest::addColumn<PointLogique>("coin");
        QTest::addColumn<QString>("etape");
        QTest::addColumn<Case>("cible");
        QTest::addColumn<QString>("apres");
        const PointLogique presA1{130, 20}, derriereC3{400, 130};
        QTest::newRow("at the other step") << presA1 << u"E1"_qs << Case{5, 3} << u"130,20"_qs;
        QTest::newRow("with its step") << presA1 << u"A1"_qs << Case{2, 2} << u"310,85"_qs;
        QTest::newRow("under another step") << presA1 << u"C3"_qs << Case{2, 1} << u"auto"_qs;
        QTest::newRow("behind a box already")
            << derriereC3 << u"B4"_qs << Case{1, 4} << u"400,130"_qs;
        QTest::newRow("as far as scrolling reaches")
            << PointLogique{-80, 50} << u"A1"_qs << Case{1, 4} << u"-80,236"_qs;
    }
    void libelle() {
        QFETCH(PointLogique, coin);
        QFETCH(QString, etape);
        QFETCH(Case, cible);
        Plan p(u"A1>E1 C3 B4"_qs, 5, 4);
        tFluxH &flux = p.modele.tabFluxH.modifier(1);
        flux.nLargeurLibelle = 60;
        flux.nHauteurLibelle = 14;
        flux.bPosAutoLibelle = false;
        flux.fXLibelle = p.modele.geometrie.grille(coin).x;
        flux.fYLibelle = p.modele.geometrie.grille(coin).y;
        CAL_CalculerTraces(p.modele);
        appliquerEdition(p.modele, DeplacerEtape(p.modele, p.etape(etape), cible));
        const tFluxH &suivi = p.modele.tabFluxH[1];
        QTEST(suivi.bPosAutoLibelle ? u"auto"_qs
                                    : u"%1,%2"_qs.arg(suivi.lXLibelle).arg(suivi.lYLibelle),
              "apres");
    }
};

QTEST_GUILESS_MAIN(TestMaintien)
#include "maintien.moc"
