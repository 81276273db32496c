#include "foundation/reglages.h"
#include "plans/drawing/boite.h"
#include "plans/drawing/disposition.h"
#include "plans/hypotheses/commandesarbre.h"
#include "plans/hypotheses/gestes.h"
#include "plans/hypotheses/presence.h"
#include "plans/hypotheses/textes.h"
#include "support/croquis.h"
#include "support/plan.h"

#include <QTest>

using namespace hypotheses;

namespace {

// Carries out an edition, and tells its refusal, or its questions and the tree that it leaves.
QString appliquer(ModeleEtude &modele, const Edition &edition) {
    if (!edition.aUnEffet())
        return edition.strRefus;
    edition.planifier(modele);
    AFH_CalculerDisposition(modele);
    return (edition.questions + QStringList(croquis(modele))).join(u" > "_qs);
}

// A tree whose logical units are pixels, and someone who works on it.
struct Scene {
    explicit Scene(const QString &strArbre) {
        planter(modele, strArbre);
        AFH_CalculerDisposition(modele);
    }

    ContexteGestes contexte() const { return {modele, vue, {}, outil}; }

    // "H" is the middle of that box, "H^" near its top, "H_" near its bottom, "H+" the small box
    // beside it, and "-" an empty place.
    PointLogique lieu(QString strLieu) const {
        if (strLieu == u'-')
            return {2000, 0};
        const QChar ou = strLieu.back();
        const tElement &element = modele.tabElements[elementNomme(modele, strLieu.left(1))];
        const RectLogique boite = cadreBoite(modele.geometrie, element.lX, element.lY);
        if (ou == u'+')
            return {boite.droite + 9, boite.haut + 8};
        return {boite.gauche + 20, ou == u'^' ? boite.haut : ou == u'_' ? boite.bas : element.lY};
    }

    EtatSouris souris(const QString &strLieu, Qt::MouseButtons boutons = {}) const {
        const PointLogique p = lieu(strLieu);
        return {QPointF(p.x, p.y), boutons};
    }

    // Clicks on each place; "*" before it holds Ctrl. Tells what came of the last click.
    QString cliquer(const QString &strLieux) {
        QString strResultat;
        for (QString strLieu : strLieux.split(u' ')) {
            const bool bCtrl = strLieu.startsWith(u'*');
            const Suite suite = gestes.cliquer(contexte(), {lieu(strLieu.remove(u'*')), bCtrl});
            const Edition *edition = std::get_if<Edition>(&suite);
            strResultat = edition ? appliquer(modele, *edition) : QString();
        }
        return strResultat;
    }

    QString glisser(const QStringList &lieux) {
        gestes.appuyer(contexte(), souris(lieux.first(), Qt::LeftButton), Qt::LeftButton);
        for (const QString &strLieu : lieux)
            gestes.bouger(contexte(), souris(strLieu, Qt::LeftButton));
        return appliquer(modele,
                         std::get<Edition>(gestes.relacher(contexte(), souris(lieux.last()))));
    }

    Affichage survoler(const QString &strLieu) {
        gestes.bouger(contexte(), souris(strLieu));
        return gestes.affichage(contexte());
    }

    ModeleEtude modele;
    EtatVue vue;
    Outil outil = Outil::Modification;
    Reglages reglages;
    GestesHypotheses gestes{reglages};
};

// Each step is called after its cell.
Plan planNomme(const QString &strPlan) {
    Plan plan(strPlan);
    planter(plan.modele, {});
    for (auto [e, etape] : Liste(plan.modele.tabEtapes))
        plan.modele.tabEtapes.modifier(e).strLibelle =
            QChar(u'A' + etape.nColonne - 1) + QString::number(etape.nLigne);
    return plan;
}

} // namespace

class TestArbre : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void formes_data();
    void formes();
    void arborescence();
    void presence();
    void creer();
    void doublons();
    void outils_data();
    void outils();
    void memorisation();
    void glisser_data();
    void glisser();
    void survol();
    void menus();
};

void TestArbre::formes_data() {
    QTest::addColumn<QString>("strPlan");
    QTest::addColumn<bool>("bBranche");
    const auto cas = [](const char *strPlan, bool bBranche) {
        QTest::newRow(strPlan) << strPlan << bBranche;
    };
    cas("B2", true);
    cas("B2>C1,C3 C1>D1 D1>E1,E2", true);
    cas("B2>C2 C2>D2 D2>E2 E2>F2", false);
    cas("B2>C2 C2>D2 D2>E2 E2>", false);
    cas(">B2", false);
    cas("B2>", false);
    cas("B2>D2", false);
    cas("B2>A2", false);
    cas("B2>C1 B2>C3", false);
    cas("B2>C2 A1>C2", false);
    cas("B2,B1>C2", false);
    // Whichever of the links of a flow comes first.
    cas("B2>C2 C2>D2 D2>E2 E1,E2>F2", false);
    cas("B2>C2 C1,C2>D2", false);
}

void TestArbre::formes() {
    QFETCH(QString, strPlan);
    Plan plan(strPlan);
    const int nIndEtape = plan.etape(u"B2"_qs);
    QTEST(TesterArborescenceEtape(plan.modele, nIndEtape), "bBranche");

    tFluxV flux;
    flux.nIndEtapeAval = plan.modele.tabEtapes.dernierePlace();
    plan.modele.tabFluxV.ajouter(flux);
    QVERIFY(!TesterArborescenceEtape(plan.modele, nIndEtape));
}

// By rows, each step once, and a child's whole branch before the next child.
void TestArbre::arborescence() {
    Plan plan = planNomme(u"A1>B5,B2,B8,B2 B2>C1 C1>D3,D2 D2>E2"_qs);
    ModeleEtude &modele = plan.modele;
    modele.tabEtapes.modifier(plan.etape(u"B5"_qs)).strCommentaire = u"Vu"_qs;
    QCOMPARE(appliquer(modele, MettreEtapeArborescence(modele, plan.etape(u"A1"_qs))),
             u"A1(B2(C1(D2 D3)) B5 B8)"_qs);
    QVERIFY(std::ranges::is_sorted(GEH_EtablirListeElements(modele, ModeleEtude::nRacine)));
    QCOMPARE(modele.tabElements[elementNomme(modele, u"B5"_qs)].strCommentaire, u"Vu"_qs);
    QCOMPARE(modele.tabEtapes[plan.etape(u"B5"_qs)].nIndElement, 0);
}

// A step that comes back is the last one, without its hypotheses but with its judgement.
void TestArbre::presence() {
    ModeleEtude modele = Scene(u"E(H(A)) F"_qs).modele;
    definirContenu(modele, sujetEtape(modele, 1), [](tContenu &c) { c.nJugement = 3; });
    const Edition edition = EtablirPresenceEtape(modele, 1);
    QVERIFY(edition.questions.value(0).startsWith(u"M7 comporte au moins m35"_qs));
    appliquer(modele, edition);
    QCOMPARE(modele.tabElements.nombre(), 2);
    QCOMPARE(appliquer(modele, EtablirPresenceEtape(modele, 1)), u"F E"_qs);
    QCOMPARE(modele.tabElements[modele.tabEtapes[1].nIndElement].nJugement, 3);
    QCOMPARE(appliquer(modele, EtablirPresenceEtape(modele, 2)), u"E"_qs);
}

void TestArbre::creer() {
    ModeleEtude modele = Scene(u"E(H[A(C)] I)"_qs).modele;
    const auto creer = [&](auto commande, const QString &strOu, const QString &strNom) {
        return appliquer(modele, commande(modele, elementNomme(modele, strOu), {strNom, {}}));
    };
    QCOMPARE(creer(CreerElementFils, u"H"_qs, u"B"_qs), u"E(H(A(C) B) I)"_qs);
    QCOMPARE(creer(CreerElementFrere, u"H"_qs, u"J"_qs), u"E(H(A(C) B) J I)"_qs);
    QCOMPARE(creer(CreerElementFrere, u"C"_qs, u"D"_qs), u"E(H(A(C D) B) J I)"_qs);
    QCOMPARE(creer(CreerElementFils, u"D"_qs, u"X"_qs), u"Action interdite."_qs);
    QCOMPARE(creer(CreerElementFrere, u"E"_qs, u"X"_qs), u"Action interdite."_qs);
}

// Among siblings; for a step, among all steps, also those outside the tree.
void TestArbre::doublons() {
    ModeleEtude modele = Scene(u"E(H(A B) I(C)) F"_qs).modele;
    appliquer(modele, EtablirPresenceEtape(modele, 2));
    const auto renommer = [&](const QString &strAvant, const QString &strApres) {
        const Edition edition =
            renommerSujet(modele, sujetElement(modele, elementNomme(modele, strAvant)), strApres);
        return edition.strRefus + edition.questions.join(u' ');
    };
    QCOMPARE(renommer(u"A"_qs, u"b"_qs),
             u"Ce libellé existe déjà pour m67. Souhaitez-vous modifier tout de même m63 ?"_qs);
    QVERIFY(renommer(u"E"_qs, u"F"_qs).contains(u"m6."_qs));
    QCOMPARE(renommer(u"H"_qs, {}), u"M35 possède un libellé."_qs);
    for (const QString &strLibre : {u"a"_qs, u"C"_qs, u"H"_qs})
        QCOMPARE(renommer(u"A"_qs, strLibre), QString());
}

void TestArbre::outils_data() {
    QTest::addColumn<Outil>("outil");
    QTest::addColumn<QString>("strClics");
    QTest::addColumn<QString>("strAttendu");
    const auto cas = [](Outil outil, const char *strClics, const QString &strAttendu) {
        QTest::addRow("%d %s", int(outil), strClics) << outil << strClics << strAttendu;
    };
    cas(Outil::Flux, "H F", u"E(I) F(J[K[L]] H(A(C) B)) G"_qs);
    cas(Outil::Flux, "B I", u"E(H(A(C)) I(B)) F[J[K[L]]] G"_qs);
    cas(Outil::Flux, "C B", u"E(H(A B(C)) I) F[J[K[L]]] G"_qs);
    cas(Outil::Flux, "E", u"Impossible d'attacher m5."_qs);
    cas(Outil::Flux, "A E", u"Impossible d'attacher m63 à m7."_qs);
    cas(Outil::Flux, "C H", u"Impossible d'attacher m93 à m38."_qs);
    cas(Outil::Flux, "H C", u"Impossible d'attacher m33 à m68."_qs);
    cas(Outil::Flux, "A H", u"Action inutile."_qs);
    cas(Outil::Flux, "A - I", {});
    cas(Outil::Flux, "A F+", {});

    const QString strSur = u"Etes-vous sûr(e) de vouloir "_qs;
    cas(Outil::Destruction, "H", u"Destruction impossible : m38 comporte au moins m65."_qs);
    cas(Outil::Destruction, "F", u"Destruction impossible : m7 comporte au moins m35."_qs);
    cas(Outil::Destruction, "B", strSur + u"détruire m63 [B] ? > E(H(A(C)) I) F[J[K[L]]] G"_qs);
    cas(Outil::Destruction, "*H",
        strSur + u"détruire m33 [H] et sa descendance? > E(I) F[J[K[L]]] G"_qs);
    cas(Outil::Destruction, "*E G", strSur + u"enlever m3 [G] de ce plan ? > F[J[K[L]]]"_qs);

    // The small boxes come before any tool.
    cas(Outil::Destruction, "F+", u"E(H(A(C) B) I) F(J[K[L]]) G"_qs);
    cas(Outil::Creation, "*F+", u"E(H(A(C) B) I) F(J(K(L))) G"_qs);
    cas(Outil::Creation, "F+ *F+", u"E(H(A(C) B) I) F(J(K(L))) G"_qs);
    cas(Outil::Creation, "H+", u"E(H[A[C] B] I) F[J[K[L]]] G"_qs);
    cas(Outil::Destruction, "I+", {});
}

void TestArbre::outils() {
    QFETCH(Outil, outil);
    QFETCH(QString, strClics);
    Scene scene(u"E(H(A(C) B) I) F[J[K[L]]] G"_qs);
    scene.outil = outil;
    QTEST(scene.cliquer(strClics), "strAttendu");
}

void TestArbre::memorisation() {
    Scene scene(u"E(H(A(C)))"_qs);
    scene.reglages.bMemorisationArchitecture = true;
    QCOMPARE(scene.cliquer(u"E+"_qs), u"E[H(A(C))]"_qs);
    // What is folded away can't be hit where it stood.
    QCOMPARE(scene.cliquer(u"H+"_qs), QString());
    QCOMPARE(scene.cliquer(u"E+"_qs), u"E(H(A(C)))"_qs);
}

void TestArbre::glisser_data() {
    QTest::addColumn<QString>("strTrajet");
    QTest::addColumn<QString>("strAttendu");
    const auto cas = [](const char *strTrajet, const char *strAttendu) {
        QTest::newRow(strTrajet) << strTrajet << strAttendu;
    };
    cas("J H^", "E(J H(A) I) F(K)");
    cas("J I", "E(H(A) J I) F(K)");
    cas("H I_", "E(I H(A) J) F(K)");
    cas("H K", "E(I J H(A)) F(K)");
    cas("F H^", "F(K) E(H(A) I J)");
    cas("H I^", "");
    cas("I H_", "");
    cas("H I_ H", ""); // back where it was
    cas("K H", "Déplacement inutile.");
}

void TestArbre::glisser() {
    QFETCH(QString, strTrajet);
    QTEST(Scene(u"E(H(A) I J) F(K)"_qs).glisser(strTrajet.split(u' ')), "strAttendu");
}

void TestArbre::survol() {
    Scene scene(u"E(H) F[I]"_qs);
    QCOMPARE(scene.survoler(u"H+"_qs).pointeur, Pointeur::Defaut);
    QCOMPARE(scene.survoler(u"E+"_qs).pointeur, Pointeur::Repliement);
    QCOMPARE(scene.survoler(u"F+"_qs).pointeur, Pointeur::Deploiement);
    QVERIFY(scene.gestes.enfoncer(scene.contexte(), Qt::Key_Control));
    QCOMPARE(scene.gestes.affichage(scene.contexte()).pointeur, Pointeur::DeploiementComplet);
    QVERIFY(scene.gestes.lacher(Qt::Key_Control));
    QCOMPARE(scene.gestes.affichage(scene.contexte()).pointeur, Pointeur::Deploiement);

    scene.vue.bVue = true;
    QCOMPARE(scene.survoler(u"H"_qs).strIndication, u"H"_qs);
    scene.reglages.bPresenceCoordonneesElements = true;
    QCOMPARE(scene.survoler(u"H"_qs).strIndication, u"1.1 - H"_qs);
    QCOMPARE(scene.survoler(u"-"_qs).strIndication, strIndicationVue.toString());
}

void TestArbre::menus() {
    Scene scene(u"E(H(A(C)) I)"_qs);
    const auto menu = [&](PointLogique point) {
        return menuClic(scene.modele, scene.vue, point, false);
    };
    const auto entree = [&](const QString &strLieu, int nIndex) {
        const QList<Menu::Entree> entrees = menu(scene.lieu(strLieu))->entrees;
        return *std::ranges::find(entrees, nIndex, &Menu::Entree::nIndex);
    };
    QVERIFY(!menu(scene.lieu(u"E+"_qs)) && !menu({10, 0}));
    QCOMPARE(menu(scene.lieu(u"E"_qs))->cible.sujet, sujetEtape(scene.modele, 1));
    for (const QString &strLieu : {u"E"_qs, u"H"_qs, u"A"_qs, u"C"_qs}) {
        const auto ouvert = menu(scene.lieu(strLieu));
        for (const Menu::Entree &e : ouvert->entrees)
            QVERIFY(!composerMenu(e.strMotif, scene.modele.Chaines, {u""_qs}).isEmpty());
    }
    QVERIFY(entree(u"H"_qs, 7).strMotif.endsWith(u"descendance"_qs));
    QVERIFY(!entree(u"I"_qs, 7).strMotif.endsWith(u"descendance"_qs));
    QVERIFY(!entree(u"-"_qs, 3).bPossible && entree(u"-"_qs, 4).bPossible);
    QVERIFY(entree(u"A"_qs, 5).bPossible);
    scene.vue.nIndiceZoom = 1;
    QVERIFY(!entree(u"A"_qs, 5).bPossible);
}

QTEST_GUILESS_MAIN(TestArbre)
#include "arbre.moc"
