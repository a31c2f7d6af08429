/*
 * Fetches the game state through the spectator's own operation, and holds the answer until the
 * base class has what it needs to apply it to the battle.
 */
#include "game/battle/bots/spectator/BattleNetworkManagerSpectator.h"

#include "game/battle/bots/spectator/BattleManagerSpectator.h"
#include "game/battle/contracts/BattleLifecycle.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"

using namespace engine;
using namespace battle;

// ApplyGameState casts the battle to this type without a check, so no other type may be created
// here.
std::unique_ptr<BattleManager> BattleNetworkManagerSpectator::CreateBattleManager(
    std::shared_ptr<const RoomSettingsResponse> room) {
  return std::make_unique<BattleManagerSpectator>(*this, std::move(room), *_globalRoutineHost);
}

void BattleNetworkManagerSpectator::Init(BattleListener& listener) {
  listener.OnGameStateRequestForSpectatorEvent.Add(_subscriptions, [this](const auto& state) {
    LogLifecycle("Game state REQUEST for spectator event has been received.");
    // Once a state has been processed, later ones are not stored.
    if (!IsGameStateProcessed()) _gameStateRequestForSpectatorEvent = state;
    CheckGameStateData();
  });
  BattleNetworkManagerAI::Init(listener);
}

void BattleNetworkManagerSpectator::RequestCurrentGameState() {
  LogLifecycle("Request game state for spectator!");
  OperationRequest(OperationCode::GameStateRequestForSpectator, {}, {});
}

// Call only while HasGameState() is true. The exchange empties the stored state, so it is applied
// once.
void BattleNetworkManagerSpectator::ApplyGameState(const MapWaypointsDataContract& waypoints) {
  static_cast<BattleManagerSpectator&>(Battle()).SetGameStateForSpectator(
      *std::exchange(_gameStateRequestForSpectatorEvent, std::nullopt), waypoints);
}
