#include <gtest/gtest.h>

#include "game/battle/control/aim/PlayerVisibilityManager.h"
#include "game/input/battle/IBattleInputController.h"
#include "tests/Allocations.h"
#include "tests/game/battle/Fight.h"

using FighterCost = Fight;

// Between two moves to the server, so the clock stands.
TEST_F(FighterCost, HeRunsAndLooksAtAnEnemyWithoutAllocating) {
  Begin();
  SpawnMe();
  Spawn(Enemy(), kAhead + engine::Vec3{2, 0, 0});
  engine::Devices::SimulateKey("w", true);
  Run(1.2f);
  Me().CustomUpdate();
  const int64_t before = allocations;
  for (int frame = 0; frame < 10; ++frame) {
    Battle().InputCtrl()->CustomUpdate();
    Battle().GameMode().PlayerVisibilityManager().Update(nullptr);
    Me().CustomUpdate();
  }
  // A take of a step that is heard for the first time allocates once.
  EXPECT_LE(allocations - before, 2);
}
