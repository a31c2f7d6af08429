/*
 * Checks how the weapon sits in the hands of a remote player: where butt, grip, bolt and magazine
 * are in relation to the bones of his rig while he aims, runs, shoots and reloads. The tests arm
 * him, change his motion or start an action, and then compare positions after each frame or at the
 * end. Other tests cover the timing shared by poses and hands, what must not outlast a death, and
 * the allocations of a running fighter.
 */
#include <gmock/gmock.h>

#include "game/animation/flow/layers/GripLayer.h"
#include "game/animation/flow/poses/PoseStateMachineLayer.h"
#include "game/animation/states/AnimationExtension.h"
#include "game/animation/states/AnimatorControllerAdapter.h"
#include "game/battle/views/body/ThirdLookWeaponAnimatorV2.h"
#include "game/battle/views/body/WeaponProceduralAnimationController.h"
#include "game/battle/views/wear/SkinAssets.h"
#include "tests/Allocations.h"
#include "tests/game/battle/remote/RemotePlayerTest.h"

using namespace engine;

namespace {

struct HeldWeapon : RemotePlayerTest {
  static constexpr uint8_t kAiming = static_cast<uint8_t>(MotionStateType::AIM);

  PoseStateMachineLayer& Poses() const { return *fighter->GetComponent<PoseStateMachineLayer>(); }
  std::string_view PoseState() const { return Poses().GetCurrentStateInfoForLayer(0).stateName; }
  // Gives null if the model has no such part, as with guns without a butt. Callers that
  // dereference the result need a weapon that has it.
  SceneObject* OfWeapon(std::string_view name) const { return FindBelow(Weapon().WeaponView()->Owner(), name); }
  float OffGrip() const { return Distance(Part("CATRigLWeapons").Position(), OfWeapon("Grip_Left")->Position()); }
};

TEST_F(HeldWeapon, EveryButtComesToOnePlaceOfHisShoulder) {
  std::vector<Vec3> butts, fists;
  for (const int gun : kGuns) {
    Arm(gun);
    fighter->SetPlayerMotionStates(kAiming, false);
    Pass(1);
    if (!OfWeapon("Butt")) continue;
    butts.push_back(OfWeapon("Butt")->Position());
    fists.push_back(Part("CATRigRWeapons").Position());
    EXPECT_LT(Distance(butts.back(), butts.front()), 0.005f) << Weapon().SystemName;
    EXPECT_LT(Distance(butts.back(), Part("CATRigRArm1").Position()), 0.12f) << Weapon().SystemName;
  }
  // Guns without a butt are skipped above, so the count makes sure that the comparison has covered
  // nine of the thirteen and has not passed on an empty list.
  ASSERT_EQ(butts.size(), 9u);
  // The right fist must differ in depth from gun to gun. This shows that the hands adapt to each
  // weapon to bring its butt to the shoulder, and do not just repeat one pose.
  EXPECT_GT(std::ranges::max(fists, {}, &Vec3::z).z - std::ranges::min(fists, {}, &Vec3::z).z, 0.03f);
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_F(HeldWeapon, IsCarriedInBothHandsAndPointsTrueAtTheFirstShot) {
  for (const int gun : {kBadger, kOsprey, kFlamer, 200}) {
    Arm(gun);
    SCOPED_TRACE(Weapon().SystemName);
    // The velocity is not reset between the directions, so the changes from one run to the next
    // are measured too. The last direction is forward, and he is still running when he takes aim
    // below.
    for (const Vec3& way : {Vec3{0, 0, 6}, Vec3{4, 0, 0}, Vec3{-4, 0, 0}, Vec3{0, 0, -3}, Vec3{0, 0, 6}}) {
      velocity = way;
      float farthest = 0;
      Pass(1, [&] { farthest = std::max(farthest, OffGrip()); });
      EXPECT_EQ(PoseState(), "Move");
      EXPECT_LT(farthest, 0.01f) << way.ToString();
    }
    fighter->SetPlayerMotionStates(kAiming, false);
    Pass(0.25f);
    EXPECT_LT(Angle(OfWeapon("Dummy_target")->Forward(), Vec3::Forward()), 1);
    velocity = {};
  }
}

TEST_F(HeldWeapon, DoesNotBecomeLevelForAFrameWhenHeStopsAiming) {
  Arm(kBadger);
  pitch = 40;
  fighter->SetPlayerMotionStates(kAiming, false);
  Pass(1);
  // Uses a routine, because routines run after the frame's update of the hands. A message from the server may also
  // arrive that late.
  fighter->StartRoutine([&]() -> Routine {
    co_await NextFrame();
    fighter->SetPlayerMotionStates(0, false);
  });
  const SceneObject& muzzle = *OfWeapon("Dummy_target");
  Vec3 before = muzzle.Forward();
  // Compares the muzzle's direction with that of the previous frame. He looks down by 40 degrees,
  // so a single level frame would show as a jump of about 40 and exceed the limit of 10.
  Pass(0.5f, [&] { EXPECT_LT(Angle(std::exchange(before, muzzle.Forward()), muzzle.Forward()), 10); });
}

TEST_F(HeldWeapon, AShotSharesItsTimeWithTheBoltAndTheHandsKeepThePosesTime) {
  Arm(kBadger);
  fighter->GetComponent<WeaponProceduralAnimationController>()->Shot(0.8f, true);
  // The 0.8 s given to Shot are divided: 0.2 s until the bolt begins and 0.6 s until it is done.
  EXPECT_NEAR(Until([&] { return PoseState() == "Bolt"; }), 0.2f, 0.04f);
  EXPECT_NEAR(Until([&] { return PoseState() == "Idle"; }), 0.6f, 0.04f);

  fighter->StartWeaponReloading();
  Pass(0.3f);
  // Moves only the pose's clock to 70% of its state. If the hands ran on a clock of their own,
  // they would not be at 0.7 one frame later.
  Poses().ForcePlayingStateCurrentTime(0, 0.7f * Poses().GetCurrentStateInfoForLayer(0).duration);
  Step();
  EXPECT_NEAR(Action().normalizedTime, 0.7f, 0.03f);
}

TEST_F(HeldWeapon, AReloadDuringAnotherOneMovesHisHandsSmoothly) {
  Arm(kBadger);
  const SceneObject& hand = Part("CATRigLArmPalm");
  // The first pass starts a reload from rest, the second starts one 0.8 s later. In both, the palm
  // may move less than 0.08 from one frame to the next, so a jump to the new clip's start would
  // fail.
  for (int reload = 0; reload < 2; ++reload) {
    // Uses a routine, because routines run after the frame's update of the poses. A message from the server may also
    // arrive that late.
    fighter->StartRoutine([&]() -> Routine {
      co_await NextFrame();
      fighter->StartWeaponReloading();
    });
    Vec3 before = hand.Position();
    Pass(0.8f, [&] { EXPECT_LT(Distance(std::exchange(before, hand.Position()), hand.Position()), 0.08f); });
  }
}

TEST_F(HeldWeapon, APumpOrABoltMovesOnlyInHisHand) {
  for (const int gun : {kBoar, kOsprey}) {
    Arm(gun);
    const SceneObject& bolt = *OfWeapon("bolt");
    const Vec3 shut = bolt.LocalPosition();
    for (const bool isAfterShot : {true, false}) {
      float farthest = 0;
      isAfterShot ? fighter->PlayShotAnimation(Weapon().Type)
                  : fighter->GetComponent<ThirdLookWeaponAnimatorV2>()->WorkBolt(0.8f);
      Pass(2.5f, [&] {
        const float open = Distance(bolt.LocalPosition(), shut);
        farthest = std::max(farthest, open);
        // In each frame the bolt is either shut or close to the left hand. The check of the
        // farthest opening below is needed as well, because a bolt that never moved would pass
        // this one.
        EXPECT_TRUE(open < 0.002f || Distance(Part("CATRigLWeapons").Position(), bolt.Position()) < 0.035f) << gun;
      });
      EXPECT_GT(farthest, 0.05f) << gun;
      EXPECT_EQ(bolt.LocalPosition(), shut);
    }
  }
}

TEST_F(HeldWeapon, ItsMagazineIsBackAfterAReloadThatIsBrokenOff) {
  Arm(kBadger);
  const SceneObject& magazine = *OfWeapon("magazine");
  const Vec3 seat = magazine.LocalPosition();
  fighter->StartWeaponReloading();
  // Stops at 40% of the reload, when the magazine is out of its seat: after 0.8 s if the reload
  // takes 2 s. The shot below then breaks the reload off.
  Pass(0.4f * static_cast<float>(Weapon().ReloadDurMSec) / 1000);
  EXPECT_GT(Distance(magazine.LocalPosition(), seat), 0.1f);
  const GripLayer& grip = *fighter->Owner().GetComponentInChildren<GripLayer>();
  // The weapon's magazine follows the magazine of the rig.
  EXPECT_EQ(magazine.LocalPosition(), grip.magazine->LocalPosition());
  fighter->PlayShotAnimation(Weapon().Type);
  Pass(0.5f);
  EXPECT_EQ(magazine.LocalPosition(), seat);
}

TEST_F(HeldWeapon, HisLegsServeThoseWhoWaitForAState) {
  Arm(kBadger);
  AnimatorControllerAdapter legs(fighter->GetComponent<Animator>());
  fighter->StartRoutine(
      AnimationExtension::SetParameterAfterAnimationEngageEnumerator(&legs, "StandLanding", 2, "DeltaY", 0.1f));
  // The check comes before each change, so DeltaY must still be 0 on the ground and again after
  // 0.2 s in the air. The waiting routine may set it only after the landing.
  for (const bool isInAir : {true, false}) {
    EXPECT_EQ(legs.GetFloat("DeltaY"), 0);
    fighter->SetPlayerMotionState(MotionStateType::AIR, isInAir, false);
    Pass(0.2f);
  }
  EXPECT_FLOAT_EQ(legs.GetFloat("DeltaY"), 4);
}

TEST_F(HeldWeapon, AModelThatIsNoFighterIsNoSkin) {
  const IAssetLoader& skins = *AssetManager::Instance().GetLoader(AssetGroupType::SkinPrefab);
  EXPECT_TRUE(skins.Load<SkinAsset>("menu/Ranger"));
  EXPECT_FALSE(skins.Load<SkinAsset>("menu/Gloves"));
}

TEST_F(HeldWeapon, CarryingItAllocatesNothing) {
  Arm(kBadger);
  const auto runAround = [&] {
    for (const Vec3& way : {Vec3{0, 0, 5}, Vec3{3, 0, -2}, Vec3{}}) {
      velocity = way;
      for (int frame = 0; frame < 30; ++frame) Step();
    }
  };
  // Each round is 90 frames, so 1800 frames run before the count is taken. Whatever is allocated
  // once on first use then falls outside the measured round.
  for (int round = 0; round < 20; ++round) runAround();  // until each footstep sound has been played once
  const int64_t before = allocations;
  runAround();
  EXPECT_EQ(allocations - before, 0);
}

TEST_F(HeldWeapon, TheNextLifeDoesNotFinishTheLastOnesReload) {
  Arm(kBadger);
  fighter->StartWeaponReloading();
  Pass(0.4f);
  Kill({0, 0, -1}, PlayerHitZone::BASE);
  Spawn();
  Pass(0.5f);
  EXPECT_EQ(PoseState(), "Idle");
}

TEST_F(HeldWeapon, AWiderBuildIsGoneWithItsSkin) {
  Arm(kBadger);
  const auto width = [&] {
    return Distance(Part("CATRigLArmCollarbone").Position(), Part("CATRigRArmCollarbone").Position());
  };
  const float usual = width();
  ASSERT_TRUE(fighter->GetComponent<ThirdLookPlayerAnimator>()->TrySetProportionBySkinName("Juggernaut"));
  // The new proportions show in the bones only after a frame, so one runs before each measurement
  // of a changed width.
  Step();
  EXPECT_GT(width(), usual + 0.05f);
  Kill({0, 0, -1}, PlayerHitZone::BASE);
  Pass(1);
  Spawn();
  Step();
  EXPECT_NEAR(width(), usual, 1e-4f);
}

}  // namespace
