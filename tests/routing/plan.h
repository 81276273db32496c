#pragma once

#include "plans/routing/routage.h"

#include <QStringList>

// A plan written as text: "A1>C1 A1,A2>B3 >B1 C1> D4" has four flows and one more step. A step is
// a column's letter and a row; a flow joins steps on both sides of ">", none being the outside.
class Plan {
public:
    explicit Plan(const QString &texte, int nNbColonnes = 10, int nNbLignes = 8) {
        modele.geometrie.nNbColonnes = nNbColonnes;
        modele.geometrie.nNbLignes = nNbLignes;
        modele.geometrie.calculer(14);
        for (const QString &mot : texte.split(u' ', Qt::SkipEmptyParts)) {
            const QStringList cotes = mot.split(u'>');
            if (cotes.size() == 1)
                etape(mot);
            else
                relier(cotes[0], cotes[1]);
        }
        CAL_RegrouperFluxI(modele);
    }

    int etape(const QString &nom) {
        if (nom.isEmpty())
            return 0;
        const int nColonne = nom[0].unicode() - 'A' + 1, nLigne = nom.mid(1).toInt();
        for (const auto [s, e] : modele.tabEtapes) {
            if (e.nColonne == nColonne && e.nLigne == nLigne)
                return s;
        }
        return ajouterEtape(nColonne, nLigne);
    }

    int ajouterEtape(int nColonne, int nLigne) {
        tEtape etape;
        etape.nColonne = nColonne;
        etape.nLigne = nLigne;
        etape.lX = (nColonne - 1) * modele.geometrie.nLargeurColonne;
        etape.lY = (nLigne - 1) * modele.geometrie.nHauteurLigne;
        return modele.tabEtapes.ajouter(etape);
    }

    int ajouterLien(int nFlux, int nAmont, int nAval) {
        tFluxI lien;
        lien.nIndFluxH = nFlux;
        lien.nIndEtapeAmont = nAmont;
        lien.nIndEtapeAval = nAval;
        return modele.tabFluxI.ajouter(lien);
    }

    void relier(const QString &amonts, const QString &avals) {
        const int nFlux = modele.tabFluxH.ajouter({});
        for (const QString &amont : amonts.split(u',')) {
            for (const QString &aval : avals.split(u','))
                ajouterLien(nFlux, etape(amont), etape(aval));
        }
    }

    // "180,0 240,0; …": the points of each link.
    QString traces() const {
        QStringList liens;
        for (const auto [l, lien] : modele.tabFluxI) {
            QStringList points;
            for (int k = 1; k <= lien.nNbPoints; ++k)
                points += QString::asprintf("%d,%d", lien.tabPoints[k].x, lien.tabPoints[k].y);
            liens += points.join(u' ');
        }
        return liens.join(QStringLiteral("; "));
    }

    ModeleEtude modele;
};
