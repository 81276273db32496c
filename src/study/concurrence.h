#pragma once

#include <QList>
#include <QString>

// Two people may have the same texts open, and both change them. One of these goes with a dialog or
// a box in place, for as long as that is open.
class Concurrence {
public:
    // Whether the user's text has to take the place of the stored one. strNom says which text it
    // is: "le commentaire".
    bool remplace(const QString &strNom, const QString &strLu, const QString &strNouveau,
                  const QString &strStocke);
    // Once all texts were compared. When somebody else has stored some of these since they were
    // read, Erreur shows his first; the next attempt replaces them.
    void verifier();

private:
    using Texte = std::pair<QString, QString>; // which one, and what somebody else has written
    QList<Texte> m_siens;
    QList<Texte> m_vus; // that the user has been shown
};
