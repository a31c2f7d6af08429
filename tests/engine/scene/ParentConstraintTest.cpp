#include "engine/scene/ParentConstraint.h"

#include <gtest/gtest.h>

#include "engine/scene/Scenes.h"

using namespace engine;

TEST(ParentConstraint, FollowsItsSourcesByTheirWeightsWhileTheyLive) {
  SceneObject &flame = SceneObject::Create("Flame"), &muzzle = SceneObject::Create("Muzzle"),
              &hand = SceneObject::Create("Hand");
  muzzle.SetTag("ShotTarget");
  muzzle.SetPositionAndRotation({4, 0, 0}, Quat::Euler(0, 90, 0));
  ParentConstraint& constraint = flame.AddComponent<ParentConstraint>();
  constraint.AddSource(*Scenes::FindByTag("ShotTarget"), 3);
  constraint.AddSource(hand);
  FrameLoop::Step();
  EXPECT_LT(Distance(flame.Position(), {3, 0, 0}), 1e-4f);
  SceneObject::DestroyNow(&hand);
  FrameLoop::Step();
  EXPECT_LT(Distance(flame.Position() + flame.Forward(), {5, 0, 0}), 1e-4f);
}
