#include "plans/drawing/surface_metafichier.h"

#include <QTextLayout>

namespace {

// From each character to the next. Positions are rounded, not widths, so no error adds up.
QList<int> avances(const QString &strLigne, double echelle) {
    QTextLayout disposition(strLigne, policePlans());
    disposition.beginLayout();
    const QTextLine ligne = disposition.createLine();
    disposition.endLayout();
    QList<int> ecarts;
    int nAvant = arrondir(ligne.cursorToX(0) * echelle);
    for (int i = 1; i <= strLigne.size(); ++i) {
        const int x = arrondir(ligne.cursorToX(i) * echelle);
        ecarts.append(std::abs(x - std::exchange(nAvant, x)));
    }
    return ecarts;
}

} // namespace

QSizeF SurfaceMetafichier::tailleMm() const {
    return {double(m_taille.width()) * ecranMm.width() / ecranPixels.width(),
            double(m_taille.height()) * ecranMm.height() / ecranPixels.height()};
}

QSize SurfaceMetafichier::mesurer(const QString &texte) const {
    return m_mesure.mesurer(representable(texte));
}

void SurfaceMetafichier::choisir(const Objet &objet) {
    const auto [place, bNouveau] = m_objets.try_emplace(objet, nombreObjets());
    if (bNouveau)
        creer(objet, place->second);
    selectionner(objet, place->second);
}

// Also when nothing has changed: some readers forget the pen after each shape.
void SurfaceMetafichier::choisir(const Style &style) {
    using enum Objet::Genre;
    choisir(style.trait == nSansCouleur
                ? Objet{Crayon, nSansCrayon}
                : Objet{.genre = Crayon,
                        .nStyle = style.bPointille ? nStylePointille : nStylePlein,
                        .nTaille = style.nEpaisseur * m_nEchelle,
                        .lCouleur = style.trait});
    choisir(style.fond == nSansCouleur ? Objet{Brosse, nSansBrosse}
                                       : Objet{.genre = Brosse, .lCouleur = style.fond});
}

// A line runs through the middle of its pixels.
void SurfaceMetafichier::dessiner(Trace trace, std::span<const PointLogique> points,
                                  const Style &style) {
    const int nMilieu = style.nEpaisseur * m_nEchelle / 2;
    std::vector<PointLogique> fins;
    for (const PointLogique &p : points)
        fins.push_back({p.x * m_nEchelle + nMilieu, p.y * m_nEchelle + nMilieu});
    choisir(style);
    tracer(trace, fins);
}

// The outline lies inside the shape, which is at least one unit wide and high.
void SurfaceMetafichier::dessiner(Forme forme, const RectLogique &r, const Style &style) {
    const int k = m_nEchelle;
    const int nRetrait = style.trait == nSansCouleur ? 0 : style.nEpaisseur * k / 2;
    choisir(style);
    tracer(forme, {r.gauche * k + nRetrait, r.haut * k + nRetrait,
                   std::max(r.droite, r.gauche + 1) * k - nRetrait,
                   std::max(r.bas, r.haut + 1) * k - nRetrait});
}

void SurfaceMetafichier::polyligne(std::span<const PointLogique> points, const Style &style) {
    dessiner(Trace::Polyligne, points, style);
}

void SurfaceMetafichier::polygone(std::span<const PointLogique> points, const Style &style) {
    dessiner(Trace::Polygone, points, style);
}

void SurfaceMetafichier::rectangle(const RectLogique &r, const Style &style) {
    dessiner(Forme::Rectangle, r, style);
}

void SurfaceMetafichier::ellipse(const RectLogique &r, const Style &style) {
    dessiner(Forme::Ellipse, r, style);
}

void SurfaceMetafichier::texte(const BlocTexte &bloc) {
    const int k = m_nEchelle;
    const RectLogique cadre{bloc.cadre.gauche * k, bloc.cadre.haut * k, bloc.cadre.droite * k,
                            bloc.cadre.bas * k};
    const double echelle = k * bloc.taille / nTaillePlans;
    const QSizeF encombrement = QSizeF(mesurer(bloc.lignes.join(u'\n'))) * echelle;
    const bool bDebord =
        encombrement.width() > cadre.largeur() || encombrement.height() > cadre.hauteur();

    choisir({.genre = Objet::Genre::Police, .nTaille = arrondir(bloc.taille * k)});
    colorerTexte(bloc.couleur);
    if (bDebord)
        decouper(cadre);
    double y = cadre.haut + MesureTexteQt::nLigneDeBase * echelle +
               (bloc.bCentre ? (cadre.hauteur() - encombrement.height()) / 2 : 0);
    for (const QString &ligne : bloc.lignes) {
        if (const QString strLigne = representable(ligne); !strLigne.isEmpty()) {
            const double reste = cadre.largeur() - m_mesure.largeur(strLigne) * echelle;
            ecrire({arrondir(cadre.gauche + (bloc.bCentre ? reste / 2 : 0)), arrondir(y)}, strLigne,
                   avances(strLigne, echelle));
        }
        y += MesureTexteQt::nHauteurLigne * echelle;
    }
    if (bDebord)
        finirDecoupe();
}
