#pragma once

#include <cstddef>
#include <span>
#include <utility>

// Sorts by exchanging two places as soon as the later one is strictly better. Equal ones may so
// change their order, and the traces of parallel links depend on it: std::sort gives others.
template <typename T, typename Meilleur>
void trierParEchange(std::span<T> liste, Meilleur meilleur) {
    for (std::size_t i = 0; i < liste.size(); ++i) {
        for (std::size_t j = i + 1; j < liste.size(); ++j) {
            if (meilleur(liste[j], liste[i]))
                std::swap(liste[i], liste[j]);
        }
    }
}
