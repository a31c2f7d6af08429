#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Event.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/net/battle/BattleListener.h"
#include "game/net/battle/events/PlayerEvents.h"
#include "game/net/battle/events/WeaponEvents.h"
#include "game/net/battle/state/GameState.h"
#include "game/net/battle/state/MapWaypoints.h"

// This folder connects a battle with its server. All messages in both directions pass through it.

class BattleManager;
class GameGlobalRoutineHost;
struct RoomSettingsResponse;

// Connects the battle of a player with its server. It creates the battle, requests the game state, and passes on each
// message when the battle can handle it:
//  - It waits for the game state and the map's waypoints, which arrive in any order.
//  - Changes of the world state and joining or leaving players are queued until then, and are applied before the battle
//    is ready.
//  - All other messages are ignored unless the battle is being played.
class BattleNetworkManager : public engine::Object, public IBattleRequests {
 public:
  static constexpr int PING_SEND_PERIOD_MSEC = 2000, LAG_SEND_PERIOD_MSEC = 5000;

  // If `battleListener` is null, the manager receives and sends nothing. A derived class then replies to the requests
  // itself.
  BattleNetworkManager(BattleListener* battleListener, GameGlobalRoutineHost& routineHost);
  ~BattleNetworkManager() override;

  // Subscribes to the server's messages, and creates the battle, which it owns.
  BattleManager& Open(std::shared_ptr<const RoomSettingsResponse> room);
  virtual void RequestCurrentGameState();
  // Stops receiving and sending. Clean the battle after this.
  virtual void Clean();

  bool OperationRequest(battle::OperationCode code, const engine::Dictionary& data, battle::Delivery delivery) override;
  int GetServerTimestamp() const override;
  virtual bool SendSpawnRequest(uint8_t kitSlot, std::optional<uint8_t> weaponSlotIndex);

  // The server's decision about the player, such as a kick. Raised in every state of the battle.
  static inline engine::Event<battle::NotificationType> OnBattleNotificationEvent;

 protected:
  virtual std::unique_ptr<BattleManager> CreateBattleManager(std::shared_ptr<const RoomSettingsResponse> room);
  virtual void Init(BattleListener& listener);
  void AddConnectionState(battle::MoveRequest& move) override;

  BattleManager& Battle() const { return *_battleMngr; }
  bool IsPlayed() const;
  bool IsLocalPlayer(ActorId actorID) const;
  // The sender of a request; null if this client no longer controls the bot.
  IBattleRequests* RequesterOf(std::optional<uint8_t> botActorID);
  // For Init: subscribes a handler that is called only while the battle is being played. If the message is a response,
  // the sender of the request may then send the next one of the same kind.
  template <class Message, class Handler>
  void WhilePlayed(engine::Event<Message>& event, Handler handler) {
    event.Add(_subscriptions, [this, handler](Message message) {
      if (!IsPlayed()) return;
      if constexpr (requires { message.IsSuccessful; }) EndWaiting(message);
      handler(message);
    });
  }
  template <class Answer>
  void EndWaiting(const Answer& answer) {
    std::optional<uint8_t> bot;
    if constexpr (requires { answer.BotActorNr; }) bot = answer.BotActorNr;
    if constexpr (requires { answer.BotActorID; }) bot = answer.BotActorID;
    if (IBattleRequests* const requester = RequesterOf(bot)) requester->OnAnswer(answer);
  }

  // --- The handshake
  virtual void OnGameStateRequestEvent(const battle::GameStateRequestEvent& state);
  virtual bool HasGameState() const { return _gameStateRequestEvent.has_value(); }
  virtual void ApplyGameState(const battle::MapWaypointsDataContract& waypoints);
  virtual void ApplyQueuedEvents();
  void CheckGameStateData();
  bool IsGameStateProcessed() const { return _isGameStateDataCollectedAndProcessed; }

  // --- Responses and events that may concern a bot instead of the player
  virtual void OnLaunchColdWeaponResponse(const battle::LaunchColdWeaponResponse& response);
  virtual void OnActivateBoosterResponse(const battle::ActivateBoosterResponse& response);
  virtual void OnSwitchWeaponResponse(const battle::SwitchWeaponResponse& response);
  virtual void OnReloadWeaponResponse(const battle::ReloadWeaponResponse& response);
  virtual void OnActivateBoosterEvent(const battle::ActivateBoosterEvent& event);
  virtual void OnSwitchWeaponEvent(const battle::SwitchWeaponEvent& event);
  virtual void OnApplyRewardsEvent(const battle::ApplyRewardsEvent& event);

  engine::Ref<BattleListener> _battleListener;
  const engine::Ref<GameGlobalRoutineHost> _globalRoutineHost;
  engine::Subscriptions _subscriptions;

 private:
  // Defined in BattleNetworkManagerEvents.cpp.
  void SubscribeToFighters(BattleListener& listener);
  void SubscribeToWeapons(BattleListener& listener);
  void SubscribeToGrenades(BattleListener& listener);
  void SubscribeToDrops(BattleListener& listener);
  void SubscribeToBattleUnits(BattleListener& listener);
  void SubscribeToKillstreaks(BattleListener& listener);
  void SubscribeToGameMode(BattleListener& listener);
  void OnSnapshotEvent(const battle::SnapshotEvent& snapshot);

  void OnMapWaypointsEvent(const battle::MapWaypointsEvent& waypoints);
  void OnChangeWorldStateEvent(const battle::WorldStateEvent& event);
  void OnPlayerDataReadyEvent(const battle::PlayerDataReadyEvent& event);
  void OnActorLeaveRoomEvent(uint8_t actorID);
  void OnNotificationEvent(const engine::Dictionary& notification);

  std::unique_ptr<BattleManager> _battleMngr;
  int _lastPingSend = 0, _lastLagSend = 0;

  std::optional<battle::GameStateRequestEvent> _gameStateRequestEvent;
  std::optional<battle::DroppedPickedWeaponsStateEvent> _droppedPickedWeaponsState;
  std::optional<battle::MapWaypointsEvent> _mapWaypointsQueuedEvent;
  std::vector<battle::WorldStateEvent> _onChangeWorldStateQueue;
  std::vector<battle::PlayerDataReadyEvent> _playerDataReadyEventQueue;
  std::vector<ActorId> _actorLeaveQueue;
  bool _isGameStateDataCollectedAndProcessed = false;
};
