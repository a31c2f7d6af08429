/*
 * Counts heap allocations while a fighter's body is animated, to keep steady play free of them and
 * weapon swaps cheap. Both tests compare the shared allocations counter before and after the
 * measured work.
 */
#include <gtest/gtest.h>

#include "tests/Allocations.h"
#include "tests/game/animation/flow/DrivenBody.h"

using namespace engine;

TEST(BodyCost, AFighterWhoRunsTurnsAndFiresAllocatesNothing) {
  DrivenBody body;
  body.Hold("MG_Badger");
  // Covers the branches of Drive in 600 frames: running until frame 400, crouching in frames 90 to
  // 179 and 360 to 449, airborne in 210 to 239, shots every 8 frames before 300, and a reload at
  // 320.
  const auto fight = [&] {
    for (int frame = 0; frame < 600; ++frame) {
      body.velocity = Quat::Euler(0, static_cast<float>(frame), 0) * Vec3::Forward() * (frame < 400 ? 4.5f : 0);
      body.isCrouching = frame / 90 % 3 == 1;
      body.isGrounded = frame / 30 != 7;
      body.root.SetEulerAngles({0, static_cast<float>(frame) * 1.2f, 0});
      if (frame % 8 == 0 && frame < 300) body.Shoot();
      if (frame == 320) body.arms.SetTrigger("Reload");
      body.Drive();
      FrameLoop::Step();
    }
  };
  // The first round lets buffers grow to their final size, so that the second measures steady
  // play.
  fight();
  ASSERT_GT(allocations, 0) << "nothing is counted";
  const int64_t before = allocations;
  fight();
  EXPECT_EQ(allocations - before, 0);
}

TEST(BodyCost, AfterThePreloadNoWeaponReadsClips) {
  DrivenBody body;
  ThirdLookControllers::Preload();
  for (const char* weapon :
       {"MG_Badger", "SG_Boar", "SR_Osprey", "HG_Rhino", "GG_Mammoth", "OHCA_Fang", "THCA_Timber"}) {
    // Taken anew for each weapon, so the limit applies to one swap and not to the sum.
    const int64_t before = allocations;
    body.arms.SetAnimatorController(ThirdLookControllers::OfWeapon(weapon));
    ASSERT_TRUE(body.arms.IsValid());
    // Preload() has loaded all clips. Loading them here would take tens of thousands of allocations.
    EXPECT_LT(allocations - before, 2000) << weapon;
  }
}
