// Measures how long the largest study takes to paint.

#include "grandplan.h"

#include "plans/drawing/dessin.h"
#include "plans/drawing/surface_qt.h"
#include "plans/routing/routage.h"

#include <QElapsedTimer>
#include <QGuiApplication>
#include <QImage>
#include <QTextStream>

#include <functional>

namespace {

constexpr QSize taille(1600, 1000);

void mesurer(const char *strNom, const Repere &repere,
             const std::function<void(Surface &)> &dessin) {
    constexpr int nNbPassages = 20;
    for (const int nDensite : {1, 2}) {
        QImage image(taille * nDensite, QImage::Format_RGB32);
        image.setDevicePixelRatio(nDensite);
        QElapsedTimer chrono;
        for (int i = 0; i <= nNbPassages; ++i) {
            if (i == 1) // the first one fills the caches of the font
                chrono.start();
            image.fill(Qt::lightGray);
            QPainter painter(&image);
            SurfaceQt surface(painter, repere, QRect(QPoint(), taille));
            dessin(surface);
        }
        QTextStream(stdout) << QString::fromUtf8(strNom).leftJustified(28) << nDensite * 100
                            << " %: " << double(chrono.nsecsElapsed()) / nNbPassages / 1e6
                            << " ms\n";
    }
}

} // namespace

int main(int argc, char **argv) {
    QGuiApplication application(argc, argv);
    ModeleEtude modele = grandPlan(MesureTexteQt());
    CAL_RegrouperFluxI(modele);
    CAL_CalculerTraces(modele);
    const EtendueArbre arbre = AFH_CalculerDisposition(modele);

    const auto etapes = [&](const OptionsDessin &options) {
        return [&modele, options](Surface &surface) {
            AFE_DessinerGrille(modele, options, surface);
            AFE_DessinerPlan(modele, options, surface);
        };
    };
    const auto hypotheses = [&](const OptionsDessin &options) {
        return [&modele, options](Surface &surface) {
            AFH_DessinerPlan(modele, ModeleEtude::nRacine, options, surface);
        };
    };
    const auto vue = [](bool bVue, int nIndiceZoom, int lTeteX = 0, int lTeteY = 0) {
        return EtatVue{.bVue = bVue,
                       .nIndiceZoom = nIndiceZoom,
                       .lTeteX = lTeteX,
                       .lTeteY = lTeteY,
                       .image = taille,
                       .fenetre = taille};
    };
    const GeometrieEtude &g = modele.geometrie;
    mesurer("Etapes", AFE_EtablirContexte(g, vue(false, 0, 3000, 700)), etapes({}));
    mesurer("Etapes, zoom 0,2", AFE_EtablirContexte(g, vue(false, -8)), etapes({}));
    mesurer("Etapes, vue", AFE_EtablirContexte(g, vue(true, 0)), etapes({.bVue = true}));
    mesurer("Hypothèses", AFH_EtablirContexte(g, vue(false, 0), arbre), hypotheses({}));
    mesurer("Hypothèses, vue", AFH_EtablirContexte(g, vue(true, 0), arbre),
            hypotheses({.bVue = true}));
}
