#include "clipboard/duplication.h"

#include "casefile/tablesfiches.h"
#include "casefile/tablespreuves.h"
#include "clipboard/reprise.h"
#include "study/arbre.h"
#include "study/construction.h"
#include "study/enregistrement.h"
#include "study/tables.h"

namespace {

// All that makes a study.
struct Original {
    ModeleEtude modele;
    QString strCommentaire;
    QHash<int, Preuves> preuves;
    FichesCitees fiches;
    QList<Fiche> acteurs;
};

// By way of the study in memory, so that the copy has none of the rows that opening leaves out.
Original lireOriginal(Connexion &source, const DemandeOuverture &etude, const MesureTexte &mesure) {
    const Instantane instantane(source);
    const LignesEtude lignes = lireLignesEtude(source, etude, [](int) {});
    QList<int> acteurs;
    for (const LigneRangee &rangee : lignes.rangees)
        acteurs.append(rangee.lIdActeur);

    Original original;
    original.acteurs = lireFiches(source, TypeFiche::Acteur, acteurs);
    LiensAffaire liens;
    for (const Fiche &acteur : std::as_const(original.acteurs))
        liens.acteurs.append(acteur.objet());
    QStringList avertissements; // given when the study was opened
    original.modele = construireModele(lignes, liens, mesure, avertissements);
    original.strCommentaire = lireCommentaireEtude(source, etude.lIdEtude);
    original.preuves = lirePreuvesEtude(source, etude.lIdEtude);
    original.fiches = lireFichesCitees(source, original.preuves);
    return original;
}

template <typename T> void oublierIdentifiants(Liste<T> &liste) {
    for (int place = 0; (place = liste.suivante(place));)
        liste.modifier(place).lId = 0;
}

// The same study under identifiers of the target. Its records keep their slots, which thus lead
// from the old identifiers to the new.
ModeleEtude transposer(Connexion &cible, const Original &original,
                       const DemandeDuplication &demande) {
    ModeleEtude copie = original.modele;
    copie.lIdEtude = BAS_ObtenirIdentifiant(cible, Famille::Etude);
    copie.strLibelleEtude = demande.strLibelle;
    copie.lIdModele = demande.lIdModele;
    const Reprise acteurs = reprendreFiches(cible, TypeFiche::Acteur, original.acteurs);
    for (tActeurRangee &rangee : copie.tabActeurs)
        rangee.lId = acteurs.identifiants.value(rangee.lId);
    oublierIdentifiants(copie.tabEtapes);
    oublierIdentifiants(copie.tabFluxH);
    oublierIdentifiants(copie.tabFluxI);
    oublierIdentifiants(copie.tabFluxV);
    oublierIdentifiants(copie.tabElements);
    attribuerIdentifiants(cible, copie);
    GEH_CalculerCoordonnees(copie);
    return copie;
}

template <typename Ligne> void insererLignes(Connexion &cible, const std::vector<Ligne> &lignes) {
    Ecritures<Ligne> ecritures;
    for (const Ligne &ligne : lignes)
        ecritures.inserer(ligne);
    ecritures.ecrire(cible);
}

void insererTables(Connexion &cible, const auto &...lignes) {
    (insererLignes(cible, lignes), ...);
}

void DupliquerPreuves(Connexion &cible, const Original &original, const ModeleEtude &copie,
                      const RepriseCitations &reprise) {
    PreuvesElements preuves;
    const auto dupliquer = [&](const tContenu &ancien, const tContenu &nouveau) {
        preuves.append({nouveau.lId, reprise.traduire(original.preuves.value(ancien.lId))});
    };
    for (const auto [place, etape] : original.modele.tabEtapes)
        dupliquer(etape, copie.tabEtapes[place]);
    for (const auto [place, element] : original.modele.tabElements) {
        if (element.nType > TypeElement::Etape)
            dupliquer(element, copie.tabElements[place]);
    }
    ajouterPreuves(cible, preuves);
}

} // namespace

int dupliquerEtude(Connexion &source, Connexion &cible, const DemandeDuplication &demande,
                   const MesureTexte &mesure, const Progression &progression) {
    // Before the reading: inside one file, nobody can rename a witness before he is found again.
    Transaction transaction(cible);
    verifierLibelleEtude(cible, demande.strLibelle);
    const Original original = lireOriginal(source, demande.source, mesure);
    RepriseCitations reprise;
    reprise.temoins = reprendreFiches(cible, TypeFiche::Temoin, original.fiches.temoins);
    progression(40);
    reprise.pieces = reprendreFiches(cible, TypeFiche::Piece, original.fiches.pieces);
    progression(50);

    const ModeleEtude copie = transposer(cible, original, demande);
    const LignesEtude lignes = etablirLignes(copie);
    insererLignes(cible, std::vector{lignes.etude});
    ecrireCommentaireEtude(cible, copie.lIdEtude, original.strCommentaire);
    ecrireDetenteur(cible, copie.lIdEtude, demande.source.utilisateur, {});
    progression(60);
    insererTables(cible, lignes.rangees, lignes.elements, lignes.etapes);
    progression(70);
    insererTables(cible, lignes.fluxH, lignes.fluxI, lignes.fluxV);
    progression(80);
    insererTables(cible, lignes.hypotheses, lignes.arguments, lignes.contres);
    DupliquerPreuves(cible, original, copie, reprise);
    transaction.valider();
    progression(100);
    return copie.lIdEtude;
}
