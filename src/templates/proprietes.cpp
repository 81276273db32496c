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

// The study with other boxes, and what was placed by hand at them.
static ModeleEtude redimensionner(const ModeleEtude &avant, const GeometrieEtude &tailles) {
    ModeleEtude apres = avant;
    apres.geometrie.nNbLignesElement = tailles.nNbLignesElement;
    apres.geometrie.nLargeurElement = tailles.nLargeurElement;
    apres.geometrie.calculer(avant.geometrie.nHauteurLibelle);
    accorderEtude(avant, apres);
    maintenirPlacements(avant, apres);
    return apres;
}

static void reporterTailles(Connexion &connexion, int lIdEtude, const GeometrieEtude &tailles,
                            const MesureTexte &mesure) {
    const LignesEtude lignes = lireLignesEtude(connexion, {lIdEtude, {}, {}}, [](int) {});
    ModeleEtude avant, apres;
    QStringList avertissements; // given when the study is opened
    try {
        avant = construireModele(lignes, {}, mesure, avertissements);
        apres = redimensionner(avant, tailles);
    } catch (const Erreur &) {
        return; // it can't be opened either, and must not keep the others from their new boxes
    }
    enregistrerDifference(connexion, avant, apres);
}

void generaliserElements(Connexion &connexion, const ModeleEtude &modele,
                         const MesureTexte &mesure) {
    // Only those with something placed by hand have to be read.
    const TableResultat etudes = connexion.selectionner(
        u"Select ID_ETUDE From ETUDE Where ID_ETUDE<>? And "
        "(NB_LIG_ELEMENT_ETUDE Is Not ? Or LARG_ELEMENT_ETUDE Is Not ?) And ID_ETUDE In ("
        "Select ID_ETUDE From FLUXI Where "
        "(TRACE_AUTO_FLUXI And POS_AUTO_LIB_FLUXI And POS_AUTO_ANCR_FLUXI) Is Not 1 Union "
        "Select ID_ETUDE From FLUXV Where "
        "(POS_AUTO_LIB_FLUXV And POS_AUTO_ANCR_FLUXV) Is Not 1)"_qs,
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
