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

// Testimonies and characteristics go with the last elements that cite them.
void detruireComplements(Connexion &connexion, const QList<int> &elements) {
    const QString strDetruits = tables::parmi(u"ID_ELEMENT"_qs);
    const QVariantList valeurs(2, tables::ensemble(elements));
    const QString strSQL =
        u"Delete From %2 Where ID_%2 In (Select ID_%2 From R_ELEMENT_%1 Where ID_%2 In "
        "(Select ID_%2 From R_ELEMENT_%1 Where %3) "
        "Group By ID_%2 Having Min(%3))"_qs;
    connexion.executer(strSQL.arg(u"TEMOIN"_qs, u"TEMOIGNAGE"_qs, strDetruits), valeurs);
    connexion.executer(strSQL.arg(u"PIECE"_qs, u"CARACTERISTIQUE"_qs, strDetruits), valeurs);
}

template <typename Ligne>
void enregistrerTable(Connexion &connexion, const std::vector<Ligne> &avant,
                      const std::vector<Ligne> &apres) {
    QHash<int, const Ligne *> anciennes;
    anciennes.reserve(qsizetype(avant.size()));
    for (const Ligne &ligne : avant)
        anciennes.insert(ligne.lId, &ligne);
    Ecritures<Ligne> ecritures;
    for (const Ligne &ligne : apres) {
        const Ligne *ancienne = anciennes.take(ligne.lId);
        if (!ancienne) {
            ecritures.inserer(ligne);
        } else if (!(*ancienne == ligne)) {
            Ligne a = *ancienne, b = ligne;
            accorder(a, b);
            ecritures.modifier(a, b);
        }
    }
    if (!bSuitElement<Ligne>) {
        for (const Ligne *ligne : anciennes)
            ecritures.supprimer(ligne->lId);
    }
    if (std::is_same_v<Ligne, LigneElement> && !anciennes.isEmpty())
        detruireComplements(connexion, anciennes.keys());
    ecritures.ecrire(connexion);
}

// A lane is written as a whole: an old file may hold several rows for one.
void enregistrerRangees(Connexion &connexion, const ModeleEtude &avant, const ModeleEtude &apres) {
    Ecritures<LigneRangee> nouvelles;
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
            nouvelles.inserer({lNouveau, apres.lIdEtude, nRangee});
    }
    nouvelles.ecrire(connexion);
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

// To the records after the slot nApres. `famille` is one for all, or tells that of each.
template <typename T, typename F>
void attribuer(Connexion &connexion, Liste<T> &liste, F famille, int nApres = 0) {
    QList<int> places;
    QList<Famille> familles;
    for (int place = nApres; (place = liste.suivante(place));) {
        if (liste[place].lId)
            continue;
        places.append(place);
        if constexpr (std::is_same_v<F, Famille>)
            familles.append(famille);
        else
            familles.append(famille(liste[place]));
    }
    if (places.isEmpty())
        return;
    int lId = BAS_ObtenirIdentifiants(connexion, familles);
    for (const int place : places)
        liste.modifier(place).lId = lId++;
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
    attribuer(connexion, modele.tabElements, familleElement, ModeleEtude::nRacine);
}

void enregistrerDifference(Connexion &connexion, const ModeleEtude &avant,
                           const ModeleEtude &apres) {
    const LignesEtude a = etablirLignes(avant, apres), b = etablirLignes(apres, avant);
    Ecritures<LigneEtude> etude;
    etude.modifier(a.etude, b.etude);
    etude.ecrire(connexion);
    enregistrerTable(connexion, a.elements, b.elements);
    enregistrerTable(connexion, a.etapes, b.etapes);
    enregistrerTable(connexion, a.hypotheses, b.hypotheses);
    enregistrerTable(connexion, a.arguments, b.arguments);
    enregistrerTable(connexion, a.contres, b.contres);
    enregistrerTable(connexion, a.fluxH, b.fluxH);
    enregistrerTable(connexion, a.fluxI, b.fluxI);
    enregistrerTable(connexion, a.fluxV, b.fluxV);
    enregistrerRangees(connexion, avant, apres);
}

void DetruireTemoignagesCaracteristiquesNonUtilises(Connexion &connexion) {
    connexion.executer(u"Delete From TEMOIGNAGE Where ID_TEMOIGNAGE Not In (Select ID_TEMOIGNAGE "
                       "From R_ELEMENT_TEMOIN Where ID_TEMOIGNAGE Is Not Null)"_qs);
    connexion.executer(
        u"Delete From CARACTERISTIQUE Where ID_CARACTERISTIQUE Not In (Select ID_CARACTERISTIQUE "
        "From R_ELEMENT_PIECE Where ID_CARACTERISTIQUE Is Not Null)"_qs);
}
