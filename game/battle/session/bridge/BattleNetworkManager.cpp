#include "game/battle/session/bridge/BattleNetworkManager.h"

#include "engine/base/Time.h"
#include "game/battle/contracts/BattleLifecycle.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/session/SessionDrops.h"
#include "game/battle/world/Lagometer.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/operations/RoomOperations.h"

using namespace engine;
using namespace battle;

// --- Life cycle

BattleNetworkManager::BattleNetworkManager(BattleListener* battleListener, GameGlobalRoutineHost& routineHost)
    : _battleListener(battleListener), _globalRoutineHost(&routineHost) {
  LogLifecycle("BattleNetworkManager has been created");
}

BattleNetworkManager::~BattleNetworkManager() = default;

BattleManager& BattleNetworkManager::Open(std::shared_ptr<const RoomSettingsResponse> room) {
  _lastPingSend = _lastLagSend = GetServerTimestamp();
  _battleMngr = CreateBattleManager(std::move(room));
  _battleMngr->Open();
  if (_battleListener) {
    Init(*_battleListener);
    LogLifecycle("BattleNetworkManager has been inited and subscribed to BattleListener events");
  }
  return *_battleMngr;
}

std::unique_ptr<BattleManager> BattleNetworkManager::CreateBattleManager(
    std::shared_ptr<const RoomSettingsResponse> room) {
  return std::make_unique<BattleManager>(*this, std::move(room), *_globalRoutineHost);
}

void BattleNetworkManager::Init(BattleListener& listener) {
  const auto subscribe = [this]<class Message>(Event<Message>& event, void (BattleNetworkManager::*handler)(Message)) {
    event.Add(_subscriptions, [this, handler](Message message) { (this->*handler)(message); });
  };
  subscribe(listener.OnGameStateRequestEvent, &BattleNetworkManager::OnGameStateRequestEvent);
  subscribe(listener.OnMapWaypointsDataEvent, &BattleNetworkManager::OnMapWaypointsEvent);
  subscribe(listener.OnWorldStateEvent, &BattleNetworkManager::OnChangeWorldStateEvent);
  subscribe(listener.OnPlayerDataReadyEvent, &BattleNetworkManager::OnPlayerDataReadyEvent);
  subscribe(listener.OnActorLeaveRoomEvent, &BattleNetworkManager::OnActorLeaveRoomEvent);
  subscribe(listener.OnNotificationEvent, &BattleNetworkManager::OnNotificationEvent);
  SubscribeToFighters(listener);
  SubscribeToWeapons(listener);
  SubscribeToGrenades(listener);
  SubscribeToDrops(listener);
  SubscribeToBattleUnits(listener);
  SubscribeToKillstreaks(listener);
  SubscribeToGameMode(listener);
}

void BattleNetworkManager::Clean() {
  _subscriptions.End();
  _battleListener = nullptr;
  LogLifecycle("BattleNetworkManager has been cleaned and unsubscribed from BattleListener events");
}

bool BattleNetworkManager::IsPlayed() const {
  return _battleMngr && _battleMngr->WorldState() == WorldStateType::Play;
}

bool BattleNetworkManager::IsLocalPlayer(ActorId actorID) const {
  return _battleMngr->IsLocalPlayer(actorID);
}

IBattleRequests* BattleNetworkManager::RequesterOf(std::optional<uint8_t> botActorID) {
  return botActorID ? _battleMngr->RequestsOf(*botActorID) : this;
}

// --- Requests of the battle

bool BattleNetworkManager::OperationRequest(OperationCode code, const Dictionary& data, Delivery delivery) {
  const bool isMove = code == OperationCode::Move || code == OperationCode::MoveNew;
  return _battleListener && (!isMove || IsPlayed()) && _battleListener->OperationRequest(code, data, delivery);
}

int BattleNetworkManager::GetServerTimestamp() const {
  return _battleListener ? _battleListener->GetServerTimestamp() : 0;
}

bool BattleNetworkManager::SendSpawnRequest(uint8_t kitSlot, std::optional<uint8_t> weaponSlotIndex) {
  return Send(SpawnRequest{.KitId = kitSlot, .WeaponSlotIndex = weaponSlotIndex});
}

void BattleNetworkManager::AddConnectionState(MoveRequest& move) {
  if (!_battleListener || !IsPlayed()) return;
  const int now = GetServerTimestamp();
  if (now - _lastLagSend > LAG_SEND_PERIOD_MSEC && Lagometer::LagValue >= 0) {
    _lastLagSend = now;
    move.Lag = static_cast<uint8_t>(Lagometer::LagValue);
  } else if (now - _lastPingSend > PING_SEND_PERIOD_MSEC) {
    _lastPingSend = now;
    move.Ping = static_cast<int16_t>(_battleListener->Ping());
    move.Time = Time::Now();
  }
}

// --- Handshake

void BattleNetworkManager::RequestCurrentGameState() {
  LogLifecycle("Request game state!");
  OperationRequest(OperationCode::GameStateRequest, {}, {});
}

void BattleNetworkManager::OnGameStateRequestEvent(const GameStateRequestEvent& state) {
  LogLifecycle("Game state REQUEST event has been received. RoomSettings={0}", _battleMngr->RoomSettings());
  if (!IsGameStateProcessed()) _gameStateRequestEvent = state;
  CheckGameStateData();
}

void BattleNetworkManager::OnMapWaypointsEvent(const MapWaypointsEvent& waypoints) {
  LogLifecycle("Map waypoints event has been received.");
  if (!IsGameStateProcessed()) _mapWaypointsQueuedEvent = waypoints;
  CheckGameStateData();
}

void BattleNetworkManager::CheckGameStateData() {
  if (IsGameStateProcessed()) {
    return Log::Error("[{0}.CheckGameStateData] Double game state received! The battle goes on with the first.",
                      TypeName());
  }
  if (!HasGameState() || !_mapWaypointsQueuedEvent) {
    return Log::Info(
        "[{0}.CheckGameStateData] Some data hasn't received yet! GameStateRequestEvent={1}, MapWaypoints={2}",
        TypeName(), HasGameState(), _mapWaypointsQueuedEvent.has_value());
  }
  _isGameStateDataCollectedAndProcessed = true;
  ApplyGameState(*std::exchange(_mapWaypointsQueuedEvent, std::nullopt));
  ApplyQueuedEvents();
  _battleMngr->OnBattleIsReadyToPlay();
}

void BattleNetworkManager::ApplyGameState(const MapWaypointsDataContract& waypoints) {
  _battleMngr->SetGameState(*std::exchange(_gameStateRequestEvent, std::nullopt), waypoints);
}

void BattleNetworkManager::ApplyQueuedEvents() {
  // A failing event must not prevent the battle from starting.
  for (const WorldStateEvent& event : std::exchange(_onChangeWorldStateQueue, {})) {
    Log::Guard("BattleNetworkManager.OnChangeWorldStateEvent", [&] { OnChangeWorldStateEvent(event); });
  }
  for (const PlayerDataReadyEvent& event : std::exchange(_playerDataReadyEventQueue, {})) {
    Log::Guard("BattleNetworkManager.OnPlayerDataReadyEvent", [&] { OnPlayerDataReadyEvent(event); });
  }
  for (const ActorId actorID : std::exchange(_actorLeaveQueue, {})) OnActorLeaveRoomEvent(actorID);
  if (const auto state = std::exchange(_droppedPickedWeaponsState, std::nullopt)) {
    Log::Guard("BattleNetworkManager.InitDroppedPickedWeapons",
               [&] { _battleMngr->Drops().InitDroppedPickedWeapons(*state); });
  }
}

void BattleNetworkManager::OnChangeWorldStateEvent(const WorldStateEvent& event) {
  if (!event.WorldState) return Log::Error("[BattleNetworkManager.OnChangeWorldStateEvent] It names no world state!");
  if (!IsGameStateProcessed()) {
    LogLifecycle("World state event has been enqueued. New world state={0}", *event.WorldState);
    return _onChangeWorldStateQueue.push_back(event);
  }
  LogLifecycle("World state event has been received. New world state={0}", *event.WorldState);
  _battleMngr->ProcessChangeWorldState(*event.WorldState, event.StartTime.value_or(GetServerTimestamp()),
                                       event.PlayerScores ? &*event.PlayerScores : nullptr,
                                       event.TeamScores ? &*event.TeamScores : nullptr);
}

void BattleNetworkManager::OnPlayerDataReadyEvent(const PlayerDataReadyEvent& event) {
  if (!IsGameStateProcessed()) {
    LogLifecycle("Player data ready event has been enqueued. ev={0}", event.ActorID);
    // An earlier player with the same id has left. Do not remove the new player because of that.
    std::erase(_actorLeaveQueue, ActorId(event.BotActorID.value_or(event.ActorID)));
    return _playerDataReadyEventQueue.push_back(event);
  }
  LogLifecycle("Player data ready event has been received. ev={0}", event.ActorID);
  _battleMngr->InitEnemy(event.ActorID, event);
}

void BattleNetworkManager::OnActorLeaveRoomEvent(uint8_t actorID) {
  // Queue the message until the game state has arrived, like those about joining players. Otherwise a player who joined
  // and left in the meantime would stay for the whole battle.
  if (!IsGameStateProcessed()) return _actorLeaveQueue.push_back(actorID);
  if (_battleMngr->WorldState() != WorldStateType::Finish) _battleMngr->LeaveEnemy(actorID);
}

void BattleNetworkManager::OnNotificationEvent(const Dictionary& notification) {
  if (notification.Has(kNotificationTypeKey))
    OnBattleNotificationEvent(notification.Get<NotificationType>(kNotificationTypeKey));
}
