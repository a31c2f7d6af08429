#pragma once

#include <vector>

#include "game/profile/items/CCItem.h"

class Weapon;
class Wear;

// An equipment set: weapons and wears of the catalogue that belong together.
class Assemblage : public CCItem {
 public:
  std::vector<engine::Ref<Weapon>> Weapons;
  std::vector<engine::Ref<Wear>> Wears;
};
