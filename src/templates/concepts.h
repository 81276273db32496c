#pragma once

#include "study/vocabulaire.h"

// The words once one of the four concepts of the tree has another heading: it takes the place of
// the old one in every form of the concept. Articles and genders stay as they are.
Vocabulaire renommerConcept(const Vocabulaire &Chaines, Concept notion, const QString &strTitre);
