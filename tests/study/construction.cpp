#include "study/construction.h"

#include "foundation/erreur.h"
#include "support/mesurefixe.h"

#include <QtTest>

namespace {

// Two steps in the tree, the second with two hypotheses, and a flow from the first to the second.
LignesEtude etude() {
    LignesEtude l;
    l.etude = {1, {}, u"Étude"_qs, 8, 10, 3, 120, 0, 0, 0, 0};
    l.elements = {{10, 1, {11}, u"A"_qs, {}, u"1"_qs, {}},
                  {11, 1, {}, u"B"_qs, {}, u"2"_qs, 1},
                  {20, 1, {21}, u"H1"_qs, {}, u"2.1"_qs, 0},
                  {21, 1, {}, u"H2"_qs, {}, u"2.2"_qs, 1}};
    l.etapes = {{10, 1, 1, 1, 1, 0, {}}, {11, 1, 1, 2, 3, 0, {}}};
    l.hypotheses = {{20, {11}, 1, {}}, {21, {11}, 0, {}}};
    l.fluxH = {{30, u"puis"_qs, 0, {}, u"remarque"_qs}};
    LigneFluxI lien;
    lien.lId = 40, lien.lIdFluxH = 30, lien.lIdEtude = 1, lien.lIdAmont = {10}, lien.lIdAval = {11};
    l.fluxI = {lien};
    LigneFluxV vertical;
    vertical.lId = 50, vertical.lIdEtude = 1, vertical.lIdAmont = {10}, vertical.lIdAval = {11};
    l.fluxV = {vertical};
    return l;
}

// The labels of the tree: "A B(H1 H2)".
QString arbre(const ModeleEtude &modele, int nPere = ModeleEtude::nRacine) {
    QStringList fils;
    for (int f = modele.tabElements[nPere].nIndPremierFils; f;
         f = modele.tabElements[f].nIndFrereSuivant) {
        const QString strFils = arbre(modele, f);
        fils.append(modele.tabElements[f].strLibelle +
                    (strFils.isEmpty() ? QString() : u'(' + strFils + u')'));
    }
    return fils.join(u' ');
}

using Panne = std::function<void(LignesEtude &)>;

} // namespace

Q_DECLARE_METATYPE(Panne)

class TestConstruction : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void arbres_data();
    void arbres();
    void flux_data();
    void flux();
    void placesManuelles();
    void etapeHorsGrille();

private:
    ModeleEtude construire(const LignesEtude &lignes) {
        m_avertissements.clear();
        return construireModele(lignes, {{21}, {}}, MesureFixe(), m_avertissements);
    }
    QStringList m_avertissements;
};

void TestConstruction::arbres_data() {
    QTest::addColumn<Panne>("panne");
    QTest::addColumn<QString>("arbre");
    const auto cas = [](const char *strNom, const char16_t *strArbre, Panne panne) {
        QTest::newRow(strNom) << panne << QString::fromUtf16(strArbre);
    };
    cas("whole", u"A B(H1 H2)", [](LignesEtude &) {});
    cas("chain back to its start", u"A B(H1 H2)",
        [](LignesEtude &l) { l.elements[1].lIdSuivant = {10}; });
    cas("row that follows itself", u"A", [](LignesEtude &l) { l.elements[0].lIdSuivant = {10}; });
    cas("chain into another kind", u"A", [](LignesEtude &l) { l.elements[0].lIdSuivant = {21}; });
    cas("chain to nowhere", u"A", [](LignesEtude &l) { l.elements[0].lIdSuivant = {99}; });
    cas("first step outside the tree", u"B(H1 H2)",
        [](LignesEtude &l) { l.etapes[0].nPresence = 0; });
    cas("no step in the tree", u"",
        [](LignesEtude &l) { l.etapes[0].nPresence = l.etapes[1].nPresence = 0; });
    cas("nobody is first", u"", [](LignesEtude &l) { l.elements[0].strCoordonnees = u"3"_qs; });
    cas("two first hypotheses", u"A B(H1 H2)",
        [](LignesEtude &l) { l.elements[3].strCoordonnees = u"2.1"_qs; });
}

void TestConstruction::arbres() {
    QFETCH(Panne, panne);
    LignesEtude lignes = etude();
    panne(lignes);
    const ModeleEtude modele = construire(lignes);
    QTEST(arbre(modele), "arbre");
    for (auto [place, etape] : modele.tabEtapes) {
        if (etape.nIndElement)
            QCOMPARE(modele.tabElements[etape.nIndElement].lId, etape.lId);
    }
    for (auto [place, element] : modele.tabElements)
        QCOMPARE(element.bPresencePreuves, element.lId == 21);
}

void TestConstruction::flux_data() {
    QTest::addColumn<Panne>("panne");
    QTest::addColumn<int>("nFluxH");
    QTest::addColumn<int>("nFluxV");
    QTest::addColumn<QString>("avertissement");
    const auto cas = [](const char *strNom, int nFluxH, int nFluxV, const QString &strAvertissement,
                        Panne panne) {
        QTest::newRow(strNom) << panne << nFluxH << nFluxV << strAvertissement;
    };
    cas("whole", 1, 1, {}, [](LignesEtude &) {});
    cas("from outside", 1, 1, {}, [](LignesEtude &l) { l.fluxI[0].lIdAmont = {}; });
    cas("flow without a link", 1, 1, {}, [](LignesEtude &l) {
        l.fluxH.push_back({31, {}, 0, {}, {}});
    });
    cas("link without its flow", 0, 1,
        u"Le flux horizontal parent d'identifiant [33] n'existe pas pour le flux horizontal "
        "d'identifiant [40]."_qs,
        [](LignesEtude &l) { l.fluxI[0].lIdFluxH = 33; });
    cas("link from a missing step", 0, 1,
        u"L'étape amont d'identifiant [12] n'existe pas pour le flux horizontal d'identifiant "
        "[40]."_qs,
        [](LignesEtude &l) { l.fluxI[0].lIdAmont = {12}; });
    cas("vertical flow to nowhere", 1, 0,
        u"L'étape aval d'identifiant [0] n'existe pas pour le flux vertical d'identifiant [50]."_qs,
        [](LignesEtude &l) { l.fluxV[0].lIdAval = {}; });
}

void TestConstruction::flux() {
    QFETCH(Panne, panne);
    LignesEtude lignes = etude();
    panne(lignes);
    const ModeleEtude modele = construire(lignes);
    QTEST(modele.tabFluxH.nombre(), "nFluxH");
    QTEST(modele.tabFluxV.nombre(), "nFluxV");
    QTEST(m_avertissements.join(u'|'), "avertissement");
}

// What is placed by hand counts only when it is whole.
void TestConstruction::placesManuelles() {
    LignesEtude lignes = etude();
    LigneFluxI &lien = lignes.fluxI[0];
    lien.nTraceAuto = lien.nLibelleAuto = 0;
    lien.fX1 = 0.5f, lien.fY1 = 0, lien.fX2 = 1, lien.fY3 = 2, lien.fXLibelle = 1;
    LigneFluxI second = lien;
    second.lId = 41;
    second.fX4 = 1.5f, second.fYLibelle = 3;
    lignes.fluxI.push_back(second);
    const ModeleEtude modele = construire(lignes);
    QVERIFY(modele.tabFluxI[1].bTraceAuto);
    QCOMPARE(modele.tabFluxI[2].nNbPoints, 4);
    QCOMPARE(modele.tabFluxI[2].tabPoints[4], (PointLogique{270, 130}));
    QVERIFY(!modele.tabFluxH[1].bPosAutoLibelle);
    QCOMPARE(modele.tabFluxH[1].nIndFluxILibelle, 2);
}

void TestConstruction::etapeHorsGrille() {
    LignesEtude lignes = etude();
    lignes.etapes[1].nColonne = 14;
    QCOMPARE(construire(lignes).geometrie.nNbColonnes, 14);
    lignes.etapes[1].nColonne = 70000;
    QVERIFY_THROWS_EXCEPTION(Erreur, construire(lignes));
}

QTEST_GUILESS_MAIN(TestConstruction)
#include "construction.moc"
