#pragma once

#include <map>
#include <memory>

#include "engine/scene/Routine.h"
#include "game/battle/session/loading/GameModePreloadingController.h"
#include "game/battle/session/loading/LocalPlayerPreloadingController.h"
#include "game/core/singletons/Singleton.h"
#include "game/core/types/GameModeType.h"

// Runs the preloaders of a battle: the local player's, and the game mode's if it gives out weapons. It also loads the
// equipment of other players (see EquipmentPreloader). The map appears when all are complete.
class PreloadingControllersManager : public Singleton<PreloadingControllersManager> {
 public:
  // Created on first use, and destroyed with the battle. Null, with an error, if the mode has no preloader.
  GameModePreloadingController* GetGameModePreloadingController(GameModeType gameMode);
  LocalPlayerPreloadingController LocalPlayerPreloadingCtrl;

  // Tests that do not measure frame times set this to false to save time.
  static inline bool PreloadsEquipment = true;

  void DoLoad(GameModeType gameMode);
  bool IsAllNecessaryItemsIsLoaded() const { return _isAllNecessaryItemsIsLoaded; }
  void CleanUp();

 private:
  engine::Routine PreloadEquipment();
  void OnLoadAll();

  std::map<GameModeType, std::unique_ptr<GameModePreloadingController>> _gameModes;
  engine::RoutineHandle _reading;
  size_t _runCounter = 0;  // number of preloaders that are still running
  bool _isAllNecessaryItemsIsLoaded = false;
};
