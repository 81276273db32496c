#pragma once

#include <QString>

// Where an attached file is. The path is absolute when it begins with "/", with two backslashes or
// with a letter and ":"; any other starts from the folder of the case, and moves with it.
class CheminFichier {
public:
    CheminFichier() = default;
    // As it was typed or stored. A relative path may use "/" or "\", and is kept with "\".
    explicit CheminFichier(const QString &strTexte);
    // Of a file on this machine: relative when it lies under the folder of the case.
    static CheminFichier depuisLocal(const QString &strLocal, const QString &strPathBase);

    // As it is shown: dossier() followed by nom().
    const QString &texte() const { return m_strTexte; }
    // With its final separator; empty for a bare name.
    QString dossier() const;
    QString nom() const;
    bool estRelatif() const;

    // The full path on this machine. Empty for a drive or a network share, which it doesn't have.
    QString local(const QString &strPathBase) const;
    bool TesterExistenceFichier(const QString &strPathBase) const;

    bool operator==(const CheminFichier &) const = default;

private:
    QString m_strTexte;
};
