#pragma once

#include "engine/base/Callback.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/core/types/GameModeType.h"

// Brings up the map of a battle and puts the battle's root into it.
class BattleSceneLoader : public engine::Object {
 public:
  using OnSceneLoaded = engine::Callback<GameGlobalRoutineHost&>;  // the host lies on the battle's root
  // Reports an empty name, and loads nothing then.
  void LoadScene(const std::string& mapSystemName, GameModeType gameMode, BattleAIMode aiMode, int64_t analyticRoomId,
                 OnSceneLoaded onSceneLoaded);
};
