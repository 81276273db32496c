#pragma once

#include "workbench/atelier.h"

// The window of one open study, with all that can be done in it.
class wndEtude : public Atelier {
    Q_OBJECT
public:
    wndEtude(EtudeChargee chargee, std::shared_ptr<Connexion> connexion, Cadre &cadre,
             QWidget *parent = nullptr);
};
