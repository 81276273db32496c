// Writes a new case file with the largest study, to try the program by hand.
//
//     grande_etude FILE.mdb

#include "grandplan.h"

#include "study/enregistrement.h"
#include "study/etudes.h"
#include "support/bac.h"

#include <QFileInfo>

#include <cstdio>

namespace {

// One actor for each lane.
void ajouterActeurs(Connexion &base, ModeleEtude &modele) {
    for (int nLigne = 1; nLigne <= modele.geometrie.nNbLignes; ++nLigne) {
        tActeurRangee &acteur = modele.tabActeurs[nLigne];
        acteur.lId = BAS_ObtenirIdentifiant(base, Famille::Acteur);
        acteur.strLibelle = u"Parking %1"_qs.arg(nLigne);
        base.executerUneLigne(u"Insert Into ACTEUR (ID_ACTEUR,LIB_ACTEUR) Values (?,?)"_qs,
                              {acteur.lId, acteur.strLibelle});
    }
}

void ecrire(const QString &strBase) {
    creerBaseAffaire(strBase,
                     QCoreApplication::applicationDirPath() + u"/../Base source VAREK.mdb"_qs);
    const auto base = ODBC_Connecter(u"Grande étude"_qs, strBase);
    const Utilisateur utilisateur{u"Essai"_qs, u"1"_qs};
    ModeleEtude vide;
    vide.strLibelleEtude = u"La plus grande étude"_qs;
    vide.lIdEtude = creerEtude(*base, vide.strLibelleEtude, 1, utilisateur);
    vide.lIdModele = 1;
    const Verrou verrou(base, vide.lIdEtude, utilisateur);
    modifierEtude(*base, vide, [&](ModeleEtude &modele) {
        remplirGrandPlan(modele);
        ajouterActeurs(*base, modele);
    });
}

} // namespace

int main(int argc, char **argv) {
    const QCoreApplication programme(argc, argv);
    const QStringList arguments = QCoreApplication::arguments();
    if (arguments.size() != 2 || QFileInfo::exists(arguments.at(1))) {
        std::fputs("Usage: grande_etude FILE.mdb, with a file that doesn't exist yet\n", stderr);
        return 2;
    }
    const Bac bac; // for the data source
    try {
        ecrire(QFileInfo(arguments.at(1)).absoluteFilePath());
    } catch (const Erreur &erreur) {
        std::fprintf(stderr, "%s\n", erreur.what());
        return 1;
    }
    return 0;
}
