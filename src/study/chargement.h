#pragma once

#include "study/affaire.h"
#include "study/etudes.h"
#include "study/lignes.h"
#include "study/mesure.h"

#include <QSet>

// Reading a study from its case file. No window is needed, and none is opened.

struct DemandeOuverture {
    int lIdEtude = 0;
    QString strLibelle; // as the user knows it, for messages
    Utilisateur utilisateur;
};

struct EtudeChargee {
    ModeleEtude modele; // without automatic traces
    ListesAffaire listes;
    std::unique_ptr<Verrou> verrou; // null: the study may only be read
    QStringList messages;           // to be shown to the user, in this order
};

// Reads a study and takes its lock when it is free and the file can be written. Throws
// ErreurEtudeAbsente when the study is gone; when anything fails, the file is as it was. `modeles`
// is the templates database. Progress goes from 10 to 100.
EtudeChargee chargerEtude(const std::shared_ptr<Connexion> &connexion, Connexion &modeles,
                          const DemandeOuverture &demande, const MesureTexte &mesure,
                          const Progression &progression);

// All rows of a study; those of the tree only when a step stands in it. Takes no lock. Throws
// ErreurEtudeAbsente.
LignesEtude lireLignesEtude(Connexion &connexion, const DemandeOuverture &demande,
                            const Progression &progression);

// Gives a study a template, 0 for none. One that isn't in this database may be in a colleague's:
// the study has the generic words here, and keeps its number.
void appliquerModele(ModeleEtude &modele, Connexion &modeles, int lIdModele);

// The witnesses, exhibits and actors of the whole case.
ListesAffaire lireListesAffaire(Connexion &connexion);

// The identifiers of the study's steps and elements that have a witness or an exhibit.
QSet<int> lireElementsAvecPreuves(Connexion &connexion, int lIdEtude);
