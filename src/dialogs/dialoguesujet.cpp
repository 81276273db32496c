#include "dialogs/dialoguesujet.h"

#include "dialogs/champtexte.h"
#include "foundation/chaines.h"
#include "foundation/litteraux.h"
#include "plans/hypotheses/textes.h"

#include <QLabel>
#include <QLineEdit>
#include <QVBoxLayout>

DialogueSujet::DialogueSujet(const QString &strNom, const QString &strTab,
                             const ModeleEtude &modele, int nIndPere, const tContenu *modifie,
                             QWidget *parent)
    : DialogueSaisie(strNom, strTab, parent), m_modele(modele), m_nIndPere(nIndPere) {
    const tContenu textes = modifie ? *modifie : tContenu();
    if (modifie)
        m_strAncien = textes.strLibelle;

    auto *ediLibelle = creerControle<QLineEdit>(u"ediLibelle"_qs, textes.strLibelle);
    ediLibelle->setMaxLength(std::max(255, int(textes.strLibelle.size())));
    m_ediLibelle = ediLibelle;
    m_cadDescription->addWidget(new QLabel(u"Libellé :"_qs));
    m_cadDescription->addWidget(ediLibelle);
    connect(ediLibelle, &QLineEdit::textChanged, this, &DialogueSujet::changer);
    ajouterCommentaire(textes.strCommentaire);
    selectionnerLibelle();
}

TexteObjet DialogueSujet::texte() const {
    return {texteStocke(static_cast<QLineEdit *>(m_ediLibelle)->text()), m_ediCommentaire->texte()};
}

bool DialogueSujet::estComplet() const {
    return !texte().strLibelle.isEmpty();
}

QString DialogueSujet::questionDoublon() const {
    const QString strLibelle = texte().strLibelle;
    if ((m_strAncien && STR_MemeLibelle(strLibelle, *m_strAncien)) ||
        !estLibellePris(m_modele, m_nIndPere, strLibelle))
        return {};
    const Vocabulaire &Chaines = m_modele.Chaines;
    const Concept notion = conceptFils(m_modele, m_nIndPere);
    return composer(u"Le libellé existe déjà pour %1. Souhaitez-vous %2 tout de même %3 ?", Chaines,
                    {Chaines.mot(notion, Tournure::UnAutre),
                     m_strAncien ? u"modifier"_qs : u"créer"_qs,
                     Chaines.mot(notion, Tournure::Le)});
}

dlgEtape::dlgEtape(const ModeleEtude &modele, int nIndEtape, QWidget *parent)
    : DialogueSujet(u"dlgEtape"_qs, u"tabEtape"_qs, modele, ModeleEtude::nRacine,
                    nIndEtape ? &modele.tabEtapes[nIndEtape] : nullptr, parent) {
    setWindowTitle(composer(nIndEtape ? u"Modification [4]" : u"Création d'[5]", modele.Chaines));
}

dlgElement::dlgElement(const ModeleEtude &modele, int nIndPere, int nIndElement, QWidget *parent)
    : DialogueSujet(u"dlgElement"_qs, u"tabElement"_qs, modele, nIndPere,
                    nIndElement ? &modele.tabElements[nIndElement] : nullptr, parent) {
    const Vocabulaire &Chaines = modele.Chaines;
    setWindowTitle(composer(nIndElement ? u"Modification %1" : u"Création %1", Chaines,
                            {Chaines.mot(conceptFils(modele, nIndPere), Tournure::Du)}));

    const tElement &pere = modele.tabElements[nIndPere];
    auto *staElementPere = creerControle<QLabel>(u"staElementPere"_qs);
    staElementPere->setTextFormat(Qt::PlainText);
    staElementPere->setWordWrap(true);
    staElementPere->setText(
        composer(u"%1 : %2", Chaines,
                 {Chaines.mot(conceptElement(pere.nType), Tournure::Du), pere.strLibelle}));
    m_contenu->insertWidget(0, staElementPere);
}
