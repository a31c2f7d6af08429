#pragma once

#include <memory>

#include "engine/scene/SceneObject.h"
#include "game/battle/modes/BaseGameMode.h"
#include "game/battle/session/GameGlobalRoutineHost.h"
#include "game/rooms/RoomSettings.h"

// The running battle. BattleServerConnectionController drives it.
class BattleManager : public engine::Object {
 public:
  BattleManager(std::shared_ptr<const RoomSettingsResponse> roomSettings, GameGlobalRoutineHost& routineHost);

  virtual void CustomFixedUpdate() {}
  virtual void CustomUpdate() {}
  virtual void CustomLateUpdate() {}
  void Clean();

  const std::shared_ptr<const RoomSettingsResponse> RoomSettings;
  const std::unique_ptr<BaseGameMode> GameMode;
  WorldStateType WorldState = WorldStateType::None;

 private:
  engine::Ref<GameGlobalRoutineHost> _globalRoutineHost;
};
