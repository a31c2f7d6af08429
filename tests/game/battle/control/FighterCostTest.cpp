#include <gtest/gtest.h>

#include "game/battle/control/aim/PlayerVisibilityManager.h"
#include "game/input/battle/IBattleInputController.h"
#include "tests/game/battle/Fight.h"

// The address sanitizer has a malloc of its own.
#if defined(__has_feature)
#if __has_feature(address_sanitizer)
#define HAS_OWN_MALLOC
#endif
#endif
#if !defined(HAS_OWN_MALLOC) && !defined(__SANITIZE_ADDRESS__)
#include "benchmarks/Allocations.h"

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
#endif
