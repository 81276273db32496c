#include "dialogs/dlgetape.h"

#include "dialogs/champtexte.h"
#include "foundation/chaines.h"
#include "foundation/litteraux.h"
#include "plans/steps/recherches.h"

#include <QLabel>
#include <QLineEdit>
#include <QVBoxLayout>

dlgEtape::dlgEtape(const ModeleEtude &modele, int nIndEtape, QWidget *parent)
    : DialogueSaisie(u"dlgEtape"_qs, u"tabEtape"_qs, parent)
    , m_modele(modele)
    , m_nIndEtape(nIndEtape) {
    setWindowTitle(composer(nIndEtape ? u"Modification [4]" : u"Création d'[5]", modele.Chaines));
    const tEtape etape = nIndEtape ? modele.tabEtapes[nIndEtape] : tEtape();

    auto *ediLibelle = new QLineEdit(etape.strLibelle);
    ediLibelle->setObjectName(u"ediLibelle"_qs);
    ediLibelle->setMaxLength(std::max(255, int(etape.strLibelle.size())));
    m_ediLibelle = ediLibelle;
    m_cadDescription->addWidget(new QLabel(u"Libellé :"_qs));
    m_cadDescription->addWidget(ediLibelle);
    connect(ediLibelle, &QLineEdit::textChanged, this, &dlgEtape::changer);
    ajouterCommentaire(etape.strCommentaire);
    selectionnerLibelle();
}

TexteObjet dlgEtape::texte() const {
    return {texteStocke(static_cast<QLineEdit *>(m_ediLibelle)->text()), m_ediCommentaire->texte()};
}

bool dlgEtape::estComplet() const {
    return !texte().strLibelle.isEmpty();
}

QString dlgEtape::questionDoublon() const {
    const QString strLibelle = texte().strLibelle;
    if (m_nIndEtape && STR_MemeLibelle(strLibelle, m_modele.tabEtapes[m_nIndEtape].strLibelle))
        return {};
    if (!GEE_RechercherEtapeLibelle(m_modele, strLibelle))
        return {};
    return composer(u"Le libellé existe déjà pour [6]. Souhaitez-vous %1 tout de même [3] ?",
                    m_modele.Chaines, {m_nIndEtape ? u"modifier"_qs : u"créer"_qs});
}
