#include "templates/proprietes.h"

#include "foundation/odbc.h"
#include "plans/steps/maintien.h"
#include "study/chargement.h"
#include "study/coherence.h"
#include "study/construction.h"
#include "study/enregistrement.h"

QString lireDescriptionAffaire(Connexion &connexion) {
    return connexion.selectionnerTexte(u"Select DESC_AFFAIRE From AFFAIRE"_qs);
}

void ecrireDescriptionAffaire(Connexion &connexion, const QString &strDescription) {
    connexion.executerUneLigne(u"Update AFFAIRE Set DESC_AFFAIRE=?"_qs, {strDescription});
}

// What was placed by hand in another study goes with its boxes.
static void reporterTailles(Connexion &connexion, int lIdEtude, const GeometrieEtude &tailles,
                            const MesureTexte &mesure) {
    QStringList avertissements; // given when the study is opened
    const ModeleEtude avant = construireModele(
        lireLignesEtude(connexion, {lIdEtude, {}, {}}, [](int) {}), {}, mesure, avertissements);
    ModeleEtude apres = avant;
    apres.geometrie.nNbLignesElement = tailles.nNbLignesElement;
    apres.geometrie.nLargeurElement = tailles.nLargeurElement;
    apres.geometrie.calculer(avant.geometrie.nHauteurLibelle);
    accorderEtude(avant, apres);
    maintenirPlacements(avant, apres);
    enregistrerDifference(connexion, avant, apres);
}

void generaliserElements(Connexion &connexion, const ModeleEtude &modele,
                         const MesureTexte &mesure) {
    const TableResultat etudes = connexion.selectionner(
        u"Select ID_ETUDE From ETUDE Where ID_ETUDE<>? And "
        "(NB_LIG_ELEMENT_ETUDE Is Not ? Or LARG_ELEMENT_ETUDE Is Not ?)"_qs,
        {modele.lIdEtude, modele.geometrie.nNbLignesElement, modele.geometrie.nLargeurElement});
    for (int l = 0; l < etudes.nombre(); ++l)
        reporterTailles(connexion, etudes.entier(l, 0), modele.geometrie, mesure);
    connexion.executer(u"Update ETUDE Set NB_LIG_ELEMENT_ETUDE=?,LARG_ELEMENT_ETUDE=?,"
                       "COUL_ARGUMENT_ETUDE=?,COUL_CONTRE_ETUDE=?"_qs,
                       {modele.geometrie.nNbLignesElement, modele.geometrie.nLargeurElement,
                        modele.couleurs.lCouleurArgument, modele.couleurs.lCouleurContre});
}

void generaliserFlux(Connexion &connexion, const ModeleEtude &modele) {
    connexion.executer(u"Update ETUDE Set COUL_FLUXH_ETUDE=?,COUL_FLUXV_ETUDE=?"_qs,
                       {modele.couleurs.lCouleurFluxH, modele.couleurs.lCouleurFluxV});
}
