#include "study/sujet.h"

Sujet sujetEtape(const ModeleEtude &modele, int nIndEtape) {
    return {nIndEtape, modele.tabEtapes[nIndEtape].nIndElement};
}

Sujet sujetElement(const ModeleEtude &modele, int nIndElement) {
    if (modele.tabElements[nIndElement].nType == TypeElement::Etape) {
        for (auto [nIndEtape, etape] : modele.tabEtapes) {
            if (etape.nIndElement == nIndElement)
                return {nIndEtape, nIndElement};
        }
    }
    return {0, nIndElement};
}

TypeElement typeSujet(const ModeleEtude &modele, Sujet sujet) {
    return sujet.nIndEtape ? TypeElement::Etape
                           : TypeElement(modele.tabElements[sujet.nIndElement].nType);
}

const tContenu &contenu(const ModeleEtude &modele, Sujet sujet) {
    if (sujet.nIndEtape)
        return modele.tabEtapes[sujet.nIndEtape];
    return modele.tabElements[sujet.nIndElement];
}

void definirContenu(ModeleEtude &modele, Sujet sujet,
                    const std::function<void(tContenu &)> &changer) {
    tContenu nouveau = contenu(modele, sujet);
    changer(nouveau);
    if (sujet.nIndEtape)
        static_cast<tContenu &>(modele.tabEtapes.modifier(sujet.nIndEtape)) = nouveau;
    if (sujet.nIndElement)
        static_cast<tContenu &>(modele.tabElements.modifier(sujet.nIndElement)) = nouveau;
}
