#include "study/chargement.h"

#include "study/basemodeles.h"
#include "study/construction.h"
#include "study/tables.h"

#include <algorithm>

namespace {

// Where nothing can be written a study can still be read. Empty for any other failure.
QString texteSansEcriture(const ErreurODBC &erreur) {
    switch (erreur.code()) {
    case ErreurODBC::Pleine:
        return u"Le disque de la base de données [%1] est plein."_qs;
    case ErreurODBC::LectureSeule:
        return u"La base de données [%1] est en lecture seule."_qs;
    case ErreurODBC::EntreeSortie:
    case ErreurODBC::Introuvable: // its journal
        return u"La base de données [%1] ne peut pas être écrite."_qs;
    default:
        return {};
    }
}

QString texteConsultation(const QString &strLibelle, const Detenteur &detenteur) {
    return u"L'étude <"_qs + strLibelle + u"> est déjà ouverte par l'utilisateur "_qs +
           detenteur.texte() + u". Vous ne pouvez que la consulter."_qs;
}

LigneEtude lireLigneEtude(Connexion &connexion, const DemandeOuverture &demande) {
    const auto lignes = lireLignes<LigneEtude>(connexion, u"ID_ETUDE=?"_qs, {demande.lIdEtude});
    if (lignes.empty())
        throw ErreurEtudeAbsente(demande.strLibelle, u"Ouvrir"_qs);
    return lignes.front();
}

// The query gives the identifier, the label, and whether files are attached.
QList<tObjetAffaire> lireListe(Connexion &connexion, const QString &strSQL) {
    const TableResultat table = connexion.selectionner(strSQL);
    QList<tObjetAffaire> liste;
    for (int l = 0; l < table.nombre(); ++l)
        liste.append({table.entier(l, 0), table.texte(l, 1), table.entier(l, 2) != 0});
    std::ranges::sort(liste, precedeObjet);
    return liste;
}

} // namespace

LignesEtude lireLignesEtude(Connexion &connexion, const DemandeOuverture &demande,
                            const Progression &progression) {
    const QVariantList etude{demande.lIdEtude};
    const QString strEtude = u"ID_ETUDE=?"_qs;
    const QString strElement = u"%1 In (Select ID_ELEMENT From ELEMENT Where ID_ETUDE=?)"_qs;

    LignesEtude lignes;
    lignes.etude = lireLigneEtude(connexion, demande);
    lignes.elements = lireLignes<LigneElement>(connexion, strEtude, etude);
    lignes.etapes = lireLignes<LigneEtape>(connexion, strEtude, etude);
    progression(30);
    lignes.fluxH = lireLignes<LigneFluxH>(
        connexion, u"ID_FLUXH In (Select ID_FLUXH From FLUXI Where ID_ETUDE=?)"_qs, etude);
    progression(40);
    lignes.fluxI = lireLignes<LigneFluxI>(connexion, strEtude, etude);
    progression(50);
    lignes.fluxV = lireLignes<LigneFluxV>(connexion, strEtude, etude);
    progression(60);
    if (std::any_of(lignes.etapes.begin(), lignes.etapes.end(),
                    [](const LigneEtape &etape) { return etape.nPresence != 0; })) {
        lignes.hypotheses =
            lireLignes<LigneHypothese>(connexion, strElement.arg(u"ID_HYPOTHESE"_qs), etude);
        progression(65);
        lignes.arguments =
            lireLignes<LigneArgument>(connexion, strElement.arg(u"ID_ARGUMENT"_qs), etude);
        progression(70);
        lignes.contres = lireLignes<LigneContre>(connexion, strElement.arg(u"ID_CONTRE"_qs), etude);
        progression(75);
    }
    lignes.rangees = lireLignes<LigneRangee>(connexion, strEtude, etude);
    progression(85);
    return lignes;
}

static EtudeChargee lireEtude(Connexion &connexion, Connexion &modeles,
                              const DemandeOuverture &demande, const MesureTexte &mesure,
                              const Progression &progression) {
    progression(20);
    const Instantane instantane(connexion);
    const LignesEtude lignes = lireLignesEtude(connexion, demande, progression);
    EtudeChargee etude;
    etude.listes = lireListesAffaire(connexion);
    progression(95);
    const LiensAffaire liens{lireElementsAvecPreuves(connexion, demande.lIdEtude),
                             etude.listes.acteurs};
    ModeleEtude &modele = etude.modele;
    modele = construireModele(lignes, liens, mesure, etude.messages);
    modele.bCommentaire =
        connexion.selectionnerEntier(u"Select COM_ETUDE Is Not Null From ETUDE Where ID_ETUDE=?"_qs,
                                     {demande.lIdEtude}) != 0;
    appliquerModele(modele, modeles, modele.lIdModele);
    progression(100);
    return etude;
}

// Takes the lock and reads in one transaction, so that a study that is refused leaves no mark.
// Nothing when the lock is another's.
static std::optional<EtudeChargee> lireSousVerrou(const std::shared_ptr<Connexion> &connexion,
                                                  const DemandeOuverture &demande,
                                                  const std::function<EtudeChargee()> &lire) {
    const Detenteur lu = lireDetenteur(*connexion, demande.lIdEtude, demande.strLibelle);
    if (!lu.laisse(demande.utilisateur))
        return {};
    Transaction transaction(*connexion);
    if (!ecrireDetenteur(*connexion, demande.lIdEtude, demande.utilisateur, lu))
        return {};
    EtudeChargee etude = lire();
    transaction.valider();
    etude.verrou = std::make_unique<Verrou>(connexion, demande.lIdEtude, demande.utilisateur);
    return etude;
}

EtudeChargee chargerEtude(const std::shared_ptr<Connexion> &connexion, Connexion &modeles,
                          const DemandeOuverture &demande, const MesureTexte &mesure,
                          const Progression &progression) {
    progression(10);
    const auto lire = [&] { return lireEtude(*connexion, modeles, demande, mesure, progression); };
    QString strConsultation;
    try {
        if (auto etude = lireSousVerrou(connexion, demande, lire))
            return std::move(*etude);
        strConsultation = texteConsultation(
            demande.strLibelle, lireDetenteur(*connexion, demande.lIdEtude, demande.strLibelle));
    } catch (const ErreurODBC &erreur) {
        const QString strRaison = texteSansEcriture(erreur);
        if (strRaison.isEmpty())
            throw;
        strConsultation = strRaison.arg(connexion->chemin()) +
                          u" Vous ne pouvez que consulter l'étude <"_qs + demande.strLibelle +
                          u">."_qs;
    }
    EtudeChargee etude = lire();
    etude.messages.prepend(strConsultation);
    return etude;
}

void appliquerModele(ModeleEtude &modele, Connexion &modeles, int lIdModele) {
    modele.lIdModele = lIdModele;
    modele.strLibelleModele =
        lireLibelleModele(modeles, lIdModele).value_or(tModele().strLibelleModele);
    modele.Chaines = lireVocabulaire(modeles, lIdModele);
}

ListesAffaire lireListesAffaire(Connexion &connexion) {
    const QString strAvecFichiers =
        u"Select ID_%1,LIB_%1,ID_%1 In (Select ID_%1 From R_%1_FICHIER) From %1"_qs;
    return {lireListe(connexion, strAvecFichiers.arg(u"TEMOIN"_qs)),
            lireListe(connexion, strAvecFichiers.arg(u"PIECE"_qs)),
            lireListe(connexion, u"Select ID_ACTEUR,LIB_ACTEUR,0 From ACTEUR"_qs)};
}

QSet<int> lireElementsAvecPreuves(Connexion &connexion, int lIdEtude) {
    const TableResultat table = connexion.selectionner(
        u"Select R.ID_ELEMENT From R_ELEMENT_TEMOIN R Inner Join ELEMENT E "
        "On R.ID_ELEMENT=E.ID_ELEMENT Where E.ID_ETUDE=? And R.ID_TEMOIN Is Not Null "
        "Union Select R.ID_ELEMENT From R_ELEMENT_PIECE R Inner Join ELEMENT E "
        "On R.ID_ELEMENT=E.ID_ELEMENT Where E.ID_ETUDE=? And R.ID_PIECE Is Not Null"_qs,
        {lIdEtude, lIdEtude});
    QSet<int> elements;
    for (int l = 0; l < table.nombre(); ++l)
        elements.insert(table.entier(l, 0));
    return elements;
}
