#include "plans/view/deplacementvue.h"

#include "foundation/appuisignores.h"
#include "plans/view/curseur.h"
#include "plans/view/pageplan.h"
#include "study/cadre.h"

#include <QMouseEvent>

DeplacementVue::DeplacementVue(PagePlan &page, Cadre &cadre) : m_page(page), m_cadre(cadre) {
    page.image()->installEventFilter(this);
    // Outside the overview the end of the key isn't seen.
    connect(&page, &PagePlan::vueBasculee, this, [this] {
        m_bToucheEspace = false;
        montrer();
    });
}

void DeplacementVue::suspendre(bool bSuspendu) {
    m_bSuspendu = bSuspendu;
    m_bToucheEspace = false;
    montrer();
}

bool DeplacementVue::eventFilter(QObject *, QEvent *evenement) {
    if (!m_page.vue().bVue || m_bSuspendu)
        return false;
    switch (evenement->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseMove:
        return filtrerSouris(*static_cast<QMouseEvent *>(evenement));
    case QEvent::KeyPress:
    case QEvent::KeyRelease:
        return filtrerTouche(*static_cast<QKeyEvent *>(evenement));
    case QEvent::FocusOut:
        annuler();
        montrer();
        return false;
    default:
        return false;
    }
}

// Of a very large plan it is but a line: a few pixels beside it count as well.
bool DeplacementVue::estDansCadre() const {
    const Repere repere = m_page.image()->repere();
    const PointLogique a = repere.logique({0, 0}), b = repere.logique({4, 4});
    return m_page.cadreVue().elargi(b.x - a.x, b.y - a.y).contient(m_souris);
}

bool DeplacementVue::filtrerSouris(const QMouseEvent &evenement) {
    const EtatVue &vue = m_page.vue();
    m_souris = m_page.image()->repere().logique(evenement.position());
    const bool bAppui = estAppui(evenement);
    if (bAppui && !m_saisie && m_bToucheEspace && estDansCadre())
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
    montrer();
    // A press that misses the frame is not meant for what lies there.
    return bSaisie || (m_bToucheEspace && bAppui);
}

// The space bar may mean something more to the plan; no key does while the frame is dragged.
bool DeplacementVue::filtrerTouche(const QKeyEvent &evenement) {
    const bool bAppui = evenement.type() == QEvent::KeyPress;
    const bool bSaisie = bAppui && m_saisie;
    if (bSaisie && evenement.key() == Qt::Key_Escape) {
        annuler();
    } else if (evenement.key() == Qt::Key_Space && !evenement.isAutoRepeat()) {
        m_bToucheEspace = bAppui;
    }
    montrer();
    return bSaisie;
}

void DeplacementVue::annuler() {
    m_bToucheEspace = false;
    if (const auto saisie = std::exchange(m_saisie, std::nullopt)) {
        m_page.placerTete(saisie->tete.x, saisie->tete.y);
        Q_EMIT annule();
    }
}

void DeplacementVue::montrer() {
    const Pointeur forme = m_saisie                            ? Pointeur::DeplacementCadre
                           : m_bToucheEspace && estDansCadre() ? Pointeur::CadreSaisissable
                                                               : Pointeur::Defaut;
    if (std::exchange(m_pointeur, forme) == forme)
        return;
    m_page.image()->setCursor(pointeur(forme));
    if (m_saisie)
        m_cadre.indiquer(m_page.indicationCadre());
}
