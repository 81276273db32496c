#include "plans/drawing/texte.h"

#include "foundation/chaines.h"

#include <QRegularExpression>
#include <QTextBoundaryFinder>

namespace {

// The length of the longest start of a text that is no wider than nLargeur, or that of its first
// part. fin(n) is the first place from n on where a part ends.
template <typename Fin>
qsizetype longueurDebut(const QString &strTexte, int nLargeur, const MesureTexte &mesure,
                        const Fin &fin) {
    // In strides that double: part by part, a long line would be measured once for each.
    qsizetype place = fin(1), pas = 1;
    while (place < strTexte.size()) {
        const qsizetype suivante = fin(place + pas);
        if (mesure.mesurer(strTexte.left(suivante)).width() <= nLargeur) {
            place = suivante;
            pas *= 2;
        } else if (suivante == fin(place + 1)) {
            break;
        } else {
            pas = 1;
        }
    }
    return place;
}

qsizetype longueurMots(const QString &strTexte, int nLargeur, const MesureTexte &mesure) {
    return longueurDebut(strTexte, nLargeur, mesure, [&](qsizetype position) {
        const qsizetype blanc = strTexte.indexOf(u' ', position);
        return blanc < 0 ? strTexte.size() : blanc;
    });
}

// What fits of a line when a sign has to tell that the text goes on: whole words, or a part of the
// first one.
QString ecourter(const QString &strLigne, int nLargeur, const MesureTexte &mesure) {
    const QString strSuite = u"…"_qs;
    const int nReste = nLargeur - mesure.mesurer(strSuite).width();
    const QString strMots = strLigne.left(longueurMots(strLigne, nReste, mesure));
    if (mesure.mesurer(strMots).width() <= nReste)
        return strMots + strSuite;
    QTextBoundaryFinder caracteres(QTextBoundaryFinder::Grapheme, strMots);
    const auto finCaractere = [&](qsizetype position) {
        caracteres.setPosition(position);
        return caracteres.isAtBoundary() ? position : caracteres.toNextBoundary();
    };
    return strMots.left(longueurDebut(strMots, nReste, mesure, finCaractere)) + strSuite;
}

} // namespace

QStringList couperEnLignes(const QString &strTexte, int nLargeur, const MesureTexte &mesure) {
    static const QRegularExpression finLigne(u"\r\n|\r|\n"_qs);
    QStringList lignes;
    for (QString reste : strTexte.split(finLigne)) {
        do {
            const qsizetype longueur = longueurMots(reste, nLargeur, mesure);
            lignes.append(reste.left(longueur));
            reste.remove(0, longueur + 1);
        } while (!reste.isEmpty());
    }
    return lignes;
}

QStringList lignesVisibles(const QString &strTexte, int nLargeur, int nNbLignesMax,
                           const MesureTexte &mesure) {
    QStringList lignes = couperEnLignes(STR_Abreger(strTexte), nLargeur, mesure);
    const bool bSuite = lignes.size() > nNbLignesMax;
    if (bSuite)
        lignes.resize(nNbLignesMax);
    for (QString &strLigne : lignes) {
        const bool bCoupee = bSuite && &strLigne == &lignes.last();
        if (bCoupee || mesure.mesurer(strLigne).width() > nLargeur)
            strLigne = ecourter(strLigne, nLargeur, mesure);
    }
    return lignes;
}

void dessinerTexteCentre(const QString &strTexte, const RectLogique &cadre, int nNbLignesMax,
                         Surface &surface) {
    if (!strTexte.isEmpty())
        surface.texte({.lignes = lignesVisibles(strTexte, cadre.largeur(), nNbLignesMax, surface),
                       .cadre = cadre,
                       .bCentre = true});
}
