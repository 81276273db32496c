#pragma once

#include "foundation/erreur.h"

#include <QTemporaryDir>

// A file that is written beside its target and takes its place only when it is whole. Until
// valider() a former file is untouched, and nothing is left behind. Whatever fails throws Erreur.
class Remplacement {
public:
    explicit Remplacement(const QString &strCible);

    void ecrire(const QByteArray &octets);
    // For a library that writes by itself: the file to write, and a folder on the same disk for
    // its scratch files.
    QString chemin() const;
    QString dossier() const { return m_dossier.path(); }

    void valider();

    // That the target can't be written, and why.
    Erreur erreur(const QString &strRaison) const;
    // That it was cut short.
    Erreur erreurEcourte() const;

private:
    QString m_strCible;
    QTemporaryDir m_dossier;
};
