#include "plans/drawing/texte.h"

#include <QRegularExpression>

namespace {

// The length of the longest run of whole words from the start that is no wider than nLargeur, or
// that of the first word.
qsizetype longueurLigne(const QString &strTexte, int nLargeur, const MesureTexte &mesure) {
    qsizetype fin = 0;
    while (fin < strTexte.size()) {
        qsizetype suivante = strTexte.indexOf(u' ', fin + 1);
        if (suivante < 0)
            suivante = strTexte.size();
        if (fin > 0 && mesure.mesurer(strTexte.left(suivante)).width() > nLargeur)
            break;
        fin = suivante;
    }
    return fin;
}

} // namespace

QStringList couperEnLignes(const QString &strTexte, int nLargeur, const MesureTexte &mesure) {
    static const QRegularExpression finLigne(QStringLiteral("\r\n|\r|\n"));
    QStringList lignes;
    for (QString reste : strTexte.split(finLigne)) {
        do {
            const qsizetype longueur = longueurLigne(reste, nLargeur, mesure);
            lignes.append(reste.left(longueur));
            reste.remove(0, longueur + 1);
        } while (!reste.isEmpty());
    }
    return lignes;
}

void dessinerTexteCentre(const QString &strTexte, const RectLogique &cadre, int nNbLignesMax,
                         Surface &surface) {
    if (strTexte.isEmpty())
        return;
    QStringList lignes = couperEnLignes(strTexte, cadre.largeur(), surface);
    if (lignes.size() > nNbLignesMax)
        lignes.resize(nNbLignesMax);
    surface.texte({.lignes = lignes, .cadre = cadre, .bCentre = true});
}
