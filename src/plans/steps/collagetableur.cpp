#include "plans/steps/collagetableur.h"

#include "foundation/litteraux.h"

#include <algorithm>

// A quote that nothing closes at the end of a cell is part of a label.
bool aCelluleCoupee(const QString &texte) {
    const auto estFin = [&](qsizetype i) {
        return i >= texte.size() || texte[i] == u'\t' || texte[i] == u'\n';
    };
    for (qsizetype debut = 0; debut < texte.size(); ++debut) {
        if (texte[debut] != u'"' || (debut > 0 && !estFin(debut - 1)))
            continue;
        qsizetype fin = debut + 1;
        while (fin < texte.size() && (texte[fin] != u'"' || texte.mid(fin + 1, 1) == u"\""))
            fin += texte[fin] == u'"' ? 2 : 1;
        if (fin < texte.size() && estFin(fin + 1) && texte.mid(debut, fin - debut).contains(u'\n'))
            return true;
    }
    return false;
}

// The rows of the text. They end with CR LF or, in a text without any CR, with LF. None when a cell
// holds a line break. One cell copied alone comes without quotes and without an end of row, so that
// a line break in a text that doesn't end with one is the cell's own.
static QStringList lireRangees(const QString &texte) {
    QString lignes = texteStocke(texte);
    if (lignes.contains(u'\n') && !lignes.endsWith(u'\n'))
        return {};
    if (lignes.contains(u'\r')) {
        const qsizetype nNbRangees = lignes.count(u"\r\n"_qs);
        if (lignes.count(u'\r') != nNbRangees || lignes.count(u'\n') != nNbRangees)
            return {};
        lignes.remove(u'\r');
    } else if (aCelluleCoupee(lignes)) {
        return {};
    }
    return lignes.split(u'\n');
}

QList<EtapeCollee> lireSelectionTableur(const ModeleEtude &modele, const QString &texte,
                                        Case clic) {
    QList<EtapeCollee> etapes;
    const QStringList rangees = lireRangees(texte);
    for (int i = 0; i < rangees.size(); ++i) {
        QStringList cellules = rangees[i].split(u'\t');
        // A block may have empty cells. A single line of text is a list of labels, which may end
        // with a tab.
        const bool bListe = rangees.size() == 1;
        if (bListe && cellules.size() > 1 && cellules.last().isEmpty())
            cellules.removeLast();
        for (int j = 0; j < cellules.size(); ++j) {
            const QString strLibelle = texteStocke(cellules[j]);
            const Case place{clic.nColonne + j, clic.nLigne + i};
            if (strLibelle.isEmpty() && !bListe)
                continue;
            if (strLibelle.isEmpty() || strLibelle.size() > nLongueurLibelle ||
                !estDansGrille(modele.geometrie, place) || GEE_RechercherEtapeCase(modele, place))
                return {};
            etapes.append({strLibelle, place});
        }
    }
    return etapes;
}

QString libelleCollageTableur(const Vocabulaire &Chaines, int nNbEtapes) {
    return composerMenu(
        nNbEtapes == 1 ? u"C&oller [l'étape] externe" : u"C&oller les [étapes] externes", Chaines);
}

QString questionCollageTableur(const Vocabulaire &Chaines, int nNbEtapes) {
    return composer(nNbEtapes == 1 ? u"Etes-vous sûr de vouloir coller [cette étape] ?"
                                   : u"Etes-vous sûr de vouloir coller ces %1 [étapes] ?",
                    Chaines, {QString::number(nNbEtapes)});
}
