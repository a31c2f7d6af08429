#include "game/battle/session/BattleNetworkManager.h"

#include "game/battle/protocol/state/GameState.h"
#include "game/net/battle/BattleServerConnectionController.h"
#include "game/net/realtime/ConnectionManager.h"

using namespace engine;
using namespace battle;

BattleNetworkManager::BattleNetworkManager(BattleListener& battleListener, GameGlobalRoutineHost& routineHost)
    : _battleListener(&battleListener), _globalRoutineHost(&routineHost) {
  BattleServerConnectionController::LogLifecycle("BattleNetworkManager has been created");
  battleListener.OnWorldStateEvent.Add(this, &BattleNetworkManager::OnWorldStateEvent);
  battleListener.OnNotificationEvent.Add(this, &BattleNetworkManager::OnNotificationEvent);
}

std::shared_ptr<BattleManager> BattleNetworkManager::CreateBattleManager(
    std::shared_ptr<const RoomSettingsResponse> room) {
  auto battleMngr = std::make_shared<BattleManager>(std::move(room), *_globalRoutineHost);
  _battleMngr = battleMngr.get();
  return battleMngr;
}

void BattleNetworkManager::RequestCurrentGameState() {
  BattleServerConnectionController::LogLifecycle("Request game state!");
  _battleListener->OperationRequest(OperationCode::GameStateRequest);
}

void BattleNetworkManagerSpectator::RequestCurrentGameState() {
  BattleServerConnectionController::LogLifecycle("Request game state for spectator!");
  _battleListener->OperationRequest(OperationCode::GameStateRequestForSpectator);
}

int BattleNetworkManager::GetServerTimestamp() const {
  return _battleListener ? _battleListener->GetServerTimestamp() : 0;
}

void BattleNetworkManager::Clean() {
  if (_battleListener) {
    _battleListener->OnWorldStateEvent.RemoveReceiver(*this);
    _battleListener->OnNotificationEvent.RemoveReceiver(*this);
    _battleListener = nullptr;
  }
  BattleServerConnectionController::LogLifecycle(
      "BattleNetworkManager has been cleaned and unsubscribed from BattleListener events");
}

void BattleNetworkManager::OnWorldStateEvent(const WorldStateEvent& event) {
  if (_battleMngr && event.WorldState) _battleMngr->WorldState = *event.WorldState;
}

void BattleNetworkManager::OnNotificationEvent(const Dictionary& notification) {
  if (!notification.Has(kNotificationTypeKey)) return;
  ConnectionManager::ProcessBattleNotificationEvent(notification.Get<NotificationType>(kNotificationTypeKey));
}
