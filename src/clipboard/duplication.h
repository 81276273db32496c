#pragma once

#include "study/chargement.h"

struct DemandeDuplication {
    DemandeOuverture source; // its user holds the copy
    QString strLibelle;
    int lIdModele = 0;
};

// Copies a study, as its file holds it now, into the same case or into another, and returns the
// identifier of the copy. The target gets the witnesses, exhibits and actors that it lacks. One
// file must be one connection. When anything throws, nothing is written. Progress goes from 40 to
// 100.
int dupliquerEtude(Connexion &source, Connexion &cible, const DemandeDuplication &demande,
                   const MesureTexte &mesure, const Progression &progression);
