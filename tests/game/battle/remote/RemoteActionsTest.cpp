/*
 * Plays the hand actions of a remote fighter, such as throws, planting and healing, and checks
 * when and how often their callbacks come. A test first gives the animator a small controller
 * through Hold or HoldForOneUse, then launches the action with callbacks made by Note, and lets
 * frames pass. The callbacks write into one string, story, whose content shows order, repetition
 * and omission at once. Later tests cover accessories, pooled controllers, bone turns and the
 * measured speed and rate of fire. Each test must end without logged errors.
 */
#include <list>

#include "engine/json/Json.h"
#include "game/animation/rig/BoneShaker.h"
#include "game/battle/hands/boosters/BoosterController.h"
#include "game/battle/players/topdown/TopDownLocalPlayerAnimatorHelper.h"
#include "game/battle/views/body/ThirdLookWeaponAnimatorV2.h"
#include "game/battle/views/wear/PlayerAppearance.h"
#include "game/toolbox/weapons/FPSWeaponAnimatorLinkHolder.h"
#include "tests/game/battle/remote/RemotePlayerTest.h"

using namespace engine;

namespace {

// Actions of a fighter's hands other than those of weapons. The animator controllers are made from existing clips.
class RemoteActions : public RemotePlayerTest {
 protected:
  RemoteActions() { Arm(kBadger); }
  // This runs before the members are destroyed, so the animator is stopped while the controllers
  // it was given still exist.
  void TearDown() override {
    Animator().Kill();
    EXPECT_EQ(Errors(), std::vector<std::string>());
  }

  ThirdLookWeaponAnimatorV2& Animator() const { return fighter->WeaponAnimator(); }
  // The given states go into the second layer, below which the first has only an empty state. Both
  // arguments are JSON list items without the brackets, and the names of states and parameters
  // have to be those the animator looks for.
  void Hold(const std::string& states, const std::string& transitions = "") {
    AnimatorController& controller = _controllers.emplace_back(FromJson<AnimatorController>(
        R"({"clips": ["Animations/Fighter/Rifle"], "parameters": [{"name": "LaunchSpeed", "default": 1},
            {"name": "BombHide", "type": "Trigger"}], "layers": [{"states": [{"name": "Nothing"}]}, {"states": [)" +
        states + R"(], "transitions": [)" + transitions + "]}]}"));
    Animator().SetCurrentAnimator(&controller);
  }
  // The clip takes its speed from LaunchSpeed, so one clip can serve actions of different lengths.
  void HoldForOneUse(const std::string& state) {
    Hold(R"({"name": ")" + state + R"(", "clip": "Throw", "speedParameter": "LaunchSpeed"})");
  }
  // Only the pointer is kept, so pass a string literal. The space at the end of each word
  // separates it from the next in story.
  Callback<> Note(const char* what) {
    return {&log, [this, what] { story += what; }};
  }
  // Returns the seconds from this call, not from the launch, until story ends with the given word.
  float UntilTold(std::string_view what) {
    return Until([&] { return story.ends_with(what); });
  }

  std::string story;
  // Callbacks come on whole frames, so a time can be off by a frame or two. The extra hundredth
  // absorbs rounding.
  const float twoFrames = 2.01f * frameSeconds;

 private:
  // A list, because the animator is given the address of a controller, and adding another must not
  // move the earlier ones.
  std::list<AnimatorController> _controllers;
};

TEST_F(RemoteActions, AGrenadeIsHeldAtItsPointUntilHeLetsGo) {
  HoldForOneUse("Throw");
  Animator().LaunchGrenadeAnimation_Swing(450, Note("ready "), Note("seen "), Note("gone "));
  EXPECT_NEAR(UntilTold("ready "), 0.45f, twoFrames);
  // The wait is far longer than the swing. Nothing may be told in it, as the final story shows:
  // "gone" and "over" come only after the finish, whose 300 ms count from its own call.
  Pass(2);
  Animator().FinishGrenadeAnimation_Swing(300, Note("over "));
  EXPECT_NEAR(UntilTold("over "), 0.3f, twoFrames);
  Pass(2);
  EXPECT_EQ(story, "seen ready gone over ");

  // The throw has paused the animation of the hands. A weapon switch interrupts the throw, and the animation must
  // continue.
  story.clear();
  HoldForOneUse("Throw");
  Animator().LaunchGrenadeAnimation_Swing(450, {}, {}, Note("gone "));
  Pass(1);
  fighter->SwitchWeaponTo(Weapon().SlotIndex, {});
  EXPECT_LT(Until([&] { return Action().IsName("Idle"); }), 1);
  EXPECT_EQ(story, "gone ");
}

TEST_F(RemoteActions, ATabletAWhistleAndADetonatorEndOnceInTheirTime) {
  for (const std::string state : {"TabletEnd", "Whistling", "BlowUp"}) {
    story.clear();
    HoldForOneUse(state);
    // Only the detonator is given its time, 800 ms. The others must come to the same 0.8 s without
    // being told.
    state == "BlowUp" ? Animator().LaunchGrenadeBlowAnimation(Note("over "), Note("broken "), 800)
                      : Animator().LaunchKillStreak(Note("over "), Note("broken "));
    EXPECT_NEAR(UntilTold("over "), 0.8f, twoFrames) << state;
    // Leaves time for a second "over" or a late "broken", either of which would spoil story.
    Pass(2);
    EXPECT_EQ(story, "over ") << state;
  }
}

TEST_F(RemoteActions, HisHealingIsShownAgainInTheNextLifeBeforeTheCooldownOfTheLastIsOver) {
  int healings = 0;
  fighter->BoosterController()->OnBoosterHasBeenActivatedEvent.Add(&log, [&](auto&&...) { ++healings; });
  for (int life = 1; life <= 2; ++life) {
    fighter->LaunchBooster();
    EXPECT_EQ(healings, life);
    // With the two half seconds below, the next healing comes about 3 s after this one.
    Pass(2);
    Kill(Vec3::Forward(), PlayerHitZone::BASE);
    Pass(0.5f);
    Spawn();
    Pass(0.5f);
  }
}

TEST_F(RemoteActions, ABombIsPlantedOrPutAwayButNeverBoth) {
  for (const bool givesUp : {false, true}) {
    story.clear();
    // The transition to AwayNew has no "from", so BombHide can interrupt any state. Without it,
    // GetNew leads to Plant and Plant to Idle, each when its clip has ended.
    Hold(R"({"name": "GetNew", "clip": "Get"}, {"name": "Plant", "clip": "Throw"}, {"name": "AwayNew", "clip": "Get"},
            {"name": "Idle", "clip": "Idle"})",
         R"({"to": "AwayNew", "when": ["BombHide"], "seconds": 0.1}, {"from": ["GetNew"], "to": "Plant", "exitTime": 1},
            {"from": ["Plant"], "to": "Idle", "exitTime": 1})");  // Idle is shown until the weapon is back
    Animator().LaunchPlant(true, Note("planted "));
    Pass(0.8f);
    if (givesUp) Animator().HideBomb(Note("away "));
    Pass(2);
    EXPECT_EQ(story, givesUp ? "away " : "planted ");
  }
}

TEST_F(RemoteActions, OverTheShoulderAPooledControllerNeedsNoLoadAndStaysInItsPool) {
  AnimatorController* const pooled = Animator().currentAnimator();
  SceneObject& holder = SceneObject::Create("Own");
  holder.AddComponent<PoolAnimatorContainer>().RuntimeAnimatorController = pooled;
  PoolWrapper::Instance().AddObjectToPool(GroupKey::AnimatorAsset, &holder, "Own", true);
  TopDownLocalPlayerAnimatorHelper helper(Animator());
  for (int i = 0; i < 2; ++i) {
    // Puts another controller in place first, otherwise the check for the pooled one would hold
    // even if the helper did nothing. The second round shows that the pool can still supply it.
    HoldForOneUse("Throw");
    helper.SetWeapon("Own", Note("set "));
    helper.CustomUpdate();
    EXPECT_EQ(Animator().currentAnimator(), pooled);
  }
  EXPECT_EQ(story, "set set ");

  auto& link = holder.AddComponent<FPSWeaponAnimatorLinkHolder>();
  link.link = pooled;
  // The component leaves the holder here, so the reference link must not be used afterwards.
  EXPECT_EQ(link.MoveLinker(fighter->Owner()).link, pooled);
  EXPECT_FALSE(holder.GetComponent<FPSWeaponAnimatorLinkHolder>());
}

TEST_F(RemoteActions, ASkinsOwnPackBendsWithHimHidesWithHimAndGivesWayToTheKits) {
  SceneObject& pack = SceneObject::Create("OwnPack");
  pack.AddComponent<SkinnedAccessoryModel>().FillModel(nullptr, "OwnPack", CCWearType::Backpacks);
  SkinAsset skin;
  skin.attachments = {{SkinWearType::Backpacks, nullptr, &pack}};
  ThirdLookWearController& wear = fighter->PlayerAppearance().wearController();
  // Counts the accessories found below the fighter, so a pack that is taken off or hidden doesn't
  // count.
  const auto seen = [&] { return fighter->Owner().GetComponentsInChildren<BaseAccessoryModel>().size(); };
  wear.SetupMeshAsSkin(skin);
  EXPECT_EQ(seen(), 1u);
  fighter->PlayerAppearance().Hide();
  EXPECT_EQ(seen(), 0u);
  fighter->PlayerAppearance().Show();
  EXPECT_EQ(seen(), 1u);
  wear.AddAccessory("Pack_Radio", CCWearType::Backpacks);
  Pass(0.2f);
  // One and not two: the pack of the kit has replaced that of the skin.
  EXPECT_EQ(seen(), 1u);
  EXPECT_TRUE(Part("Pack_Radio").IsActive());

  auto& model = *pack.GetComponent<SkinnedAccessoryModel>();
  SceneObject& strap = SceneObject::Create("Strap", &pack);
  // The key is the name of the bone in the fighter's skeleton that the strap is to follow. Attach
  // hangs the strap on that bone, and Detach must return it to the pack.
  model.AccessorySkinBones["CATRigRibcage"] = &strap;
  SkinSlot slot{CCWearType::Backpacks, &Part("Backpack"), {&Part("CATRigRibcage")}};
  slot.Attach(model);
  EXPECT_EQ(strap.Parent(), &Part("CATRigRibcage"));
  slot.Detach();
  EXPECT_EQ(strap.Parent(), &pack);
}

TEST_F(RemoteActions, AFlinchIsPartlyTakenBackWhereItIsCompensated) {
  SceneObject& bone = SceneObject::Create("Bone");
  auto& turn = bone.AddComponent<BoneTransformWeight>();
  turn.weight = 0;
  turn.additionalRotation = {0, 40, 0};
  turn.compensationPrecision = 0.5f;
  // Half of the 40 degrees is left. Checking each frame also shows that the turn isn't added to
  // that of the frame before.
  Pass(0.2f, [&] { EXPECT_NEAR(bone.EulerAngles().y, 20, 0.1f); });
}

TEST_F(RemoteActions, ASpectatorLearnsHisSpeedAndHisRateOfFire) {
  // Height doesn't count: 3 and 4 along the ground make 5, whereas with the 9 it would be over 10.
  velocity = {3, 9, 4};
  Pass(1, [&] { fighter->ApproximateSpeed.Calculate(fighter->Owner().Position()); });
  EXPECT_NEAR(fighter->ApproximateSpeed.MetresPerSecond(), 5, 0.4f);

  for (int shot = 0; shot < 20; ++shot) {
    fighter->ApproximateFirerate.Calculate(Weapon());
    // One shot in three frames makes 20 a second at 60 frames a second.
    for (int frames = 0; frames < 3; ++frames) Step();
  }
  EXPECT_NEAR(fighter->ApproximateFirerate.ApproximateFirerateInSec(), 20, 0.1f);
}

}  // namespace
