#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "game/battle/session/loading/BattleSceneLoader.h"

class BattleListener;
class BattleManager;
class BattleNetworkManager;
struct RoomSettingsResponse;

// Runs the battles of one connection, one after the other: it loads a room's map, puts a bridge and a battle on it,
// gives them and the connection their frames, and clears everything away.
class BattleDriver : public engine::Object {
 public:
  using Room = std::shared_ptr<const RoomSettingsResponse>;

  explicit BattleDriver(BattleListener& battleListener);
  ~BattleDriver() override;

  // --- A battle's steps, in this order
  static void ConfigureGameModePreloaders(const RoomSettingsResponse& room);
  // False, and nobody is called, for a room without a map.
  bool LoadMap(const RoomSettingsResponse& room, BattleSceneLoader::OnSceneLoaded onLoaded);
  BattleManager& Begin(Room room, GameGlobalRoutineHost& routineHost);
  void Clean();  // at any of them

  BattleManager* Battle() const { return _battleManager.Get(); }

  // --- Each frame, in a battle or not
  void FixedUpdate();
  void Update();
  void LateUpdate();

 private:
  std::unique_ptr<BattleNetworkManager> CreateBridge(const RoomSettingsResponse& room,
                                                     GameGlobalRoutineHost& routineHost) const;
  void GatherTime();

  const engine::Ref<BattleListener> _battleListener;
  BattleSceneLoader _battleSceneLoader;
  std::unique_ptr<BattleNetworkManager> _battleNetworkManager;
  engine::Ref<BattleManager> _battleManager;

  // While ENABLE_SIM_TICK is on: the time gathered towards the next dispatch and the next send, and when it was
  // measured last. Milliseconds.
  int _dispatchIncomingCommandsAccuTime = 0, _sendOutgoingCommandsAccuTime = 0;
  int _prevTicks = 0;
};
