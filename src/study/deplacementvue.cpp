#include "study/deplacementvue.h"

#include "study/pageplan.h"

#include <QMouseEvent>

DeplacementVue::DeplacementVue(PagePlan &page) : m_page(page) {
    page.image()->installEventFilter(this);
}

bool DeplacementVue::eventFilter(QObject *, QEvent *evenement) {
    if (!m_page.vue().bVue)
        return false;
    switch (evenement->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseMove:
        return filtrerSouris(*static_cast<QMouseEvent *>(evenement));
    case QEvent::KeyPress:
    case QEvent::KeyRelease:
        return filtrerTouche(*static_cast<QKeyEvent *>(evenement));
    case QEvent::FocusOut:
        m_bToucheEspace = false;
        montrerPointeur();
        return false;
    default:
        return false;
    }
}

bool DeplacementVue::filtrerSouris(const QMouseEvent &evenement) {
    const EtatVue &vue = m_page.vue();
    m_souris = m_page.image()->repere().logique(evenement.position());
    if (evenement.type() == QEvent::MouseButtonPress && !m_saisie && m_bToucheEspace &&
        m_page.cadreVue().contient(m_souris))
        m_saisie = {m_souris, {vue.lTeteX, vue.lTeteY}};
    const bool bSaisie = m_saisie.has_value();
    if (bSaisie) {
        const PointLogique tete{m_saisie->tete.x + m_souris.x - m_saisie->souris.x,
                                m_saisie->tete.y + m_souris.y - m_saisie->souris.y};
        m_page.placerTete(tete.x, tete.y);
        if (evenement.type() == QEvent::MouseButtonRelease) {
            m_saisie.reset();
            m_bToucheEspace = false;
            m_page.basculerVue();
        }
    }
    montrerPointeur();
    return bSaisie;
}

bool DeplacementVue::filtrerTouche(const QKeyEvent &evenement) {
    const bool bAppui = evenement.type() == QEvent::KeyPress;
    if (evenement.key() == Qt::Key_Escape && bAppui && m_saisie) {
        m_page.placerTete(m_saisie->tete.x, m_saisie->tete.y);
        m_saisie.reset();
        m_bToucheEspace = false;
    } else if (evenement.key() != Qt::Key_Space) {
        return false;
    } else if (!evenement.isAutoRepeat()) {
        m_bToucheEspace = bAppui;
    }
    montrerPointeur();
    return true;
}

void DeplacementVue::montrerPointeur() {
    if (m_saisie)
        m_page.image()->setCursor(Qt::ClosedHandCursor);
    else if (m_bToucheEspace && m_page.cadreVue().contient(m_souris))
        m_page.image()->setCursor(Qt::OpenHandCursor);
    else
        m_page.image()->unsetCursor();
}
