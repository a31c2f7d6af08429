#pragma once

#include <map>
#include <memory>

#include "engine/scene/Routine.h"
#include "game/battle/session/loading/GameModePreloadingController.h"
#include "game/battle/session/loading/LocalPlayerPreloadingController.h"
#include "game/core/singletons/Singleton.h"
#include "game/core/types/GameModeType.h"

// Runs the preloaders of a battle: the player's own, and that of the mode if it hands out weapons. Meanwhile it reads
// the others' equipment, see EquipmentPreloader. The map appears when all are done.
class PreloadingControllersManager : public Singleton<PreloadingControllersManager> {
 public:
  // Made at the first question, and gone with the battle. Null, with an error, for a mode that has none.
  GameModePreloadingController* GetGameModePreloadingController(GameModeType gameMode);
  LocalPlayerPreloadingController LocalPlayerPreloadingCtrl;

  // Tests that do not look at the time of a frame save themselves the wait.
  static inline bool ReadsEquipment = true;

  void DoLoad(GameModeType gameMode);
  bool IsAllNecessaryItemsIsLoaded() const { return _isAllNecessaryItemsIsLoaded; }
  void CleanUp();

 private:
  engine::Routine ReadEquipment();
  void OnLoadAll();

  std::map<GameModeType, std::unique_ptr<GameModePreloadingController>> _gameModes;
  engine::RoutineHandle _reading;
  size_t _runCounter = 0;  // controllers that are not done
  bool _isAllNecessaryItemsIsLoaded = false;
};
