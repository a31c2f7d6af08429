/*
 * Takes one booster with two charges through launch, cooldown, second launch and restart, on a
 * clock that the test moves by hand.
 */
#include "game/battle/hands/boosters/BattleBooster.h"

#include "tests/game/battle/weapons/Range.h"

using Boosters = ShootingRange;

TEST_F(Boosters, HaveChargesForALifeAndForTheBattleAndACooldown) {
  int cooledDown = 0;
  BattleBooster booster({.TotalCount = 2, .MaxLoadedAmmoForSpawn = 1, .CooldownTime = 30},
                        {&world, [&](BattleBooster&) { ++cooledDown; }});
  const auto wait = [&](int milliseconds) {
    world.now += milliseconds;
    booster.CustomUpdate();
  };
  ASSERT_TRUE(booster.Launch());
  wait(900);
  EXPECT_TRUE(booster.IsInAction(200) && !booster.IsInAction(0));
  booster.Reload();
  // 900 + 14,100 ms make 15 s, half of the 30 s of cooldown, hence a progress of 0.5.
  wait(14'100);
  EXPECT_FLOAT_EQ(booster.CurrentProgress, 0.5f);
  wait(15'000);
  EXPECT_EQ(cooledDown, 1);
  EXPECT_FALSE(booster.Launch());
  wait(1);
  EXPECT_TRUE(booster.Launch());
  booster.Restart();
  wait(1);
  EXPECT_FALSE(booster.IsActive || booster.CanLaunch());
}
