#pragma once

#include "game/profile/IConsumableCCItem.h"

class Grenade : public IConsumableCCItem {
 public:
  CCItemType ItemType() const override { return CCItemType::GRENADE; }

  int Slot = 0;  // of a kit, counted from 1
};
