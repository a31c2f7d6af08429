#pragma once

#include "game/battle/session/loading/IPreloadingController.h"

// One first-look model of everything in any of the player's kits, and the battle units. He is not spawned before.
class LocalPlayerPreloadingController : public IPreloadingController {
 private:
  void PrepareDataToLoad() override;
  void PrepareBattleUnitPool();
};
