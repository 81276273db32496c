#include "templates/proprietes.h"

#include "foundation/odbc.h"

QString lireDescriptionAffaire(Connexion &connexion) {
    return connexion.selectionnerTexte(u"Select DESC_AFFAIRE From AFFAIRE"_qs);
}

void ecrireDescriptionAffaire(Connexion &connexion, const QString &strDescription) {
    connexion.executerUneLigne(u"Update AFFAIRE Set DESC_AFFAIRE=?"_qs, {strDescription});
}

void generaliserElements(Connexion &connexion, const ModeleEtude &modele) {
    connexion.executer(u"Update ETUDE Set NB_LIG_ELEMENT_ETUDE=?,LARG_ELEMENT_ETUDE=?,"
                       "COUL_ARGUMENT_ETUDE=?,COUL_CONTRE_ETUDE=?"_qs,
                       {modele.geometrie.nNbLignesElement, modele.geometrie.nLargeurElement,
                        modele.couleurs.lCouleurArgument, modele.couleurs.lCouleurContre});
}

void generaliserFlux(Connexion &connexion, const ModeleEtude &modele) {
    connexion.executer(u"Update ETUDE Set COUL_FLUXH_ETUDE=?,COUL_FLUXV_ETUDE=?"_qs,
                       {modele.couleurs.lCouleurFluxH, modele.couleurs.lCouleurFluxV});
}
