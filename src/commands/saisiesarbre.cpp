#include "commands/saisiesarbre.h"

#include "commands/saisiesetapes.h"
#include "dialogs/dialoguesujet.h"
#include "foundation/chaines.h"
#include "plans/drawing/boite.h"
#include "plans/drawing/surface_qt.h"
#include "plans/hypotheses/commandesarbre.h"
#include "plans/hypotheses/textes.h"
#include "workbench/atelier.h"

namespace {

bool estSurPlace(const Atelier &atelier, bool bCtrl) {
    return bCtrl && atelier.planHypotheses()->vue().estNaturelle();
}

void editerElement(Atelier &atelier, int nIndElement) {
    const ModeleEtude &modele = atelier.modele();
    const tElement &element = modele.tabElements[nIndElement];
    const GeometrieEtude &g = modele.geometrie;
    const RectLogique boite = cadreBoite(g, element.lX, element.lY);
    atelier.editerSurPlace({u"ediModificationElement"_qs,
                            atelier.planHypotheses()->image(),
                            {boite.gauche - 1, boite.haut - 3},
                            {g.nLargeurElement + 2, g.nHauteurElement + 6},
                            element.strLibelle,
                            couleurQt(couleurElement(modele, element, atelier.options()))},
                           [&modele, sujet = sujetElement(modele, nIndElement)](
                               const QString &str) { return renommerSujet(modele, sujet, str); });
}

} // namespace

void CreerElement(Atelier &atelier, int nIndElement, bool bFrere, bool bCtrl) {
    const ModeleEtude &modele = atelier.modele();
    const auto creer = [&](const TexteObjet &texte) {
        return (bFrere ? CreerElementFrere : CreerElementFils)(modele, nIndElement, texte);
    };
    const int nIndPere = bFrere ? modele.tabElements[nIndElement].nIndPere : nIndElement;
    if (const Edition edition = creer({}); !edition.aUnEffet()) {
        atelier.etude().executer(edition);
    } else if (estSurPlace(atelier, bCtrl)) {
        const QString strNouveau =
            modele.Chaines.mot(conceptFils(modele, nIndPere), Tournure::Nouveau);
        if (atelier.etude().executer(creer({STR_Majuscule(strNouveau), {}})))
            editerElement(atelier, modele.tabElements.dernierePlace());
    } else {
        dlgElement dialogue(modele, nIndPere, 0, &atelier);
        atelier.saisir(dialogue, [&] { return creer(dialogue.texte()); });
    }
}

void ModifierElement(Atelier &atelier, int nIndElement, bool bCtrl) {
    const ModeleEtude &modele = atelier.modele();
    const Sujet sujet = sujetElement(modele, nIndElement);
    if (estSurPlace(atelier, bCtrl)) {
        editerElement(atelier, nIndElement);
    } else if (sujet.nIndEtape) {
        ModifierEtape(atelier, sujet.nIndEtape, false);
    } else {
        dlgElement dialogue(modele, pereSujet(modele, sujet), nIndElement, &atelier);
        atelier.saisir(dialogue, [&] { return modifierSujet(sujet, dialogue.texte()); });
    }
}
