#pragma once

#include "game/battle/session/loading/IPreloadingController.h"

// Loads one first-person model of every item in the player's kits, and the battle units. The player cannot spawn before
// this is complete.
class LocalPlayerPreloadingController : public IPreloadingController {
 private:
  void PrepareDataToLoad() override;
  void PrepareBattleUnitPool();
};
