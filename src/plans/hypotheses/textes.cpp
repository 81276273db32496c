#include "plans/hypotheses/textes.h"

#include "foundation/chaines.h"
#include "plans/steps/recherches.h"
#include "study/arbre.h"

int pereSujet(const ModeleEtude &modele, Sujet sujet) {
    return sujet.nIndEtape ? ModeleEtude::nRacine : modele.tabElements[sujet.nIndElement].nIndPere;
}

Concept conceptFils(const ModeleEtude &modele, int nIndPere) {
    return conceptElement(modele.tabElements[nIndPere].nType + 1);
}

bool estLibellePris(const ModeleEtude &modele, int nIndPere, const QString &strLibelle) {
    if (nIndPere == ModeleEtude::nRacine)
        return GEE_RechercherEtapeLibelle(modele, strLibelle);
    return std::ranges::any_of(listerFils(modele, nIndPere), [&](int f) {
        return STR_MemeLibelle(modele.tabElements[f].strLibelle, strLibelle);
    });
}

Edition modifierSujet(Sujet sujet, const TexteObjet &texte) {
    return Edition::de([sujet, texte](ModeleEtude &m) {
        definirContenu(m, sujet, [&texte](tContenu &contenu) {
            contenu.strLibelle = texte.strLibelle;
            contenu.strCommentaire = texte.strCommentaire;
        });
    });
}

Edition renommerSujet(const ModeleEtude &modele, Sujet sujet, const QString &strLibelle) {
    const tContenu &avant = contenu(modele, sujet);
    const auto mot = [&](Tournure tournure) {
        return modele.Chaines.mot(conceptElement(typeSujet(modele, sujet)), tournure);
    };
    if (strLibelle == avant.strLibelle)
        return {};
    if (strLibelle.isEmpty())
        return Edition::refus(
            composer(u"%^1 possède un libellé.", modele.Chaines, {mot(Tournure::Un)}),
            Genre::Exclamation);

    QString strQuestion;
    if (!STR_MemeLibelle(strLibelle, avant.strLibelle) &&
        estLibellePris(modele, pereSujet(modele, sujet), strLibelle))
        strQuestion =
            composer(u"Ce libellé existe déjà pour %1. Souhaitez-vous modifier tout de même %2 ?",
                     modele.Chaines, {mot(Tournure::UnAutre), mot(Tournure::Le)});
    return modifierSujet(sujet, {strLibelle, avant.strCommentaire}).avecQuestion(strQuestion);
}
