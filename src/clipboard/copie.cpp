#include "clipboard/copie.h"

#include "casefile/tablespreuves.h"
#include "clipboard/reprise.h"
#include "study/arbre.h"

namespace {

// Without the proofs. `identifiants` learns those of the elements.
ElementCopie copierBranche(const ModeleEtude &modele, int nIndElement, QList<int> &identifiants) {
    const tElement &element = modele.tabElements[nIndElement];
    identifiants.append(element.lId);
    ElementCopie copie{nIndElement, element};
    for (const int nIndFils : filsDeployes(modele, nIndElement))
        copie.fils.append(copierBranche(modele, nIndFils, identifiants));
    return copie;
}

void joindrePreuves(ElementCopie &element, const QHash<int, Preuves> &preuves) {
    element.preuves = preuves.value(element.contenu.lId);
    for (ElementCopie &fils : element.fils)
        joindrePreuves(fils, preuves);
}

} // namespace

FormatInterne copierSujet(Connexion &connexion, const ModeleEtude &modele, Sujet sujet) {
    FormatInterne copie{formatElement(typeSujet(modele, sujet))};
    QList<int> identifiants;
    copie.bPresence = sujet.nIndElement != 0;
    if (copie.bPresence) {
        copie.tete = copierBranche(modele, sujet.nIndElement, identifiants);
        copie.nIndPere = modele.tabElements[sujet.nIndElement].nIndPere;
        copie.nIndSuivant = modele.tabElements[sujet.nIndElement].nIndFrereSuivant;
    } else {
        copie.tete = {sujet.nIndEtape, contenu(modele, sujet)};
        identifiants = {copie.tete.contenu.lId};
    }

    const Instantane instantane(connexion);
    const QHash<int, Preuves> preuves = lirePreuvesElements(connexion, identifiants);
    joindrePreuves(copie.tete, preuves);
    copie.fiches = lireFichesCitees(connexion, preuves);
    return copie;
}

FormatInterne copierFiches(Connexion &connexion, TypeFiche type, int lIdElement) {
    const Instantane instantane(connexion);
    FichesCitees fiches = lireFichesCitees(connexion, lirePreuvesElements(connexion, {lIdElement}));
    (type == TypeFiche::Temoin ? fiches.pieces : fiches.temoins).clear();
    return {formatFiches(type), fiches};
}
