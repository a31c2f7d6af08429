#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "game/battle/session/loading/BattleSceneLoader.h"

class BattleListener;
class BattleManager;
class BattleNetworkManager;
struct RoomSettingsResponse;

// Runs the battles of one connection, one after the other: loads the room's map, creates the BattleNetworkManager and
// its BattleManager, updates them and the connection in every frame, and cleans up afterwards.
class BattleDriver : public engine::Object {
 public:
  using Room = std::shared_ptr<const RoomSettingsResponse>;

  explicit BattleDriver(BattleListener& battleListener);
  ~BattleDriver() override;

  // --- The steps of a battle, in this order
  static void ConfigureGameModePreloaders(const RoomSettingsResponse& room);
  // Returns false without calling `onLoaded` if the room has no map.
  bool LoadMap(const RoomSettingsResponse& room, BattleSceneLoader::OnSceneLoaded onLoaded);
  BattleManager& Begin(Room room, GameGlobalRoutineHost& routineHost);
  void Clean();  // may be called after any of the steps

  BattleManager* Battle() const { return _battleManager.Get(); }

  // --- Called in every frame, also outside of battles
  void FixedUpdate();
  void Update();
  void LateUpdate();

 private:
  std::unique_ptr<BattleNetworkManager> CreateBridge(const RoomSettingsResponse& room,
                                                     GameGlobalRoutineHost& routineHost) const;
  void AccumulateTime();

  const engine::Ref<BattleListener> _battleListener;
  BattleSceneLoader _battleSceneLoader;
  std::unique_ptr<BattleNetworkManager> _battleNetworkManager;
  engine::Ref<BattleManager> _battleManager;

  // While ENABLE_SIM_TICK is on: the time accumulated towards the next dispatch and the next send, and the time of the
  // last measurement. Milliseconds.
  int _dispatchIncomingCommandsAccuTime = 0, _sendOutgoingCommandsAccuTime = 0;
  int _prevTicks = 0;
};
