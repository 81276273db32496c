#include "dialogs/dialogue.h"

#include <QDialogButtonBox>
#include <QPushButton>
#include <QVBoxLayout>

Dialogue::Dialogue(const QString &strNom, QWidget *parent)
    : QDialog(parent)
    , m_contenu(new QVBoxLayout)
    , m_boutons(new QDialogButtonBox(this))
    , m_btnOk(m_boutons->addButton(u"OK"_qs, QDialogButtonBox::AcceptRole))
    , m_btnAnnuler(m_boutons->addButton(u"Annuler"_qs, QDialogButtonBox::RejectRole)) {
    setObjectName(strNom);
    m_btnOk->setObjectName(u"btnOk"_qs);
    m_btnOk->setDefault(true);
    m_btnAnnuler->setObjectName(u"btnAnnuler"_qs);
    connect(m_boutons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(m_boutons, &QDialogButtonBox::rejected, this, &QDialog::reject);

    auto *disposition = new QVBoxLayout(this);
    disposition->addLayout(m_contenu, 1);
    disposition->addWidget(m_boutons);
}
