#include "plans/drawing/image.h"

#include "foundation/erreur.h"
#include "plans/drawing/surface_qt.h"

namespace {

constexpr int nCoteMax = 65'535; // a GIF counts no further
constexpr qint64 lPixelsMax = 100'000'000;
// A QPainter paints nothing beyond 32,767 pixels.
constexpr int nCoteTuile = 16'384;
constexpr int nPixelsParMetre = 3780; // 96 an inch

void dessinerTuile(const PlanEntier &plan, const OptionsDessin &options, QImage &image,
                   const QRect &zone) {
    QImage tuile(image.scanLine(zone.y()) + zone.x() * sizeof(QRgb), zone.width(), zone.height(),
                 image.bytesPerLine(), image.format());
    QPainter painter(&tuile);
    SurfaceQt surface(painter, {{.origineLogique = zone.x()}, {.origineLogique = zone.y()}},
                      tuile.rect());
    if (options.bExportationGIF)
        surface.sansLissage();
    plan.dessiner(options, surface);
}

} // namespace

QImage dessinerImage(const PlanEntier &plan, const OptionsDessin &options) {
    const auto [nLargeur, nHauteur] = std::pair(plan.taille().width(), plan.taille().height());
    QImage image;
    if (std::max(nLargeur, nHauteur) <= nCoteMax && qint64(nLargeur) * nHauteur <= lPixelsMax)
        image = QImage(plan.taille(), QImage::Format_RGB32);
    if (image.isNull()) {
        throw Erreur(u"Ce plan est trop grand pour une image (%1 × %2 points).\n"
                     u"Choisissez une branche, ou le format \".emf\"."_qs.arg(nLargeur)
                         .arg(nHauteur),
                     u"dessinerImage"_qs);
    }
    image.setDotsPerMeterX(nPixelsParMetre);
    image.setDotsPerMeterY(nPixelsParMetre);
    image.fill(couleurQt(options.bExportationGIF ? nTransparentGIF : nBlanc));
    for (int y = 0; y < nHauteur; y += nCoteTuile) {
        for (int x = 0; x < nLargeur; x += nCoteTuile)
            dessinerTuile(plan, options, image, QRect(x, y, nCoteTuile, nCoteTuile) & image.rect());
    }
    return image;
}
