/*
 * Connects one battle to the server's listener, in both directions. CreateBattleManager builds the
 * battle and registers handlers, which write what the server reports into it or call its methods.
 * Requests go the other way, through the listener. The handlers hang on one subscription object,
 * and Clean ends them by dropping it together with the listener reference. Requests for the game
 * state use the listener without a null check, so they belong before Clean.
 */
#include "game/battle/session/BattleNetworkManager.h"

#include "game/battle/contracts/BattleLifecycle.h"
#include "game/battle/protocol/events/CombatEvents.h"
#include "game/battle/protocol/events/PlayerEvents.h"
#include "game/battle/protocol/operations/RoomOperations.h"
#include "game/battle/protocol/state/GameState.h"

using namespace engine;
using namespace battle;

BattleNetworkManager::BattleNetworkManager(BattleListener& battleListener, GameGlobalRoutineHost& routineHost)
    : _battleListener(&battleListener), _globalRoutineHost(&routineHost) {
  LogLifecycle("BattleNetworkManager has been created");
}

std::shared_ptr<BattleManager> BattleNetworkManager::CreateBattleManager(
    std::shared_ptr<const RoomSettingsResponse> room) {
  auto battleMngr = std::make_shared<BattleManager>(std::move(room), *this, *_globalRoutineHost);
  // The caller receives the owning shared_ptr, and only a Ref stays here, so this object does not
  // keep the battle alive.
  _battleMngr = battleMngr.get();

  // This object serves purely as the key under which the handlers are registered. A second call
  // replaces it, which ends the handlers of the previous battle.
  _subscription = std::make_unique<Object>();
  const Object* const self = _subscription.get();
  BattleListener& listener = *_battleListener;
  listener.OnGameStateRequestEvent.Add(self, [this](const auto& state) { OnGameStateEvent(state); });
  // A spectator's state goes straight to the battle. Unlike OnGameStateEvent, this path sets no
  // local actor and adds no participant.
  listener.OnGameStateRequestForSpectatorEvent.Add(self,
                                                   [this](const auto& state) { _battleMngr->SetGameState(state); });
  listener.OnMapWaypointsDataEvent.Add(self, [this](const auto&) { _battleMngr->OnWaypointsReceived(); });
  listener.OnPlayerDataReadyEvent.Add(
      self, [this](const auto& player) { _battleMngr->AddParticipant(player.ActorID, player); });
  listener.OnActorLeaveRoomEvent.Add(self, [this](uint8_t actorID) { _battleMngr->RemoveParticipant(actorID); });
  listener.OnSpawnEvent.Add(self, [this](const auto& event) { OnSpawnEvent(event); });
  listener.OnKillPlayerEvent.Add(self, [this](const KillPlayerEvent& kill) {
    if (kill.TargetID == _battleMngr->LocalActorID) _battleMngr->IsLocalPlayerAlive = false;
  });
  listener.OnWorldStateEvent.Add(self, [this](const auto& event) { OnWorldStateEvent(event); });
  listener.OnNotificationEvent.Add(self, [this](const auto& notification) { OnNotificationEvent(notification); });
  return battleMngr;
}

void BattleNetworkManager::RequestCurrentGameState() {
  LogLifecycle("Request game state!");
  _battleListener->RequestGameState();
}

void BattleNetworkManagerSpectator::RequestCurrentGameState() {
  LogLifecycle("Request game state for spectator!");
  _battleListener->RequestGameStateForSpectator();
}

int BattleNetworkManager::GetServerTimestamp() const {
  // After Clean this yields 0, which BattleServerTimeManager passes on as its own time.
  return _battleListener ? _battleListener->GetServerTimestamp() : 0;
}

void BattleNetworkManager::SendEnterBaseRequest(int cheatType) {
  if (_battleListener) _battleListener->Send(ClientCheatRequest{static_cast<uint8_t>(cheatType)});
}

void BattleNetworkManager::Clean() {
  _subscription.reset();
  _battleListener = nullptr;
  LogLifecycle("BattleNetworkManager has been cleaned and unsubscribed from BattleListener events");
}

void BattleNetworkManager::OnGameStateEvent(const GameStateRequestEvent& state) {
  // The ID is stored first, so that it is already known when the participant is added and the
  // state is applied.
  _battleMngr->LocalActorID = state.ActorID;
  _battleMngr->AddParticipant(state.ActorID, state.ActorData);
  _battleMngr->SetGameState(state);
}

void BattleNetworkManager::OnSpawnEvent(const SpawnEvent& event) {
  // A spawn without data, or one that was refused, leaves the flag as it was.
  if (event.ActorID == _battleMngr->LocalActorID && event.Data && !event.Data->IsRefused()) {
    _battleMngr->IsLocalPlayerAlive = true;
  }
}

void BattleNetworkManager::OnWorldStateEvent(const WorldStateEvent& event) {
  // An event without a world state keeps the previous one.
  if (_battleMngr && event.WorldState) _battleMngr->WorldState = *event.WorldState;
}

void BattleNetworkManager::OnNotificationEvent(const Dictionary& notification) {
  if (!notification.Has(kNotificationTypeKey)) return;
  OnBattleNotificationEvent(notification.Get<NotificationType>(kNotificationTypeKey));
}
