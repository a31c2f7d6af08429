#pragma once

#include "game/profile/CCItem.h"

// A piece of clothing or equipment. Those of the types Shirts and Pants are whole skins, one for each team.
class Wear : public CCItem {
 public:
  CCItemType ItemType() const override { return CCItemType::WEAR; }

  CCWearType WearType = CCWearType::Others;
};
