#pragma once

#include "study/lignes.h"

#include <QStringList>

#include <algorithm>

// The rows of a study as they are read again: in the order of their identifiers, with as many
// digits of each position as the file holds.
inline LignesEtude lignesRelues(const ModeleEtude &modele) {
    LignesEtude lignes = etablirLignes(modele);
    const auto trier = [](auto &table) {
        std::sort(table.begin(), table.end(), [](auto &a, auto &b) { return a.lId < b.lId; });
        for (auto &ligne : table) {
            ligne.decrire([&](const char *, auto membre) {
                if constexpr (std::is_same_v<decltype(ligne.*membre), Position &>) {
                    if (Position &position = ligne.*membre)
                        position = QString::number(*position, 'g', 7).toFloat();
                }
            });
        }
    };
    trier(lignes.elements);
    trier(lignes.etapes);
    trier(lignes.hypotheses);
    trier(lignes.arguments);
    trier(lignes.contres);
    trier(lignes.fluxH);
    trier(lignes.fluxI);
    trier(lignes.fluxV);
    return lignes;
}

// What the steps plan shows, by identifiers.
inline QStringList dessin(const ModeleEtude &modele) {
    QStringList dessin;
    const auto ecrire = [&](int lId, std::initializer_list<int> valeurs) {
        QString texte = QString::number(lId) + u':';
        for (int v : valeurs)
            texte += u' ' + QString::number(v);
        dessin += texte;
    };
    const auto ecrireLibelle = [&](int lId, const tLibelleFlux &f) {
        ecrire(lId, {f.lXLibelle, f.lYLibelle, f.nLargeurLibelle, f.nHauteurLibelle, f.lXAncrage,
                     f.lYAncrage});
    };
    for (const auto [f, flux] : modele.tabFluxH) {
        ecrireLibelle(flux.lId, flux);
        ecrire(flux.lId, {flux.bConvergent, flux.bDivergent});
    }
    for (const auto [f, flux] : modele.tabFluxV) {
        ecrireLibelle(flux.lId, flux);
        ecrire(flux.lId, {flux.lX1, flux.lY1, flux.lX2, flux.lY2});
    }
    for (const auto [l, lien] : modele.tabFluxI) {
        for (int i = 1; i <= lien.nNbPoints; ++i)
            ecrire(lien.lId, {i, lien.tabPoints[i].x, lien.tabPoints[i].y});
    }
    dessin.sort();
    return dessin;
}
