#include "proofs/dlgcomplement.h"

#include "casefile/tablespreuves.h"
#include "document/etudeouverte.h"
#include "foundation/chaines.h"

namespace {

Concept conceptComplement(bool bTemoignage) {
    return bTemoignage ? Concept::Temoignage : Concept::Caracteristique;
}

Concept conceptTitulaire(bool bTemoignage) {
    return bTemoignage ? Concept::Temoin : Concept::Piece;
}

std::optional<TexteObjet> texteDe(const Complement *complement) {
    if (!complement)
        return {};
    return TexteObjet{complement->strLibelle, complement->strCommentaire};
}

} // namespace

dlgComplement::dlgComplement(EtudeOuverte &etude, bool bTemoignage, const Citation &titulaire,
                             const Complement *modifie, QWidget *parent)
    : DialogueTexte(u"dlgComplement"_qs, u"tabComplement"_qs, texteDe(modifie), parent)
    , m_etude(etude)
    , m_bTemoignage(bTemoignage)
    , m_voisins(titulaire.complements)
    , m_lId(modifie ? modifie->lId : 0) {
    setWindowTitle(titreSaisie(etude.modele().Chaines, conceptComplement(bTemoignage), modifie));
    ajouterLegende(
        u"staElementPere"_qs,
        legende(etude.modele().Chaines, conceptTitulaire(bTemoignage), titulaire.strLibelle));
    connect(&etude, &EtudeOuverte::abandonnee, this, &dlgComplement::reject);
    enregistrerPar([this] { return enregistrer(); });
}

Complement dlgComplement::complement() const {
    return {m_lId, texte().strLibelle, texte().strCommentaire};
}

QString dlgComplement::mot(Tournure tournure) const {
    return m_etude.modele().Chaines.mot(conceptComplement(m_bTemoignage), tournure);
}

QString dlgComplement::questionLibelle(const QString &strLibelle, bool bModification) const {
    if (std::ranges::none_of(m_voisins, [&](const Complement &voisin) {
            return STR_MemeLibelle(voisin.strLibelle, strLibelle);
        }))
        return {};
    const Vocabulaire &Chaines = m_etude.modele().Chaines;
    return composer(
        u"Le libellé existe déjà pour %1 de %2. Souhaitez-vous %3 tout de même %4 ?", Chaines,
        {mot(Tournure::UnAutre), Chaines.mot(conceptTitulaire(m_bTemoignage), Tournure::Ce),
         verbeSaisie(bModification), mot(Tournure::Le)});
}

bool dlgComplement::enregistrer() {
    const Famille famille = m_bTemoignage ? Famille::Temoignage : Famille::Caracteristique;
    int lId = 0;
    const bool bEcrit =
        m_etude.executer(Edition::ecriture([&](Connexion &connexion, ModeleEtude &) {
            lId = ecrireComplement(connexion, famille, complement());
        }));
    // An identifier that wasn't committed may go to somebody else.
    if (bEcrit)
        m_lId = lId;
    return bEcrit;
}
