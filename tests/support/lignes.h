#pragma once

#include "study/lignes.h"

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
