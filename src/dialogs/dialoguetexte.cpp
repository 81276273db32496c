#include "dialogs/dialoguetexte.h"

#include "dialogs/champtexte.h"
#include "foundation/chaines.h"
#include "foundation/litteraux.h"

#include <QLabel>
#include <QLineEdit>
#include <QVBoxLayout>

DialogueTexte::DialogueTexte(const QString &strNom, const QString &strTab,
                             const std::optional<TexteObjet> &modifie, QWidget *parent)
    : DialogueSaisie(strNom, strTab, parent), m_modifie(modifie) {
    const TexteObjet textes = modifie.value_or(TexteObjet());
    auto *ediLibelle = creerControle<QLineEdit>(u"ediLibelle"_qs);
    definirLigne(*ediLibelle, textes.strLibelle);
    m_ediLibelle = ediLibelle;
    m_cadDescription->addWidget(new QLabel(u"Libellé :"_qs));
    m_cadDescription->addWidget(ediLibelle);
    connect(ediLibelle, &QLineEdit::textChanged, this, &DialogueTexte::changer);
    ajouterCommentaire(textes.strCommentaire);
    selectionnerLibelle();
}

TexteObjet DialogueTexte::texte() const {
    return {texteStocke(static_cast<QLineEdit *>(m_ediLibelle)->text()), m_ediCommentaire->texte()};
}

bool DialogueTexte::estComplet() const {
    return !texte().strLibelle.isEmpty();
}

QString DialogueTexte::questionDoublon() const {
    const QString strLibelle = texte().strLibelle;
    if (m_modifie && STR_MemeLibelle(strLibelle, m_modifie->strLibelle))
        return {};
    return questionLibelle(strLibelle, m_modifie.has_value());
}
