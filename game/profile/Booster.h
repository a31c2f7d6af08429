#pragma once

#include "game/profile/IConsumableCCItem.h"

// Restores health, and maybe armour, in battle.
class Booster : public IConsumableCCItem {
 public:
  CCItemType ItemType() const override { return CCItemType::BOOSTER; }

  int Slot = 0;  // of a kit, counted from 1
};
