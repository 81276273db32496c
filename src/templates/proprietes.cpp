#include "templates/proprietes.h"

#include "foundation/chaines.h"
#include "foundation/odbc.h"

QString lireCommentaireEtude(Connexion &connexion, int lIdEtude) {
    return connexion.selectionnerTexte(u"Select COM_ETUDE From ETUDE Where ID_ETUDE=?"_qs,
                                       {lIdEtude});
}

void ecrireCommentaireEtude(Connexion &connexion, int lIdEtude, const QString &strCommentaire) {
    connexion.executerUneLigne(u"Update ETUDE Set COM_ETUDE=? Where ID_ETUDE=?"_qs,
                               {strCommentaire, lIdEtude});
}

QString lireDescriptionAffaire(Connexion &connexion) {
    return connexion.selectionnerTexte(u"Select DESC_AFFAIRE From AFFAIRE"_qs);
}

void ecrireDescriptionAffaire(Connexion &connexion, const QString &strDescription) {
    connexion.executerUneLigne(u"Update AFFAIRE Set DESC_AFFAIRE=?"_qs, {strDescription});
}

// The database would tell "É" from "é".
bool existeEtude(Connexion &connexion, const QString &strLibelle) {
    return std::ranges::any_of(
        connexion.selectionner(u"Select LIB_ETUDE From ETUDE"_qs).lignes,
        [&](const QStringList &ligne) { return STR_MemeLibelle(ligne.first(), strLibelle); });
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
