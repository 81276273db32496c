#pragma once

#include "study/modele.h"

#include <QHash>

// The texts of tabs, menus and tools that a study's template words, by the name of the object that
// shows them: "tabAffichage_Temoins", "mnuEtape_1". What is not in here keeps the text it has.
QHash<QString, QString> libellesEtude(const Vocabulaire &Chaines);
