/*
 * Starts the preloaders of a battle and counts them down to a single completion flag. DoLoad runs
 * the local player's preloader, the game mode preloaders created so far, and optionally a routine
 * for the equipment of others; each of them ends in OnLoadAll. A game mode's preloader must
 * therefore be fetched and given its weapons before DoLoad. CleanUp destroys the game mode
 * preloaders, so pointers from the getter must not be kept beyond it.
 */
#include "game/battle/session/loading/PreloadingControllersManager.h"

#include "engine/animation/ClipSet.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/animation/weapon/ThirdLookControllers.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/session/loading/EquipmentPreloader.h"
#include "game/core/scenes/CustomSceneManager.h"

using namespace engine;

namespace {

// The four CS modes share a class but not an instance, because the manager stores preloaders by
// mode.
std::unique_ptr<GameModePreloadingController> MakePreloaderOf(GameModeType gameMode) {
  switch (gameMode) {
    case GameModeType::GUN_GAME:
      return std::make_unique<GunGamePreloadingController>();
    case GameModeType::PICK_WEAPON:
      return std::make_unique<PickWeaponGameModePreloadingController>();
    case GameModeType::CS_TEAM_DEATHMATCH:
    case GameModeType::CS_BOMB:
    case GameModeType::CS_DEATHMATCH:
    case GameModeType::CS_BOMB_FAST:
      return std::make_unique<CS_BaseGameModePreloadingController>();
    default:
      return nullptr;
  }
}

}  // namespace

GameModePreloadingController* PreloadingControllersManager::GetGameModePreloadingController(GameModeType gameMode) {
  if (const auto known = _gameModes.find(gameMode); known != _gameModes.end()) return known->second.get();
  if (auto made = MakePreloaderOf(gameMode)) return (_gameModes[gameMode] = std::move(made)).get();
  Log::Error("[PreloadingControllersManager.GetGameModePreloadingController] Unknown game mode type '{0}'!", gameMode);
  return nullptr;
}

void PreloadingControllersManager::DoLoad(GameModeType gameMode) {
  const bool isWholeBodyShown = FighterManager::LocalFighterOf(gameMode) == FighterManager::kTopDownFighter;
  _isAllNecessaryItemsIsLoaded = false;
  // Count all preloaders before starting them, because one without models is complete at once.
  _runCounter = 1 + _gameModes.size() + PreloadsEquipment;
  const Callback<> onLoadAll{this, &PreloadingControllersManager::OnLoadAll};
  Log::Info("[PreloadControllersManager] DoLoad start Local");
  LocalPlayerPreloadingCtrl.IsWholeBodyShown = isWholeBodyShown;
  LocalPlayerPreloadingCtrl.DoLoad(onLoadAll);
  for (const auto& [mode, preloader] : _gameModes) {
    Log::Info("[PreloadControllersManager] DoLoad start {0}", mode);
    preloader->IsWholeBodyShown = isWholeBodyShown;
    preloader->DoLoad(onLoadAll);
  }
  // A routine left from an earlier call must not reach OnLoadAll, where it would lower the new
  // count.
  _reading.Stop();
  if (PreloadsEquipment) _reading = CustomSceneManager::Instance().StartRoutine(PreloadEquipment());
}

// Loads in short slices, so that the loading screen stays animated.
Routine PreloadingControllersManager::PreloadEquipment() {
  constexpr double kSliceSeconds = 0.05;
  // Worker threads load the animation clips meanwhile.
  const auto areMovementsRead = std::make_shared<bool>(false);
  // The flag is shared because the callback has no owner: it may run after this routine was
  // stopped and its locals are gone.
  ClipSet::LoadAsync(ThirdLookControllers::ClipFiles(), {kNoOwner, [=] { *areMovementsRead = true; }});
  double began = Time::RealSinceStart();
  for (const auto& step : EquipmentPreloader::LoadingSteps()) {
    Log::Guard("Equipment", step);
    // Time is checked only between steps. With steps of 20 ms, the third one ends at 60 ms, and
    // the routine then waits for the next frame.
    if (Time::RealSinceStart() - began < kSliceSeconds) continue;
    co_await NextFrame();
    began = Time::RealSinceStart();
  }
  while (!*areMovementsRead) co_await NextFrame();
  OnLoadAll();
}

void PreloadingControllersManager::OnLoadAll() {
  // With one game mode and the equipment, the count starts at 3, so the third call sets the flag.
  if (--_runCounter > 0) return;
  _isAllNecessaryItemsIsLoaded = true;
  Log::Info("[PreloadControllersManager] {0}", PoolWrapper::Instance().GetInfo());
}

void PreloadingControllersManager::CleanUp() {
  _reading.Stop();
  LocalPlayerPreloadingCtrl.CleanUp();
  Log::Info("[PreloadingControllersManager] LocalPlayerPreloadingController has been cleaned up!");
  for (const auto& [mode, preloader] : _gameModes) {
    Log::Info("[PreloadingControllersManager] {0} has been cleaned up!", preloader->TypeName());
  }
  // The destructor of each preloader cancels its pending loads.
  _gameModes.clear();
}
