#pragma once

#include <QList>
#include <QString>

// A study as the program remembers it, and as the dialogs hand it over.
struct tEtudeRecente {
    int lIdEtude = 0;
    QString strLibelleEtude;
    QString strBase; // full path of the case file
    QString strLibelleModele;

    bool operator==(const tEtudeRecente &) const = default;
};

// The studies opened last, across runs: at most 30, the most recent first.
QList<tEtudeRecente> LireEtudesRecentes();
// Puts the study first. Both know a study by its file and its identifier, whatever its labels.
void StockerRegistration(const tEtudeRecente &etude);
void EnleverRegistration(const tEtudeRecente &etude);
