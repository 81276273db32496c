#pragma once

#include "study/concurrence.h"
#include "study/recueil.h"

#include <functional>
#include <optional>

class Connexion;

// Reading and writing the templates database. Colleagues may share it: each write is one short
// transaction, and changes only what it has to.

// A template that a study can take its words from; 0 is the generic one.
struct tModele {
    int lIdModele = 0;
    QString strLibelleModele = u"Générique"_qs;
};

// "Générique", then the templates in the order of their labels.
QList<tModele> lireModeles(Connexion &modeles);
// Nothing when there is no such template any more.
std::optional<QString> lireLibelleModele(Connexion &modeles, int lIdModele);
// The words of a template, the generic ones where it has none of its own. 0: all generic.
Vocabulaire lireVocabulaire(Connexion &modeles, int lIdModele);

// All templates, in the order of their labels.
RecueilModeles lireRecueil(Connexion &modeles);
// Writes what differs between the templates as they were read and as they are to be. Throws Erreur
// when a colleague has since taken one of the new labels, or destroyed a template that has changed.
// One that was to go stays if he has changed it; these are returned, by their labels.
QStringList enregistrerRecueil(Connexion &modeles, const RecueilModeles &avant,
                               const RecueilModeles &apres, Concurrence &autres);

// Changes the words of a template and returns its identifier. The generic words never change: for
// them, and for a template that is gone, a new one is made.
int reformulerModele(Connexion &modeles, int lIdModele,
                     const std::function<Vocabulaire(const Vocabulaire &)> &reformuler);
void detruireModele(Connexion &modeles, int lIdModele);
