/*
 * Checks small animation and effect helpers, each with a few frames and a result that can be
 * worked out by hand. The splitter and the glow are plain objects, so their tests call Update
 * after each frame step. The tracers are components and move as the frame loop runs. The bind, the
 * shake and the angle need no frames at all.
 */
#include "game/animation/rig/WeaponAnimationBind.h"
#include "game/animation/states/AnimatorControllerAdapter.h"
#include "game/animation/states/AnimatorStatePlaybackController.h"
#include "game/assets/RenderController.h"
#include "game/toolbox/animation/AnimatorStateHelpers.h"
#include "game/toolbox/effects/FreeTracers.h"
#include "game/toolbox/weapons/CameraShakeParameters.h"
#include "game/toolbox/weapons/WeaponPoseHelpers.h"
#include "tests/game/battle/views/OwnWeapons.h"

using namespace engine;

namespace {
using ViewHelpers = OwnWeapons;
}

TEST_F(ViewHelpers, ASplitterHoldsAStateAtItsPointUntilItMayGoOn) {
  WeaponViewController& view = Take("MG_Badger");
  int ends = 0;
  // The callback counts how often showing has ended. While the splitter holds "Get", it must stay
  // silent.
  view.ShowWeapon({kNoOwner, [&] { ++ends; }}, 1);
  AnimatorControllerAdapter animator(view.animator());
  AnimatorStateSplitter splitter(&animator, 0, "Get", 0.4f);
  const auto run = [&](int frames) {
    // The frame comes first, so that the splitter sees the time the animator has just reached.
    for (; frames > 0; --frames) FrameLoop::Step(), splitter.Update();
  };
  // Far more frames than one second of "Get" needs at 60 per second, so a state that was not held
  // would have ended.
  run(120);
  EXPECT_FLOAT_EQ(splitter.stateNormalizedTime(), 0.4f);
  EXPECT_EQ(ends, 0);
  // Taken while the state is held but read after it has ended: it has to keep what it saw then.
  const AnimatorLayerInfo halted(&animator);
  splitter.Continue();
  // With steps of 1/60 s, the remaining 0.6 of one second takes 36 frames, which leaves two to
  // spare.
  run(38);
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(splitter.isRunningAfterSplitter());
  EXPECT_TRUE(halted.GetCurrentStateInfo(0).IsName("Get"));
  EXPECT_EQ(halted.GetCurrentStateInfo(1).shortNameHash, 0);
}

TEST_F(ViewHelpers, AGlowRisesAndFalls) {
  RenderController& renderers = *Take("MG_Badger").renderController;
  EmissionAnimator glow;
  glow.AddByRenderController(renderers, {});
  // The counts add up: power 6 after 60 frames, 10 after 100 and 0 after 200. That is 0.1 a frame
  // up to 10, then the same way down.
  for (const auto& [frames, power] : {std::pair{60, 6.0f}, {40, 10.0f}, {100, 0.0f}}) {
    for (int i = 0; i < frames; ++i) FrameLoop::Step(), glow.Update();
    EXPECT_NEAR(renderers.All().front()->SharedMaterial()->GetFloat("_EmissionPower"), power, 0.01f);
  }
}

TEST_F(ViewHelpers, ABindMovesABoltFromWhereItRested) {
  WeaponAnimationBind bind;
  bind.BindTransform = &container;
  bind.TargetTransformOffset.position = {0, 0, -2};
  bind.SetActive(true);
  bind.SetProgress(0.5f);
  // At this point the bolt is halfway, at -1. Activating again must not take that as the place of
  // rest, and the progress of 1.5 below must count as 1. Either mistake alone would give -3
  // instead of -2.
  bind.SetActive(true);
  bind.SetProgress(1.5f);
  EXPECT_EQ(container.LocalPosition(), (Vec3{0, 0, -2}));
}

TEST_F(ViewHelpers, AnArrowStaysShortOfItsTargetAndATracerVanishes) {
  auto& arrow = SceneObject::Create("Arrow").AddComponent<ArrowTracer>();
  auto& tracer = SceneObject::Create("Tracer").AddComponent<Tracer>();
  FrameLoop::Step();
  arrow.SetTarget({0, 0, 20});
  tracer.SetTarget({0, 0, 20});
  FrameLoop::Run(0.2f);
  EXPECT_TRUE(tracer.Owner().IsActive());
  FrameLoop::Run(0.5f);
  // The arrow has already arrived, 2 units short of 20, so a new target must not move it.
  arrow.SetTarget({50, 0, 0});
  FrameLoop::Run(0.1f);
  EXPECT_EQ(arrow.Owner().Position(), (Vec3{0, 0, 18}));
  EXPECT_FALSE(tracer.Owner().IsActive());
}

TEST_F(ViewHelpers, RollsTakeTurnsAndAnglesGoTheShortWay) {
  CameraShakeParameters shake;
  shake.ParametersType = ShakeSettingType::AngleRadius;
  shake.Radius = {2, 2};
  // Both values of Radius are 2, which fixes the size of the roll and leaves its alternating sign
  // to check.
  for (const float roll : {2, -2, 2}) EXPECT_EQ(shake.GetRandomVector().z, roll);
  // From 350 to 10 the short way is 20 degrees up, so halfway is 360. The long way would give 180.
  // The result is not wrapped to 0.
  EXPECT_FLOAT_EQ(WeaponZoomTweener::LerpAngle({350, 0, 0}, {10, 0, 0}, 0.5f).x, 360);
}
