#pragma once

#include "plans/gestures/gestes.h"
#include "plans/hypotheses/menus.h"

class Reglages;

namespace hypotheses {

// What is left to do after a click. The first two need a dialog or an edit in place; bCtrl asks for
// the short way.
struct DemandeCreation {
    int nIndElement = 0; // the parent of the new one, or its sibling
    bool bFrere = false;
    bool bCtrl = false;
};
struct DemandeModification {
    int nIndElement = 0;
    bool bCtrl = false;
};
struct DemandeAcces {
    int nIndEtape = 0; // to be shown on the steps plan
};
using Suite = std::variant<std::monostate, Edition, Ordre, DemandeCreation, DemandeModification,
                           DemandeAcces>;

// The gestures of the hypotheses plan: an element is dragged among its siblings, attached to
// another parent by two clicks, and deployed or folded by the small box beside it.
class GestesHypotheses : public Gestes {
public:
    explicit GestesHypotheses(const Reglages &reglages) : m_reglages(reglages) {}

    bool enfoncer(const ContexteGestes &c, int nTouche) override;
    bool lacher(int nTouche) override;

    // What a click with the left button does, by the tool.
    Suite cliquer(const ContexteGestes &c, const Clic &clic);
    // What a tool, or an entry of a popup menu, does with the element that was hit.
    Suite agir(const ModeleEtude &modele, Action action, int nIndElement, const Clic &clic);

    Affichage affichage(const ContexteGestes &c) const override;
    bool bLiaison() const override { return m_attache.has_value(); }

protected:
    std::unique_ptr<Glissement> saisir(const ModeleEtude &modele, PointLogique point) override;
    void rompreLiaison() override { m_attache.reset(); }
    QString nommer(const ModeleEtude &modele, PointLogique point) const override;

private:
    struct Attache {
        int nIndElement = 0;
        PointLogique debut;
    };

    Suite appliquerOutil(const ContexteGestes &c, int nIndElement, const Clic &clic);
    Edition basculer(const ModeleEtude &modele, int nIndElement, bool bCtrl) const;
    Pointeur pointeurSurvol(const ContexteGestes &c) const;

    const Reglages &m_reglages;
    std::optional<Attache> m_attache;
};

} // namespace hypotheses
