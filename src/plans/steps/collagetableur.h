#pragma once

#include "plans/steps/recherches.h"

#include <QList>

// Whether the text of a spreadsheet selection, with "\n" between its rows, has a cell that holds a
// line break of its own. Such a cell stands in quotes.
bool aCelluleCoupee(const QString &texte);

// A step that would come of one cell copied in a spreadsheet.
struct EtapeCollee {
    QString strLibelle;
    Case place;
    bool operator==(const EtapeCollee &) const = default;
};

// The steps that the text of a spreadsheet selection gives when its first cell goes to `clic`, row
// by row. None when it can't be pasted there whole: not a table of labels, too long a label, a cell
// outside the grid or taken.
QList<EtapeCollee> lireSelectionTableur(const ModeleEtude &modele, const QString &texte, Case clic);

// What the menu item that pastes them says, and what the user is asked first.
QString libelleCollageTableur(const Vocabulaire &Chaines, int nNbEtapes);
QString questionCollageTableur(const Vocabulaire &Chaines, int nNbEtapes);
