#pragma once

#include "frame/recentes.h"
#include "study/basemodeles.h"

// What lies behind a path typed by the user.
struct ContenuBase {
    bool bValide = false; // a case file, or a place for a new one
    QString strBase;      // the one path that names it
    QString strMessage;   // for the user; may be empty
    QList<tEtudeRecente> etudes;
};
// bACreer: a file that doesn't exist will do, when its folder does.
// A study whose template is not among those given is listed with the first.
ContenuBase examinerBase(const QString &strChemin, bool bACreer, const QList<tModele> &modeles);
