#pragma once

#include "plans/drawing/pointeur.h"

#include <QCursor>

// What the desktop shows for a pointer: a picture that stands out from light and from dark, sharp
// at every density.
QCursor pointeur(Pointeur forme);
