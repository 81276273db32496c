#pragma once

#include "plans/drawing/deplacement.h"
#include "plans/routing/routage.h"
#include "plans/steps/maintien.h"
#include "study/coherence.h"
#include "study/edition.h"
#include "study/grille.h"
#include "study/regroupement.h"
#include "support/mesurefixe.h"

#include <QStringList>

template <typename Points> QString ecrirePoints(const Points &points, int premier, int dernier) {
    QStringList texte;
    for (int i = premier; i <= dernier; ++i)
        texte.append(QStringLiteral("%1,%2").arg(points[i].x).arg(points[i].y));
    return texte.join(u' ');
}

// Of a tFluxI or a TraceFluxI.
template <typename Trace> QString ecrireTrace(const Trace &trace) {
    return ecrirePoints(trace.tabPoints, 1, trace.nNbPoints);
}

// Carries out an edit as an open study does.
inline void appliquerEdition(ModeleEtude &modele, const Edition &edition) {
    const ModeleEtude avant = modele;
    if (edition.planifier)
        edition.planifier(modele);
    accorderEtude(avant, modele);
    accorderPlan(avant, modele, MesureFixe());
}

// A steps plan for tests. It can be written as text: "A1>C1 A1,A2>B3 >B1 C1> D4" has four flows and
// one more step. A step is a column's letter and a row; a flow joins steps on both sides of ">",
// none being the outside. Traces are written as their points: "0,0 50,0 50,20 90,20".
class Plan {
public:
    explicit Plan(const QString &texte = {}, int nNbColonnes = 10, int nNbLignes = 8) {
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

    // The step in the cell, which is created at need.
    int etape(const QString &nom) {
        if (nom.isEmpty())
            return 0;
        const int nColonne = nom[0].unicode() - 'A' + 1, nLigne = nom.mid(1).toInt();
        for (const auto [s, e] : modele.tabEtapes) {
            if (e.nColonne == nColonne && e.nLigne == nLigne)
                return s;
        }
        return etape(nColonne, nLigne);
    }

    int etape(int nColonne, int nLigne, const QString &strLibelle = {}) {
        const GeometrieEtude &g = modele.geometrie;
        tEtape etape;
        etape.lId = 100 + modele.tabEtapes.nombre();
        etape.strLibelle = strLibelle;
        etape.nColonne = nColonne;
        etape.nLigne = nLigne;
        etape.lX = (nColonne - 1) * g.nLargeurColonne;
        etape.lY = (nLigne - 1) * g.nHauteurLigne;
        return modele.tabEtapes.ajouter(etape);
    }

    void relier(const QString &amonts, const QString &avals) {
        const int nFlux = fluxH();
        for (const QString &amont : amonts.split(u',')) {
            for (const QString &aval : avals.split(u','))
                lien(nFlux, etape(amont), etape(aval));
        }
    }

    int fluxH(bool bDivergent = false, bool bConvergent = false) {
        tFluxH flux;
        flux.bDivergent = bDivergent;
        flux.bConvergent = bConvergent;
        return modele.tabFluxH.ajouter(flux);
    }

    // At the end of the flow's chain; 0 stands for an end outside the plan. A trace is one drawn by
    // hand.
    int lien(int nIndFluxH, int nIndEtapeAmont, int nIndEtapeAval, const QString &trace = {}) {
        tFluxI lien;
        lien.nIndFluxH = nIndFluxH;
        lien.nIndEtapeAmont = nIndEtapeAmont;
        lien.nIndEtapeAval = nIndEtapeAval;
        const int place = modele.tabFluxI.ajouter(lien);

        int *suite = &modele.tabFluxH.modifier(nIndFluxH).nIndPremierFluxI;
        while (*suite)
            suite = &modele.tabFluxI.modifier(*suite).nIndFluxISuivant;
        *suite = place;

        if (!trace.isEmpty())
            poserTraces(modele, {lireTrace(place, trace)});
        return place;
    }

    static TraceFluxI lireTrace(int nIndFluxI, const QString &texte) {
        TraceFluxI trace{nIndFluxI};
        for (const QString &point : texte.split(u' ', Qt::SkipEmptyParts))
            trace.tabPoints[++trace.nNbPoints] = {point.section(u',', 0, 0).toInt(),
                                                  point.section(u',', 1).toInt()};
        return trace;
    }

    // "180,0 240,0; …": the points of each link.
    QString traces() const {
        QStringList liens;
        for (const auto [l, lien] : modele.tabFluxI)
            liens += ecrireTrace(lien);
        return liens.join(QStringLiteral("; "));
    }

    ModeleEtude modele;
};
