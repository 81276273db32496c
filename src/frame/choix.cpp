#include "frame/choix.h"

#include "foundation/chaines.h"
#include "foundation/odbc.h"
#include "study/etudes.h"

#include <QDir>
#include <QFileInfo>

#include <algorithm>

static QList<tEtudeRecente> ChargerListeEtudes(Connexion &base, const QList<tModele> &modeles) {
    QList<tEtudeRecente> etudes;
    for (const EtudeListee &etude : lireEtudes(base)) {
        const auto modele = std::ranges::find(modeles, etude.lIdModele, &tModele::lIdModele);
        etudes.append({etude.lId, etude.strLibelle, base.chemin(),
                       (modele != modeles.end() ? *modele : modeles.first()).strLibelleModele});
    }
    return etudes;
}

// Says what is wrong with a path before its file is looked at.
static QString verifierChemin(const QString &strDossier, const QString &strNom) {
    if (strDossier.isEmpty())
        return u"Vous devez localiser votre base de données."_qs;
    if (!QFileInfo(strDossier).isDir())
        return u"Le répertoire [%1] est incorrect ou inexistant."_qs.arg(strDossier);
    const qsizetype nLongueur = strDossier.size() + strNom.size();
    if (nLongueur >= 5 && !strNom.endsWith(u".mdb"_qs, Qt::CaseInsensitive))
        return u"Le fichier [%1] n'est pas une base de données (*.mdb)."_qs.arg(strNom);
    // A case that has such a name already opens all the same.
    if (nLongueur < 5 || (!FIC_VerifierNom(strNom) && !QFileInfo::exists(strDossier + strNom)))
        return u"Le nom du fichier [%1] n'est pas valide."_qs.arg(strNom);
    return {};
}

ContenuBase examinerBase(const QString &strChemin, bool bACreer, const QList<tModele> &modeles) {
    const qsizetype nNom = strChemin.lastIndexOf(u'/') + 1;
    const QString strDossier = strChemin.left(nNom);
    const QString strNom = strChemin.mid(nNom);
    ContenuBase contenu;
    contenu.strMessage = verifierChemin(strDossier, strNom);
    if (!contenu.strMessage.isEmpty())
        return contenu;

    if (!QFileInfo::exists(strChemin)) {
        if (!bACreer)
            return {};
        return {true,
                QDir(QFileInfo(strDossier).canonicalFilePath()).filePath(strNom),
                u"La base de données [%1] n'existe pas. Elle sera créée."_qs.arg(strChemin),
                {}};
    }
    try {
        const QString strBase = QFileInfo(strChemin).canonicalFilePath();
        const auto base = connecterAffaire(strBase, u"Ouverture Etude VAREK"_qs);
        return {true, strBase, {}, ChargerListeEtudes(*base, modeles)};
    } catch (const ErreurODBC &erreur) {
        const bool bPasUneBase = erreur.code() == ErreurODBC::PasUneBase;
        return {false, {}, bPasUneBase ? texteBaseInadaptee(strChemin) : erreur.texte(), {}};
    }
}
