#pragma once

#include "game/battle/bots/BattleNetworkManagerAI.h"

// The BattleNetworkManager of a spectator. It receives a game state without a local fighter, and never requests a
// spawn.
class BattleNetworkManagerSpectator : public BattleNetworkManagerAI {
 public:
  using BattleNetworkManagerAI::BattleNetworkManagerAI;

  void RequestCurrentGameState() override;
  bool SendSpawnRequest(uint8_t, std::optional<uint8_t>) override { return false; }

 private:
  std::unique_ptr<BattleManager> CreateBattleManager(std::shared_ptr<const RoomSettingsResponse> room) override;
  void Init(BattleListener& listener) override;
  void OnGameStateRequestEvent(const battle::GameStateRequestEvent&) override {}
  bool HasGameState() const override { return _gameStateRequestForSpectatorEvent.has_value(); }
  void ApplyGameState(const battle::MapWaypointsDataContract& waypoints) override;

  std::optional<battle::GameStateRequestForSpectatorEvent> _gameStateRequestForSpectatorEvent;
};
