#pragma once

#include <QIcon>

class QAction;
class QToolBar;

// The picture images/<strCle>.svg, sharp at every size, its lines light on a dark desktop.
QIcon icone(const QString &strCle);

// One of the program's own pictures, "varek" or "accueil", whose colours stay as they are.
QIcon iconeIdentite(const QString &strCle);

// A button with an icon, named after its toolbar and its key: "tobOutils_Creer".
QAction *ajouterBouton(QToolBar *barre, const QString &strCle, const QString &strImage,
                       const QString &strInfoBulle);
