#include "game/battle/session/BattleManager.h"

using namespace engine;

BattleManager::BattleManager(std::shared_ptr<const RoomSettingsResponse> roomSettings,
                             GameGlobalRoutineHost& routineHost)
    : RoomSettings(std::move(roomSettings)),
      GameMode(std::make_unique<BaseGameMode>(RoomSettings->GameMode)),
      _globalRoutineHost(&routineHost) {}

void BattleManager::Clean() {
  if (_globalRoutineHost) SceneObject::Destroy(&_globalRoutineHost->Owner());
}
