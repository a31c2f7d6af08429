#pragma once

#include "game/profile/CCItem.h"

// Help that a fighter may call in battle after a run of kills.
class KillStreak : public CCItem {
 public:
  CCItemType ItemType() const override { return CCItemType::KILLSTREAK; }
};
