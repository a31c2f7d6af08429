#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Routine.h"
#include "game/core/types/GameModeType.h"

// This folder loads a battle's map and the models that must be available from the start of the battle. It also handles
// the way back to the menu.

class GameGlobalRoutineHost;
namespace engine {
class SceneLoad;
}

// Loads a map and, in parallel, the models of the preloaders. When both are complete, activates the map and creates the
// battle's root object.
class BattleSceneLoader : public engine::Object {
 public:
  // Receives the component of the battle's root object that runs the battle's coroutines.
  using OnSceneLoaded = engine::Callback<GameGlobalRoutineHost&>;
  // Returns false, and reports it, if the name is empty.
  bool LoadScene(const std::string& mapSystemName, GameModeType gameMode, BattleAIMode aiMode, int64_t analyticRoomId,
                 OnSceneLoaded onSceneLoaded);
  // Cancels the loading. A map that has not been activated yet will not be activated.
  void Cancel();

 private:
  static engine::Routine CheckSceneLoading(engine::Ref<engine::SceneLoad> load);

  engine::RoutineHandle _activation;
  engine::Subscriptions _request;
};
