#include "plans/gestures/appui.h"

#include <cmath>

static constexpr double nSeuilGlissement = 3;

static bool sontEloignes(QPointF a, QPointF b) {
    return std::hypot(a.x() - b.x(), a.y() - b.y()) >= nSeuilGlissement;
}

void Appui::defiler(const ContexteGestes &c, PointLogique souris) {
    if (m_glissement)
        m_bDefile |= m_glissement->suivre(c.modele, souris);
}

void Appui::bouger(const ContexteGestes &c, const EtatSouris &souris, const Saisir &saisir) {
    if (!m_bGlisse && !sontEloignes(souris.pixel, m_pixel))
        return;
    const bool bDebut = !std::exchange(m_bGlisse, true);
    if (m_bouton != Qt::LeftButton)
        return;

    // What was pressed is meant; from an empty place, the first thing that the pointer reaches.
    const PointLogique point = c.repere.logique(souris.pixel);
    if (bDebut)
        m_glissement = saisir(c.repere.logique(presse(c.repere)));
    if (!m_glissement)
        m_glissement = saisir(point);
    if (m_glissement) {
        m_glissement->dupliquer(souris.bCtrl());
        m_bSuit = m_glissement->suivre(c.modele, point) | std::exchange(m_bDefile, false);
    }
}

// The armed button decides, not the one that was released.
Issue Appui::relacher(const ContexteGestes &c, const EtatSouris &souris) const {
    if (m_glissement)
        return m_glissement->poser(c.modele);
    if (m_bGlisse || c.bMenuPopupAffiche || sontEloignes(presse(c.repere), m_pixel))
        return {};
    return Clic{c.repere.logique(souris.pixel), souris.bCtrl(), m_bouton == Qt::RightButton};
}
