#include "study/etudes.h"

#include "foundation/chaines.h"
#include "study/enregistrement.h"

#include <QFileInfo>
#include <QTemporaryDir>

#include <algorithm>
#include <filesystem>

#include <unistd.h>

// Colleagues work in it too: it takes the rights of any new file there, and not those of the
// source. It gets its name only when it is whole, and never that of a file made in this very
// moment.
static bool copierBase(const QString &strSource, const QString &strCopie) {
    const QTemporaryDir dossier(QFileInfo(strCopie).dir().filePath(u".varek-XXXXXX"_qs));
    QFile source(strSource), copie(dossier.filePath(u"nouvelle"_qs));
    if (!dossier.isValid() || !source.open(QFile::ReadOnly) || !copie.open(QFile::WriteOnly) ||
        copie.write(source.readAll()) != source.size() || !copie.flush() ||
        (::fsync(copie.handle()) != 0 && errno != EINVAL))
        return false;
    std::error_code erreur;
    std::filesystem::create_hard_link(QFileInfo(copie).filesystemFilePath(),
                                      QFileInfo(strCopie).filesystemFilePath(), erreur);
    return !erreur || copie.rename(strCopie); // some disks know no links
}

void creerBaseAffaire(const QString &strBase, const QString &strBaseSource) {
    std::error_code absente;
    if (std::filesystem::equivalent(QFileInfo(strBase).filesystemFilePath(),
                                    QFileInfo(strBaseSource).filesystemFilePath(), absente))
        throw Erreur(u"La base de données ["_qs + strBase +
                         u"] sert à créer les affaires : elle ne peut pas en être une."_qs,
                     u"Creer"_qs);
    if (QFile::exists(strBase))
        return;
    // The database would take what was cut short in another file for an edit of this one.
    if (QFileInfo(strBase + u"-journal"_qs).size() > 0)
        throw Erreur(u"Impossible de créer la base de données ["_qs + strBase +
                         u"] : le fichier \"-journal\" d'une ancienne affaire de ce nom est encore "
                         "dans son dossier. Choisissez un autre nom."_qs,
                     u"Creer"_qs);
    if (!QFile::exists(strBaseSource))
        throw Erreur(u"Impossible de créer une nouvelle base de données Affaire Q7300. La base de "
                     "données source ["_qs +
                         strBaseSource + u"] n'existe pas."_qs,
                     u"Creer"_qs);
    // Another user may have made it in this very moment: then it is there to be used.
    if (!copierBase(strBaseSource, strBase) && !QFile::exists(strBase))
        throw Erreur(u"Impossible de créer la base de données ["_qs + strBase +
                         u"] : vérifiez vos droits sur son dossier, et la place sur le disque."_qs,
                     u"Creer"_qs);
}

QList<EtudeListee> lireEtudes(Connexion &connexion) {
    const TableResultat table =
        connexion.selectionner(u"Select ID_ETUDE,LIB_ETUDE,ID_MODELE From ETUDE"_qs);
    QList<EtudeListee> etudes;
    for (int l = 0; l < table.nombre(); ++l)
        etudes.append({table.entier(l, 0), table.texte(l, 1), table.entier(l, 2)});
    return etudes;
}

// The database would tell "É" from "é".
bool existeEtude(Connexion &connexion, const QString &strLibelle) {
    return std::ranges::any_of(lireEtudes(connexion), [&](const EtudeListee &etude) {
        return STR_MemeLibelle(etude.strLibelle, strLibelle);
    });
}

void verifierLibelleEtude(Connexion &connexion, const QString &strLibelle) {
    if (existeEtude(connexion, strLibelle))
        throw Erreur(strLibelleEtudePris.toString(), u"Creer"_qs);
}

int creerEtude(Connexion &connexion, const QString &strLibelle, int lIdModele,
               const Utilisateur &utilisateur) {
    Transaction transaction(connexion);
    verifierLibelleEtude(connexion, strLibelle);
    const int lIdEtude = BAS_ObtenirIdentifiant(connexion, Famille::Etude);
    connexion.executerUneLigne(
        u"Insert Into ETUDE (ID_ETUDE,ID_MODELE,LIB_ETUDE,NOM_CONNECTE_ETUDE,ID_CONNECTE_ETUDE) "
        "Values (?,?,?,?,?)"_qs,
        {lIdEtude, lIdModele ? QVariant(lIdModele) : QVariant(), strLibelle, utilisateur.strNom,
         utilisateur.marque()});
    transaction.valider();
    return lIdEtude;
}

QString lireCommentaireEtude(Connexion &connexion, int lIdEtude) {
    return connexion.selectionnerTexte(u"Select COM_ETUDE From ETUDE Where ID_ETUDE=?"_qs,
                                       {lIdEtude});
}

void ecrireCommentaireEtude(Connexion &connexion, int lIdEtude, const QString &strCommentaire) {
    connexion.executerUneLigne(u"Update ETUDE Set COM_ETUDE=? Where ID_ETUDE=?"_qs,
                               {strCommentaire, lIdEtude});
}

void verifierDestruction(Connexion &connexion, int lIdEtude, const QString &strLibelle,
                         const Utilisateur &utilisateur) {
    // Refused in a read-only file, although it changes nothing.
    connexion.executer(u"Update ETUDE Set LIB_ETUDE=LIB_ETUDE Where 0"_qs);
    const Detenteur detenteur = lireDetenteur(connexion, lIdEtude, strLibelle);
    const QString strActuel =
        connexion.selectionnerTexte(u"Select LIB_ETUDE From ETUDE Where ID_ETUDE=?"_qs, {lIdEtude});
    if (!detenteur.laisse(utilisateur))
        throw Erreur(u"L'étude <"_qs + strActuel + u"> est ouverte par l'utilisateur "_qs +
                         detenteur.texte() + u". Vous ne pouvez pas la détruire."_qs,
                     u"Detruire"_qs);
    // The user chose it by its label, which may come from his recent studies.
    if (!STR_MemeLibelle(strActuel, strLibelle))
        throw Erreur(u"L'étude <%1> a changé de libellé, ou une autre a pris sa place : c'est "
                     "maintenant <%2>. Elle n'a pas été détruite. Pour la détruire, choisissez-la "
                     "dans l'onglet \"Existant\"."_qs.arg(strLibelle, strActuel),
                     u"Detruire"_qs);
}

void detruireEtude(Connexion &connexion, int lIdEtude, const QString &strLibelle,
                   const Utilisateur &utilisateur, const Progression &progression) {
    progression(30);
    // The file is reserved from here on: nobody can open the study between the test and its end.
    Transaction transaction(connexion);
    verifierDestruction(connexion, lIdEtude, strLibelle, utilisateur);
    progression(40);
    connexion.executerUneLigne(u"Delete From ETUDE Where ID_ETUDE=?"_qs, {lIdEtude});
    progression(60);
    connexion.executer(u"Delete From FLUXH Where ID_FLUXH Not In (Select ID_FLUXH From FLUXI)"_qs);
    progression(70);
    DetruireTemoignagesCaracteristiquesNonUtilises(connexion);
    progression(90);
    transaction.valider();
}
