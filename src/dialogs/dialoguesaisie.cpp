#include "dialogs/dialoguesaisie.h"

#include "dialogs/champtexte.h"
#include "foundation/message.h"

#include <QLabel>
#include <QPushButton>
#include <QTabWidget>
#include <QVBoxLayout>

DialogueSaisie::DialogueSaisie(const QString &strNom, const QString &strTab, QWidget *parent)
    : Dialogue(strNom, parent), m_onglets(creerOnglets(strTab)) {
    m_cadDescription = ajouterOnglet(u"Description"_qs, u"cadDescription"_qs);
    m_onglets->setMinimumWidth(70 * fontMetrics().averageCharWidth()); // a label, and the title
    m_contenu->addWidget(m_onglets);
    m_btnOk->setEnabled(false);
}

QVBoxLayout *DialogueSaisie::ajouterOnglet(const QString &strTitre, const QString &strCadre) {
    return ajouterPage(m_onglets, strTitre, strCadre);
}

void DialogueSaisie::ajouterCommentaire(const QString &strCommentaire) {
    m_ediCommentaire = new ChampTexte(u"ediCommentaire"_qs);
    m_ediCommentaire->definirTexte(strCommentaire);
    m_cadDescription->addWidget(new QLabel(u"Commentaire :"_qs));
    m_cadDescription->addWidget(m_ediCommentaire, 1);
    connect(m_ediCommentaire, &QPlainTextEdit::textChanged, this, &DialogueSaisie::changer);
}

void DialogueSaisie::selectionnerLibelle() {
    QMetaObject::invokeMethod(m_ediLibelle, "selectAll");
    m_cadDescription->parentWidget()->setFocusProxy(m_ediLibelle); // where its tab leads
    m_ediLibelle->setFocus();
}

void DialogueSaisie::revenirAuLibelle() {
    m_onglets->setCurrentIndex(0);
    m_btnOk->setEnabled(false);
    selectionnerLibelle();
}

void DialogueSaisie::changer() {
    m_btnOk->setEnabled(estComplet());
}

void DialogueSaisie::accept() {
    const QString strQuestion = questionDoublon();
    const Reponse reponse = strQuestion.isEmpty()
                                ? Reponse::Oui
                                : MSG_Afficher(strQuestion, Boutons::QuestionAnnuler,
                                               u"btnOk_Click "_qs + objectName());
    if (reponse == Reponse::Annuler) {
        revenirAuLibelle();
    } else if (reponse == Reponse::Non) {
        reject();
    } else {
        QDialog::accept();
    }
}
