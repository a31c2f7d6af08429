#include <gmock/gmock.h>

#include "engine/animation/Animator.h"
#include "engine/model/ModelInstance.h"
#include "engine/navigation/NavAgent.h"
#include "engine/render/MeshSkin.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/FindBelow.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "game/animation/dog/DogAnimatorHelper.h"
#include "game/animation/flow/WeaponViewBinds.h"
#include "game/animation/rig/arms/PalmController.h"
#include "game/animation/rig/trailing/GravitySwinger.h"
#include "game/animation/rig/trailing/JobsCalculator.h"
#include "game/animation/rig/trailing/LookAtDamped.h"
#include "game/animation/states/AnimatorControllerAdapter.h"
#include "game/animation/tools/AnimatorObserver.h"
#include "game/animation/tools/LumenObjectAnimation.h"
#include "game/animation/tools/SkinnedMeshBinder.h"
#include "game/animation/tools/Spline.h"
#include "game/assets/AssetManager.h"
#include "tests/game/Support.h"

using namespace engine;

TEST(Spline, EachSegmentHasAnEqualShareOfTheWay) {
  Spline spline;
  spline.AddSegment({3, 0, 0});
  EXPECT_EQ(spline[4], Vec3(1.5f, 0.5f, 0));
  spline.AddSegment({5, 0, 0});
  for (int anchor = 0; anchor <= 3; ++anchor) {
    EXPECT_LT(Distance(spline.EvaluateBezier(static_cast<float>(anchor) / 3), spline[anchor * 3]), 1e-4f);
  }
  spline.MovePoint(3, {1, 2, 0});
  EXPECT_EQ(spline[4].y, 2.5f);
  for (int i = 0; i < 3; ++i) spline.RemoveSegment(0);
  EXPECT_TRUE(spline.segmentsCount() == 1 && spline[0] == Vec3(3, 0, 0));
}

TEST(SkinnedMeshBinder, CornersFollowTheirBonesThroughAReorderAndARemoval) {
  SceneObject& fighter = *Templates::Instantiate("Models/Fighters/Ranger");
  EXPECT_EQ(SkinnedMeshBinder::GetLinkedBonesByOrder(fighter, SkinnedMeshBinder::characterSkinBonesOrder()).size(),
            52u);
  EXPECT_EQ(SkinnedMeshBinder::firstLookCharacterSkinBonesOrder().size(), 40u);
  SkinnedMeshRenderer& skin = *fighter.GetComponent<SkinnedMeshRenderer>();
  const auto heaviestBones = [&] {
    std::vector<std::string> names;
    for (const auto& corner : *skin.SharedMesh()->GetSkin()->weights) {
      names.push_back(corner.weights[0] > 0 ? skin.bones[corner.bones[0]]->Name() : "CATRigSpine2");
    }
    return names;
  };
  const std::vector<std::string> before = heaviestBones();
  SkinnedMeshBinder::ReorderVertextBoneBinds(skin, SkinnedMeshBinder::backpackBoneOrder());
  ASSERT_EQ(skin.bones[1]->Name(), "CATRigSpine2");
  SkinnedMeshBinder::RemoveBoneFromSkinning(skin, std::array{1, 999});
  EXPECT_EQ(skin.bones[1]->Name(), "CATRigRibcage");
  EXPECT_TRUE(heaviestBones() == before);
}

TEST(TailSolver, TheRadiosAerialBendsBackInARunAndStandsUpAgain) {
  const IAssetLoader& wears = *AssetManager::Instance().GetLoader(AssetGroupType::WearPrefab);
  SceneObject& radio = SceneObject::Clone(*wears.Load<SceneObject>("thirdlook/Backpacks/Pack_Radio"));
  const auto tip = [&] { return FindBelow(radio, "Aerial3")->Position() - radio.Position(); };
  const Vec3 rest = tip();
  for (const float frame : {1 / 25.0f, 1 / 60.0f, 1 / 144.0f}) {
    for (float time = 0; time < 0.5f; time += frame) {
      radio.SetPosition(radio.Position() + Vec3::Forward() * (6 * frame));
      FrameLoop::Step(frame);
    }
    EXPECT_NEAR(rest.z - tip().z, 0.13f, 0.11f) << frame;
    FrameLoop::Run(1);
    EXPECT_LT(Distance(tip(), rest), 0.002f);
  }
}

TEST(Trailing, ALookFollowsSlowlyAndACharmSwingsOut) {
  EXPECT_FLOAT_EQ(JobsCalculator::TriangleAngle(5, {3, 0, 0}, {0, 4, 0}), kPi / 2);
  SceneObject &turret = SceneObject::Create("Turret"), &charm = SceneObject::Create("Charm");
  SceneObject& target = SceneObject::Create("Target");
  target.SetPosition({-5, 0, 0});
  turret.AddComponent<RotationDamping>().target = &target;
  charm.AddComponent<GravitySwinger>().SetMainConnector(&target);
  const auto widestSwing = [&](float seconds) {
    TransformTracker tracker{&charm, false, true};
    FrameLoop::RunUntil([&] { return tracker.recordFrame(), false; }, seconds);
    float widest = 0;
    for (const Quat& turn : tracker.rotDataList) widest = std::max(widest, Angle(turn * Vec3::Up(), Vec3::Up()));
    return widest;
  };
  EXPECT_LT(widestSwing(0.4f), 0.1f);
  EXPECT_NEAR(DeltaAngle(0, turret.EulerAngles().y), -40, 10);
  target.SetEulerAngles({10, 0, 0});
  EXPECT_NEAR(widestSwing(1), 14, 1);
  FrameLoop::Run(15);
  EXPECT_LT(widestSwing(1), 0.1f);
  EXPECT_LT(Angle(turret.Forward(), -Vec3::Right()), 0.1f);
}

TEST(PalmController, FrozenFingersHoldAgainstAClosingHand) {
  SceneObject& hand = *FindBelow(*Templates::Instantiate("Models/Fighters/Ranger"), "CATRigRArmPalm");
  PalmController& palm = hand.AddComponent<PalmController>();
  palm.Init();
  ASSERT_EQ(palm.TotalPhalanxCount(), 15);
  palm.WriteFreezeRotationsDataFromCurent();
  auto& fingers = hand.AddComponent<FingersController>();
  fingers.fingers = {{palm.digits[1].phalanaxTransforms}};
  fingers.Weight = 1;
  fingers.CloseState();
  FrameLoop::Step();
  EXPECT_NEAR(Angle(palm.Rotations()[4], Quat()), 90, 0.1f);
  fingers.SetEnabled(false);
  palm.isRotationsFreezed = true;
  palm.FreezeWeight = 0.5f;
  FrameLoop::Step();
  EXPECT_NEAR(Angle(palm.Rotations()[4], Quat()), 45, 0.1f);
}

TEST(Dog, TrotsBendsIntoHisTurnAndSoundsEverySecondPaw) {
  LoggedLines log;
  SceneObject& dog = *Templates::Instantiate("Dog/AnimatedBody");
  NavAgent& agent = SceneObject::Create("Leader").AddComponent<NavAgent>();
  agent.SetEnabled(false);
  dog.GetComponent<DogAnimatorHelper>()->agent = &agent;
  int steps = 0;
  dog.GetComponent<DogSoundHandler>()->OnStep.Add(&dog, [&](bool) { ++steps; });
  for (int frame = 0; frame < 150; ++frame) {
    dog.SetEulerAngles({0, 3.0f * static_cast<float>(frame), 0});
    dog.SetPosition(dog.Position() + dog.Forward() * (agent.speed / 4 * 0.02f));
    FrameLoop::Step(0.02f);
  }
  EXPECT_NEAR(dog.GetComponent<Animator>()->GetFloat("Velocity"), 0.25f, 0.02f);
  EXPECT_GT(dog.InverseTransformPoint(FindBelow(dog, "Jaw")->Position()).x, 0.02f);
  EXPECT_NEAR(steps, 12, 2);
  EXPECT_THAT(log.Take(LogLevel::Error), testing::IsEmpty());
}

TEST(AnimatorObserver, TellsOfAFadeFromItsStartToItsEnd) {
  Animator& animator = *Templates::Instantiate("Fighter/AnimatedBody")->GetComponent<Animator>();
  AnimatorControllerAdapter legs(&animator);
  AnimatorObserver observer(&legs);
  std::vector<StateAction> heard;
  for (const char* state : {"Idle", "IdleCrouch"}) {
    observer.Layer(2)->AddListener(state, {&legs, [&](StateAction action, const AnimatorLayerObserverInfo&) {
                                             if (action != StateAction::UpdateState) heard.push_back(action);
                                           }});
  }
  animator.SetBool("Crouch", true);
  for (const float seconds : {0.05f, 0.5f}) {
    FrameLoop::Run(seconds);
    observer.Update();
  }
  using enum StateAction;
  EXPECT_THAT(heard, testing::ElementsAre(SwitchStateEnter, StartExit, StartEnter, TransitionExitUpdate,
                                          TransitionEnterUpdate, EndExit, EndEnter, SwitchStateExit, SwitchStateEnter));
}

TEST(ConstraintBindDeferred, FindsOnAnotherFighterWhatItWasShownOnOne) {
  LoggedLines log;
  SceneObject& shown = *Templates::Instantiate("Models/Fighters/Ranger");
  SceneObject& holder = *Templates::Instantiate("Models/Fighters/Ranger");
  auto& bind = SceneObject::Create("Magazine").AddComponent<ConstraintBindDeferred>();
  bind.SetConstraintDeferredTarget(shown, *FindBelow(shown, "CATRigRArmPalm"));
  bind.SetConstraintDeferredTarget(shown, holder);
  EXPECT_THAT(log.Take(LogLevel::Error), testing::ElementsAre(testing::HasSubstr("not a child")));
  bind.DeferredInitialization(holder);
  EXPECT_EQ(bind.Bind(), FindBelow(holder, "CATRigRArmPalm"));
  EXPECT_EQ(bind.GetProperty().propertyPath(), "ConstraintBindDeferred.Weight");
}
