#include <gtest/gtest.h>

#include "engine/input/Devices.h"
#include "engine/physics/Collider.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "game/battle/control/cameras/MouseOverLook.h"
#include "game/battle/control/view/CameraWalkController.h"
#include "game/core/config/Configuration.h"
#include "game/toolbox/maps/CameraLookController.h"
#include "game/toolbox/maps/Follow.h"

using namespace engine;

namespace {

class CameraHelpers : public testing::Test {
 protected:
  CameraHelpers() { FrameLoop::Step(); }
  ~CameraHelpers() override { FrameLoop::Shutdown(); }
  float DistanceTo(const Vec3& place) const { return Distance(camera.Position(), place); }

  SceneObject &target = SceneObject::Create("Target"), &camera = SceneObject::Create("Camera");
};

}  // namespace

TEST_F(CameraHelpers, AFollowerKeepsItsPlaceInTheTargetsOwnSpace) {
  Follow& follow = camera.AddComponent<Follow>();
  follow.SetTarget(target, {0, 1, -2});
  target.SetPositionAndRotation({5, 0, 0}, Quat::Euler(0, 90, 0));
  FrameLoop::Step();
  follow.Disable();
  target.SetPosition({});
  FrameLoop::Step();
  EXPECT_LT(DistanceTo({3, 1, 0}), 0.001f);
  EXPECT_GT(camera.Forward().x, 0.999f);
}

TEST_F(CameraHelpers, ASmoothLookTakesNineteenFramesForAJerkOfTheMouse) {
  camera.AddComponent<SmoothMouseLook>();
  Devices::SimulateMouse({});
  FrameLoop::Run(1);
  Devices::SimulateMouse({38, 0});
  FrameLoop::Step();
  EXPECT_NEAR(camera.EulerAngles().y, 3, 0.01f);
  FrameLoop::Run(1);
  EXPECT_NEAR(camera.EulerAngles().y, 57, 0.01f);
}

TEST_F(CameraHelpers, AnOrbitSettlesAtTheDistanceThatTheWheelGivesIt) {
  camera.AddComponent<SmoothRotateAround>().target = &target;
  Devices::SimulateWheel({0, 2});
  FrameLoop::Run(15);
  EXPECT_LT(DistanceTo({0, 0, -4}), 0.01f);
}

TEST_F(CameraHelpers, ALookOverTheParentZoomsWithinItsLimitsAndStaysBeforeAWall) {
  camera.SetParent(&target);
  camera.SetLocalPosition({0, 2, -8});
  camera.AddComponent<MouseOverLook>();
  for (const float notches : {2, 20}) {
    Devices::SimulateWheel({0, notches});
    FrameLoop::Run(0.1f);
    EXPECT_LT(DistanceTo({0, 2, -6}), 0.001f);
  }
  SceneObject::Create("Wall").AddComponent<BoxCollider>().SetBox({0, 2, -4}, {8, 8, 0.01f});
  FrameLoop::Run(0.1f);
  EXPECT_NEAR(camera.Position().z, -3, 0.02f);
}

TEST_F(CameraHelpers, StepsSeenFromBehindOnlyTurnTheView) {
  const SceneObject* const plan =
      Templates::Read(R"({ "TopDownLocalPlayerCameraWalkController": { "targetTransform": "self",
      "CameraWalkRotationCurve": { "Loop": true, "CurveX": [0, 2, 0, 0, 4, 2, 0, 0],
                                   "CurveY": [0, 0, 0, 0, 4, 0, 0, 0], "CurveZ": [0, 0, 0, 0, 4, 0, 0, 0] } } })",
                      "Walk");
  ASSERT_TRUE(plan);
  const SceneObject& view = SceneObject::Clone(*plan);
  CameraWalkController& walk = *view.GetComponent<CameraWalkController>();
  walk.InitCurves();
  const auto tiltAt = [&](const CameraWalkController::Motion& motion) {
    for (int frame = 0; frame < 60; ++frame) {
      FrameLoop::Step(1.0f / 60);
      walk.UpdateController(motion);
    }
    return DeltaAngle(0, walk.CameraWalkRotation().EulerAngles().x) / Configuration::CameraWalkShake;
  };
  EXPECT_NEAR(tiltAt({}), 0, 0.01f);
  EXPECT_NEAR(tiltAt({.isMoving = true}), 2, 0.01f);
  EXPECT_NEAR(tiltAt({.isMoving = true, .isCrouching = true}), 1, 0.01f);
  EXPECT_NEAR(tiltAt({.isMoving = true, .isZoomed = true}), 0.5f, 0.01f);
  EXPECT_LT(view.Position().Length(), 0.001f);
}
