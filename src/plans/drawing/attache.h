#pragma once

#include "study/geometrie.h"

#include <optional>

// Where the line that ties a label box to its flow's anchor leaves the box: a corner or the middle
// of a side. None for an empty box, or when the anchor lies in it.
std::optional<PointLogique> attacheLibelle(const RectLogique &boite, PointLogique ancrage);
