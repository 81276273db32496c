#pragma once

#include "casefile/cheminfichier.h"

#include <QList>

class QAction;
class QMenu;

// strPathBase is the folder of the case, see AffaireOuverte.

// Hands the file to the program that the desktop has for it, or tells the user why it can't.
void ouvrirFichier(const CheminFichier &chemin, const QString &strPathBase);

// One entry for each file, named after strNom: "mnuFichiers_1" and so on.
void remplirMenuFichiers(QMenu &menu, const QString &strNom, const QList<CheminFichier> &fichiers);
// Ends a popup with a separator and the submenu "Fichiers", unless there are none. In the menu
// "mnuTemoin" it is entry nIndex, and its own are "mnuTemoinFichier_1" and so on.
void ajouterMenuFichiers(QMenu &menu, const QString &strMenu, int nIndex,
                         const QList<CheminFichier> &fichiers);
// Opens the file if the entry that was chosen, which may be null, is one of these.
void ouvrirFichierChoisi(const QAction *entree, const QString &strPathBase);
