#pragma once

#include "plans/steps/commandesflux.h"
#include "plans/steps/modifications.h"

class Atelier;

// The commands of the steps plan for which the user types something, in a dialog or in place. They
// answer whether the study was changed; an edit in place goes on after they have returned.
class SaisiesEtapes {
public:
    explicit SaisiesEtapes(Atelier &atelier) : m_atelier(atelier) {}

    // bCtrl asks for the short way, without a dialog. Labels are typed in place at the natural size
    // only; the dialog opens at any other.
    bool CreerEtape(Case place, bool bCtrl);
    bool ModifierEtape(int nIndEtape, bool bCtrl);
    bool CreerFlux(const SourceFlux &source, const etapes::ObjetClic &clic, bool bCtrl);
    bool ModifierFlux(const etapes::ObjetClic &clic, bool bCtrl);

private:
    bool estSurPlace(bool bCtrl) const;
    void editerEtape(int nIndEtape);
    void editerFlux(const FluxChoisi &flux);

    Atelier &m_atelier;
};
