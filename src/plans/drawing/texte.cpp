#include "plans/drawing/texte.h"

#include "foundation/chaines.h"

#include <QRegularExpression>

namespace {

// The length of the longest run of whole words from the start that is no wider than nLargeur, or
// that of the first word.
qsizetype longueurLigne(const QString &strTexte, int nLargeur, const MesureTexte &mesure) {
    const auto finMot = [&](qsizetype position) {
        const qsizetype blanc = strTexte.indexOf(u' ', position);
        return blanc < 0 ? strTexte.size() : blanc;
    };
    // In strides that double: word by word, a long line would be measured once for each.
    qsizetype fin = finMot(1), pas = 1;
    while (fin < strTexte.size()) {
        const qsizetype suivante = finMot(fin + pas);
        if (mesure.mesurer(strTexte.left(suivante)).width() <= nLargeur) {
            fin = suivante;
            pas *= 2;
        } else if (suivante == finMot(fin + 1)) {
            break;
        } else {
            pas = 1;
        }
    }
    return fin;
}

} // namespace

QStringList couperEnLignes(const QString &strTexte, int nLargeur, const MesureTexte &mesure) {
    static const QRegularExpression finLigne(u"\r\n|\r|\n"_qs);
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
    QStringList lignes = couperEnLignes(STR_Abreger(strTexte), cadre.largeur(), surface);
    if (lignes.size() > nNbLignesMax)
        lignes.resize(nNbLignesMax);
    surface.texte({.lignes = lignes, .cadre = cadre, .bCentre = true});
}
