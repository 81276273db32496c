// How long a study of the large case takes to paint, on 1600 x 1000 pixels.

#include "grandeaffaire.h"

#include "plans/drawing/dessin.h"
#include "plans/drawing/disposition.h"
#include "plans/drawing/surface_qt.h"
#include "plans/routing/routage.h"

#include <QImage>

#include <functional>

namespace {

constexpr QSize taille(1600, 1000);

void peindre(const QString &strNom, const Repere &repere,
             const std::function<void(Surface &)> &dessin) {
    for (const int nDensite : {1, 2}) {
        QImage image(taille * nDensite, QImage::Format_RGB32);
        image.setDevicePixelRatio(nDensite);
        mesurer(u"%1, at %2 %"_qs.arg(strNom).arg(nDensite * 100), 21, [&] {
            image.fill(Qt::lightGray);
            QPainter painter(&image);
            SurfaceQt surface(painter, repere, QRect(QPoint(), taille));
            dessin(surface);
        });
    }
}

} // namespace

int main() {
    GrandeAffaire affaire;
    ModeleEtude modele = affaire.charger().modele;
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
    peindre(u"steps"_qs, AFE_EtablirContexte(g, vue(false, 0, 3000, 700)), etapes({}));
    peindre(u"steps, zoom 0.2"_qs, AFE_EtablirContexte(g, vue(false, -8)), etapes({}));
    peindre(u"steps, overview"_qs, AFE_EtablirContexte(g, vue(true, 0)), etapes({.bVue = true}));
    peindre(u"tree"_qs, AFH_EtablirContexte(g, vue(false, 0), arbre), hypotheses({}));
    peindre(u"tree, overview"_qs, AFH_EtablirContexte(g, vue(true, 0), arbre),
            hypotheses({.bVue = true}));
}
