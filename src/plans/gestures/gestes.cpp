#include "plans/gestures/gestes.h"

#include "foundation/chaines.h"

void Gestes::noter(const EtatSouris &souris) {
    m_pixel = souris.pixel;
    m_bToucheCtrl = souris.bCtrl();
}

Issue Gestes::appuyer(const ContexteGestes &c, const EtatSouris &souris, Qt::MouseButton bouton) {
    noter(souris);
    m_appui.reset(); // what an earlier press has left: its release never came
    if (souris.boutons != bouton || (bLiaison() && bouton == Qt::RightButton))
        annuler();
    else if (c.bAdministration && bouton & (Qt::LeftButton | Qt::RightButton))
        m_appui.emplace(c.repere, souris, bouton);
    return {};
}

void Gestes::bouger(const ContexteGestes &c, const EtatSouris &souris) {
    noter(souris);
    if (m_appui && !bLiaison())
        m_appui->bouger(c, souris, [&](PointLogique point) { return saisir(c.modele, point); });
}

void Gestes::defiler(const ContexteGestes &c) {
    if (m_appui)
        m_appui->defiler(c, souris(c));
}

Issue Gestes::relacher(const ContexteGestes &c, const EtatSouris &souris) {
    noter(souris);
    if (souris.boutons || !m_appui)
        return {};
    return std::exchange(m_appui, std::nullopt)->relacher(c, souris);
}

bool Gestes::enfoncer(const ContexteGestes &, int nTouche) {
    if (nTouche == Qt::Key_Escape)
        return annuler();
    m_bToucheCtrl |= nTouche == Qt::Key_Control;
    if (nTouche != Qt::Key_Control || !glissement())
        return false;
    glissement()->dupliquer(true);
    return true;
}

bool Gestes::lacher(int nTouche) {
    m_bToucheCtrl &= nTouche != Qt::Key_Control;
    if (nTouche != Qt::Key_Control || !glissement())
        return false;
    glissement()->dupliquer(false);
    return true;
}

bool Gestes::annuler() {
    const bool bQuelqueChose = m_appui || bLiaison();
    m_appui.reset();
    rompreLiaison();
    return bQuelqueChose;
}

bool Gestes::interrompre() {
    const bool bMode = lacher(Qt::Key_Shift);
    return std::exchange(m_appui, std::nullopt).has_value() || bMode;
}

Affichage Gestes::affichage(const ContexteGestes &c) const {
    if (const Glissement *g = glissement())
        return {g->retour(c.modele), g->pointeur(), g->indication(), Genre::Information};
    return afficher(c, {}, Pointeur::Defaut, c.vue.bVue ? strIndicationVue.toString() : QString());
}

Affichage Gestes::afficher(const ContexteGestes &c, const Retour &retour, Pointeur pointeur,
                           const QString &strIndication) const {
    const QString strObjet = c.vue.bVue ? nommer(c.modele, souris(c)) : QString();
    if (!strObjet.isEmpty())
        return {retour, pointeur, STR_SurUneLigne(strObjet)};
    return {retour, pointeur, strIndication,
            strIndication.isEmpty() ? Genre::Aucun : Genre::Information};
}
