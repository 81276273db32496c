#include "plans/steps/gestures/glissements.h"

#include "plans/drawing/retouretapes.h"
#include "plans/steps/commandesetapes.h"
#include "plans/steps/commandestraces.h"
#include "plans/steps/limites.h"

namespace {

// The step's own cell counts as taken: once left, it is no target any more.
class GlissementEtape : public Glissement {
public:
    GlissementEtape(const tEtape &etape, int nIndEtape)
        : m_nIndEtape(nIndEtape), m_origine{etape.nColonne, etape.nLigne}, m_cible(m_origine) {}

    bool suivre(const ModeleEtude &modele, PointLogique souris) override {
        const Case place = caseDuPoint(modele.geometrie, souris);
        if (estDansGrille(modele.geometrie, place) && !GEE_RechercherEtapeCase(modele, place))
            m_cible = place;
        return true;
    }
    void dupliquer(bool bDuplication) override { m_bDuplication = bDuplication; }

    Retour retour(const ModeleEtude &modele) const override {
        Retour boites;
        for (const Case place : {m_origine, m_cible})
            boites.append(AFE_DessinerEtapeSouris(modele.geometrie, place.nColonne, place.nLigne));
        return boites;
    }
    Pointeur pointeur() const override {
        return m_bDuplication ? Pointeur::DuplicationEtape : Pointeur::DeplacementEtape;
    }
    QString indication() const override {
        return u"<Appuyez sur 'Echap' pour annuler ou 'Ctrl' pour dupliquer l'étape>"_qs;
    }
    Edition poser(const ModeleEtude &modele) const override {
        return (m_bDuplication ? DupliquerEtape : DeplacerEtape)(modele, m_nIndEtape, m_cible);
    }

private:
    int m_nIndEtape;
    Case m_origine;
    Case m_cible;
    bool m_bDuplication = false;
};

// The parts of a link: its break points and its segments.
class GlissementFluxI : public Glissement {
public:
    enum Genre { Point, Segment };

    GlissementFluxI(const ModeleEtude &modele, Genre genre, PartieFluxI partie)
        : m_genre(genre)
        , m_partie(partie)
        , m_limites((genre == Point ? GEE_CalculerDeplacementPointFluxI
                                    : GEE_CalculerDeplacementSegmentFluxI)(modele, partie.nIndFluxI,
                                                                           partie.nNumero)) {}

    bool suivre(const ModeleEtude &, PointLogique souris) override {
        return std::exchange(m_position, m_limites.borner(souris)) != m_position;
    }
    Retour retour(const ModeleEtude &modele) const override {
        return AFE_DessinerTracesSouris(
            (m_genre == Point ? AFE_CalculerTracePointFluxI : AFE_CalculerTraceSegmentFluxI)(
                modele, m_partie.nIndFluxI, m_partie.nNumero, m_position));
    }
    Pointeur pointeur() const override {
        return m_genre == Point ? Pointeur::DeplacementPointFluxI
                                : Pointeur::DeplacementSegmentFluxI;
    }
    Edition poser(const ModeleEtude &modele) const override {
        return (m_genre == Point ? DeplacerPointFluxI : DeplacerSegmentFluxI)(modele, m_partie,
                                                                              m_position);
    }

private:
    Genre m_genre;
    PartieFluxI m_partie;
    RectLogique m_limites;
    PointLogique m_position;
};

class GlissementAncrageFluxH : public Glissement {
public:
    explicit GlissementAncrageFluxH(int nIndFluxH) : m_nIndFluxH(nIndFluxH) {}

    bool suivre(const ModeleEtude &modele, PointLogique souris) override {
        const PlaceAncrage place = GEE_RechercherPositionAncrageFluxH(modele, m_nIndFluxH, souris);
        return std::exchange(m_place, place) != m_place;
    }
    Retour retour(const ModeleEtude &modele) const override {
        return AFE_DessinerAncrageSouris(modele.geometrie, modele.tabFluxH[m_nIndFluxH],
                                         m_place.point);
    }
    Pointeur pointeur() const override { return Pointeur::DeplacementAncrageFluxH; }
    Edition poser(const ModeleEtude &modele) const override {
        return DeplacerAncrageFluxH(modele, m_nIndFluxH, m_place);
    }

private:
    int m_nIndFluxH;
    PlaceAncrage m_place;
};

class GlissementAncrageFluxV : public Glissement {
public:
    explicit GlissementAncrageFluxV(int nIndFluxV) : m_nIndFluxV(nIndFluxV) {}

    bool suivre(const ModeleEtude &modele, PointLogique souris) override {
        const PointLogique place = GEE_RechercherPositionAncrageFluxV(modele, m_nIndFluxV, souris);
        return std::exchange(m_place, place) != m_place;
    }
    Retour retour(const ModeleEtude &modele) const override {
        return AFE_DessinerAncrageSouris(modele.geometrie, modele.tabFluxV[m_nIndFluxV], m_place);
    }
    Pointeur pointeur() const override { return Pointeur::DeplacementAncrageFluxV; }
    Edition poser(const ModeleEtude &modele) const override {
        return DeplacerAncrageFluxV(modele, m_nIndFluxV, m_place);
    }

private:
    int m_nIndFluxV;
    PointLogique m_place;
};

// The label keeps its place under the pointer.
template <typename Flux> class GlissementLibelle : public Glissement {
public:
    GlissementLibelle(const ModeleEtude &modele, const Flux &flux, int nIndFlux,
                      PointLogique souris)
        : m_nIndFlux(nIndFlux)
        , m_limites(GEE_CalculerDeplacementLibelle(modele.geometrie, flux))
        , m_ecart{flux.lXLibelle - souris.x, flux.lYLibelle - souris.y} {}

    bool suivre(const ModeleEtude &, PointLogique souris) override {
        m_coin = m_limites.borner({souris.x + m_ecart.x, souris.y + m_ecart.y});
        return true;
    }
    Retour retour(const ModeleEtude &modele) const override {
        if constexpr (bHorizontal)
            return AFE_DessinerLibelleSouris(modele.tabFluxH[m_nIndFlux], m_coin);
        else
            return AFE_DessinerLibelleSouris(modele.tabFluxV[m_nIndFlux], m_coin);
    }
    Pointeur pointeur() const override {
        return bHorizontal ? Pointeur::DeplacementLibelleFluxH : Pointeur::DeplacementLibelleFluxV;
    }
    Edition poser(const ModeleEtude &modele) const override {
        return (bHorizontal ? DeplacerLibelleFluxH : DeplacerLibelleFluxV)(modele, m_nIndFlux,
                                                                           m_coin);
    }

private:
    static constexpr bool bHorizontal = std::is_same_v<Flux, tFluxH>;
    int m_nIndFlux;
    RectLogique m_limites;
    PointLogique m_ecart; // from the pointer to the label's corner
    PointLogique m_coin;
};

} // namespace

static std::unique_ptr<Glissement> rechercher(const ModeleEtude &modele, PointLogique souris) {
    if (const int f = GEE_RechercherAncrageFluxHSouris(modele, souris))
        return std::make_unique<GlissementAncrageFluxH>(f);
    if (const PartieFluxI p = GEE_RechercherPointFluxISouris(modele, souris); p.nIndFluxI)
        return std::make_unique<GlissementFluxI>(modele, GlissementFluxI::Point, p);
    if (const PartieFluxI s = GEE_RechercherSegmentFluxISouris(modele, souris); s.nIndFluxI)
        return std::make_unique<GlissementFluxI>(modele, GlissementFluxI::Segment, s);
    if (const int e = GEE_RechercherEtapeClic(modele, souris))
        return std::make_unique<GlissementEtape>(modele.tabEtapes[e], e);
    if (const int f = GEE_RechercherLibelleFluxHSouris(modele, souris))
        return std::make_unique<GlissementLibelle<tFluxH>>(modele, modele.tabFluxH[f], f, souris);
    if (const int f = GEE_RechercherAncrageFluxVSouris(modele, souris))
        return std::make_unique<GlissementAncrageFluxV>(f);
    if (const int f = GEE_RechercherLibelleFluxVSouris(modele, souris))
        return std::make_unique<GlissementLibelle<tFluxV>>(modele, modele.tabFluxV[f], f, souris);
    return nullptr;
}

std::unique_ptr<Glissement> etapes::saisir(const ModeleEtude &modele, PointLogique souris) {
    std::unique_ptr<Glissement> glissement = rechercher(modele, souris);
    if (glissement)
        glissement->suivre(modele, souris);
    return glissement;
}
