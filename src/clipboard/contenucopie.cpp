#include "clipboard/contenucopie.h"

#include "plans/drawing/image.h"
#include "plans/drawing/metafichier.h"

#include <QBuffer>
#include <QCoreApplication>

namespace {

// A larger PNG takes longer than other programs wait for it.
constexpr qint64 lPixelsMax = 12'000'000;

QByteArray dessinerPNG(const PlanEntier &plan, const OptionsDessin &options) {
    QBuffer tampon;
    dessinerImage(plan, options).save(&tampon, "PNG");
    return tampon.data();
}

} // namespace

ContenuCopie::ContenuCopie() {
    // The desktop's keeper of the clipboard asks at the very end, when the fonts are gone.
    connect(qApp, &QCoreApplication::aboutToQuit, this, [this] {
        for (Image &image : m_images)
            image.obtenir();
    });
}

void ContenuCopie::ajouterImage(const PlanEntier &plan, const OptionsDessin &options,
                                const QString &strApplication) {
    // LibreOffice knows a metafile by the first name only.
    m_images.push_back(
        {{u"application/x-openoffice-emf;windows_formatname=\"Image EMF\""_qs, u"image/x-emf"_qs},
         [=] { return dessinerEMF(plan, options, strApplication); }});
    if (qint64(plan.taille().width()) * plan.taille().height() <= lPixelsMax)
        m_images.push_back({{u"image/png"_qs}, [=] { return dessinerPNG(plan, options); }});
}

QStringList ContenuCopie::formats() const {
    QStringList types = QMimeData::formats();
    for (const Image &image : m_images)
        types += image.types;
    return types;
}

QVariant ContenuCopie::retrieveData(const QString &strType, QMetaType type) const {
    for (Image &image : m_images) {
        if (image.types.contains(strType))
            return image.obtenir();
    }
    return QMimeData::retrieveData(strType, type);
}

const QByteArray &ContenuCopie::Image::obtenir() {
    try {
        if (dessiner)
            octets = std::exchange(dessiner, {})();
    } catch (const std::exception &) {
        // The program that asks gets nothing, and can take another form.
    }
    return octets;
}
