#include "plans/gestures/appui.h"

#include <cmath>

static constexpr double nSeuilGlissement = 3;

void Appui::bouger(const ContexteGestes &c, const EtatSouris &souris, const Saisir &saisir) {
    const QPointF presse(c.repere.x.enPixels(m_point.x()), c.repere.y.enPixels(m_point.y()));
    const QPointF ecart = souris.pixel - presse;
    if (!m_bGlisse && std::hypot(ecart.x(), ecart.y()) < nSeuilGlissement)
        return;
    const bool bDebut = !std::exchange(m_bGlisse, true);
    if (m_bouton != Qt::LeftButton)
        return;

    // What was pressed is meant; from an empty place, the first thing that the pointer reaches.
    const PointLogique point = c.repere.logique(souris.pixel);
    if (bDebut)
        m_glissement = saisir(c.repere.logique(presse));
    if (!m_glissement)
        m_glissement = saisir(point);
    if (m_glissement) {
        m_glissement->dupliquer(souris.bCtrl());
        m_bSuit = m_glissement->suivre(c.modele, point);
    }
}

// The armed button decides, not the one that was released.
Issue Appui::relacher(const ContexteGestes &c, const EtatSouris &souris) const {
    if (m_glissement)
        return m_glissement->poser(c.modele);
    if (m_bGlisse || c.bMenuPopupAffiche)
        return {};
    return Clic{c.repere.logique(souris.pixel), souris.bCtrl(), m_bouton == Qt::RightButton};
}
