#pragma once

#include "study/etat.h"
#include "study/modele.h"

#include <functional>

class Connexion;

using Planification = std::function<void(ModeleEtude &)>;
using Ecriture = std::function<void(Connexion &, ModeleEtude &)>;

// An editing command, checked and ready to be carried out. The functions that make one look at the
// study only; EtudeOuverte::executer() does the rest.
struct Edition {
    // Why nothing can be done; for the status line.
    QString strRefus;
    Genre genreRefus = Genre::Interdiction;
    // Each must be answered Yes before anything changes.
    QStringList questions;
    // The change, made on a copy of the study.
    Planification planifier;
    // Writes the rows that the study doesn't hold in memory, such as proofs. It runs in the same
    // transaction once the new records have their identifiers, and may note in the copy what
    // follows from these rows.
    Ecriture ecrire;

    // Without either there is nothing to do.
    bool aUnEffet() const { return strRefus.isEmpty() && (planifier || ecrire); }

    static Edition de(Planification changer, Ecriture completer = {}) {
        Edition edition;
        edition.planifier = std::move(changer);
        edition.ecrire = std::move(completer);
        return edition;
    }
    static Edition ecriture(Ecriture seule) { return de({}, std::move(seule)); }
    // The same edit, once the user has agreed. An empty question is not asked.
    Edition avecQuestion(const QString &strQuestion) && {
        if (!strQuestion.isEmpty())
            questions.append(strQuestion);
        return std::move(*this);
    }
    static Edition refus(const QString &strTexte, Genre genre = Genre::Interdiction) {
        Edition edition;
        edition.strRefus = strTexte;
        edition.genreRefus = genre;
        return edition;
    }
};
