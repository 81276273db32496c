#include "templates/choixcouleur.h"

#include "colourpicker/pigmora.h"

#include <QHBoxLayout>
#include <QLabel>

ChoixCouleur::ChoixCouleur(const QString &strNom, int lCouleur) : m_controle(pigmora::creer(this)) {
    const bool bPresent = m_controle;
    if (!bPresent)
        m_controle = new QLabel(u"libpigmora.so est introuvable."_qs);
    m_controle->setObjectName(strNom);
    m_controle->setProperty("Couleur", lCouleur);
    if (bPresent)
        connect(m_controle, SIGNAL(Change()), this, SIGNAL(change()));
    setFocusProxy(m_controle);
    auto *disposition = new QHBoxLayout(this);
    disposition->setContentsMargins(0, 0, 0, 0);
    disposition->addWidget(m_controle, 0, Qt::AlignLeft);
}

int ChoixCouleur::couleur() const {
    return m_controle->property("Couleur").toInt();
}
