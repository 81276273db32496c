#pragma once

#include "study/modele.h"

// Adds a last child to an element and returns its slot.
inline int ajouterFils(ModeleEtude &modele, int nIndPere, const QString &strLibelle = {}) {
    tElement element;
    element.strLibelle = strLibelle;
    element.nIndPere = nIndPere;
    element.nType = modele.tabElements[nIndPere].nType + 1;
    int dernier = modele.tabElements[nIndPere].nIndPremierFils;
    while (dernier && modele.tabElements[dernier].nIndFrereSuivant)
        dernier = modele.tabElements[dernier].nIndFrereSuivant;
    element.nIndFrerePrecedent = dernier;
    const int place = modele.tabElements.ajouter(element);
    if (dernier)
        modele.tabElements.modifier(dernier).nIndFrereSuivant = place;
    else
        modele.tabElements.modifier(nIndPere).nIndPremierFils = place;
    return place;
}
