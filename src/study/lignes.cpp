#include "study/lignes.h"

namespace {

// The identifier of the record in a slot; none for slot 0.
template <typename T> int identifiant(const Liste<T> &liste, int nPlace) {
    return liste.contient(nPlace) ? liste[nPlace].lId : 0;
}

LigneEtude ligneEtude(const ModeleEtude &modele) {
    const GeometrieEtude &geometrie = modele.geometrie;
    const CouleursEtude &couleurs = modele.couleurs;
    return {modele.lIdEtude,           {modele.lIdModele},     modele.strLibelleEtude,
            geometrie.nNbLignes,       geometrie.nNbColonnes,  geometrie.nNbLignesElement,
            geometrie.nLargeurElement, couleurs.lCouleurFluxH, couleurs.lCouleurFluxV,
            couleurs.lCouleurArgument, couleurs.lCouleurContre};
}

int deploiement(const tElement &element) {
    return element.bDeploiementEnregistre.value_or(element.bDeploiement) ? 1 : 0;
}

LigneElement ligneElement(const ModeleEtude &modele, const tElement &element) {
    return {element.lId,
            modele.lIdEtude,
            {identifiant(modele.tabElements, element.nIndFrereSuivant)},
            element.strLibelle,
            element.strCommentaire,
            element.strCoordonnees,
            deploiement(element)};
}

void ajouterEtape(LignesEtude &lignes, const ModeleEtude &modele, const tEtape &etape) {
    LigneEtape ligne{etape.lId,       modele.lIdEtude,       0, etape.nColonne, etape.nLigne,
                     etape.nJugement, etape.strJustification};
    LigneElement commune{etape.lId,
                         modele.lIdEtude,
                         {},
                         etape.strLibelle,
                         etape.strCommentaire,
                         LigneElement::strHorsArbre.toString(),
                         {}};
    if (modele.tabElements.contient(etape.nIndElement)) {
        const tElement &noeud = modele.tabElements[etape.nIndElement];
        ligne.nPresence = 1;
        commune.lIdSuivant = {identifiant(modele.tabElements, noeud.nIndFrereSuivant)};
        commune.strCoordonnees = noeud.strCoordonnees;
        commune.nDeploiement = deploiement(noeud);
    }
    lignes.etapes.push_back(std::move(ligne));
    lignes.elements.push_back(std::move(commune));
}

// The nodes of steps are stored with their steps, and the root is not stored.
void ajouterElement(LignesEtude &lignes, const ModeleEtude &modele, const tElement &element) {
    const Renvoi pere{identifiant(modele.tabElements, element.nIndPere)};
    switch (element.nType) {
    case TypeElement::Hypothese:
        lignes.hypotheses.push_back(
            {element.lId, pere, element.nJugement, element.strJustification});
        break;
    case TypeElement::Argument:
        lignes.arguments.push_back({element.lId, pere});
        break;
    case TypeElement::Contre:
        lignes.contres.push_back({element.lId, pere});
        break;
    default:
        return;
    }
    lignes.elements.push_back(ligneElement(modele, element));
}

// Its rows also name its parent and its next sibling.
bool estInchange(const Liste<tElement> &a, const Liste<tElement> &b, int nPlace) {
    const auto meme = [&](int n) { return identifiant(a, n) == identifiant(b, n); };
    return b.contient(nPlace) && a[nPlace] == b[nPlace] && meme(a[nPlace].nIndPere) &&
           meme(a[nPlace].nIndFrereSuivant);
}

// The points from which the others follow; a short trace leaves the last columns empty.
void placerTrace(LigneFluxI &ligne, const tFluxI &lien) {
    if (lien.bTraceAuto || lien.nNbPoints < 2)
        return;
    const auto &points = lien.tabPointsGrille;
    ligne.nTraceAuto = 0;
    ligne.fX1 = points[1].x;
    ligne.fY1 = points[1].y;
    ligne.fX2 = points[2].x;
    if (lien.nNbPoints >= 4) {
        ligne.fY3 = points[3].y;
        ligne.fX4 = points[4].x;
    }
    if (lien.nNbPoints >= 6) {
        ligne.fY5 = points[5].y;
        ligne.fX6 = points[6].x;
    }
}

// The link whose row carries the manual label: the one that the flow names, while it exists.
int porteurLibelle(const ModeleEtude &modele, const tFluxH &flux) {
    return modele.tabFluxI.contient(flux.nIndFluxILibelle) ? flux.nIndFluxILibelle
                                                           : flux.nIndPremierFluxI;
}

LigneFluxI ligneFluxI(const ModeleEtude &modele, int nPlace, const tFluxI &lien) {
    LigneFluxI ligne;
    ligne.lId = lien.lId;
    ligne.lIdFluxH = identifiant(modele.tabFluxH, lien.nIndFluxH);
    ligne.lIdEtude = modele.lIdEtude;
    ligne.lIdAmont = {identifiant(modele.tabEtapes, lien.nIndEtapeAmont)};
    ligne.lIdAval = {identifiant(modele.tabEtapes, lien.nIndEtapeAval)};
    placerTrace(ligne, lien);

    const tFluxH &flux = modele.tabFluxH[lien.nIndFluxH];
    if (!flux.bPosAutoLibelle && porteurLibelle(modele, flux) == nPlace) {
        ligne.nLibelleAuto = 0;
        ligne.fXLibelle = flux.fXLibelle;
        ligne.fYLibelle = flux.fYLibelle;
    }
    if (!flux.bPosAutoAncrage && flux.nIndFluxIAncrage == nPlace) {
        ligne.nAncrageAuto = 0;
        ligne.fXAncrage = flux.fXAncrage;
        ligne.fYAncrage = flux.fYAncrage;
        ligne.nSegmentAncrage = flux.nSegmentAncrage;
    }
    return ligne;
}

LigneFluxV ligneFluxV(const ModeleEtude &modele, const tFluxV &flux) {
    LigneFluxV ligne;
    ligne.lId = flux.lId;
    ligne.lIdEtude = modele.lIdEtude;
    ligne.lIdAmont = {identifiant(modele.tabEtapes, flux.nIndEtapeAmont)};
    ligne.lIdAval = {identifiant(modele.tabEtapes, flux.nIndEtapeAval)};
    ligne.strLibelle = flux.strLibelle;
    ligne.nAvecCondition = flux.bAvecCondition;
    ligne.strCondition = flux.strCondition;
    ligne.strCommentaire = flux.strCommentaire;
    if (!flux.bPosAutoLibelle) {
        ligne.nLibelleAuto = 0;
        ligne.fXLibelle = flux.fXLibelle;
        ligne.fYLibelle = flux.fYLibelle;
    }
    if (!flux.bPosAutoAncrage) {
        ligne.nAncrageAuto = 0;
        ligne.fXAncrage = flux.fXAncrage;
        ligne.fYAncrage = flux.fYAncrage;
    }
    return ligne;
}

} // namespace

LignesEtude etablirLignes(const ModeleEtude &modele, const ModeleEtude &autre) {
    LignesEtude lignes;
    lignes.etude = ligneEtude(modele);
    for (auto [place, etape] : modele.tabEtapes)
        ajouterEtape(lignes, modele, etape);
    for (auto [place, element] : modele.tabElements) {
        if (!estInchange(modele.tabElements, autre.tabElements, place))
            ajouterElement(lignes, modele, element);
    }
    for (auto [place, flux] : modele.tabFluxH)
        lignes.fluxH.push_back({flux.lId, flux.strLibelle, flux.bAvecCondition, flux.strCondition,
                                flux.strCommentaire});
    // A link doesn't outlive its flow.
    for (auto [place, lien] : modele.tabFluxI) {
        if (modele.tabFluxH.contient(lien.nIndFluxH))
            lignes.fluxI.push_back(ligneFluxI(modele, place, lien));
    }
    for (auto [place, flux] : modele.tabFluxV)
        lignes.fluxV.push_back(ligneFluxV(modele, flux));
    for (int nRangee = 1; nRangee < modele.tabActeurs.size(); ++nRangee) {
        if (const int lIdActeur = modele.tabActeurs.at(nRangee).lId)
            lignes.rangees.push_back({lIdActeur, modele.lIdEtude, nRangee});
    }
    return lignes;
}
