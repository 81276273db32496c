#pragma once

#include "plans/gestures/glissement.h"

#include <memory>

namespace etapes {

// Takes hold of what lies under the pointer; nothing when there is nothing.
std::unique_ptr<Glissement> saisir(const ModeleEtude &modele, PointLogique souris);

} // namespace etapes
