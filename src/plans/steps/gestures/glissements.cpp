#include "plans/steps/gestures/glissements.h"

#include "plans/drawing/retouretapes.h"
#include "plans/steps/commandesetapes.h"
#include "plans/steps/commandestraces.h"
#include "plans/steps/limites.h"
#include "plans/steps/modifications.h"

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

class GlissementAncrage : public Glissement {
public:
    explicit GlissementAncrage(const FluxChoisi &flux) : m_flux(flux) {}

    bool suivre(const ModeleEtude &modele, PointLogique souris) override {
        const PlaceAncrage place =
            m_flux.nIndFluxV ? PlaceAncrage{.point = GEE_RechercherPositionAncrageFluxV(
                                                modele, m_flux.nIndFluxV, souris)}
                             : GEE_RechercherPositionAncrageFluxH(modele, m_flux.nIndFluxH, souris);
        return std::exchange(m_place, place) != m_place;
    }
    Retour retour(const ModeleEtude &modele) const override {
        return AFE_DessinerAncrageSouris(modele.geometrie, m_flux.textes(modele), m_place.point);
    }
    Pointeur pointeur() const override {
        return m_flux.nIndFluxV ? Pointeur::DeplacementAncrageFluxV
                                : Pointeur::DeplacementAncrageFluxH;
    }
    Edition poser(const ModeleEtude &modele) const override {
        return m_flux.nIndFluxV ? DeplacerAncrageFluxV(modele, m_flux.nIndFluxV, m_place.point)
                                : DeplacerAncrageFluxH(modele, m_flux.nIndFluxH, m_place);
    }

private:
    FluxChoisi m_flux;
    PlaceAncrage m_place;
};

// The label keeps its place under the pointer.
class GlissementLibelle : public Glissement {
public:
    GlissementLibelle(const ModeleEtude &modele, const FluxChoisi &flux, PointLogique souris)
        : m_flux(flux)
        , m_limites(GEE_CalculerDeplacementLibelle(modele.geometrie, flux.textes(modele)))
        , m_ecart{flux.textes(modele).lXLibelle - souris.x,
                  flux.textes(modele).lYLibelle - souris.y} {}

    bool suivre(const ModeleEtude &, PointLogique souris) override {
        m_coin = m_limites.borner({souris.x + m_ecart.x, souris.y + m_ecart.y});
        return true;
    }
    Retour retour(const ModeleEtude &modele) const override {
        return AFE_DessinerLibelleSouris(m_flux.textes(modele), m_coin);
    }
    Pointeur pointeur() const override {
        return m_flux.nIndFluxV ? Pointeur::DeplacementLibelleFluxV
                                : Pointeur::DeplacementLibelleFluxH;
    }
    Edition poser(const ModeleEtude &modele) const override {
        return m_flux.nIndFluxV ? DeplacerLibelleFluxV(modele, m_flux.nIndFluxV, m_coin)
                                : DeplacerLibelleFluxH(modele, m_flux.nIndFluxH, m_coin);
    }

private:
    FluxChoisi m_flux;
    RectLogique m_limites;
    PointLogique m_ecart; // from the pointer to the label's corner
    PointLogique m_coin;
};

} // namespace

static std::unique_ptr<Glissement> rechercher(const ModeleEtude &modele, PointLogique souris) {
    if (const int f = GEE_RechercherAncrageFluxHSouris(modele, souris))
        return std::make_unique<GlissementAncrage>(FluxChoisi{.nIndFluxH = f});
    if (const PartieFluxI p = GEE_RechercherPointFluxISouris(modele, souris); p.nIndFluxI)
        return std::make_unique<GlissementFluxI>(modele, GlissementFluxI::Point, p);
    if (const PartieFluxI s = GEE_RechercherSegmentFluxISouris(modele, souris); s.nIndFluxI)
        return std::make_unique<GlissementFluxI>(modele, GlissementFluxI::Segment, s);
    if (const int e = GEE_RechercherEtapeClic(modele, souris))
        return std::make_unique<GlissementEtape>(modele.tabEtapes[e], e);
    if (const int f = GEE_RechercherLibelleFluxHSouris(modele, souris))
        return std::make_unique<GlissementLibelle>(modele, FluxChoisi{.nIndFluxH = f}, souris);
    if (const int f = GEE_RechercherAncrageFluxVSouris(modele, souris))
        return std::make_unique<GlissementAncrage>(FluxChoisi{.nIndFluxV = f});
    if (const int f = GEE_RechercherLibelleFluxVSouris(modele, souris))
        return std::make_unique<GlissementLibelle>(modele, FluxChoisi{.nIndFluxV = f}, souris);
    return nullptr;
}

std::unique_ptr<Glissement> etapes::saisir(const ModeleEtude &modele, PointLogique souris) {
    std::unique_ptr<Glissement> glissement = rechercher(modele, souris);
    if (glissement)
        glissement->suivre(modele, souris);
    return glissement;
}
