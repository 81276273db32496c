#pragma once

#include <QSet>
#include <QString>

// Two people may have the same text open, and both change it. One of these goes with a dialog, for
// as long as that is open.
class Concurrence {
public:
    // Whether the user's text has to take the place of the stored one. When somebody else has
    // stored that since it was read, Erreur shows it first; the next attempt replaces it.
    // strNom says which text it is: "le commentaire".
    bool remplace(const QString &strNom, const QString &strLu, const QString &strNouveau,
                  const QString &strStocke);

private:
    // What others have written, and where, that the user has been shown.
    QSet<std::pair<QString, QString>> m_vus;
};
