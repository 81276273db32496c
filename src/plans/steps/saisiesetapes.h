#pragma once

#include "commands/modifications.h"
#include "plans/steps/commandesflux.h"

#include <functional>

class Cadre;
class EditeurLibelle;
class QDialog;
class wndEtude;

// The commands of the steps plan for which the user types something, in a dialog or in place. They
// answer whether the study was changed; an edit in place goes on after they have returned.
class SaisiesEtapes {
public:
    SaisiesEtapes(wndEtude &fenetre, const Cadre &cadre);

    // bCtrl asks for the short way, without a dialog. Labels are typed in place at the natural size
    // only; the dialog opens at any other.
    bool CreerEtape(Case place, bool bCtrl);
    bool ModifierEtape(int nIndEtape, bool bCtrl);
    bool CreerFlux(const SourceFlux &source, const ObjetClic &clic, bool bCtrl);
    bool ModifierFlux(const ObjetClic &clic, bool bCtrl);

    // What is being typed in place.
    bool estOuvert() const;
    void confirmer();
    void abandonner();

private:
    bool estSurPlace(bool bCtrl) const;
    bool saisir(QDialog &dialogue, const std::function<Edition()> &edition);
    void editerEtape(int nIndEtape);
    void editerFlux(const FluxChoisi &flux);
    std::function<bool(const QString &)> validation(const LibelleEdite &edite);

    wndEtude &m_fenetre;
    const Cadre &m_cadre;
    EditeurLibelle *m_ediModificationEtape;
    EditeurLibelle *m_ediModificationFlux;
};
