#include <gtest/gtest.h>

#include "game/battle/config/MoveSendTimer.h"
#include "game/battle/control/aim/PlayerVisibilityManager.h"
#include "game/core/config/OptionsManager.h"
#include "game/input/battle/IBattleInputController.h"
#include "tests/Allocations.h"
#include "tests/game/battle/ClientBattleTest.h"

using FighterCost = ClientBattleTest;

// Counts the allocations while a fighter is updated. The test calls the updates directly and stops the clock, so that
// the client sends no moves.
TEST_F(FighterCost, HeRunsAndLooksAtAnEnemyWithoutAllocating) {
  Begin();
  SpawnMe();
  Spawn(Enemy(), kAhead + engine::Vec3{2, 0, 0});
  // Walk back and forth until each footstep sound has been played, because the first time allocates memory.
  for (int way = 0; way < 3; ++way) Hold("s", 1), Hold("w", 1);
  engine::Devices::SimulateKey("w", true);
  Run(0.5f);
  while (MoveSendTimer::IsDue()) Run(1.0f / 60);
  // Aim assistance searches for targets in every frame.
  OptionsManager::EnableAutoaim.Set(true);
  Me().CustomUpdate();
  const int64_t before = allocations;
  for (int frame = 0; frame < 10; ++frame) {
    Battle().InputCtrl()->CustomUpdate();
    Battle().GameMode().PlayerVisibilityManager().Update();
    Me().CustomUpdate();
  }
  EXPECT_EQ(allocations - before, 0);
}
