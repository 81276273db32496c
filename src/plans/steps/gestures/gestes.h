#pragma once

#include "plans/gestures/gestes.h"
#include "plans/steps/commandesflux.h"
#include "plans/steps/gestures/menusetapes.h"

namespace etapes {

// What is left to do after a click. Apart from an edition these need a dialog or an edit in place;
// bCtrl asks for the short way.
struct DemandeEtape {
    int nIndEtape = 0; // 0: a new one in the cell
    Case place{};
    bool bCtrl = false;
};
struct DemandeFlux {
    ObjetClic clic;
    bool bCtrl = false;
};
struct DemandeNouveauFlux {
    SourceFlux source;
    ObjetClic cible;
    bool bCtrl = false;
};
using Suite =
    std::variant<std::monostate, Edition, Ordre, DemandeEtape, DemandeFlux, DemandeNouveauFlux>;

// The gestures of the steps plan: besides its drags, the two clicks of a new flow and the grid
// mode.
class GestesEtapes : public Gestes {
public:
    Issue appuyer(const ContexteGestes &c, const EtatSouris &souris,
                  Qt::MouseButton bouton) override;
    Issue relacher(const ContexteGestes &c, const EtatSouris &souris) override;
    bool enfoncer(const ContexteGestes &c, int nTouche) override;
    bool lacher(int nTouche) override;

    // What a click with the left button does, by the tool.
    Suite cliquer(const ContexteGestes &c, const Clic &clic);
    // What a tool, or an entry of a popup menu, does with what was hit.
    Suite agir(const ContexteGestes &c, Action action, const ObjetClic &clic, bool bCtrl = false);

    bool SortirModeGestionShift(); // false when the mode was off
    bool bModeGestionShift() const { return m_bModeGestionShift; }

    Affichage affichage(const ContexteGestes &c) const override;
    bool bLiaison() const override { return m_creation.has_value(); }

protected:
    std::unique_ptr<Glissement> saisir(const ModeleEtude &modele, PointLogique point) override;
    void rompreLiaison() override { m_creation.reset(); }
    QString nommer(const ModeleEtude &modele, PointLogique point) const override;

private:
    struct CreationFlux {
        SourceFlux source;
        PointLogique debut;
        QString strMessage;
    };

    Suite appliquerOutil(const ContexteGestes &c, const ObjetClic &clic, bool bCtrl);
    Suite creerFlux(const ModeleEtude &modele, const ObjetClic &clic, bool bCtrl);
    Suite debuter(const DebutFlux &debut, PointLogique point);

    std::optional<CreationFlux> m_creation;
    bool m_bModeGestionShift = false;
    bool m_bShiftRevient = false; // the grid mode comes back with the end of the click
};

} // namespace etapes
