#include "export/formatsimage.h"

#include "foundation/erreur.h"
#include "plans/drawing/dessin.h"
#include "plans/drawing/surface_qt.h"

#include <QBuffer>
#include <QImageWriter>

#include <gif_lib.h>

namespace {

constexpr int nEntreeCle = 255;

Erreur erreurCodage(const QString &strRaison) {
    return {u"L'image n'a pas pu être créée.\n%1"_qs.arg(strRaison), u"coderImage"_qs};
}

QByteArray coderParQt(const QImage &image, const char *strFormat) {
    QBuffer tampon;
    QImageWriter codeur(&tampon, strFormat);
    if (!codeur.write(image))
        throw erreurCodage(codeur.errorString());
    return tampon.data();
}

// Calls action(value, start, length) for each run of equal values.
template <typename T, typename Action> void parPlages(std::span<const T> valeurs, Action action) {
    for (size_t debut = 0, fin = 0; debut < valeurs.size(); debut = fin) {
        while (fin < valeurs.size() && valeurs[fin] == valeurs[debut])
            ++fin;
        action(valeurs[debut], debut, fin - debut);
    }
}

// An image as entries of a palette. Qt's own reduction would lose the key and shift the fills.
class ImageIndexee {
public:
    explicit ImageIndexee(const QImage &image) : m_image(image) {
        QHash<QRgb, size_t> nombres;
        for (int y = 0; y < image.height(); ++y)
            parPlages(pixels(y), [&](QRgb couleur, size_t, size_t n) { nombres[couleur] += n; });
        const QRgb cle = couleurQt(nTransparentGIF).rgb();
        nombres.remove(cle);

        QList<QRgb> couleurs = nombres.keys();
        std::ranges::sort(couleurs, std::greater(),
                          [&](QRgb couleur) { return std::pair(nombres.value(couleur), couleur); });
        m_palette = couleurs.mid(0, nEntreeCle);
        for (const QRgb couleur : couleurs)
            m_entrees.insert(couleur, plusProche(couleur));
        m_palette.resize(nEntreeCle);
        m_palette.append(cle);
        m_entrees.insert(cle, nEntreeCle);
    }

    const QList<QRgb> &palette() const { return m_palette; }

    std::vector<uchar> ligne(int y) const {
        std::vector<uchar> entrees(size_t(m_image.width()));
        parPlages(pixels(y), [&](QRgb couleur, size_t debut, size_t n) {
            std::fill_n(&entrees[debut], n, m_entrees.value(couleur));
        });
        return entrees;
    }

private:
    std::span<const QRgb> pixels(int y) const {
        return {reinterpret_cast<const QRgb *>(m_image.constScanLine(y)), size_t(m_image.width())};
    }

    uchar plusProche(QRgb a) const {
        const auto distance = [a](QRgb b) {
            const int r = qRed(a) - qRed(b), v = qGreen(a) - qGreen(b), bl = qBlue(a) - qBlue(b);
            return r * r + v * v + bl * bl;
        };
        return uchar(std::ranges::min_element(m_palette, {}, distance) - m_palette.begin());
    }

    const QImage &m_image;
    QList<QRgb> m_palette;
    QHash<QRgb, uchar> m_entrees;
};

int recevoirGIF(GifFileType *gif, const GifByteType *octets, int nNombre) {
    static_cast<QByteArray *>(gif->UserData)
        ->append(reinterpret_cast<const char *>(octets), nNombre);
    return nNombre;
}

bool ecrireGIF(GifFileType *gif, const QImage &image) {
    const ImageIndexee indexee(image);
    std::vector<GifColorType> couleurs;
    for (const QRgb c : indexee.palette())
        couleurs.push_back({uchar(qRed(c)), uchar(qGreen(c)), uchar(qBlue(c))});
    const ColorMapObject palette{.ColorCount = int(couleurs.size()),
                                 .BitsPerPixel = 8,
                                 .SortFlag = false,
                                 .Colors = couleurs.data()};
    const GraphicsControlBlock transparence{.DisposalMode = DISPOSAL_UNSPECIFIED,
                                            .UserInputFlag = false,
                                            .DelayTime = 0,
                                            .TransparentColor = nEntreeCle};
    std::array<GifByteType, 4> extension{};
    EGifGCBToExtension(&transparence, extension.data());

    EGifSetGifVersion(gif, true);
    bool bReussi =
        EGifPutScreenDesc(gif, image.width(), image.height(), 8, nEntreeCle, &palette) &&
        EGifPutExtension(gif, GRAPHICS_EXT_FUNC_CODE, extension.size(), extension.data()) &&
        EGifPutImageDesc(gif, 0, 0, image.width(), image.height(), false, nullptr);
    for (int y = 0; bReussi && y < image.height(); ++y)
        bReussi = EGifPutLine(gif, indexee.ligne(y).data(), image.width());
    return bReussi;
}

// For PostScript's RunLengthDecode: a count above 128 repeats one byte, one below copies bytes.
void comprimer(std::span<const uchar> entrees, QByteArray &octets) {
    constexpr size_t nPlageMax = 128;
    qsizetype nCompteur = -1; // where the count of the bytes being copied stands
    parPlages(entrees, [&](uchar entree, size_t, size_t n) {
        for (; n > 1; n -= std::min(n, nPlageMax)) {
            octets.append(char(257 - std::min(n, nPlageMax))).append(char(entree));
            nCompteur = -1;
        }
        if (n == 0)
            return;
        if (nCompteur >= 0 && uchar(octets[nCompteur]) < nPlageMax - 1) {
            ++octets[nCompteur];
        } else {
            nCompteur = octets.size();
            octets.append('\0');
        }
        octets.append(char(entree));
    });
}

QByteArray enHexadecimal(const QByteArray &octets) {
    constexpr int nParLigne = 36;
    QByteArray texte;
    for (qsizetype i = 0; i < octets.size(); i += nParLigne)
        texte += octets.mid(i, nParLigne).toHex() + '\n';
    return texte;
}

} // namespace

QByteArray coderPNG(const QImage &image) {
    return coderParQt(image, "png");
}

QByteArray coderBMP(const QImage &image) {
    return coderParQt(image, "bmp");
}

QByteArray coderGIF(const QImage &image) {
    QByteArray octets;
    int nErreur = 0;
    if (GifFileType *gif = EGifOpen(&octets, recevoirGIF, &nErreur)) {
        const bool bEcrit = ecrireGIF(gif, image);
        const int nErreurEcriture = gif->Error;
        if (EGifCloseFile(gif, &nErreur) && bEcrit)
            return octets;
        if (!bEcrit)
            nErreur = nErreurEcriture;
    }
    throw erreurCodage(QString::fromLatin1(GifErrorString(nErreur)));
}

QByteArray coderEPS(const QImage &image) {
    constexpr char finDesPlages = char(128);
    const ImageIndexee indexee(image);
    QByteArray palette, plages;
    for (const QRgb c : indexee.palette())
        palette.append(char(qRed(c))).append(char(qGreen(c))).append(char(qBlue(c)));
    for (int y = 0; y < image.height(); ++y)
        comprimer(indexee.ligne(y), plages);
    plages += finDesPlages;

    // The procedure reads the data to its end mark, which `image` alone may leave unread.
    const QString strDebut = uR"(%!PS-Adobe-3.0 EPSF-3.0
%%Creator: Varek
%%BoundingBox: 0 0 %1 %2
%%LanguageLevel: 2
%%EndComments
save
1 dict begin
[/Indexed /DeviceRGB 255 <
%3>] setcolorspace
%1 %2 scale
/source currentfile /ASCIIHexDecode filter def
{ << /ImageType 1 /Width %1 /Height %2 /BitsPerComponent 8 /Decode [0 255]
     /ImageMatrix [%1 0 0 -%2 0 %2] /DataSource source /RunLengthDecode filter >> image
  source flushfile } exec
)"_qs.arg(QString::number(image.width()), QString::number(image.height()),
          QString::fromLatin1(enHexadecimal(palette)));
    return strDebut.toLatin1() + enHexadecimal(plages) + ">\nend\nrestore\nshowpage\n%%EOF\n";
}
