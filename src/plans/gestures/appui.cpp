#include "plans/gestures/appui.h"

#include <cmath>

static constexpr double nSeuilGlissement = 3;

static double longueur(QPointF ecart) {
    return std::hypot(ecart.x(), ecart.y());
}

void Appui::defiler(const ContexteGestes &c, PointLogique souris) {
    if (m_glissement)
        m_bDefile |= m_glissement->suivre(c.modele, souris);
}

void Appui::bouger(const ContexteGestes &c, const EtatSouris &souris, const Saisir &saisir) {
    const QPointF ecart = souris.pixel - m_pixel;
    if (!m_bGlisse && longueur(ecart) < nSeuilGlissement)
        return;
    const bool bDebut = !std::exchange(m_bGlisse, true);
    if (m_bouton != Qt::LeftButton)
        return;

    // What was pressed is meant, or what was just missed: the pointer has reached it by now.
    if (bDebut) {
        const QPointF debut = presse(c.repere);
        m_glissement = saisir(c.repere.logique(debut));
        if (!m_glissement)
            m_glissement =
                saisir(c.repere.logique(debut + ecart * (nSeuilGlissement / longueur(ecart))));
    }
    if (m_glissement) {
        m_glissement->dupliquer(souris.bCtrl());
        m_bSuit = m_glissement->suivre(c.modele, c.repere.logique(souris.pixel)) |
                  std::exchange(m_bDefile, false);
    }
}

// The armed button decides, not the one that was released.
Issue Appui::relacher(const ContexteGestes &c, const EtatSouris &souris) const {
    if (m_glissement)
        return m_glissement->poser(c.modele);
    if (m_bGlisse || m_bSecondClic || c.bMenuPopupAffiche ||
        longueur(presse(c.repere) - m_pixel) >= nSeuilGlissement)
        return {};
    return Clic{c.repere.logique(souris.pixel), souris.bCtrl(), m_bouton == Qt::RightButton};
}
