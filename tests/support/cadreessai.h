#pragma once

#include "foundation/reglages.h"
#include "plans/drawing/surface_qt.h"
#include "study/cadre.h"

#include <QStringList>

// A frame without a window: keeps the last message of the status line.
class CadreEssai : public Cadre {
public:
    bool GES_AfficherMessageStatus(const QString &strMessage, Genre, bool bRedemarrer,
                                   bool) override {
        if (bRedemarrer)
            strDernierRefus = strMessage;
        strDernierMessage = strMessage;
        return true;
    }
    Outil outil() const override { return outilPresse; }
    Reglages &reglages() override { return m_reglages; }
    const MesureTexte &mesure() const override { return m_mesure; }

    Outil outilPresse = Outil::Creation;
    QString strDernierMessage;
    QString strDernierRefus; // which hints don't replace
    std::shared_ptr<Connexion> baseModeles;

private:
    Connexion *modeles() const override { return baseModeles.get(); }

    Reglages m_reglages = INI_LireRegistration();
    MesureTexteQt m_mesure;
};
