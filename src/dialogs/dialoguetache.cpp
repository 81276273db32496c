#include "dialogs/dialoguetache.h"

#include "foundation/message.h"
#include "foundation/sablier.h"

#include <QPushButton>

void DialogueTache::reject() {
    if (m_bEnCours)
        m_bAnnulation = true;
    else
        Dialogue::reject();
}

void DialogueTache::occuper(QWidget &pages, bool bEnCours) {
    m_bEnCours = bEnCours;
    m_bAnnulation = false;
    // The second half of a double click, or a second Enter, must not cancel what the first began.
    m_btnOk->setFixedWidth(m_btnOk->width()); // without its text it would ask for more
    m_btnOk->setText(bEnCours ? QString() : u"OK"_qs);
    m_btnOk->setFlat(bEnCours);
    m_btnOk->setEnabled(!bEnCours);
    (bEnCours ? static_cast<QWidget *>(this) : m_btnOk)->setFocus();
    pages.setEnabled(!bEnCours);
}

bool DialogueTache::accomplir(QWidget &pages, const std::function<bool()> &tache) {
    occuper(pages, true);
    try {
        const Sablier sablier;
        done(tache() ? Accepted : Rejected);
        return true;
    } catch (const std::exception &erreur) {
        occuper(pages, false);
        MSG_Afficher(erreur, u"btnOk_Click"_qs);
        return false;
    }
}

bool DialogueTache::estAnnule() {
    QCoreApplication::processEvents();
    return m_bAnnulation;
}
