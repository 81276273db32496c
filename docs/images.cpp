// Makes the pictures of both plans in this folder from the example case.

#include "plans/drawing/dessin.h"
#include "plans/drawing/disposition.h"
#include "plans/drawing/surface_qt.h"
#include "plans/routing/routage.h"
#include "plans/steps/recherches.h"
#include "study/chargement.h"
#include "support/bac.h"

#include <QGuiApplication>
#include <QImage>

namespace {

constexpr int nDensite = 2;
constexpr int nLargeurActeurs = 145;
constexpr int nHauteurConcepts = 45;

ModeleEtude lireExemple() {
    const Bac bac;
    const auto base = ODBC_Connecter(
        u"Images"_qs, bac.copier(u"exemple/Incendie du quai aux Grains.mdb"_qs, u"Exemple.mdb"_qs));
    const auto modeles = ODBC_Connecter(
        u"Images modèles"_qs, bac.copier(u"Modèles pour l'application VAREK.mdb"_qs, u"M.mdb"_qs));
    const int lIdEtude = base->selectionnerEntier(u"Select Min(ID_ETUDE) From ETUDE"_qs);
    ModeleEtude modele = chargerEtude(base, modeles.get(), {lIdEtude, {}, {u"Images"_qs, u"1"_qs}},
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

QImage dessinerEtapes(ModeleEtude modele) {
    GeometrieEtude &g = modele.geometrie;
    const auto [nNbColonnes, nNbLignes] = GEE_RechercherMinLigneColonne(modele);
    g.nNbColonnes = nNbColonnes;
    g.nNbLignes = nNbLignes;
    const QSize taille(g.nLargeurElement + nNbColonnes * g.nLargeurColonne,
                       g.nHauteurElement + nNbLignes * g.nHauteurLigne);
    const EtatVue vue{.image = taille, .fenetre = taille};
    const OptionsDessin options;

    QImage plan = image(taille + QSize(nLargeurActeurs, 0), options);
    QPainter painter(&plan);
    dessiner(painter, {0, 0, nLargeurActeurs, taille.height()}, AFE_EtablirContexteActeurs(g, vue),
             [&](Surface &surface) {
                 AFE_DessinerLignesActeurs(modele, nLargeurActeurs, options, surface);
                 AFE_DessinerActeurs(modele, nLargeurActeurs, options, surface);
             });
    dessiner(painter, {{nLargeurActeurs, 0}, taille}, AFE_EtablirContexte(g, vue),
             [&](Surface &surface) {
                 AFE_DessinerGrille(modele, options, surface);
                 AFE_DessinerPlan(modele, options, surface);
             });
    return plan;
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

} // namespace

int main(int argc, char **argv) {
    QGuiApplication programme(argc, argv);
    const ModeleEtude modele = lireExemple();
    const QString strDossier = programme.arguments().value(1, u"."_qs);
    const bool bEcrit = dessinerEtapes(modele).save(strDossier + u"/plan-etapes.png"_qs) &&
                        dessinerHypotheses(modele).save(strDossier + u"/plan-hypotheses.png"_qs);
    return bEcrit ? 0 : 1;
}
