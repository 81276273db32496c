#pragma once

#include "frame/etat.h"
#include "study/modele.h"

#include <functional>

// An editing command of the plans, checked and ready to be carried out. The functions that make
// one look at the study only; whoever carries it out shows the refusal or asks the questions,
// applies `planifier` to a copy of the study, routes the copy, stores the difference and adopts it.
struct Edition {
    // Why nothing can be done; for the status line.
    QString strRefus;
    Genre genreRefus = Genre::Interdiction;
    // Each must be answered Yes before anything changes.
    QStringList questions;
    // The change. Empty when there is nothing to do.
    std::function<void(ModeleEtude &)> planifier;

    static Edition refus(const QString &strTexte, Genre genre = Genre::Interdiction) {
        Edition edition;
        edition.strRefus = strTexte;
        edition.genreRefus = genre;
        return edition;
    }
};
