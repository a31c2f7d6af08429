#pragma once

#include "game/battle/session/loading/IPreloadingController.h"

// One model for his own hands of everything in any of the player's kits, and the battle units. He is not spawned
// before.
class LocalPlayerPreloadingController : public IPreloadingController {
 private:
  void PrepareDataToLoad() override;
  void PrepareBattleUnitPool();
};
