#pragma once

#include <ostream>

#include "backend/battle/fight/Damage.h"

namespace backend {

// Lets GoogleTest print a fighter's health and armour, in failures.
inline void PrintTo(const Vitals& vitals, std::ostream* out) {
  *out << vitals.health << " health, " << vitals.armour << " armour";
}

}  // namespace backend
