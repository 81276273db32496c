#include "plans/drawing/dessin.h"
#include "study/arbre.h"
#include "support/mesurefixe.h"
#include "support/plan.h"

#include <QtTest>

// What is painted, in which colours and in which order.
class TestPeinture : public QObject {
    Q_OBJECT
private Q_SLOTS:
    void lienSansTrace();
    void flechesDevantLesEtapes();
    void vueSansTextes();
    void couleurs();
    void signes();
    void libelleTropLong();
    void coordonneesPresDUnLibelle();
};

namespace {

// Notes what it is asked to draw.
class SurfaceNotee : public Surface {
public:
    struct Forme {
        enum Genre { Ligne, Polygone, Rectangle, Ellipse, Texte } genre;
        Style style;
        QStringList lignes;
        RectLogique cadre;
    };
    QList<Forme> formes;

    QSize mesurer(const QString &texte) const override { return MesureFixe().mesurer(texte); }
    void polyligne(std::span<const PointLogique>, const Style &s) override {
        noter(Forme::Ligne, s);
    }
    void polygone(std::span<const PointLogique>, const Style &s) override {
        noter(Forme::Polygone, s);
    }
    void rectangle(const RectLogique &, const Style &s) override { noter(Forme::Rectangle, s); }
    void ellipse(const RectLogique &, const Style &s) override { noter(Forme::Ellipse, s); }
    void texte(const BlocTexte &bloc) override {
        formes.append({Forme::Texte, {}, bloc.lignes, bloc.cadre});
    }
    RectLogique visible() const override { return {-10000, -10000, 10000, 10000}; }

    int nombre(Forme::Genre genre) const {
        return int(std::ranges::count(formes, genre, &Forme::genre));
    }
    QStringList textes() const {
        QStringList textes;
        for (const Forme &forme : formes)
            textes += forme.lignes;
        return textes;
    }

private:
    void noter(Forme::Genre genre, const Style &style) { formes.append({genre, style, {}, {}}); }
};
using Forme = SurfaceNotee::Forme;

SurfaceNotee peindre(const ModeleEtude &modele, const OptionsDessin &options = {}) {
    SurfaceNotee surface;
    AFE_DessinerPlan(modele, options, surface);
    return surface;
}

ModeleEtude deuxFlux() {
    Plan plan(u"A1>C1 B2>D2"_qs);
    for (const int flux : {1, 2}) {
        tFluxH &h = plan.modele.tabFluxH.modifier(flux);
        h.strLibelle = u"P&V"_qs;
        h.nLargeurLibelle = 18;
        h.nHauteurLibelle = 14;
    }
    CAL_CalculerTraces(plan.modele);
    return plan.modele;
}

} // namespace

void TestPeinture::lienSansTrace() {
    ModeleEtude modele = deuxFlux();
    modele.tabFluxI.modifier(1).nNbPoints = 0;
    const SurfaceNotee surface = peindre(modele);
    QCOMPARE(surface.nombre(Forme::Polygone), 1);
    QCOMPARE(surface.nombre(Forme::Ellipse), 2);
    QCOMPARE(surface.textes(), QStringList({u"P&V"_qs, u"P&V"_qs}));
}

void TestPeinture::flechesDevantLesEtapes() {
    const QList<Forme> formes = peindre(deuxFlux()).formes;
    QCOMPARE(formes.last().genre, Forme::Polygone);
    QCOMPARE(formes.at(formes.size() - 3).genre, Forme::Rectangle);
}

void TestPeinture::vueSansTextes() {
    const ModeleEtude modele = deuxFlux();
    const SurfaceNotee ecran = peindre(modele, {.bVue = true});
    QVERIFY(ecran.textes().isEmpty());
    QCOMPARE(ecran.nombre(Forme::Rectangle), 4 + 2); // the labels as empty boxes
    QCOMPARE(peindre(modele, {.sortie = Sortie::Impression, .bVue = true}).textes().size(), 2);
}

void TestPeinture::couleurs() {
    ModeleEtude modele;
    const int element = ajouterFils(modele, ModeleEtude::nRacine);
    modele.tabElements.modifier(element).nJugement = 3;
    tEtape etape;
    etape.nIndElement = element;
    etape.strCommentaire = u"c"_qs;
    etape.bPresencePreuves = true;
    modele.tabEtapes.ajouter(etape);

    const auto fonds = [&](const OptionsDessin &options) {
        QList<int> couleurs;
        for (const Forme &forme : peindre(modele, options).formes)
            couleurs.append(forme.style.fond);
        return couleurs;
    };
    const OptionsDessin ecran;
    const int lNonValide = ecran.couleursJugement[3];
    // The box behind, the box, the mark of a comment.
    QCOMPARE(fonds(ecran), QList<int>({lNonValide, lNonValide, nRouge}));
    QCOMPARE(fonds({.sortie = Sortie::Impression, .bCouleurEtapes = false}),
             QList<int>({nBlanc, nBlanc, nNoir}));
}

// An element that can be opened or folded has a sign; on paper only what is folded has one.
void TestPeinture::signes() {
    ModeleEtude modele;
    const int etape = ajouterFils(modele, ModeleEtude::nRacine);
    ajouterFils(modele, etape);
    const auto nombre = [&](Sortie sortie, Forme::Genre genre) {
        SurfaceNotee surface;
        AFH_DessinerPlan(modele, ModeleEtude::nRacine, {.sortie = sortie}, surface);
        return surface.nombre(genre);
    };
    QCOMPARE(nombre(Sortie::Ecran, Forme::Rectangle), 2 + 2); // a box and the minus
    QCOMPARE(nombre(Sortie::Impression, Forme::Rectangle), 2);
    modele.tabElements.modifier(etape).bDeploiement = false;
    QCOMPARE(nombre(Sortie::Impression, Forme::Rectangle), 1 + 3); // the plus
    QCOMPARE(nombre(Sortie::Impression, Forme::Ligne), 0);         // no link to what is folded
}

// Whole words, and as many lines as a box has; a sign wherever something is missing, within the
// width of the box. A heading has one line, in letters that can be read.
void TestPeinture::libelleTropLong() {
    const auto lignes = [](const QString &strLibelle) {
        ModeleEtude modele;
        tEtape etape;
        etape.strLibelle = strLibelle;
        modele.tabEtapes.ajouter(etape);
        return peindre(modele).textes();
    };
    const QString strDebut = u"Le gardien quitte\r\nson poste avant\r\nl'arrivée du camion"_qs;
    QCOMPARE(lignes(strDebut).last(), u"l'arrivée du camion"_qs);
    QCOMPARE(lignes(strDebut + u" et ne revient pas"_qs),
             QStringList({u"Le gardien quitte"_qs, u"son poste avant"_qs, u"l'arrivée du…"_qs}));
    QCOMPARE(lignes(u"appelé au 061234567890123456789 hier"_qs),
             QStringList({u"appelé au"_qs, u"061234567890123456…"_qs, u"hier"_qs}));
    // What is one character to the reader stays whole.
    const QString strMot(17, u'x');
    for (const QString &strCaractere : {u"e\u0301"_qs, u"\U0001F525"_qs})
        QCOMPARE(lignes(strMot + strCaractere + strMot), QStringList(strMot + u'…'));

    ModeleEtude modele;
    modele.Chaines.definir(1, u"circonstance aggravante au sens du code pénal"_qs);
    modele.Chaines.definir(31, u"cause"_qs);
    SurfaceNotee bande;
    AFH_DessinerConcepts(modele, {}, bande);
    QCOMPARE(bande.textes().first(2), QStringList({u"circonstance…"_qs, u"cause"_qs}));
    QVERIFY(tailleConcepts(modele, bande) > 8);
}

// The reference of a cell makes room for a label that lies under the same corner, and stays at its
// box.
void TestPeinture::coordonneesPresDUnLibelle() {
    ModeleEtude modele = deuxFlux();
    tEtape &etape = modele.tabEtapes.modifier(1);
    etape.strCoordonnees = u"A1"_qs;
    tFluxH &flux = modele.tabFluxH.modifier(1);
    const auto retrait = [&] {
        const SurfaceNotee surface = peindre(modele, {.bPresenceCoordonneesEtapes = true});
        const auto texte = std::ranges::find(surface.formes, QStringList{u"A1"_qs}, &Forme::lignes);
        return texte->cadre.gauche - etape.lX;
    };
    flux.lXLibelle = etape.lX + 60;
    flux.lYLibelle = etape.lY + 22;
    QCOMPARE(retrait(), 0);
    flux.lXLibelle = etape.lX;
    QCOMPARE(retrait(), 120 - MesureFixe().mesurer(u"A1"_qs).width());
    flux.nLargeurLibelle = 115;
    QCOMPARE(retrait(), 125);
}

QTEST_GUILESS_MAIN(TestPeinture)
#include "peinture.moc"
