#pragma once

#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/protocol/BattleListener.h"
#include "game/battle/session/BattleManager.h"

// Stands between the battle server and one battle: what the server tells reaches the battle through it alone.
class BattleNetworkManager : public engine::Object, public IBattleRequests {
 public:
  BattleNetworkManager(BattleListener& battleListener, GameGlobalRoutineHost& routineHost);

  std::shared_ptr<BattleManager> CreateBattleManager(std::shared_ptr<const RoomSettingsResponse> room);
  virtual void RequestCurrentGameState();
  int GetServerTimestamp() const override;
  bool OperationRequest(battle::OperationCode code, const engine::Dictionary& data,
                        battle::Delivery delivery) override {
    return _battleListener && _battleListener->OperationRequest(code, data, delivery);
  }
  void SendEnterBaseRequest(int cheatType);
  // Hears nothing more.
  void Clean();

  // The server warns or removes the player.
  static inline engine::Event<battle::NotificationType> OnBattleNotificationEvent;

 protected:
  engine::Ref<BattleListener> _battleListener;

 private:
  void OnGameStateEvent(const battle::GameStateRequestEvent& state);
  void OnSpawnEvent(const battle::SpawnEvent& event);
  void OnWorldStateEvent(const battle::WorldStateEvent& event);
  void OnNotificationEvent(const engine::Dictionary& notification);

  engine::Ref<GameGlobalRoutineHost> _globalRoutineHost;
  engine::Ref<BattleManager> _battleMngr;
  std::unique_ptr<engine::Object> _subscription;  // the handlers live as long as this
};

// For battles whose bots a client runs.
class BattleNetworkManagerAI : public BattleNetworkManager {
 public:
  using BattleNetworkManager::BattleNetworkManager;
};

// For those who only watch.
class BattleNetworkManagerSpectator : public BattleNetworkManagerAI {
 public:
  using BattleNetworkManagerAI::BattleNetworkManagerAI;
  void RequestCurrentGameState() override;
};
