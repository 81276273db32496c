#include "study/coherence.h"

#include "foundation/erreur.h"
#include "study/arbre.h"
#include "study/grille.h"
#include "study/sujet.h"

#include <algorithm>

namespace {

// The step has the last word, unless the edit has changed only a node that was there.
void accorderNoeud(const ModeleEtude &avant, ModeleEtude &apres, Sujet sujet) {
    const tContenu &etape = apres.tabEtapes[sujet.nIndEtape];
    const tContenu &noeud = apres.tabElements[sujet.nIndElement];
    if (etape == noeud)
        return;
    const bool bNoeudSeul = avant.tabElements.contient(sujet.nIndElement) &&
                            avant.tabEtapes.contient(sujet.nIndEtape) &&
                            contenu(avant, sujet) == etape;
    definirContenu(apres, sujet, [juste = bNoeudSeul ? noeud : etape](tContenu &c) { c = juste; });
}

// When boxes get another height, what was placed by hand beside one keeps its share of it, and what
// stands in a gap its distance to them.
void reporterHauteurs(const GeometrieEtude &avant, ModeleEtude &apres) {
    const GeometrieEtude &g = apres.geometrie;
    const double fDemi = avant.nHauteurElement / 2.0;
    const double fCroissance = double(g.nHauteurElement) / avant.nHauteurElement - 1;
    const auto reporter = [&](float &fY) {
        const double fRangee = std::nearbyint(fY), y = (fY - fRangee) * avant.nHauteurLigne;
        fY = float(fRangee + (y + std::clamp(y, -fDemi, fDemi) * fCroissance) / g.nHauteurLigne);
    };
    const auto reporterFlux = [&](auto &liste) {
        for (int f = 0; (f = liste.suivante(f));) {
            reporter(liste.modifier(f).fYAncrage);
            reporter(liste.modifier(f).fYLibelle);
        }
    };
    reporterFlux(apres.tabFluxH);
    reporterFlux(apres.tabFluxV);
    for (int l = 0; (l = apres.tabFluxI.suivante(l));) {
        for (PointGrille &p : apres.tabFluxI.modifier(l).tabPointsGrille)
            reporter(p.y);
    }
}

void verifierGrille(const ModeleEtude &modele) {
    const GeometrieEtude &g = modele.geometrie;
    bool bTient = std::none_of(modele.tabActeurs.begin() + g.nNbLignes + 1, modele.tabActeurs.end(),
                               [](const tActeurRangee &acteur) { return acteur.lId; });
    for (auto [place, etape] : modele.tabEtapes)
        bTient &= estDansGrille(g, {etape.nColonne, etape.nLigne});
    if (!bTient)
        throw Erreur(u"La grille est trop petite pour ce qui s'y trouve."_qs, u"accorderEtude"_qs);
}

} // namespace

void accorderEtude(const ModeleEtude &avant, ModeleEtude &apres) {
    verifierGrille(apres);
    const bool bReplacer = !(apres.geometrie == avant.geometrie);
    if (apres.geometrie.nHauteurElement != avant.geometrie.nHauteurElement)
        reporterHauteurs(avant.geometrie, apres);
    for (int e = 0; (e = apres.tabEtapes.suivante(e));) {
        if (bReplacer) {
            tEtape &etape = apres.tabEtapes.modifier(e);
            placerEtape(apres.geometrie, etape, etape.nColonne, etape.nLigne);
        }
        if (const Sujet sujet = sujetEtape(apres, e); sujet.nIndElement)
            accorderNoeud(avant, apres, sujet);
    }
    if (!(apres.tabElements == avant.tabElements))
        GEH_CalculerCoordonnees(apres);
}
