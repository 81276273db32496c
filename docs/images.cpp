// Makes the pictures of the read-me and of the guide from the example case.

#include "foundation/accueil.h"
#include "foundation/reglages.h"
#include "frame/wndmdi.h"
#include "plans/drawing/dessin.h"
#include "plans/drawing/disposition.h"
#include "plans/drawing/surface_qt.h"
#include "plans/routing/routage.h"
#include "study/chargement.h"
#include "study/sujet.h"
#include "support/bac.h"
#include "support/dialogues.h"
#include "workbench/atelier.h"

#include <QtTest>
#include <QtWidgets>

namespace {

constexpr int nDensite = 2;
constexpr int nHauteurConcepts = 45;

ModeleEtude lireExemple() {
    const Bac bac;
    const auto base = ODBC_Connecter(
        u"Images"_qs, bac.copier(u"exemple/Incendie du quai aux Grains.mdb"_qs, u"Exemple.mdb"_qs));
    const auto modeles = ODBC_Connecter(
        u"Images modèles"_qs, bac.copier(u"Modèles pour l'application VAREK.mdb"_qs, u"M.mdb"_qs));
    const int lIdEtude = base->selectionnerEntier(u"Select Min(ID_ETUDE) From ETUDE"_qs);
    ModeleEtude modele = chargerEtude(base, *modeles, {lIdEtude, {}, {u"Images"_qs, u"1"_qs}},
                                      MesureTexteQt(), [](int) {})
                             .modele;
    CAL_CalculerTraces(modele);
    return modele;
}

template <typename Dessin>
void dessiner(QPainter &painter, const QRect &zone, const Repere &repere, const Dessin &dessin) {
    painter.save();
    painter.setClipRect(zone);
    painter.translate(zone.topLeft());
    SurfaceQt surface(painter, repere, {{}, zone.size()});
    dessin(surface);
    painter.restore();
}

QImage image(QSize taille, const OptionsDessin &options) {
    QImage image(taille * nDensite, QImage::Format_RGB32);
    image.setDevicePixelRatio(nDensite);
    image.fill(couleurQt(options.lCouleurFond));
    return image;
}

QImage dessinerHypotheses(ModeleEtude modele) {
    const GeometrieEtude &g = modele.geometrie;
    const EtendueArbre arbre = AFH_CalculerDisposition(modele);
    const QSize taille(5 * g.nLargeurElement + 3 * g.nEntreElementsX,
                       arbre.lHDessus + arbre.lHDessous + 2 * g.nHauteurElement);
    const EtatVue vue{
        .lTeteY = (arbre.lHDessous - arbre.lHDessus) / 2, .image = taille, .fenetre = taille};
    const OptionsDessin options;

    QImage plan = image(taille + QSize(0, nHauteurConcepts), options);
    QPainter painter(&plan);
    dessiner(painter, {0, 0, taille.width(), nHauteurConcepts},
             AFH_EtablirContexteConcepts(g, vue, arbre),
             [&](Surface &surface) { AFH_DessinerConcepts(modele, options, surface); });
    dessiner(painter, {{0, nHauteurConcepts}, taille}, AFH_EtablirContexte(g, vue, arbre),
             [&](Surface &surface) {
                 AFH_DessinerPlan(modele, ModeleEtude::nRacine, options, surface);
             });
    return plan;
}

// A part of a window as it is on the screen, or the whole of it.
bool photographier(QWidget &fenetre, const QRect &zone, int nNbPixels, const QString &strFichier) {
    QPixmap photo(zone.size() * nNbPixels);
    photo.setDevicePixelRatio(nNbPixels);
    fenetre.render(&photo, {}, zone);
    return photo.save(strFichier);
}

// The editor of the proofs of one of the example's steps.
bool photographierPreuves(Atelier &atelier, const QString &strFichier) {
    bool bEcrit = false;
    for (const auto [place, etape] : atelier.modele().tabEtapes) {
        const Sujet sujet = sujetEtape(atelier.modele(), place);
        if (!contenu(atelier.modele(), sujet).strLibelle.startsWith(u"Départ du chantier"))
            continue;
        dansDialogue(u"dlgPreuves"_qs, [&](QDialog *dialogue) {
            dialogue->resize(dialogue->width(), 300);
            bEcrit = photographier(*dialogue, dialogue->rect(), 1, strFichier);
        });
        atelier.commandes().lancer(Commande::EtablirPreuves, {sujet});
    }
    return bEcrit;
}

// The program with the example case, and what it shows while the steps plan is being changed.
bool photographierProgramme(const QString &strDocs, const QString &strAide) {
    const Bac bac;
    Reglages reglages = INI_LireRegistration();
    INI_CopierModeles(reglages);
    wndMDI cadre(reglages);
    cadre.resize(1372, 560);
    cadre.show();
    cadre.findChild<QAction *>(u"mnuFichier_16"_qs)->trigger();
    QCoreApplication::processEvents();
    // Without the status bar, whose clock would make each picture another.
    const QRect zone(0, 0, cadre.width(), cadre.statusBar()->y());
    bool bEcrit = photographier(cadre, zone, 1, strDocs + u"/fenetre.png"_qs);

    auto *plan = cadre.findChild<QWidget *>(u"picEtapes"_qs);
    cadre.findChild<QToolButton *>(u"tobOutils_Flux"_qs)->click();
    QTest::mouseClick(plan, Qt::LeftButton, {}, {180, 120});
    QTest::mouseMove(plan, {330, 60});
    bEcrit &= photographier(*plan, {40, 10, 620, 160}, nDensite, strAide + u"/flux.png"_qs);
    QTest::keyClick(plan, Qt::Key_Escape);
    QTest::keyPress(plan, Qt::Key_Shift);
    bEcrit &= photographier(*plan, {40, 0, 620, 200}, nDensite, strAide + u"/grille.png"_qs);
    QTest::keyRelease(plan, Qt::Key_Shift);
    return bEcrit &&
           photographierPreuves(*cadre.findChild<Atelier *>(), strDocs + u"/preuves.png"_qs);
}

} // namespace

// Takes the folders of the read-me's pictures and of the guide.
int main(int argc, char **argv) {
    const QApplication programme(argc, argv);
    QApplication::setWindowIcon(iconeVarek());
    const QStringList dossiers = programme.arguments();
    const bool bEcrit =
        dessinerHypotheses(lireExemple()).save(dossiers.at(1) + u"/plan-hypotheses.png"_qs) &&
        photographierProgramme(dossiers.at(1), dossiers.at(2));
    return bEcrit ? 0 : 1;
}
