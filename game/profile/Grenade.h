#pragma once

#include "game/profile/IConsumableCCItem.h"

class Grenade : public IConsumableCCItem {
 public:
  CCItemType ItemType() const override { return CCItemType::GRENADE; }
};
