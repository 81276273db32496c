#pragma once

#include "plans/drawing/surface_qt.h"

#include <QtEndian>

#include <map>

// Appends numbers as little-endian fields of type T.
template <typename T>
void ajouterChamps(QByteArray &octets, std::initializer_list<qint64> valeurs) {
    for (const qint64 valeur : valeurs) {
        const T champ = qToLittleEndian(T(valeur));
        octets.append(reinterpret_cast<const char *>(&champ), sizeof champ);
    }
}

// What both kinds of metafile share: it turns the drawing into pens, brushes, fonts and shapes, and
// each kind writes those as its records. Records count in fractions of a logical unit, so that
// letters are spaced evenly and lines lie where they do on the screen.
class SurfaceMetafichier : public Surface {
public:
    QSize mesurer(const QString &texte) const override;
    void polyligne(std::span<const PointLogique> points, const Style &style) override;
    void polygone(std::span<const PointLogique> points, const Style &style) override;
    void rectangle(const RectLogique &r, const Style &style) override;
    void ellipse(const RectLogique &r, const Style &style) override;
    void texte(const BlocTexte &bloc) override;
    RectLogique visible() const override { return {0, 0, m_taille.width(), m_taille.height()}; }

protected:
    static constexpr int nEchelleMax = 16;
    // The reference screen.
    static constexpr QSize ecranPixels{1920, 1440};
    static constexpr QSize ecranMm{508, 381};
    // Values that both formats give the same meaning.
    static constexpr int nModeAnisotrope = 8, nFondTransparent = 1, nSurLigneDeBase = 24;
    static constexpr int nGras = 700, nFamilleSansEmpattement = 0x22;
    static constexpr int nStylePlein = 0, nStylePointille = 2, nSansCrayon = 5, nSansBrosse = 1;

    struct Objet {
        enum class Genre { Crayon, Brosse, Police } genre;
        int nStyle = 0;
        int nTaille = 0; // the width of a pen, the height of a font
        int lCouleur = 0;
        auto operator<=>(const Objet &) const = default;
    };
    enum class Trace { Polyligne, Polygone };
    enum class Forme { Rectangle, Ellipse };

    // nEchelle: units of the records in a logical one.
    SurfaceMetafichier(QSize taille, int nEchelle) : m_taille(taille), m_nEchelle(nEchelle) {}

    QSize taille() const { return m_taille; }
    QSize etendue() const { return m_taille * m_nEchelle; }
    QSizeF tailleMm() const;
    int nombreObjets() const { return int(m_objets.size()); }

    // The text as the format can hold it.
    virtual QString representable(const QString &strTexte) const { return strTexte; }
    // Objects are numbered from 0 as they are created.
    virtual void creer(const Objet &objet, int nNumero) = 0;
    virtual void selectionner(const Objet &objet, int nNumero) = 0;
    virtual void tracer(Trace trace, std::span<const PointLogique> points) = 0;
    virtual void tracer(Forme forme, const RectLogique &r) = 0;
    virtual void colorerTexte(int lCouleur) = 0;
    virtual void ecrire(PointLogique origine, const QString &strLigne,
                        const QList<int> &avances) = 0;
    virtual void decouper(const RectLogique &r) = 0;
    virtual void finirDecoupe() = 0;

private:
    void choisir(const Objet &objet);
    void choisir(const Style &style);
    void dessiner(Trace trace, std::span<const PointLogique> points, const Style &style);
    void dessiner(Forme forme, const RectLogique &r, const Style &style);

    QSize m_taille;
    int m_nEchelle;
    MesureTexteQt m_mesure;
    std::map<Objet, int> m_objets;
};
