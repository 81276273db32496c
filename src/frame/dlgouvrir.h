#pragma once

#include "dialogs/dialogue.h"
#include "frame/choix.h"

#include <optional>

class ChoixBase;
class GrilleEtudes;
class QTabWidget;

// Chooses a study that exists, in a case file or among the recent ones, to open or to destroy it.
class dlgOuvrir : public Dialogue {
    Q_OBJECT
public:
    enum Mode { Ouverture, Destruction };
    dlgOuvrir(Mode mode, const QList<tModele> &modeles,
              const std::optional<tEtudeRecente> &courante, QWidget *parent);

    // After the dialog was accepted.
    std::optional<tEtudeRecente> etudeChoisie() const;

private:
    GrilleEtudes *grille() const;

    ChoixBase *m_choix;
    GrilleEtudes *m_griRecent;
    QTabWidget *m_tabOuvrir;
};
