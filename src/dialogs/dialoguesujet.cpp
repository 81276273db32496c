#include "dialogs/dialoguesujet.h"

#include "plans/hypotheses/textes.h"

DialogueSujet::DialogueSujet(const QString &strNom, const QString &strTab,
                             const ModeleEtude &modele, int nIndPere, const tContenu *modifie,
                             QWidget *parent)
    : DialogueTexte(strNom, strTab,
                    modifie
                        ? std::optional<TexteObjet>({modifie->strLibelle, modifie->strCommentaire})
                        : std::nullopt,
                    parent)
    , m_modele(modele)
    , m_nIndPere(nIndPere) {}

QString DialogueSujet::questionLibelle(const QString &strLibelle, bool bModification) const {
    if (!estLibellePris(m_modele, m_nIndPere, strLibelle))
        return {};
    return questionHomonyme(m_modele.Chaines, conceptFils(m_modele, m_nIndPere), bModification);
}

dlgEtape::dlgEtape(const ModeleEtude &modele, int nIndEtape, QWidget *parent)
    : DialogueSujet(u"dlgEtape"_qs, u"tabEtape"_qs, modele, ModeleEtude::nRacine,
                    nIndEtape ? &modele.tabEtapes[nIndEtape] : nullptr, parent) {
    setWindowTitle(titreSaisie(modele.Chaines, Concept::Etape, nIndEtape));
}

dlgElement::dlgElement(const ModeleEtude &modele, int nIndPere, int nIndElement, QWidget *parent)
    : DialogueSujet(u"dlgElement"_qs, u"tabElement"_qs, modele, nIndPere,
                    nIndElement ? &modele.tabElements[nIndElement] : nullptr, parent) {
    const Vocabulaire &Chaines = modele.Chaines;
    setWindowTitle(composer(nIndElement ? u"Modification %1" : u"Création %1", Chaines,
                            {Chaines.mot(conceptFils(modele, nIndPere), Tournure::Du)}));

    const tElement &pere = modele.tabElements[nIndPere];
    ajouterLegende(u"staElementPere"_qs,
                   legende(Chaines, conceptElement(pere.nType), pere.strLibelle));
}
