#include "proofs/dlgcomplement.h"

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

dlgComplement::dlgComplement(const Vocabulaire &Chaines, bool bTemoignage,
                             const Citation &titulaire, const Complement *modifie, QWidget *parent)
    : DialogueTexte(u"dlgComplement"_qs, u"tabComplement"_qs, texteDe(modifie), parent)
    , m_Chaines(Chaines)
    , m_bTemoignage(bTemoignage)
    , m_voisins(titulaire.complements)
    , m_lId(modifie ? modifie->lId : 0) {
    setWindowTitle(titreSaisie(Chaines, conceptComplement(bTemoignage), modifie));
    ajouterLegende(u"staElementPere"_qs,
                   legende(Chaines, conceptTitulaire(bTemoignage), titulaire.strLibelle));
}

Complement dlgComplement::complement() const {
    return {m_lId, texte().strLibelle, texte().strCommentaire};
}

QString dlgComplement::mot(Tournure tournure) const {
    return m_Chaines.mot(conceptComplement(m_bTemoignage), tournure);
}

QString dlgComplement::questionLibelle(const QString &strLibelle, bool bModification) const {
    if (std::ranges::none_of(m_voisins, [&](const Complement &voisin) {
            return STR_MemeLibelle(voisin.strLibelle, strLibelle);
        }))
        return {};
    return composer(
        u"Le libellé existe déjà pour %1 de %2. Souhaitez-vous %3 tout de même %4 ?", m_Chaines,
        {mot(Tournure::UnAutre), m_Chaines.mot(conceptTitulaire(m_bTemoignage), Tournure::Ce),
         verbeSaisie(bModification), mot(Tournure::Le)});
}
