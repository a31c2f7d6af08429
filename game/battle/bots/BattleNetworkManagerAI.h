#pragma once

#include "game/battle/session/bridge/BattleNetworkManager.h"

class BattleManagerAI;
class BattlePlayerAIController;

// The BattleNetworkManager of a battle with bots. Replies that name a bot go to that bot, never to the player. They are
// dropped if this client no longer runs the bot. The bots send their own requests through BotRequests.
class BattleNetworkManagerAI : public BattleNetworkManager {
 public:
  using BattleNetworkManager::BattleNetworkManager;

 protected:
  std::unique_ptr<BattleManager> CreateBattleManager(std::shared_ptr<const RoomSettingsResponse> room) override;
  void Init(BattleListener& listener) override;

 private:
  BattleManagerAI& BattleWithBots() const;
  BattlePlayerAIController* OwnBot(uint8_t actorID) const;

  void OnPassBotEvent(const battle::PassBotEvent& event);
  void OnLaunchColdWeaponResponse(const battle::LaunchColdWeaponResponse& response) override;
  void OnActivateBoosterResponse(const battle::ActivateBoosterResponse& response) override;
  void OnSwitchWeaponResponse(const battle::SwitchWeaponResponse& response) override;
  void OnReloadWeaponResponse(const battle::ReloadWeaponResponse& response) override;
  void OnActivateBoosterEvent(const battle::ActivateBoosterEvent& event) override;
  void OnSwitchWeaponEvent(const battle::SwitchWeaponEvent& event) override;
  void OnApplyRewardsEvent(const battle::ApplyRewardsEvent& event) override;
};
