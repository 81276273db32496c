#include "study/enregistrement.h"

#include "study/coherence.h"
#include "study/tables.h"

#include <QHash>

namespace {

// The file deletes these rows with the row of ELEMENT that has the same key.
template <typename Ligne>
constexpr bool bSuitElement =
    std::is_same_v<Ligne, LigneEtape> || std::is_same_v<Ligne, LigneHypothese> ||
    std::is_same_v<Ligne, LigneArgument> || std::is_same_v<Ligne, LigneContre>;

// The file knows more than the study in memory of a step outside the tree.
template <typename Ligne> void accorder(Ligne &, Ligne &) {}

// It may still name a next sibling, which would lead the tree astray when it comes back.
void accorder(LigneElement &avant, LigneElement &apres) {
    if (avant.strCoordonnees == LigneElement::strHorsArbre &&
        apres.strCoordonnees != LigneElement::strHorsArbre)
        avant.lIdSuivant = {-1};
}

// Answers whether rows were deleted.
template <typename Ligne>
bool enregistrerTable(Connexion &connexion, const std::vector<Ligne> &avant,
                      const std::vector<Ligne> &apres) {
    QHash<int, const Ligne *> anciennes;
    anciennes.reserve(qsizetype(avant.size()));
    for (const Ligne &ligne : avant)
        anciennes.insert(ligne.lId, &ligne);
    for (const Ligne &ligne : apres) {
        const Ligne *ancienne = anciennes.take(ligne.lId);
        if (!ancienne) {
            insererLigne(connexion, ligne);
        } else if (!(*ancienne == ligne)) {
            Ligne a = *ancienne, b = ligne;
            accorder(a, b);
            modifierLigne(connexion, a, b);
        }
    }
    if (!bSuitElement<Ligne>) {
        for (const Ligne &ligne : avant) {
            if (anciennes.contains(ligne.lId))
                supprimerLigne<Ligne>(connexion, ligne.lId);
        }
    }
    return !anciennes.isEmpty();
}

// A lane is written as a whole: an old file may hold several rows for one.
void enregistrerRangees(Connexion &connexion, const ModeleEtude &avant, const ModeleEtude &apres) {
    for (int nRangee = 1; nRangee <= ModeleEtude::nNbRangees; ++nRangee) {
        const int lAncien = avant.tabActeurs.at(nRangee).lId;
        const int lNouveau = apres.tabActeurs.at(nRangee).lId;
        if (lAncien == lNouveau)
            continue;
        const int nSupprimees = connexion.executer(
            u"Delete From R_ETUDE_ACTEUR Where ID_ETUDE=? And POS_Y_ACTEUR_REA=?"_qs,
            {apres.lIdEtude, nRangee});
        if (lAncien && !nSupprimees)
            throw ErreurLigneAbsente(
                u"L'acteur de la rangée %1 n'y est plus dans la base de données."_qs.arg(nRangee),
                u"enregistrerDifference"_qs);
        if (lNouveau)
            insererLigne(connexion, LigneRangee{lNouveau, apres.lIdEtude, nRangee});
    }
}

template <typename T> void attribuer(Connexion &connexion, Liste<T> &liste, Famille famille) {
    for (int place = liste.suivante(0); place; place = liste.suivante(place)) {
        if (!liste[place].lId)
            liste.modifier(place).lId = BAS_ObtenirIdentifiant(connexion, famille);
    }
}

Famille familleElement(const tElement &element) {
    switch (element.nType) {
    case TypeElement::Hypothese:
        return Famille::Hypothese;
    case TypeElement::Argument:
        return Famille::Argument;
    default:
        return Famille::Contre;
    }
}

} // namespace

ModeleEtude modifierEtude(Connexion &connexion, const ModeleEtude &modele,
                          const Planification &planifier, const Planification &tracer,
                          const Ecriture &ecrire) {
    Transaction transaction(connexion);
    ModeleEtude apres = modele;
    if (planifier)
        planifier(apres);
    attribuerIdentifiants(connexion, apres);
    if (ecrire)
        ecrire(connexion, apres);
    accorderEtude(modele, apres);
    if (tracer)
        tracer(apres);
    enregistrerDifference(connexion, modele, apres);
    transaction.valider();
    return apres;
}

void attribuerIdentifiants(Connexion &connexion, ModeleEtude &modele) {
    attribuer(connexion, modele.tabEtapes, Famille::Etape);
    attribuer(connexion, modele.tabFluxH, Famille::FluxH);
    attribuer(connexion, modele.tabFluxI, Famille::FluxI);
    attribuer(connexion, modele.tabFluxV, Famille::FluxV);
    // A step and its node share one identifier.
    for (auto [place, etape] : modele.tabEtapes) {
        if (etape.nIndElement && modele.tabElements[etape.nIndElement].lId != etape.lId)
            modele.tabElements.modifier(etape.nIndElement).lId = etape.lId;
    }
    for (int place = modele.tabElements.suivante(ModeleEtude::nRacine); place;
         place = modele.tabElements.suivante(place)) {
        const tElement &element = modele.tabElements[place];
        if (!element.lId)
            modele.tabElements.modifier(place).lId =
                BAS_ObtenirIdentifiant(connexion, familleElement(element));
    }
}

void enregistrerDifference(Connexion &connexion, const ModeleEtude &avant,
                           const ModeleEtude &apres) {
    const LignesEtude a = etablirLignes(avant), b = etablirLignes(apres);
    modifierLigne(connexion, a.etude, b.etude);
    const bool bElementsDetruits = enregistrerTable(connexion, a.elements, b.elements);
    enregistrerTable(connexion, a.etapes, b.etapes);
    enregistrerTable(connexion, a.hypotheses, b.hypotheses);
    enregistrerTable(connexion, a.arguments, b.arguments);
    enregistrerTable(connexion, a.contres, b.contres);
    enregistrerTable(connexion, a.fluxH, b.fluxH);
    enregistrerTable(connexion, a.fluxI, b.fluxI);
    enregistrerTable(connexion, a.fluxV, b.fluxV);
    enregistrerRangees(connexion, avant, apres);
    if (bElementsDetruits)
        DetruireTemoignagesCaracteristiquesNonUtilises(connexion);
}

void DetruireTemoignagesCaracteristiquesNonUtilises(Connexion &connexion) {
    connexion.executer(u"Delete From TEMOIGNAGE Where ID_TEMOIGNAGE Not In (Select ID_TEMOIGNAGE "
                       "From R_ELEMENT_TEMOIN Where ID_TEMOIGNAGE Is Not Null)"_qs);
    connexion.executer(
        u"Delete From CARACTERISTIQUE Where ID_CARACTERISTIQUE Not In (Select ID_CARACTERISTIQUE "
        "From R_ELEMENT_PIECE Where ID_CARACTERISTIQUE Is Not Null)"_qs);
}
