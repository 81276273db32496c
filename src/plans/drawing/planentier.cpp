#include "plans/drawing/planentier.h"

#include "plans/drawing/disposition.h"
#include "plans/drawing/flux.h"
#include "study/grille.h"

#include <QVarLengthArray>

namespace {

// Shows another surface with the point `coin` at its origin.
class SurfaceDecalee : public Surface {
public:
    SurfaceDecalee(Surface &surface, PointLogique coin) : m_surface(surface), m_coin(coin) {}

    QSize mesurer(const QString &texte) const override { return m_surface.mesurer(texte); }
    void polyligne(std::span<const PointLogique> points, const Style &style) override {
        m_surface.polyligne(decaler(points), style);
    }
    void polygone(std::span<const PointLogique> points, const Style &style) override {
        m_surface.polygone(decaler(points), style);
    }
    void rectangle(const RectLogique &r, const Style &style) override {
        m_surface.rectangle(decaler(r), style);
    }
    void ellipse(const RectLogique &r, const Style &style) override {
        m_surface.ellipse(decaler(r), style);
    }
    void texte(const BlocTexte &bloc) override {
        BlocTexte decale = bloc;
        decale.cadre = decaler(bloc.cadre);
        m_surface.texte(decale);
    }
    RectLogique visible() const override { return m_surface.visible().deplace(m_coin.x, m_coin.y); }

private:
    RectLogique decaler(const RectLogique &r) const { return r.deplace(-m_coin.x, -m_coin.y); }
    QVarLengthArray<PointLogique, 8> decaler(std::span<const PointLogique> points) const {
        QVarLengthArray<PointLogique, 8> decales;
        for (const PointLogique &p : points)
            decales.append({p.x - m_coin.x, p.y - m_coin.y});
        return decales;
    }

    Surface &m_surface;
    PointLogique m_coin;
};

// From the centre line of a box to the foot of the reference under it.
int piedBoite(const GeometrieEtude &g) {
    return g.nHauteurElement / 2 + g.nHauteurLibelle + 1;
}

RectLogique etendueEtapes(const ModeleEtude &modele, Cadrage cadrage) {
    const GeometrieEtude &g = modele.geometrie;
    const bool bGrille = cadrage == Cadrage::Grille;
    const Case fin =
        bGrille ? Case{g.nNbColonnes, g.nNbLignes} : GEE_RechercherMinLigneColonne(modele);
    const int nActeurs = cadrage == Cadrage::AvecActeurs ? nLargeurActeurs : 0;
    const int nMarges =
        bGrille || cadrage == Cadrage::Mosaique ? g.nHauteurElement : 4 * g.nHauteurLibelle;

    RectLogique r;
    r.gauche = arrondir(-g.nLargeurColonne / 2.0 - nActeurs);
    r.haut = arrondir(-g.nHauteurElement - g.nEntreEtapesY / 2.0);
    r.droite = r.gauche + nActeurs + g.nLargeurElement + fin.nColonne * g.nLargeurColonne;
    r.bas = std::max(r.haut + fin.nLigne * g.nHauteurLigne + nMarges,
                     (fin.nLigne - 1) * g.nHauteurLigne + piedBoite(g));

    const auto atteindre = [&r](int x, int y) {
        r.droite = std::max(r.droite, x);
        r.bas = std::max(r.bas, y);
    };
    // A condition without a label holds no cell, and is drawn all the same.
    const auto couvrir = [&](const auto &flux) {
        for (const auto &[place, f] : flux) {
            if (f.nLargeurLibelle)
                atteindre(f.boiteLibelle().droite, f.boiteLibelle().bas);
        }
    };
    couvrir(modele.tabFluxH);
    couvrir(modele.tabFluxV);
    // Lines run beside the cells too, and carry anchors.
    const int nBord = tailleFleche(g) + 2;
    for (const auto &[place, lien] : modele.tabFluxI) {
        for (int i = 1; i <= lien.nNbPoints; ++i)
            atteindre(lien.tabPoints[i].x + nBord, lien.tabPoints[i].y + nBord);
    }
    return r;
}

// Lays out the branch with its first drawn column at 0, and answers what it covers.
RectLogique disposerBranche(ModeleEtude &modele, int nIndElement) {
    constexpr int nLargeurSigne = 10; // beside a folded box
    const GeometrieEtude &g = modele.geometrie;
    const int pas = g.pasElements();
    const int nType = modele.tabElements[nIndElement].nType;
    const int nPremierType = std::max<int>(nType, TypeElement::Etape);
    const EtendueArbre arbre =
        AFH_CalculerDisposition(modele, nIndElement, (1 - nPremierType) * pas, 0);

    const int nLargeur = std::max(0, arbre.nNiveauMax - nType - 1) * pas +
                         (nIndElement == ModeleEtude::nRacine ? 2 : 3) * g.nLargeurElement;
    const int nDerniereColonne = (arbre.nNiveauMax - nPremierType) * pas + g.nLargeurElement;
    const int gauche = arrondir(-g.nLargeurElement / 2.0);
    return {gauche, -arbre.lHDessus - g.nHauteurElement,
            std::max(gauche + nLargeur, nDerniereColonne + nLargeurSigne),
            arbre.lHDessous + std::max(g.nHauteurElement, piedBoite(g))};
}

} // namespace

PlanEntier::PlanEntier(ModeleEtude modele, ChoixPlan choix, Cadrage cadrage)
    : m_modele(std::move(modele))
    , m_choix(choix)
    , m_cadrage(cadrage)
    , m_etendue(choix.genre == GenrePlan::Etapes ? etendueEtapes(m_modele, cadrage)
                                                 : disposerBranche(m_modele, choix.nIndElement)) {}

void PlanEntier::dessiner(OptionsDessin options, Surface &surface) const {
    options.lCouleurFond = options.bExportationGIF ? nTransparentGIF : nBlanc;
    SurfaceDecalee plan(surface, {m_etendue.gauche, m_etendue.haut});
    if (m_choix.genre == GenrePlan::Hypotheses) {
        AFH_DessinerPlan(m_modele, m_choix.nIndElement, options, plan);
        return;
    }
    if (m_cadrage == Cadrage::Grille)
        AFE_DessinerGrille(m_modele, options, plan);
    AFE_DessinerPlan(m_modele, options, plan);
    if (m_cadrage == Cadrage::AvecActeurs) {
        SurfaceDecalee bande(surface, {0, m_etendue.haut});
        AFE_DessinerCadreActeurs(m_modele, nLargeurActeurs,
                                 GEE_RechercherMinLigneColonne(m_modele).nLigne, options, bande);
        AFE_DessinerActeurs(m_modele, nLargeurActeurs, options, bande);
    }
}
