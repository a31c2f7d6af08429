#pragma once

#include "game/ui/battle/hud/HUDManagerBase.h"

// The display of somebody who only watches. He never sees the view, only his own panel at the left.
class HUDManagerSpectator : public HUDManagerBase {
 public:
  void SetKillReward(RewardType) override {}
  void SetMovementJoystickActiveState(bool) override {}

 private:
  void Subscribe() override {}
};
