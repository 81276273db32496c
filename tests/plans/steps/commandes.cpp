#include "plans/drawing/disposition.h"
#include "plans/steps/commandesetapes.h"
#include "plans/steps/commandesflux.h"
#include "study/arbre.h"
#include "support/plan.h"

#include <QTest>

namespace {

// A plan with vertical flows, "A1|A3", and with its traces.
struct PlanComplet : Plan {
    explicit PlanComplet(const QString &texte) : Plan(QString(texte).replace(u'|', u' ')) {
        for (const QString &mot : texte.split(u' ')) {
            if (mot.contains(u'|')) {
                tFluxV flux;
                flux.nIndEtapeAmont = etape(mot.section(u'|', 0, 0));
                flux.nIndEtapeAval = etape(mot.section(u'|', 1));
                modele.tabFluxV.ajouter(flux);
            }
        }
        for (const auto &[item, strTexte] : {std::pair{2, u"fondements"_qs},
                                             {3, u"le fondement"_qs},
                                             {5, u"un fondement"_qs},
                                             {7, u"le fondement"_qs},
                                             {9, u"deux fondements"_qs},
                                             {32, u"hypothèses"_qs},
                                             {35, u"une hypothèse"_qs},
                                             {62, u"arguments"_qs},
                                             {92, u"contre-arguments"_qs}})
            modele.Chaines.definir(item, strTexte);
        CAL_CalculerTraces(modele);
    }

    // Carries out a command. Answers what it refuses, or the plan that results.
    QString executer(const Edition &edition) {
        if (!edition.strRefus.isEmpty())
            return edition.strRefus;
        appliquerEdition(modele, edition);
        return texte();
    }

    QString relierParClics(const QString &strDebut, const QString &strFin) {
        const auto [refus, source] = commencerFlux(modele, clic(strDebut));
        if (!refus.strRefus.isEmpty())
            return refus.strRefus;
        return executer(terminerFlux(modele, source, clic(strFin)).edition);
    }

    QString nom(int nIndEtape) const {
        if (!nIndEtape)
            return {};
        const tEtape &etape = modele.tabEtapes[nIndEtape];
        return AFE_CalculerCoordonneesEtape(etape.nColonne, etape.nLigne);
    }

    // The plan as text: its horizontal flows, its vertical ones, and steps without any.
    QString texte() const {
        QStringList mots, cites;
        for (const auto [f, flux] : modele.tabFluxH) {
            QStringList amonts, avals;
            for (const auto [l, lien] : modele.tabFluxI) {
                if (lien.nIndFluxH != f)
                    continue;
                if (!flux.bDivergent || amonts.isEmpty())
                    amonts += nom(lien.nIndEtapeAmont);
                if (!flux.bConvergent || avals.isEmpty())
                    avals += nom(lien.nIndEtapeAval);
            }
            mots += amonts.join(u',') + u'>' + avals.join(u',');
            cites += amonts + avals;
        }
        for (const auto [f, flux] : modele.tabFluxV) {
            mots += nom(flux.nIndEtapeAmont) + u'|' + nom(flux.nIndEtapeAval);
            cites += {nom(flux.nIndEtapeAmont), nom(flux.nIndEtapeAval)};
        }
        QStringList seules;
        for (const auto [e, etape] : modele.tabEtapes) {
            if (!cites.contains(nom(e)))
                seules += nom(e);
        }
        seules.sort();
        return (mots + seules).join(u' ');
    }

    // A click written as what it hits: "A1", "A1|A3", or a link "A1>B1"; "A1>@9" is 9 beside its
    // free end, "A1>B1$" its last segment and "#A1>" its label. Nothing is an empty place.
    etapes::ObjetClic clic(const QString &texte) {
        etapes::ObjetClic clic;
        if (texte.contains(u'|')) {
            clic.nIndFluxV = 1;
        } else if (texte.contains(u'>')) {
            const QStringList bouts =
                QString(texte).remove(u'#').remove(u'$').section(u'@', 0, 0).split(u'>');
            int l = 0;
            while ((l = modele.tabFluxI.suivante(l)) &&
                   (nom(modele.tabFluxI[l].nIndEtapeAmont) != bouts[0] ||
                    nom(modele.tabFluxI[l].nIndEtapeAval) != bouts[1])) {
            }
            const tFluxI &lien = modele.tabFluxI[l];
            const int nBout = lien.nIndEtapeAval ? 1 : lien.nNbPoints;
            clic.point = lien.tabPoints[nBout];
            clic.point.x += texte.contains(u'@') ? texte.section(u'@', 1).toInt() : 100;
            clic.nIndFluxH = lien.nIndFluxH;
            clic.fluxI = {l, texte.endsWith(u'$') ? lien.nNbPoints - 1 : 1};
            if (texte.startsWith(u'#'))
                clic.fluxI = {modele.tabFluxH[lien.nIndFluxH].nIndPremierFluxI};
        } else if (!texte.isEmpty()) {
            clic.nIndEtape = etape(texte);
        }
        return clic;
    }
};

} // namespace

class TestCommandes : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void creerFlux_data();
    void creerFlux();
    void raccorderTextes();
    void tracesExterieures_data();
    void tracesExterieures();
    void sortiesEtagees();
    void entreesVoisines();
    void detruire_data();
    void detruire();
    void couper();
    void libelleDuLienDetruit();
    void deplacerEtape_data();
    void deplacerEtape();
    void creerEtape();
    void detruireEtapeAvecBranche();
};

void TestCommandes::creerFlux_data() {
    QTest::addColumn<QString>("plan");
    QTest::addColumn<QString>("debut");
    QTest::addColumn<QString>("fin");
    QTest::addColumn<QString>("attendu");
    const auto cas = [](const char *plan, const char *debut, const char *fin, const char *attendu) {
        QTest::addRow("%s : %s - %s", plan, debut, fin)
            << QString::fromUtf8(plan) << QString::fromUtf8(debut) << QString::fromUtf8(fin)
            << QString::fromUtf8(attendu);
    };
    const char *strMixte = "Impossible de créer un flux convergent et divergent.";
    const char *strRetour = "Impossible de créer un flux convergent ou divergent 'feedback'.";
    const char *strColonne =
        "Impossible de connecter ce flux car les fondements sont sur la même colonne.";
    const char *strExistant = "Ce flux existe déjà.";
    const char *strSegment = "Sélectionner un segment du flux.";
    const char *strExterieur = "Inutile de connecter vers l'extérieur un flux vers l'extérieur.";

    // Flows of their own.
    cas("A1 B1", "A1", "B1", "A1>B1");
    cas("A1 B1", "B1", "A1", "B1>A1");
    cas("A1", "A1", "", "A1>");
    cas("A1", "", "A1", ">A1");
    cas("A1", "", "", "Impossible de créer un flux de l'extérieur vers l'extérieur.");
    cas("A1", "A1", "A1", "Action impossible.");
    cas("A1 A3", "A1", "A3", "A1|A3");
    cas("A1|A3", "A3", "A1", "A1|A3 A3|A1");
    cas("A1|A3", "A1", "A3", "Impossible de créer un second flux vertical entre deux fondements.");
    cas("A1|A3", "A1|A3", "A1",
        "Impossible de pointer sur un flux vertical lors de la création d'un flux.");

    // A link that leaves the plan is carried on from its arrow.
    cas("A1> B1", "A1>@9", "B1", "A1>B1");
    cas("A1> B1", "A1>@-10", "B1", "A1>,B1");
    cas("A1> B1", "#A1>", "B1", "A1>B1");
    cas("A1>B1 C1", "#A1>B1", "C1", strSegment);
    cas("A1> A2", "A1>@0", "A2", strColonne);
    cas("B1> A1", "B1>@0", "A1", strRetour);
    cas("A1>", "A1>@0", "", strExterieur);
    cas("A1,B2> C1", "A1>@0", "C1", "A1,B2>C1");
    cas("A1,B2> B1", "A1>@0", "B1", strColonne);
    cas("A1,C2> B1", "A1>@0", "B1", strRetour);
    cas("A1>,B1 B1", "A1>@0", "B1", strExistant);

    // Branches.
    cas("A1>B1 C1", "A1>B1", "C1", "A1>B1,C1");
    cas("A1>B1", "A1>B1", "", "A1>B1,");
    cas("A1>B1", "A1>B1", "B1", strExistant);
    cas("A1>B1 A2", "A1>B1", "A2", strColonne);
    cas("B1>C1 A1", "B1>C1", "A1", strRetour);
    cas("B1>A1", "B1>A1", "C1", strRetour);
    cas("A1,A2>B1 C1", "A1>B1", "C1", strMixte);
    cas(">B1 C2", ">B1", "C2", ">B1,C2");
    cas(">B1 A2", ">B1", "A2", ">B1,A2");
    cas(">B1", ">B1", "", strExterieur);

    // Links that come together.
    cas("A1>C1 B2", "B2", "A1>C1", "A1,B2>C1");
    cas("A1>C1", "", "A1>C1", "A1,>C1");
    cas("A1>C1 D2", "D2", "A1>C1", strRetour);
    cas("D1>B1 A2", "A2", "D1>B1", strRetour);
    cas("A1>C1 C2", "C2", "A1>C1", strColonne);
    cas("A1>C1", "A1", "A1>C1", strExistant);
    cas("A1>B1,C1 A2", "A2", "A1>B1", strMixte);
    cas("A1> A2", "A2", "A1>", "A1,A2>");
    cas("A1> C2", "C2", "A1>", "A1,C2>");
    cas("A1>", "A1", "A1>", strExistant);
    cas("A1>", "", "A1>", strExterieur);
    cas(">B1", "", ">B1", "Inutile de connecter l'extérieur à un flux venant de l'extérieur.");

    // A link that comes from outside gets its step near its start, a second link further on.
    cas(">B1 A1", "A1", ">B1@9", "A1>B1");
    cas(">B1 A1", "A1", ">B1@10", ",A1>B1");
    cas(">B1 A1", "A1", "#>B1", "A1>B1");
    cas(">B1 B2", "B2", ">B1@0", strColonne);
    cas(">B1,C2 A1", "A1", ">B1@0", "A1>B1,C2");
    cas(">B1,C2 C1", "C1", ">B1@0", strRetour);
    cas(">B1,C2 B3", "B3", ">C2@0", strColonne);
    cas(">B1,C2 A1", "A1", ">B1@10", strMixte);

    // Out of the plan and back into it.
    cas("A1> >B1", "A1>@0", ">B1@0", "A1>B1");
    cas("A1> >B1", "A1>@0", ">B1@10", "A1,>B1");
    cas("A1> >A2", "A1>@0", ">A2@0",
        "Impossible de connecter ces deux flux car les fondements sont sur la même colonne.");
    cas("A1,A2> >B1", "A1>@0", ">B1@0", "A1,A2>B1");
    cas("A1,A2> >B1", "A1>@0", ">B1@10", strMixte);
    cas("A1,C2> >B1", "A1>@0", ">B1@0", strRetour);
    cas("A1> >B1,C2", "A1>@0", ">C2@0", "A1>B1,C2");
    cas("A1> >B1,C2", "A1>@0", ">C2@10", strMixte);
    cas("A1>B1 >C2", "A1>B1", ">C2@0", "A1>B1,C2");
    cas("A1>B1 >C2,C3", "A1>B1", ">C2@0", strMixte);
    cas("A1>B1 >C2", "A1>B1", ">C2@10", strMixte);
    cas(">B1 >C2", ">B1", ">C2@0", "Action interdite.");
}

void TestCommandes::creerFlux() {
    QFETCH(QString, plan);
    QFETCH(QString, debut);
    QFETCH(QString, fin);
    QFETCH(QString, attendu);
    PlanComplet p(plan);
    QCOMPARE(p.relierParClics(debut, fin), attendu);
}

// A flow that takes in another one adds what it doesn't say itself, and keeps both comments.
void TestCommandes::raccorderTextes() {
    PlanComplet p(u"A1> >B1"_qs);
    tFluxH &sortant = p.modele.tabFluxH.modifier(1), &entrant = p.modele.tabFluxH.modifier(2);
    sortant.strCommentaire = u"vu"_qs;
    entrant.strLibelle = u"alerte"_qs;
    entrant.strCommentaire = u"entendu"_qs;
    const auto joindre = [&] { return terminerFlux(p.modele, {0, 1}, p.clic(u"#>B1"_qs)).edition; };
    const auto refus = [](const char *strRaison) {
        return u"Impossible de connecter ces deux flux car "_qs + QString::fromUtf8(strRaison);
    };

    sortant.strLibelle = u"Alerte"_qs;
    QCOMPARE(joindre().strRefus, refus("leurs libellés sont différents."));
    sortant.strLibelle.clear();
    sortant.bAvecCondition = true;
    sortant.strCondition = u"feu"_qs;
    QCOMPARE(joindre().strRefus, refus("un des deux n'est pas conditionné."));
    entrant.bAvecCondition = true;
    entrant.strCondition = u"eau"_qs;
    QCOMPARE(joindre().strRefus, refus("leurs conditions sont différentes."));
    entrant.strCondition.clear();

    QCOMPARE(p.executer(joindre()), u"A1>B1"_qs);
    const tFluxH &flux = p.modele.tabFluxH[1];
    QCOMPARE(flux.strLibelle, u"alerte"_qs);
    QCOMPARE(flux.strCondition, u"feu"_qs);
    QCOMPARE(flux.strCommentaire, u"vu\r\nentendu"_qs);
    QCOMPARE(flux.nLargeurLibelle, 36);
    QCOMPARE(flux.nHauteurLibelle, 28);

    p = PlanComplet(u"A1>B1 >C2"_qs);
    p.modele.tabFluxH.modifier(2).strLibelle = u"alerte"_qs;
    p.modele.tabFluxH.modifier(2).strCommentaire = u"entendu"_qs;
    QCOMPARE(p.relierParClics(u"A1>B1"_qs, u">C2@0"_qs), u"A1>B1,C2"_qs);
    QCOMPARE(p.modele.tabFluxH[1].strLibelle + p.modele.tabFluxH[1].strCommentaire,
             u"alerteentendu"_qs);
}

// New links to and from outside part from the one that was clicked at its bend.
void TestCommandes::tracesExterieures_data() {
    QTest::addColumn<QString>("plan");
    QTest::addColumn<QString>("debut");
    QTest::addColumn<QString>("fin");
    QTest::addColumn<QString>("traces");
    const auto cas = [](const char *plan, const char *debut, const char *fin, const char *traces) {
        QTest::addRow("%s : %s - %s", plan, debut, fin)
            << QString::fromUtf8(plan) << QString::fromUtf8(debut) << QString::fromUtf8(fin)
            << QString::fromUtf8(traces);
    };
    cas("A1>B1", "A1>B1", "", "120,0 180,0; 120,0 150,0 150,6 168,6");
    cas("A1>B2", "A1>B2", "", "120,0 150,0 150,65 180,65; 120,0 150,0 150,6 168,6");
    cas("A1>B1,C1", "A1>B1", "",
        "120,0 180,0; 120,0 150,0 150,-32 330,-32 330,0 360,0; 120,0 150,0 150,6 168,6");
    cas("A1>C1", "A1>C1", "", "120,0 360,0; 120,0 240,0 240,6 258,6");
    cas("A1>C1", "", "A1>C1", "120,0 360,0; 222,6 240,6 240,0 360,0");
    cas("A1>B1", "", "A1>B1", "120,0 180,0; 132,6 150,6 150,0 180,0");
    cas("A1>B2", "", "A1>B2", "120,0 150,0 150,65 180,65; 132,72 150,72 150,65 180,65");
    cas(">B1 C2", ">B1", "C2", "150,0 180,0; 150,0 165,0 165,65 360,65");
    cas("A1> A2", "A2", "A1>", "120,0 150,0; 120,65 135,65 135,0 150,0");
    // Near a box it leaves the others earlier.
    cas("A1>D2 A1>B2 B1", "A1>D2", "",
        "120,-7 160,-7 160,32 510,32 510,65 540,65; 120,7 140,7 140,65 180,65; "
        "120,-7 135,-7 135,-1 153,-1");
    // Round the box that stands between, and out of the plan beyond all of the steps.
    cas(">B1 D1", ">B1", "D1", "150,0 180,0; 150,0 165,0 165,32 510,32 510,0 540,0");
    cas("C1> B2 A2", "A2", "C1>", "480,0 510,0; 120,65 150,65 150,32 495,32 495,0 510,0");
    cas("A1> B1 C2", "C2", "A1>", "120,0 150,0 150,32 495,32 495,65 510,65; 480,65 510,65");
    cas(">C1 A2", ">C1", "A2", "-30,65 -15,65 -15,0 360,0; -30,65 0,65");
}

void TestCommandes::tracesExterieures() {
    QFETCH(QString, plan);
    QFETCH(QString, debut);
    QFETCH(QString, fin);
    PlanComplet p(plan);
    p.relierParClics(debut, fin);
    QTEST(p.traces(), "traces");
}

// Each goes on below the one before.
void TestCommandes::sortiesEtagees() {
    PlanComplet p(u"A1>B1"_qs);
    for (int i = 0; i < 3; ++i)
        p.relierParClics(u"A1>B1"_qs, {});
    QCOMPARE(p.traces(), u"120,0 180,0; 120,0 150,0 150,6 168,6; 120,0 150,0 150,13 168,13; "
                         "120,0 150,0 150,20 168,20"_qs);
}

// Two flows from outside never share a line.
void TestCommandes::entreesVoisines() {
    PlanComplet p(u">A1 >A2 A3 A4"_qs);
    p.relierParClics(u">A1"_qs, u"A3"_qs);
    p.relierParClics(u">A2"_qs, u"A4"_qs);
    QCOMPARE(p.traces(), u"-30,0 0,0; -30,65 0,65; -30,0 -15,0 -15,130 0,130; "
                         "-30,65 -8,65 -8,195 0,195"_qs);

    // Nor does one move aside onto a box.
    p = PlanComplet(u">B1 >B2 C1 C2 D1"_qs);
    p.executer(Edition::de([](ModeleEtude &m) {
        m.geometrie.nNbLignesElement = 5;
        m.geometrie.calculer(14);
    }));
    p.relierParClics(u">B1"_qs, u"D1"_qs);
    p.relierParClics(u">B2"_qs, u"D1"_qs);
    QCOMPARE(p.traces(), u"150,0 180,0; 150,93 180,93; 150,0 165,0 165,46 510,46 510,0 540,0; "
                         "150,93 172,93 172,53 518,53 518,9 540,9"_qs);
}

void TestCommandes::detruire_data() {
    QTest::addColumn<QString>("plan");
    QTest::addColumn<QString>("clic");
    QTest::addColumn<QString>("question");
    QTest::addColumn<QString>("attendu");
    const auto cas = [](const char *plan, const char *clic, const char *quoi, const char *attendu) {
        QTest::addRow("%s : %s", plan, clic)
            << QString::fromUtf8(plan) << QString::fromUtf8(clic)
            << u"Etes-vous sûr(e) de vouloir détruire "_qs + QString::fromUtf8(quoi)
            << QString::fromUtf8(attendu);
    };
    cas("A1>B1", "A1>B1", "ce flux horizontal?", "A1 B1");
    cas("A1>B1", "#A1>B1", "ce flux horizontal?", "A1 B1");
    cas("A1|A2 B1", "A1|A2", "ce flux vertical?", "A1 A2 B1");
    cas("A1>B1,B2,B3", "A1>B1$", "ce flux horizontal?", "A1>B2,B3 B1");
    cas("A1>B1,B2,B3", "A1>B2", "la totalité de ce flux divergent?", "A1 B1 B2 B3");
    cas("A1,A2>B1", "A2>B1", "ce flux horizontal?", "A1>B1 A2");
    cas("A1,A2>B1", "A2>B1$", "la totalité de ce flux convergent?", "A1 A2 B1");
    cas("A1,A2>B1", "#A1>B1", "la totalité de ce flux convergent?", "A1 A2 B1");
    cas("A1>B1 A1,A2>C1", "A1", "le fondement [] ?", "A2>C1 B1");
    cas("A1>B1,C1 B1|B2", "B1", "le fondement [] ?", "A1>C1 B2");
    cas("A1,A2>B1 A1>", "B1", "le fondement [] ?", "A1> A2");
}

void TestCommandes::detruire() {
    QFETCH(QString, plan);
    QFETCH(QString, clic);
    PlanComplet p(plan);
    const etapes::ObjetClic objet = p.clic(clic);
    const Edition edition =
        objet.nIndEtape ? DetruireEtape(p.modele, objet.nIndEtape) : DetruireFlux(p.modele, objet);
    QTEST(edition.questions.value(0), "question");
    QTEST(p.executer(edition), "attendu");
    for (const auto [f, flux] : p.modele.tabFluxH)
        QCOMPARE(flux.bConvergent || flux.bDivergent,
                 p.modele.tabFluxI[flux.nIndPremierFluxI].nIndFluxISuivant != 0);
}

void TestCommandes::couper() {
    const auto refus = [](const QString &plan, const QString &clic) {
        PlanComplet p(plan);
        return CouperFlux(p.modele, p.clic(clic)).strRefus;
    };
    QCOMPARE(refus(u">A1"_qs, u">A1"_qs),
             u"Impossible de couper un flux venant de l'extérieur."_qs);
    QCOMPARE(refus(u"A1>"_qs, u"A1>"_qs), u"Impossible de couper un flux vers l'extérieur."_qs);
    QCOMPARE(refus(u"A1>,B1"_qs, u"#A1>"_qs), u"Impossible de couper un flux divergent."_qs);
    QCOMPARE(refus(u"A1,A2>B1"_qs, u"A1>B1"_qs), u"Impossible de couper un flux convergent."_qs);

    PlanComplet p(u"A1>B2"_qs);
    tFluxH &flux = p.modele.tabFluxH.modifier(1);
    flux.strLibelle = u"puis"_qs;
    flux.strCommentaire = u"vu"_qs;
    flux.bPosAutoLibelle = flux.bPosAutoAncrage = false;
    flux.nIndFluxILibelle = flux.nIndFluxIAncrage = 1;
    flux.nSegmentAncrage = 3;
    p.modele.tabFluxI.modifier(1).bTraceAuto = false;
    const Edition edition = CouperFlux(p.modele, p.clic(u"#A1>B2"_qs));
    QCOMPARE(edition.questions,
             QStringList(u"Etes-vous sûr(e) de vouloir couper le flux horizontal [puis] ?"_qs));
    QCOMPARE(p.executer(edition), u"A1> >B2"_qs);
    QCOMPARE(p.traces(), u"120,0 150,0; 150,65 180,65"_qs);
    QVERIFY(p.modele.tabFluxH[1].bPosAutoLibelle && p.modele.tabFluxH[1].bPosAutoAncrage);
    QCOMPARE(p.modele.tabFluxH[1].strCommentaire, u"vu"_qs);
    QCOMPARE(p.modele.tabFluxH[2].strLibelle, u"puis"_qs);
    QCOMPARE(p.modele.tabFluxH[2].strCommentaire, QString());
}

// The link that carried label and anchor goes; another one carries the label where it stands.
void TestCommandes::libelleDuLienDetruit() {
    PlanComplet p(u"A1>B1,B2,B3"_qs);
    tFluxH &flux = p.modele.tabFluxH.modifier(1);
    flux.bPosAutoLibelle = flux.bPosAutoAncrage = false;
    flux.nIndFluxILibelle = flux.nIndFluxIAncrage = 2;
    flux.nSegmentAncrage = 1;
    flux.fXLibelle = 1.5F;
    p.executer(DetruireEtape(p.modele, p.etape(u"B2"_qs)));
    const tFluxH &apres = p.modele.tabFluxH[1];
    QVERIFY(apres.bPosAutoAncrage && !apres.bPosAutoLibelle);
    QCOMPARE(apres.nIndFluxILibelle, 1);
    QCOMPARE(apres.fXLibelle, 1.5F);
}

void TestCommandes::deplacerEtape_data() {
    QTest::addColumn<QString>("plan");
    QTest::addColumn<int>("colonne");
    QTest::addColumn<int>("ligne");
    QTest::addColumn<QString>("attendu");
    // The step in B2 goes to another cell.
    const auto cas = [](const char *plan, int nColonne, int nLigne, const char *attendu) {
        QTest::addRow("%s : %d,%d", plan, nColonne, nLigne)
            << QString::fromUtf8(plan) << nColonne << nLigne << QString::fromUtf8(attendu);
    };
    const char *strHorizontal = "Conflit avec les flux horizontaux.";
    const char *strGroupe = "Conflit avec les flux divergents/convergents.";
    cas("A1>B2", 3, 4, "A1>C4");
    cas("C1>B2", 4, 2, "C1>D2");
    cas("A1>B2", 1, 2, strHorizontal);
    cas("B1|B2", 2, 5, "B1|B5");
    cas("B2|B3", 1, 2, "Conflit avec les flux verticaux.");
    cas("B2,A1>D1", 3, 1, "C1,A1>D1");
    cas("B2,A1>D1", 4, 2, strHorizontal);
    cas("B2,A1>D1", 5, 2, strGroupe);
    cas("B2,A1>", 9, 2, "I2,A1>");
    cas("C1>D1,E1 A1>B2,B1", 1, 2, strHorizontal);
    cas("B1>C1,D1 B2", 1, 1, "B1>C1,D1 A1");
    cas("B2 C2", 3, 2, "Un fondement existe déjà à cet endroit.");
    cas("B2", 11, 1, "En dehors de la grille.");
}

void TestCommandes::deplacerEtape() {
    QFETCH(QString, plan);
    QFETCH(int, colonne);
    QFETCH(int, ligne);
    PlanComplet p(plan);
    QTEST(p.executer(DeplacerEtape(p.modele, p.etape(u"B2"_qs), {colonne, ligne})), "attendu");
}

void TestCommandes::creerEtape() {
    PlanComplet p(u"A1>B1"_qs);
    QCOMPARE(p.executer(ajouterEtape(p.modele, {0, 1})), u"En dehors de la grille."_qs);
    QCOMPARE(p.executer(ajouterEtape(p.modele, {2, 1})),
             u"Un fondement existe déjà à cet endroit."_qs);
    QCOMPARE(p.executer(ajouterEtape(p.modele, {8, 2}, u"Alerte"_qs, u"vue"_qs)), u"A1>B1 H2"_qs);
    tEtape &etape = p.modele.tabEtapes.modifier(3);
    etape.bPresencePreuves = true;
    QVERIFY(!DupliquerEtape(p.modele, 3, {8, 2}).planifier);
    QCOMPARE(p.executer(DupliquerEtape(p.modele, 3, {3, 2})), u"A1>B1 C2 H2"_qs);
    const tEtape &copie = p.modele.tabEtapes[4];
    QCOMPARE(copie.strLibelle + copie.strCommentaire, u"Alertevue"_qs);
    QVERIFY(!copie.bPresencePreuves);
}

// With its hypotheses, which the question tells of; what follows in the tree moves up.
void TestCommandes::detruireEtapeAvecBranche() {
    PlanComplet p(u"A1 B1 C1"_qs);
    for (int e = 1; e <= 3; ++e) {
        const int nIndElement = ajouterFils(p.modele, ModeleEtude::nRacine);
        p.modele.tabEtapes.modifier(e).nIndElement = nIndElement;
        ajouterFils(p.modele, ajouterFils(p.modele, nIndElement));
    }
    const Edition edition = DetruireEtape(p.modele, 2);
    QCOMPARE(
        edition.questions,
        QStringList(u"Le fondement comporte au moins une hypothèse dans le plan 'Hypothèses'. "
                    "Etes-vous sûr(e) de vouloir détruire le fondement de ce plan "
                    "(destruction des hypothèses, des arguments et des contre-arguments) ?"_qs));
    QCOMPARE(p.executer(edition), u"A1 C1"_qs);
    QCOMPARE(p.modele.tabElements.nombre(), 7);
    const tElement &suivant = p.modele.tabElements[p.modele.tabEtapes[3].nIndElement];
    QCOMPARE(suivant.strCoordonnees, u"2"_qs);
    QCOMPARE(suivant.nIndFrerePrecedent, p.modele.tabEtapes[1].nIndElement);
    QCOMPARE(p.modele.tabElements[suivant.nIndPremierFils].strCoordonnees, u"2.1"_qs);
}

QTEST_GUILESS_MAIN(TestCommandes)
#include "commandes.moc"
