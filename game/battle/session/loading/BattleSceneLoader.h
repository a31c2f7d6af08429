#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Routine.h"
#include "game/core/types/GameModeType.h"

// This folder brings a battle's map up, with the models that must be at hand in it, and leads from it back to the menu.

class GameGlobalRoutineHost;
namespace engine {
class SceneLoad;
}

// Loads a map and the preloaders' models side by side. The map appears when both are there, and gets the battle's root.
class BattleSceneLoader : public engine::Object {
 public:
  using OnSceneLoaded = engine::Callback<GameGlobalRoutineHost&>;  // the host lies on the battle's root
  // False, and reported, for an empty name.
  bool LoadScene(const std::string& mapSystemName, GameModeType gameMode, BattleAIMode aiMode, int64_t analyticRoomId,
                 OnSceneLoaded onSceneLoaded);
  // A map that has not appeared yet never does.
  void Cancel();

 private:
  static engine::Routine CheckSceneLoading(engine::Ref<engine::SceneLoad> load);

  engine::RoutineHandle _activation;
  engine::Subscriptions _request;
};
