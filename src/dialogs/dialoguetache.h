#pragma once

#include "dialogs/dialogue.h"

#include <functional>

// A dialog that stays on the screen while the work that it was asked for is done. To cancel it or
// to close it then only asks the work to stop.
class DialogueTache : public Dialogue {
    Q_OBJECT
public:
    void reject() override;

protected:
    using Dialogue::Dialogue;

    // Does the work with `pages` out of reach and a gap in place of "OK", then closes the dialog:
    // as confirmed if the work answers true. When it throws, the user is told, the dialog is as
    // before, and the answer is false.
    bool accomplir(QWidget &pages, const std::function<bool()> &tache);
    // Lets the user's clicks through, and tells the work whether to stop.
    bool estAnnule();

private:
    void occuper(QWidget &pages, bool bEnCours);

    bool m_bEnCours = false;
    bool m_bAnnulation = false;
};
