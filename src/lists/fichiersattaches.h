#pragma once

#include "casefile/cheminfichier.h"
#include "plans/gestures/popup.h"

// strPathBase is the folder of the case, see AffaireOuverte.

// Hands the file to the program that the desktop has for it, or tells the user why it can't.
void ouvrirFichier(const CheminFichier &chemin, const QString &strPathBase);

// A popup with one entry for each file, which opens it.
template <typename Menu>
Menu menuFichiers(const QString &strNom, const QList<CheminFichier> &fichiers,
                  const QString &strPathBase) {
    Menu menu{strNom, {}};
    for (const CheminFichier &chemin : fichiers)
        menu.entrees.append({.nIndex = int(menu.entrees.size()) + 1,
                             .strMotif = u"%1"_qs,
                             .choix = [=] { ouvrirFichier(chemin, strPathBase); },
                             .strValeur = chemin.texte()});
    return menu;
}

// The same as the submenu "Fichiers" of another, unless there are none.
template <typename Menu>
void ajouterMenuFichiers(Menu &menu, int nIndex, const QList<CheminFichier> &fichiers,
                         const QString &strPathBase) {
    if (fichiers.isEmpty())
        return;
    const auto sousMenu = menuFichiers<Menu>(menu.strNom + u"Fichier"_qs, fichiers, strPathBase);
    menu.entrees.append({.nIndex = nIndex,
                         .strMotif = u"Fichiers"_qs,
                         .sousMenu = std::make_shared<Menu>(sousMenu)});
}
