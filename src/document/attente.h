#pragma once

#include "foundation/sablier.h"
#include "study/cadre.h"

// While it lives the user is asked for patience, and the status line tells how far the work is.
class Attente : Sablier {
public:
    explicit Attente(Cadre &cadre) : m_cadre(cadre) {}
    ~Attente() { m_cadre.maintenir({}); }

    void indiquer(const QString &strTravail, int nPourcent) {
        m_cadre.maintenir(strTravail + u" : %1%"_qs.arg(nPourcent));
    }

private:
    Cadre &m_cadre;
};
