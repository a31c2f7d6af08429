#pragma once

#include "game/ui/battle/hud/HUDManagerBase.h"
#include "game/ui/battle/world/info/CombatUnitsInfoPanelsManager.h"

// The HUD of a spectator. The view stays hidden; he only sees his own panel on the left.
class HUDManagerSpectator : public HUDManagerBase {
 public:
  BattleChatManager* ChatManager() const override { return nullptr; }
  void SetKillReward(RewardType) override {}
  void SetMovementJoystickActiveState(bool) override {}

 private:
  void Subscribe() override {}
  std::unique_ptr<CombatUnitsInfoPanelsManager> CreateInfoPanels(BattleManager& battle) const override {
    return std::make_unique<CombatUnitsInfoPanelsManagerForSpectator>(battle);
  }
};
