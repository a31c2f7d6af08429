/*
 * Checks the body shown in the menu, by its bones' world positions. The first tests watch one
 * character over time, for hands that leave the weapon, jumps of the muzzle and the winner's pose.
 * The others set up two bodies side by side, let the same frames run for both, and compare them
 * bone by bone: a body that lacks a layer must differ, while one posed by solver components must
 * match the layers' result. Each test also fails if an error was logged.
 */
#include <gmock/gmock.h>

#include <set>

#include "engine/scene/FindBelow.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
#include "game/animation/flow/poses/AnimationPlayer.h"
#include "game/animation/flow/poses/RetargetingLayer.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/players/menu/MenuCharacter.h"
#include "game/battle/players/menu/MvpDisplayAnimationManager.h"
#include "game/toolbox/animation/AnimatorTargetingController.h"
#include "game/toolbox/animation/PoseEvaluator.h"
#include "tests/game/Support.h"

using namespace engine;

namespace {

struct MenuBody : testing::Test {
  void TearDown() override { EXPECT_THAT(log.Take(LogLevel::Error), testing::IsEmpty()); }
  static Vec3 At(const SceneObject& body, std::string_view bone) { return FindBelow(body, bone)->Position(); }
  float OffGrip() const { return Distance(At(body, "CATRigLWeapons"), At(body, "Grip_Left")); }
  // Returns the largest distance between bones of the same name. The positions are in world space,
  // so both bodies must stand in the same place for the result to speak of the pose alone.
  static float FarthestApart(const SceneObject& one, const SceneObject& other) {
    float farthest = 0;
    for (const FlowBone& bone : FlowCharacterSceletonData::Of(one).sceletonBones) {
      farthest = std::max(farthest, Distance(bone.boneTransform->Position(), At(other, bone.boneTransform->Name())));
    }
    return farthest;
  }

  // Disables the fighter's animation layers, and adds inverse kinematics components to its objects instead.
  static PoseRig AddSolvers(SceneObject& plain) {
    plain.GetComponent<AnimationFlowCore>()->SetEnabled(false);
    PoseRig rig{&plain.AddComponent<InverseKinematicsController>()};
    rig.IKController->MainIKRoot = &plain;
    for (const std::string side : {"L", "R"}) {
      const auto bone = [&](const char* name) { return FindBelow(plain, "CATRig" + side + name); };
      auto& arm = bone("ArmCollarbone")->AddComponent<InverseKinematics>();
      arm.upperArm = bone("Arm1");
      arm.forearm = bone("Arm2");
      arm.hand = bone("ArmPalm");
      // The target and the elbow hint hang from the body's root and not from the arm, so solving
      // the arm doesn't move its own goals.
      arm.target = &SceneObject::Create("Target", &plain);
      arm.elbow = &SceneObject::Create("Hint", &plain);
      arm.IsManualUpdate = true;
      // The palm controller is added to arm.hand, so the hand has to be found first.
      auto& palm = arm.hand->AddComponent<PalmController>();
      palm.Init();
      (side == "L" ? rig.IKController->leftIK : rig.IKController->rightIK) = &arm;
      (side == "L" ? rig.LeftPalmController : rig.RightPalmController) = &palm;
    }
    return rig;
  }

  // Declared before body, so that errors logged while the character is created are caught too.
  LoggedLines log;
  SceneObject& body = *FighterManager::GetMenuCharacter();
  MenuCharacter& character = *body.GetComponent<MenuCharacter>();
};

}  // namespace

TEST_F(MenuBody, ThroughAllHisIdlesNoHandJumpsOrLeavesTheWeapon) {
  // A fixed seed makes the choice of idles repeatable, which the count of states at the end relies
  // on.
  Random::Seed(3);
  std::set<int> states;
  for (const char* weapon : {"SMG_Wasp", "SR_Osprey", "SG_Boar", "GG_Mammoth"}) {
    character.PlayDefaultAnimation();
    ASSERT_TRUE(character.Hold(weapon, WeaponType::MACHINE_GUN));
    // Lets the body settle in the new hold before the first muzzle position is taken; otherwise
    // the change of weapon would count as a jump.
    FrameLoop::Run(0.3f);
    Vec3 muzzle = At(body, "Dummy_target");
    // 2500 steps of 0.04 seconds make 100 seconds for each weapon, time enough for several idles.
    for (int frame = 0; frame < 2500; ++frame) {
      FrameLoop::Step(0.04f);
      states.insert(body.GetComponent<Animator>()->CurrentState(0).shortNameHash);
      ASSERT_LT(OffGrip(), 0.01f) << weapon;
      // The exchange stores the new position and yields the one from the frame before. A limit of
      // 0.04 in 0.04 seconds allows the muzzle a speed of 1 unit a second.
      ASSERT_LT(Distance(std::exchange(muzzle, At(body, "Dummy_target")), At(body, "Dummy_target")), 0.04f) << weapon;
    }
  }
  EXPECT_EQ(states.size(), 4u);
}

TEST_F(MenuBody, TheWinnerLiftsHisWeaponUnlessItIsTooHeavy) {
  MvpDisplayAnimationManager podium(character.animationPlayer());
  character.Hold("MG_Badger", WeaponType::MACHINE_GUN);
  podium.ApplyImmidiate("MG_Badger", WeaponType::MACHINE_GUN, 0);
  FrameLoop::Run(0.5f);
  EXPECT_GT(At(body, "CATRigRWeapons").y, At(body, "CATRigHead").y + 0.2f);

  character.Hold("GG_Mammoth", WeaponType::GATLING_GUN);
  podium.ApplyAsync("GG_Mammoth", WeaponType::GATLING_GUN, 0);
  FrameLoop::Run(0.5f);
  // For the heavy weapon the test asks that the left hand stays on the grip, not that the weapon
  // rises.
  EXPECT_LT(OffGrip(), 0.01f);
}

TEST_F(MenuBody, WithoutAnyOneOfHisLayersABoneStandsElsewhere) {
  // Builds a character that lacks the layer with the given index, or a whole one for -1. The wide
  // proportions are there so that retargeting has something to change.
  const auto without = [](int left, bool cheers) {
    SceneObject& other = *FighterManager::GetMenuCharacter();
    AnimationFlowCore& core = *other.GetComponent<AnimationFlowCore>();
    // The entry is emptied, not erased, so the other layers keep their indices.
    if (left >= 0) core.animationFlowLayers[left] = nullptr;
    other.GetComponent<RetargetingLayer>()->SetRetargetingData(
        Resources::Load<BoneProportionsData>("SkinProportions/Juggernaut"));
    other.GetComponent<MenuCharacter>()->Hold("SMG_Wasp", WeaponType::SUB_MACHINE_GUN);
    if (cheers) MvpDisplayAnimationManager(*other.GetComponent<AnimationPlayer>()).ApplyImmidiate({}, {}, 0);
    return &other;
  };
  const auto& layers = body.GetComponent<AnimationFlowCore>()->animationFlowLayers;
  for (int left = 0; left < std::ssize(layers); ++left) {
    // The animation player's absence shows when it has something to play, so both bodies cheer in
    // its turn. For the other layers the cheer is left out.
    const bool cheers = layers[left].Get() == &character.animationPlayer();
    const SceneObject *const whole = without(-1, cheers), *const lacking = without(left, cheers);
    FrameLoop::Run(0.5f);
    EXPECT_GT(FarthestApart(*whole, *lacking), 0.01f) << layers[left]->TypeName();
  }
}

TEST_F(MenuBody, AnEvaluatorOnHisObjectsShowsWhatTheLayersShow) {
  SceneObject& plain = *Templates::Instantiate("Fighter/MenuBody");
  character.Hold("MG_Badger", WeaponType::MACHINE_GUN);
  FrameLoop::Run(0.5f);
  // Makes sure that the bodies differ at first; without this, a match at the end would prove
  // nothing.
  ASSERT_GT(FarthestApart(body, plain), 0.2f);
  // With both animators off, the bodies stay as they are while the pose is carried from one to the
  // other.
  for (SceneObject* each : {&body, &plain}) each->GetComponent<Animator>()->SetEnabled(false);
  PoseData held;
  // AddSolvers also switches the layers off, so the snapshot is taken from the pose they left on
  // the bones.
  held.pose = AddSolvers(body).Snapshot();

  PoseStateMachineController machine;
  PoseMachineLayer& layer = machine.layers.emplace_back();
  layer.weight = 1;
  layer.machine = std::make_unique<PoseStateMachine>();
  // The state points to held, and the evaluator to machine, so both must outlive the frame step
  // below.
  layer.machine->States.emplace_back(std::make_unique<PoseState>())->Source = &held;
  auto& evaluator = plain.AddComponent<PoseEvaluator>();
  evaluator.rig = AddSolvers(plain);
  evaluator.SetController(&machine);
  FrameLoop::Step();
  EXPECT_LT(FarthestApart(body, plain), 0.005f);
}

TEST_F(MenuBody, TargetingOnHisObjectsRetargetsAsTheLayersDo) {
  auto* const wide = Resources::Load<BoneProportionsData>("SkinProportions/Juggernaut");
  body.GetComponent<RetargetingLayer>()->SetRetargetingData(wide);
  SceneObject& plain = *Templates::Instantiate("Fighter/MenuBody");
  auto& targeting = plain.AddComponent<AnimatorTargetingController>();
  targeting.IKController = AddSolvers(plain).IKController;
  targeting.retargetingEvaluator = &plain.AddComponent<AnimationRetargetingEvaluator>();
  // The evaluator gets one bone for each entry of the proportions data, in the same order, before
  // that data is set.
  for (const BoneData& bone : wide->bonesData) {
    targeting.retargetingEvaluator->bones.emplace_back(FindBelow(plain, bone.boneName));
  }
  targeting.SetRetargetData(wide);
  targeting.IsRetargetEnabled = targeting.IsProcessIK = true;
  FrameLoop::Step();
  for (const char* bone : {"CATRigLArmCollarbone", "CATRigRArmCollarbone", "CATRigLArmPalm", "CATRigRArmPalm"}) {
    EXPECT_LT(Distance(At(body, bone), At(plain, bone)), 0.015f) << bone;
  }
}
