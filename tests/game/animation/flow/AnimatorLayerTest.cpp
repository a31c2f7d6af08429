/*
 * Checks how the arms' animator layer plays, swaps and drops controllers on a full fighter body.
 * The tests put a weapon in hand with Hold, set triggers or component state, let frames run with
 * Pass, and then read the state of animator layer 1 or the positions of bones and weapon parts. A
 * controller starts in its drawing state "Get", so a return to "Get" shows that it began anew. The
 * last test plays a controller through a mixer while the body's own layers are off.
 */
#include <gmock/gmock.h>

#include "game/animation/rig/ConstraintBind.h"
#include "game/animation/states/AnimatorMixer.h"
#include "game/assets/AssetManager.h"
#include "tests/game/animation/flow/DrivenBody.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Object is a base so that a listener can be bound to the fixture and a member function. Update
// events are left out of heard, because they would bury the few events whose order is compared.
struct AnimatorLayerTest : testing::Test, Object, DrivenBody {
  std::vector<StateEventType> heard;

  void Hear(StateEventType type, const AnimatorStateInfo&, const AnimatorStateInfo&) {
    if (type != StateEventType::Update) heard.push_back(type);
  }
  void ListenTo(const char* state) { arms.AddStateEventListener(state, {this, &AnimatorLayerTest::Hear}); }
  bool IsIn(const char* state) const { return arms.GetCurrentAnimatorStateInfo(1).IsName(state); }
};

}  // namespace

TEST_F(AnimatorLayerTest, AListenerHearsOnceOfAStatesBeginningItsEndAndASwap) {
  using enum StateEventType;
  ListenTo("Heal");
  // The same listener is added twice on purpose. One EnterState below shows that the second
  // registration doesn't double the events, and a single removal later silences it.
  ListenTo("Heal");
  arms.SetAnimatorController(ThirdLookControllers::OfBooster("Stim"));
  Pass(0.85f);
  EXPECT_THAT(heard, ElementsAre(EnterState));
  Pass(0.2f);
  // This swap comes while "Heal" is still the current state, so the listener must get
  // SourceChanged first and then End.
  Hold("MG_Badger");
  Pass(0.1f);
  EXPECT_THAT(std::exchange(heard, {}), ElementsAre(EnterState, LoopEnd, SourceChanged, End));

  arms.RemoveStateEventListener("Heal", {this, &AnimatorLayerTest::Hear});
  arms.SetAnimatorController(ThirdLookControllers::OfBooster("Stim"));
  Pass(1);
  EXPECT_THAT(heard, testing::IsEmpty());
}

TEST_F(AnimatorLayerTest, ANewControllerPlaysHoweverTheOldOneWasHalted) {
  Hold("MG_Badger");
  // Zero speed and a pause are two separate ways to halt. The layer stays in "Get" for a whole
  // second, and the next controller must be free of both.
  arms.SetSpeed(0);
  arms.PauseAnimator();
  Pass(1);
  EXPECT_TRUE(IsIn("Get"));
  Hold("HG_Sparrow");
  Pass(1);
  EXPECT_TRUE(IsIn("Idle"));
}

TEST_F(AnimatorLayerTest, TheSameControllerGoesOnUnlessItsWeaponIsPutAway) {
  Hold("MG_Badger");
  Pass(1);
  // Holding the same weapon again builds a new model but hands the layer the same controller, so
  // it stays in "Idle". After the ChangeWeapon trigger the same call has to start from "Get".
  Hold("MG_Badger");
  EXPECT_TRUE(IsIn("Idle"));
  arms.SetTrigger("ChangeWeapon");
  Pass(0.5f);
  Hold("MG_Badger");
  EXPECT_TRUE(IsIn("Get"));
}

TEST_F(AnimatorLayerTest, WhoDiesWhileHeReloadsLeavesAWholeWeaponAndDrawsItAnew) {
  Hold("MG_Badger");
  const Vec3 seat = Part("magazine").LocalPosition();
  arms.SetTrigger("Reload");
  Pass(0.9f);
  EXPECT_GT(Distance(Part("magazine").LocalPosition(), seat), 0.1f);
  // No frame runs after this call, so disabling the core must itself put the magazine back to its
  // place from before the reload.
  core.SetEnabled(false);
  EXPECT_FALSE(arms.IsValid());
  EXPECT_EQ(Part("magazine").LocalPosition(), seat);
  core.SetEnabled(true);
  EXPECT_TRUE(IsIn("Get"));
}

TEST_F(AnimatorLayerTest, EachNameHasAControllerThatShootsAndLoadsAsItsWeaponDoes) {
  // Draws the weapon, waits 0.6 seconds for it to reach "Idle", acts, and then notes the layer's
  // state after each frame. Repeats in a row are merged, so a state that lasts 40 frames gives one
  // entry, while a later return to "Idle" gives a second.
  const auto statesOf = [&](const char* weaponName, const std::function<void()>& act) {
    Hold(weaponName);
    Pass(0.6f);
    act();
    std::vector<std::string> states;
    Pass(2.6f, [&] {
      for (const auto& state : arms.runtimeAnimatorController()->layers[1].states) {
        if (IsIn(state.name.c_str()) && (states.empty() || states.back() != state.name)) states.push_back(state.name);
      }
    });
    return states;
  };
  const auto shoot = [&] { Shoot(); };
  const auto reload = [&] { arms.SetTrigger("Reload"); };
  // Shoot sets the "Ready" flag, so a shooting sequence ends in "Ready", whereas a reload comes
  // back to "Idle".
  EXPECT_THAT(statesOf("MG_Badger", shoot), ElementsAre("Idle", "Shot", "Ready"));
  EXPECT_THAT(statesOf("FL_Salamander", shoot), ElementsAre("Idle", "FlameShot", "Ready"));
  EXPECT_THAT(statesOf("SG_Boar", reload), ElementsAre("Idle", "ReloadStart", "Reload", "ReloadEnd", "Idle"));
  EXPECT_THAT(statesOf("MG_Badger", reload), ElementsAre("Idle", "Reload", "Idle"));
  EXPECT_THAT(statesOf("SR_Osprey", shoot), ElementsAre("Idle", "Shot", "Bolt", "Ready"));
  // This and the checks below read the controller that the last statesOf call left in place, so
  // SR_Osprey must stay last.
  EXPECT_NEAR(arms.GetFloat("BoltToShotRatio"), 0.79f, 0.05f);

  const auto* const made = AssetManager::Instance()
                               .GetLoader(AssetGroupType::AnimatorsAssets)
                               ->Load<AnimatorController>("Weapons/thirdlook/SR_Osprey");
  EXPECT_EQ(made, arms.runtimeAnimatorController());
  EXPECT_EQ(made->Name(), "SR_Osprey");
}

TEST_F(AnimatorLayerTest, AnItemsPartsFollowTheObjectsThatStandForThem) {
  SceneObject &stand = SceneObject::Create("Lid", &root), &lid = SceneObject::Create("RealLid");
  auto &from = stand.AddComponent<ConstraintBind>(), &to = lid.AddComponent<ConstraintBind>();
  arms.objectsSampleData = {{&stand, {{&from, "enabled"}}}};
  auto& sampler = lid.AddComponent<ObjectBindingSampler>();
  sampler.sampleData = {{"Lid", {&lid, {{&to, "enabled"}}}}};
  arms.BindAnimationSampler(sampler);
  stand.SetLocalPosition({1, 2, 3});
  from.SetEnabled(false);
  // One frame is enough: Pass steps while time is below 0.01, and one step already adds 1/60.
  Pass(0.01f);
  EXPECT_EQ(lid.LocalPosition(), (Vec3{1, 2, 3}));
  EXPECT_FALSE(to.IsEnabled());
}

TEST_F(AnimatorLayerTest, ThroughOpticsTheSightComesBeforeHisEyeInBothHands) {
  Hold("SR_Lynx");
  core.SetOpticsTransform(&Part("Sight"));
  // The look is pitched so that the sight must follow the eye away from the level pose too.
  core.SetUpDownRotation(-25);
  core.GetFlowLayer<LookLayer>()->SetOpticState(true);
  Pass(1);
  EXPECT_LT(Distance(Part("Sight").Position(), Part("OpticsTarget").Position()), 0.005f);
  EXPECT_LT(Angle(Part("Sight").Forward(), Part("LookRotor").Forward()), 0.5f);
  EXPECT_LT(Distance(Part("CATRigLWeapons").Position(), Part("Grip_Left").Position()), 0.01f);

  locomotion.IsAim = locomotion.IsOptic = isCrouching = true;
  Pass(1);
  EXPECT_LT(Part("CATRigPelvis").Position().y, 0.7f);  // the hips of a standing fighter are at 0.96
}

TEST_F(AnimatorLayerTest, AMixerMovesOnlyTheBonesThatItIsGiven) {
  core.SetEnabled(false);
  Pass(0.01f);
  // The left elbow is taken in local space, so that movement of the bones above it doesn't count
  // as movement of its own. The right one is measured in world space.
  const Quat leftElbow = Part("CATRigLArm2").LocalRotation(), rightElbow = Part("CATRigRArm2").Rotation();
  auto& mixer = root.AddComponent<AnimatorMixer>();
  // The mixer is kept off until its animator and bone list are set, and is enabled with both in
  // place.
  mixer.SetEnabled(false);
  mixer.mainAnimator = &legs;
  mixer.mixTransforms = {&Part("CATRigRArm2")};
  mixer.SetEnabled(true);
  mixer.SetRuntimeAnimatorController(ThirdLookControllers::OfWeapon("MG_Badger"));
  Pass(1);
  EXPECT_TRUE(AnimatorControllerMixerAdapter(&mixer).GetCurrentAnimatorStateInfo(1).IsName("Idle"));
  EXPECT_GT(Angle(Part("CATRigRArm2").Rotation(), rightElbow), 30);
  EXPECT_LT(Angle(Part("CATRigLArm2").LocalRotation(), leftElbow), 0.1f);

  // Switching the mixer off and on drops what it was playing but keeps the controller's name.
  mixer.SetEnabled(false);
  mixer.SetEnabled(true);
  EXPECT_FALSE(mixer.IsValid());
  EXPECT_EQ(mixer.MixedAnimatorName(), "MG_Badger");
}
