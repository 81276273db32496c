#pragma once

#include "casefile/preuves.h"

#include <QRegularExpression>

// Proofs as text: "Zoé#11(a,b){Clé#21(c)} {Clé#21}". Witnesses with their identifiers, testimonies
// and exhibits, then the free exhibits.

inline QString ecrire(const Citation &citation) {
    QStringList libelles;
    for (const Complement &complement : citation.complements)
        libelles += complement.strLibelle;
    return u"%1#%2"_qs.arg(citation.strLibelle).arg(citation.lId) +
           (libelles.isEmpty() ? QString() : u'(' + libelles.join(u',') + u')');
}

inline QString ecrire(const QList<Citation> &pieces) {
    QString strTexte;
    for (const Citation &piece : pieces)
        strTexte += u'{' + ecrire(piece) + u'}';
    return strTexte;
}

inline QString ecrire(const Preuves &preuves) {
    QString strTexte;
    for (const TemoinCite &temoin : preuves.temoins)
        strTexte += ecrire(temoin) + ecrire(temoin.pieces) + u' ';
    return (strTexte + ecrire(preuves.pieces)).trimmed();
}

// The other way round, for labels of one word.
inline Preuves preuvesDe(const QString &strTexte) {
    static const QRegularExpression citation(uR"((\{?)([^{}#]+)#(\d+)(?:\((.*?)\))?)"_qs);
    Preuves preuves;
    for (const QString &strBloc : strTexte.split(u' ')) {
        for (const QRegularExpressionMatch &m : citation.globalMatch(strBloc)) {
            Citation lue{m.captured(3).toInt(), m.captured(2)};
            for (const QString &strLibelle : m.captured(4).split(u',', Qt::SkipEmptyParts))
                lue.complements.append({0, strLibelle});
            if (!m.capturedLength(1))
                preuves.temoins.append({lue});
            else
                (strBloc.startsWith(u'{') ? preuves.pieces : preuves.temoins.last().pieces) += lue;
        }
    }
    return preuves;
}
