#pragma once

#include "search/recherche.h"

class Atelier;

// Searching in a study window. Each plan keeps its last search.
class RechercheEtude {
public:
    explicit RechercheEtude(Atelier &atelier);

    // On the plan on display: says how many objects there are, and shows the first.
    void rechercher(const Critere &critere);

private:
    Recherche &courante();
    void demander();
    void montrerSuivant();

    Atelier &m_atelier;
    Recherche m_etapes{Categorie::Etapes};
    Recherche m_hypotheses{Categorie::EtapesArbre};
};
