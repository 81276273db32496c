#include "templates/dialogueappliquer.h"

#include "document/etudeouverte.h"

#include <QDialogButtonBox>
#include <QPushButton>
#include <QTabWidget>
#include <QVBoxLayout>

DialogueAppliquer::DialogueAppliquer(const QString &strNom, const QString &strTab,
                                     EtudeOuverte &etude, QWidget *parent)
    : Dialogue(strNom, parent)
    , m_etude(etude)
    , m_onglets(creerOnglets(strTab))
    , m_btnAppliquer(m_boutons->addButton(u"&Appliquer"_qs, QDialogButtonBox::ApplyRole)) {
    m_contenu->addWidget(m_onglets);
    m_btnAppliquer->setObjectName(u"btnAppliquer"_qs);
    connect(m_btnAppliquer, &QPushButton::clicked, this, [this] {
        // From a button that turns grey the focus would pass to "Annuler", and Enter with it.
        m_onglets->currentWidget()->setFocus();
        if (appliquer())
            proposer(false);
    });
    connect(&etude, &EtudeOuverte::abandonnee, this, &QDialog::reject);
    enregistrerPar([this] { return appliquer(); });
    proposer(false);
}

void DialogueAppliquer::proposer(bool bPossible) {
    m_btnOk->setEnabled(bPossible);
    m_btnAppliquer->setEnabled(bPossible);
}
