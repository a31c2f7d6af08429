/*
 * Brings the game from the current scene to the map of a battle. LoadScene ends an earlier
 * loading, frees models, starts the preloaders, and loads the map with its activation held back. A
 * coroutine lets the map become active once the preloaders are done. The callback for the loaded
 * scene then creates the battle's root object and hands its GameGlobalRoutineHost to the caller.
 * The coroutine and the callback are held by two members, and Cancel ends both.
 */
#include "game/battle/session/loading/BattleSceneLoader.h"

#include "engine/base/Log.h"
#include "engine/model/Model.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/storage/Preferences.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/session/loading/PreloadingControllersManager.h"
#include "game/core/SceneNames.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/core/services/StaticAndConstItems.h"
#include "game/maps/settings/MapList.h"
#include "game/platform/Analytic.h"

using namespace engine;

namespace {

// Frees the models of all maps except the current one and `next`. A map takes up to 20 MB. Loading it again takes only
// 20 to 60 ms of the loading screen.
void FreeOtherMaps(const std::string& next) {
  const auto free = [&](const std::string& map) {
    if (map != next && map != Scenes::Active().name) Model::Free("Models/Maps/" + map);
  };
  free(SceneNames::Training);
  for (const MapPtr& map : MapList::Maps()) free(map->SystemName);
}

// Frees what only the menu's scene uses: the templates of its windows, and the town behind its stage.
void FreeMenu() {
  if (Scenes::Active().name == SceneNames::Menu) return;
  for (const char* const path : {"Menu/Windows", "Menu/Viewers", "Menu/Stage"}) Templates::Forget(path);
  Model::Free("Models/Menu/Waterfront");
}

}  // namespace

bool BattleSceneLoader::LoadScene(const std::string& mapSystemName, GameModeType gameMode, BattleAIMode aiMode,
                                  int64_t analyticRoomId, OnSceneLoaded onSceneLoaded) {
  Log::Info("[BattleSceneLoader.LoadScene] _mapSystemName={0} gameMode={1} aiMode={2} analyticRoomId={3}",
            mapSystemName, gameMode, aiMode, analyticRoomId);
  if (mapSystemName.empty()) {
    ExceptionAnalytic::Instance().AddException(
        "[BattleSceneLoader.LoadScene] Cant load battle scene. MapSystemName is null or empty! gameMode={0}", gameMode);
    return false;
  }
  const auto onLoaded = [=](const Scene& scene) {
    // The root object must be created in the requested map, so any other scene is ignored.
    if (scene.name != mapSystemName) return;
    const bool hasBots = aiMode == BattleAIMode::SinglePlayerAI || aiMode == BattleAIMode::MultiPlayerAI;
    SceneObject& root = *Templates::Instantiate(hasBots ? "Battle/GameAI" : "Battle/Game");
    Analytic::BattleStart(mapSystemName, gameMode, analyticRoomId);
    // The stored number is sent as text with a unit: 42 becomes "42s". Nothing is sent if the key
    // is missing.
    if (const char* key = StaticAndConstItems::PP_KEY_ANALYTIC_BATTLE_MATCH; Preferences::Has(key)) {
      Analytic::BattleMatch(Format("{0}s", Preferences::GetInt(key)));
    }
    // The component is dereferenced unchecked, so both templates must have it on their root
    // object.
    onSceneLoaded(*root.GetComponent<GameGlobalRoutineHost>());
  };
  // Without this, the coroutine of an earlier call could still activate its map.
  Cancel();
  FreeMenu();
  FreeOtherMaps(mapSystemName);
  PreloadingControllersManager::Instance().DoLoad(gameMode);
  SceneLoad& load = *CustomSceneManager::LoadSceneAsync(mapSystemName, {_request, onLoaded});
  // Activation is blocked before the coroutine starts. In the reverse order, this line could undo
  // a permission already given.
  load.AllowActivation(false);
  _activation = CustomSceneManager::Instance().StartRoutine(CheckSceneLoading(&load));
  return true;
}

void BattleSceneLoader::Cancel() {
  _activation.Stop();
  _request.End();
}

Routine BattleSceneLoader::CheckSceneLoading(Ref<SceneLoad> load) {
  while (!PreloadingControllersManager::Instance().IsAllNecessaryItemsIsLoaded()) co_await NextFrame();
  // The load may have ended during the wait, so the reference is tested first.
  if (load) load->AllowActivation(true);
}
