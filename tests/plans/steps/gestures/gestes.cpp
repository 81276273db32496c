#include "plans/steps/gestures/gestes.h"
#include "plans/steps/gestures/boutonsgrille.h"
#include "support/plan.h"

#include <QTest>

using namespace etapes;

namespace {

QString ecrireCase(Case place) {
    return QChar(u'A' + place.nColonne - 1) + QString::number(place.nLigne);
}

// A plan at its natural size, and someone who works on it.
struct Scene : Plan {
    explicit Scene(const QString &texte) : Plan(texte) {
        for (auto [e, etape] : Liste(modele.tabEtapes))
            modele.tabEtapes.modifier(e).strLibelle = ecrireCase({etape.nColonne, etape.nLigne});
        CAL_CalculerTraces(modele);
        vue.image = vue.fenetre = {900, 500};
    }

    ContexteGestes contexte() const {
        return {modele, vue, AFE_EtablirContexte(modele.geometrie, vue), outil, bAdministration};
    }

    // "B2" is the middle of that cell's box, "B2+60,0" is 60 to the right of it.
    QPointF pixel(const QString &lieu) const {
        const GeometrieEtude &g = modele.geometrie;
        const QString ecart = lieu.section(u'+', 1);
        const PointLogique p{(lieu[0].unicode() - 'A') * g.nLargeurColonne + g.nLargeurElement / 2 +
                                 ecart.section(u',', 0, 0).toInt(),
                             (lieu[1].digitValue() - 1) * g.nHauteurLigne +
                                 ecart.section(u',', 1).toInt()};
        return AFE_EtablirContexte(g, vue).pixel(p);
    }

    // What an edition does: the steps that are there afterwards, and the traces drawn by hand.
    QString ecrire(const Edition &edition) const {
        if (!edition.strRefus.isEmpty())
            return edition.strRefus;
        if (!edition.planifier)
            return {};
        ModeleEtude apres = modele;
        edition.planifier(apres);
        QStringList mots;
        for (auto [e, etape] : apres.tabEtapes)
            mots += ecrireCase({etape.nColonne, etape.nLigne});
        for (auto [l, lien] : apres.tabFluxI)
            mots += lien.bTraceAuto ? u"auto"_qs : QString::number(lien.nNbPoints);
        return mots.join(u' ');
    }
    QString ecrire(const DemandeEtape &d) const {
        return (d.nIndEtape ? u"étape "_qs + modele.tabEtapes[d.nIndEtape].strLibelle
                            : u"nouvelle "_qs + ecrireCase(d.place)) +
               (d.bCtrl ? u" Ctrl"_qs : QString());
    }
    QString ecrire(const DemandeFlux &d) const { return d.bCtrl ? u"flux Ctrl"_qs : u"flux"_qs; }
    QString ecrire(const DemandeNouveauFlux &d) const {
        const auto nom = [&](int e) { return e ? modele.tabEtapes[e].strLibelle : QString(); };
        return nom(d.source.nIndEtape) + u'>' + nom(d.cible.nIndEtape) +
               (d.bCtrl ? u" Ctrl"_qs : QString());
    }
    QString ecrire(const Ordre &o) const {
        return (o.commande == Commande::EtablirPreuves ? u"preuves "_qs : u"jugement "_qs) +
               contenu(modele, o.cible.sujet).strLibelle;
    }
    QString ecrire(const Clic &clic) {
        return clic.bMenu ? u"menu"_qs
                          : std::visit([&](const auto &s) { return ecrire(s); },
                                       gestes.cliquer(contexte(), clic));
    }
    QString ecrire(std::monostate) const { return {}; }

    // Plays events: "gauche", "droit" press a button and "-gauche", "-droit" release it, after a
    // place there; a place alone is a move, and "double" the second press of a double click. Keys
    // are called by their names. Answers what came of them.
    QString jouer(const QString &evenements) {
        static const QHash<QString, Qt::MouseButton> boutons{{u"gauche"_qs, Qt::LeftButton},
                                                             {u"double"_qs, Qt::LeftButton},
                                                             {u"droit"_qs, Qt::RightButton}};
        static const QHash<QString, std::pair<Qt::Key, Qt::KeyboardModifier>> touches{
            {u"Ctrl"_qs, {Qt::Key_Control, Qt::ControlModifier}},
            {u"Maj"_qs, {Qt::Key_Shift, Qt::ShiftModifier}},
            {u"Echap"_qs, {Qt::Key_Escape, Qt::NoModifier}}};
        QStringList suites;
        const auto noter = [&](const Issue &issue) {
            const QString texte = std::visit([&](const auto &s) { return ecrire(s); }, issue);
            if (!texte.isEmpty())
                suites += texte;
        };
        for (const QString &mot : evenements.split(u' ', Qt::SkipEmptyParts)) {
            const bool bFin = mot.startsWith(u'-');
            const QString nom = mot.mid(bFin);
            if (boutons.contains(nom)) {
                souris.boutons.setFlag(boutons[nom], !bFin);
                souris.bSecondClic = mot == u"double"_qs;
                noter(bFin ? gestes.relacher(contexte(), souris)
                           : gestes.appuyer(contexte(), souris, boutons[nom]));
            } else if (touches.contains(nom)) {
                souris.touches.setFlag(touches[nom].second, !bFin);
                bFin ? gestes.lacher(touches[nom].first)
                     : gestes.enfoncer(contexte(), touches[nom].first);
            } else {
                souris.pixel = pixel(mot);
                gestes.bouger(contexte(), souris);
            }
        }
        return suites.join(u"; "_qs);
    }

    EtatVue vue;
    Outil outil = Outil::Modification;
    bool bAdministration = true;
    EtatSouris souris;
    GestesEtapes gestes;
};

} // namespace

class TestGestes : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void resultat_data();
    void resultat();
    void affichage_data();
    void affichage();
    void vueEnsemble();
    void lectureSeule();
    void menus_data();
    void menus();
    void brancherParLibelle();
    void boutonsDeGrille();
};

// The plan has a flow A1>C1 and a step A3 each time.
void TestGestes::resultat_data() {
    QTest::addColumn<Outil>("outil");
    QTest::addColumn<QString>("evenements");
    QTest::addColumn<QString>("suite");
    const auto cas = [](const char *nom, Outil outil, const QString &evenements,
                        const QString &suite) {
        QTest::newRow(nom) << outil << evenements << suite;
    };

    cas("drag a step", Outil::Modification, u"A3 gauche B3 D2 -gauche"_qs, u"A1 C1 D2 auto"_qs);
    cas("over a taken cell it stays on the last free one", Outil::Modification,
        u"A3 gauche B3 C1 -gauche"_qs, u"A1 C1 B3 auto"_qs);
    cas("beyond the grid too", Outil::Modification, u"A3 gauche B3 A3+-300,0 -gauche"_qs,
        u"A1 C1 B3 auto"_qs);
    cas("Ctrl duplicates", Outil::Modification, u"A3 gauche B3 Ctrl -gauche"_qs,
        u"A1 C1 A3 B3 auto"_qs);
    cas("Ctrl let go before the end", Outil::Modification, u"A3 Ctrl gauche B3 -Ctrl -gauche"_qs,
        u"A1 C1 B3 auto"_qs);
    cas("2 pixels are a click", Outil::Modification, u"A3 gauche A3+2,0 -gauche"_qs,
        u"étape A3"_qs);
    cas("3 pixels are a drag", Outil::Modification, u"A3 gauche A3+3,0 -gauche"_qs, {});
    cas("what was pressed is dragged, not what the pointer reaches", Outil::Modification,
        u"B1 gauche B1+0,40 -gauche"_qs, u"A1 C1 A3 2"_qs);
    cas("or just missed", Outil::Modification, u"A3+-62,0 gauche B3 -gauche"_qs,
        u"A1 C1 B3 auto"_qs);
    cas("from an empty place, nothing", Outil::Modification, u"B2 gauche A3 B3 -gauche"_qs, {});
    cas("Escape ends it for good", Outil::Modification, u"A3 gauche B3 Echap A3 B3 -gauche"_qs, {});
    cas("so does the right button", Outil::Modification,
        u"A3 gauche B3 droit -droit A3 B3 -gauche"_qs, {});
    cas("whichever goes up first", Outil::Modification,
        u"A3 gauche B3 droit -gauche A3 B3 -droit"_qs, {});
    cas("and the next press counts again", Outil::Modification,
        u"A3 gauche B3 Echap -gauche A3 gauche B3 -gauche"_qs, u"A1 C1 B3 auto"_qs);

    cas("create a step", Outil::Creation, u"B2 gauche -gauche"_qs, u"nouvelle B2"_qs);
    cas("in place", Outil::Creation, u"B2 Ctrl gauche -gauche"_qs, u"nouvelle B2 Ctrl"_qs);
    cas("modify a flow", Outil::Modification, u"B1 Ctrl gauche -gauche"_qs, u"flux Ctrl"_qs);
    cas("a double click is one click", Outil::Creation, u"B2 gauche -gauche double -gauche"_qs,
        u"nouvelle B2"_qs);
    cas("but its second press may drag", Outil::Creation,
        u"B2 gauche -gauche A3 double B3 -gauche"_qs, u"nouvelle B2; A1 C1 B3 auto"_qs);
    cas("destroy a step", Outil::Destruction, u"A3 gauche -gauche"_qs, u"A1 C1 auto"_qs);
    cas("destroy a flow", Outil::Destruction, u"B1 gauche -gauche"_qs, u"A1 C1 A3"_qs);
    cas("cut it", Outil::Destruction, u"B1 Ctrl gauche -gauche"_qs, u"A1 C1 A3 auto auto"_qs);
    cas("nothing to destroy", Outil::Destruction, u"B2 gauche -gauche"_qs, {});
    cas("proofs", Outil::Preuves, u"A3 gauche -gauche"_qs, u"preuves A3"_qs);
    cas("a flow isn't judged", Outil::Jugement, u"B1 gauche -gauche"_qs, {});
    cas("the right button opens a menu", Outil::Destruction, u"A3 droit -droit"_qs, u"menu"_qs);
    cas("unless it was dragged", Outil::Destruction, u"A3 droit B3 -droit"_qs, {});

    cas("create a flow", Outil::Flux, u"A3 gauche -gauche B2 C1 gauche -gauche"_qs, u"A3>C1"_qs);
    cas("from outside", Outil::Flux, u"B2 gauche -gauche C1 gauche -gauche"_qs, u">C1"_qs);
    cas("without texts", Outil::Flux, u"A3 gauche -gauche C1 Ctrl gauche -gauche"_qs,
        u"A3>C1 Ctrl"_qs);
    cas("the second click may slip", Outil::Flux, u"A3 gauche -gauche B2 gauche C1 -gauche"_qs,
        u"A3>C1"_qs);
    cas("Escape gives it up", Outil::Flux, u"A3 gauche -gauche Echap C1 gauche -gauche"_qs, {});
    cas("so does the right button", Outil::Flux,
        u"A3 gauche -gauche droit -droit C1 gauche -gauche"_qs, {});

    cas("insert a break point", Outil::Creation, u"B1 Maj gauche -gauche"_qs, u"A1 C1 A3 4"_qs);
    cas("but one", Outil::Creation, u"B1 Maj gauche -gauche double B2 -gauche"_qs,
        u"A1 C1 A3 4"_qs);
    cas("elsewhere the tool works", Outil::Creation, u"B2 Maj gauche -gauche"_qs,
        u"nouvelle B2"_qs);
    cas("not with Shift let go", Outil::Destruction, u"B1 Maj -Maj gauche -gauche"_qs,
        u"A1 C1 A3"_qs);
}

void TestGestes::resultat() {
    QFETCH(Outil, outil);
    QFETCH(QString, evenements);
    Scene scene(u"A1 C1 A3 A1>C1"_qs);
    scene.outil = outil;
    QTEST(scene.jouer(evenements), "suite");
}

void TestGestes::affichage_data() {
    QTest::addColumn<QString>("evenements");
    QTest::addColumn<Pointeur>("pointeur");
    QTest::addColumn<int>("nNbFigures");
    QTest::addColumn<QString>("indication");
    const QString strDeplacer = u"<Appuyez sur 'Echap' pour annuler le déplacement>"_qs;
    const QString strGrille = u"Gestion des lignes/colonnes et gestion des points de brisure d'un "
                              u"flux horizontal."_qs;
    const QString strCreer =
        u"<Appuyez sur 'Echap' pour annuler ou 'Ctrl' pour créer un flux sans libellé>"_qs;
    const QString strEtape =
        u"<Appuyez sur 'Echap' pour annuler ou 'Ctrl' pour dupliquer l'étape>"_qs;

    QTest::newRow("rest") << u"A3"_qs << Pointeur::Defaut << 0 << QString();
    QTest::newRow("step") << u"A3 gauche B3"_qs << Pointeur::DeplacementEtape << 2 << strEtape;
    QTest::newRow("copy") << u"A3 gauche B3 Ctrl"_qs << Pointeur::DuplicationEtape << 2 << strEtape;
    QTest::newRow("segment") << u"B1 gauche B1+0,9"_qs << Pointeur::DeplacementSegmentFluxI << 1
                             << strDeplacer;
    QTest::newRow("point") << u"A1+60,0 gauche B2"_qs << Pointeur::DeplacementPointFluxI << 1
                           << strDeplacer;
    QTest::newRow("given up") << u"A3 gauche B3 Echap B2"_qs << Pointeur::Defaut << 0 << QString();
    QTest::newRow("new flow") << u"A3 gauche -gauche B2"_qs << Pointeur::CreationFlux << 2
                              << strCreer;
    QTest::newRow("new flow to a step")
        << u"A3 gauche -gauche C1"_qs << Pointeur::CreationFlux << 3 << strCreer;
    QTest::newRow("new flow to a link")
        << u"A3 gauche -gauche B1"_qs << Pointeur::CreationFlux << 3 << strCreer;
    QTest::newRow("grid") << u"B2 Maj"_qs << Pointeur::Croix << 0 << strGrille;
    QTest::newRow("segment to bend")
        << u"B1 Maj"_qs << Pointeur::InsertionPointFluxI << 0 << strGrille;
    QTest::newRow("end of a link") << u"A1+60,0 Maj"_qs << Pointeur::Croix << 0 << strGrille;
    QTest::newRow("grid again after an insertion")
        << u"B1 Maj gauche -gauche B2"_qs << Pointeur::Croix << 0 << strGrille;
    QTest::newRow("and after a press that missed")
        << u"A3 Maj droit B3 -droit B2"_qs << Pointeur::Croix << 0 << strGrille;
    QTest::newRow("but not while a flow is created")
        << u"A3 Maj gauche -gauche B2"_qs << Pointeur::CreationFlux << 2 << strCreer;
    QTest::newRow("not once Shift is up")
        << u"B1 Maj gauche -Maj -gauche B2"_qs << Pointeur::Defaut << 0 << QString();
}

void TestGestes::affichage() {
    QFETCH(QString, evenements);
    Scene scene(u"A1 C1 A3 A1>C1"_qs);
    scene.outil = Outil::Flux;
    scene.jouer(evenements);
    const Affichage affichage = scene.gestes.affichage(scene.contexte());
    QTEST(affichage.pointeur, "pointeur");
    QTEST(int(affichage.retour.size()), "nNbFigures");
    QTEST(affichage.strIndication, "indication");
}

// The overview shows no texts, so the status line names what lies under the pointer.
void TestGestes::vueEnsemble() {
    Scene scene(u"A1 C1 A3 A1>C1"_qs);
    scene.vue.bVue = true;
    const auto indication = [&](const QString &evenements) {
        scene.jouer(evenements);
        return scene.gestes.affichage(scene.contexte()).strIndication;
    };
    QCOMPARE(indication(u"A1"_qs), u"A1"_qs);
    QVERIFY(indication(u"B2"_qs).contains(u"barre d'espace"_qs));

    tFluxH &flux = scene.modele.tabFluxH.modifier(1);
    flux.strLibelle = u"clés\r\ndu dépôt"_qs;
    flux.strCondition = u"oui"_qs;
    QCOMPARE(indication(u"B1"_qs), u"clés du dépôt (oui)"_qs);
}

void TestGestes::lectureSeule() {
    Scene scene(u"A1 C1 A3 A1>C1"_qs);
    scene.bAdministration = false;
    QCOMPARE(scene.jouer(u"A3 gauche B3 -gauche A3 gauche -gauche droit -droit Maj"_qs), QString());
    QCOMPARE(scene.gestes.affichage(scene.contexte()).pointeur, Pointeur::Defaut);
}

void TestGestes::menus_data() {
    QTest::addColumn<QString>("plan");
    QTest::addColumn<QString>("lieu");
    QTest::addColumn<QString>("possibles");
    QTest::newRow("step") << u"A1>C1"_qs << u"A1"_qs << u"mnuEtape 1 2 8 10"_qs;
    QTest::newRow("free cell") << u"A1>C1"_qs << u"B2"_qs << u"mnuCadreEtapes 1 3"_qs;
    QTest::newRow("margin of a step") << u"A1>C1"_qs << u"A1+70,20"_qs << u"mnuCadreEtapes 3"_qs;
    QTest::newRow("empty plan") << QString() << u"B2"_qs << u"mnuCadreEtapes 1"_qs;
    QTest::newRow("link") << u"A1>C1"_qs << u"B1"_qs << u"mnuFlux 1 4 7 10"_qs;
    QTest::newRow("link that leaves the plan")
        << u"A1>"_qs << u"A1+62,0"_qs << u"mnuFlux 1 4 10"_qs;
    QTest::newRow("its end") << u"A1>"_qs << u"A1+85,0"_qs << u"mnuFlux 1 4 9"_qs;
    QTest::newRow("own part of a convergent link")
        << u"A1,A2>C3"_qs << u"A2+62,0"_qs << u"mnuFlux 1 4 5"_qs;
    QTest::newRow("shared part") << u"A1,A2>C3"_qs << u"C3+-62,0"_qs << u"mnuFlux 1 5"_qs;
    QTest::newRow("divergent") << u"A3>C1,C2"_qs << u"A3+62,0"_qs << u"mnuFlux 1 6 10"_qs;
}

void TestGestes::menus() {
    QFETCH(QString, plan);
    QFETCH(QString, lieu);
    const Scene scene(plan);
    const PointLogique point = scene.contexte().repere.logique(scene.pixel(lieu));
    const Menu menu =
        menuClic(scene.modele, scene.vue, rechercherObjetClic(scene.modele, point), true);
    QString possibles = menu.strNom;
    for (const Menu::Entree &entree : menu.entrees) {
        if (entree.bPossible && std::holds_alternative<Action>(entree.choix))
            possibles += u' ' + QString::number(entree.nIndex);
    }
    QTEST(possibles, "possibles");
}

// The label may lie over the end of the link that leaves the plan.
void TestGestes::brancherParLibelle() {
    Scene s(u"A1>,C1 C3"_qs);
    const tFluxI &sortie = s.modele.tabFluxI[1];
    s.gestes.agir(s.contexte(), Action::BrancherFlux,
                  {.point = sortie.tabPoints[sortie.nNbPoints], .nIndFluxH = 1, .fluxI = {1}});
    QCOMPARE(s.jouer(u"C3 gauche -gauche"_qs), u"A1>C3"_qs);
}

// Empty columns and rows can go, but for the last ones in use and those of an actor.
void TestGestes::boutonsDeGrille() {
    Scene scene(u"A1>C1 A3"_qs);
    scene.modele.geometrie.nNbColonnes = 5;
    scene.modele.geometrie.nNbLignes = 6;
    scene.modele.tabActeurs[5].lId = 9;
    const auto ecrireBoutons = [&] {
        QStringList boutons;
        for (const BoutonGrille &b :
             boutonsGrille(scene.modele, AFE_EtablirContexte(scene.modele.geometrie, scene.vue)))
            boutons += QString(u"clLC"[b.type]) + QString::number(b.nIndex);
        return boutons.join(u' ');
    };
    QCOMPARE(ecrireBoutons(), u"c0 c1 c2 c3 c4 c5 l0 l1 l2 l3 l4 l5 l6 C2 C4 C5 L2 L4 L6"_qs);
    scene.modele.geometrie.nNbLignes = 40;
    QVERIFY(!ecrireBoutons().contains(u'l'));
}

QTEST_GUILESS_MAIN(TestGestes)
#include "gestes.moc"
