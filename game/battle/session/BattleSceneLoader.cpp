/*
 * Loads the map's scene asynchronously, then creates the battle's root in it, reports the start of
 * the battle and hands the root's routine host to the caller.
 */
#include "game/battle/session/BattleSceneLoader.h"

#include "engine/base/Log.h"
#include "engine/scene/Template.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/platform/Analytic.h"

using namespace engine;

void BattleSceneLoader::LoadScene(const std::string& mapSystemName, GameModeType gameMode, BattleAIMode aiMode,
                                  int64_t analyticRoomId, OnSceneLoaded onSceneLoaded) {
  Log::Info("[BattleSceneLoader.LoadScene] _mapSystemName={0} gameMode={1} aiMode={2} analyticRoomId={3}",
            mapSystemName, gameMode, aiMode, analyticRoomId);
  if (mapSystemName.empty()) {
    ExceptionAnalytic::Instance().AddException(
        "[BattleSceneLoader.LoadScene] Cant load battle scene. MapSystemName is null or empty! gameMode={0}", gameMode);
    return;
  }
  // Captures by value, because the load may finish after LoadScene has returned and its arguments
  // are gone.
  const auto onLoaded = [=](const Scene& scene) {
    // Any scene other than the requested map is ignored, so that no root is created for it.
    if (scene.name != mapSystemName) return;
    const bool hasBots = aiMode == BattleAIMode::SinglePlayerAI || aiMode == BattleAIMode::MultiPlayerAI;
    SceneObject& root = *Templates::Instantiate(hasBots ? "Battle/GameAI" : "Battle/Game");
    Analytic::BattleStart(mapSystemName, gameMode, analyticRoomId);
    // Comes last, so the caller receives a host whose root already exists.
    onSceneLoaded(*root.GetComponent<GameGlobalRoutineHost>());
  };
  CustomSceneManager::LoadSceneAsync(mapSystemName, {kNoOwner, onLoaded});
}
