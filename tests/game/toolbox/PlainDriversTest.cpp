/*
 * Checks helpers that drive a body's weapon animations, classify its movement and describe weapons
 * for authoring. The weapon driver works on a small animator controller written as JSON below, and
 * simulated time is passed until a state or callback is reached. The authoring checks look up
 * names and paths on a real armed player, so a renamed bone or container shows up here. Where
 * input is unknown or incomplete, the expected outcome is a logged error, which the tests compare
 * through Errors().
 */
#include <gmock/gmock.h>

#include "engine/animation/AnimatorController.h"
#include "engine/scene/FindBelow.h"
#include "engine/scene/Template.h"
#include "game/battle/views/body/LocalPlayerAnimators.h"
#include "game/toolbox/animation/ThirdLookWeaponAnimator.h"
#include "game/toolbox/code/MovementClassifiers.h"
#include "game/toolbox/weapons/AuthoredRecords.h"
#include "game/toolbox/weapons/ItemTags.h"
#include "game/toolbox/weapons/WeaponEditorDescription.h"
#include "tests/game/battle/remote/RemotePlayerTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct PlainDrivers : RemotePlayerTest {};
struct Authoring : RemotePlayerTest {};

// Layer 0 holds the legs and layer 1 the hands, whose states are named by item and action, such as
// "Gun.Get". Get and Heal run to their end and pass into Gun.Idle; Idle fades to Away on the
// ChangeWeapon trigger. GetSpeed and AwaySpeed scale their clips, which lets the driver fit them
// to a requested time.
constexpr char kBodyWithWeapons[] = R"({
  "clips": ["Animations/Fighter/Booster", "Animations/Fighter/Rifle"],
  "parameters": [{ "name": "ChangeWeapon", "type": "Trigger" }, { "name": "GetSpeed" }, { "name": "AwaySpeed", "defaultValue": 1 }],
  "layers": [{ "states": [{ "name": "Legs" }] }, {
    "states": [{ "name": "New State" }, { "name": "Gun.Get", "clip": "Get", "speedParameter": "GetSpeed" },
               { "name": "Gun.Idle", "clip": "Idle" }, { "name": "Gun.Away", "clip": "Away", "speedParameter": "AwaySpeed" },
               { "name": "Stim.Heal", "clip": "Heal", "behaviours": [{ "class": "BaseStateHandler", "StateName": "Heal" }] }],
    "transitions": [{ "from": ["Gun.Get", "Stim.Heal"], "to": "Gun.Idle", "exitTime": 1 },
                    { "from": ["Gun.Idle"], "to": "Gun.Away", "when": ["ChangeWeapon"], "seconds": 0.1 }] }] })";

}  // namespace

TEST_F(PlainDrivers, AWeaponIsDrawnInItsTimeComesBackAfterABoosterAndIsPutAway) {
  AnimatorController controller;
  ReadJson(Json::ParseAuthored(kBodyWithWeapons), ClassOf<AnimatorController>(), &controller);
  SceneObject& body = *Templates::Instantiate("Fighter/AnimatedBody");
  Animator& animator = *body.GetComponent<Animator>();
  animator.SetController(&controller);
  auto& hands = body.AddComponent<ThirdLookWeaponAnimator>();
  hands.SetAnimator(&animator);
  hands.Initialize(nullptr);
  // Waits for a state on the hands' layer and gives back the seconds that passed.
  const auto until = [&](const char* state) { return Until([&] { return animator.CurrentState(1).IsName(state); }); };

  hands.ShowWeapon("Gun", 0.9f);
  // The Get clip must be sped up or slowed down so that drawing takes the 0.9 seconds asked for.
  EXPECT_NEAR(until("Gun.Idle"), 0.9f, 0.04f);
  int healed = 0, hidden = 0;
  hands.LaunchBooster("Stim", {&hands, [&] { ++healed; }});
  // After the booster the weapon is drawn again from Gun.Get, and by then the healing callback
  // must have come exactly once.
  EXPECT_LT(until("Gun.Get"), 3);
  EXPECT_EQ(healed, 1);
  until("Gun.Idle");
  hands.HideWeapon({&hands, [&] { ++hidden; }}, 2);
  // Putting away takes 2 seconds: the callback must still be silent after 1 and must have come
  // after 2.2.
  Pass(1);
  EXPECT_EQ(hidden, 0);
  Pass(1.2f);
  EXPECT_EQ(hidden, 1);

  // Neither call can be carried out on this body; each has to log one error, in this order.
  hands.LaunchKillStreak(KillStreakType::RocketLauncher, {});
  body.AddComponent<TopDownPlayerColdWeaponAnimationsController>().OnHitEventHandler(2);
  EXPECT_THAT(Errors(),
              ElementsAre(HasSubstr("Unknown killstreak type 'RocketLauncher'"), HasSubstr("[TopDownPlayerCold")));
  // The animator was given the address of the local controller, so the body is destroyed before
  // that goes out of scope.
  SceneObject::DestroyNow(&body);
}

TEST_F(PlainDrivers, AMovementIsNamedAsItsBodySeesIt) {
  using namespace AdaptiveAnimationControl;
  SceneObject& body = SceneObject::Create("Body");
  // The body faces world x, while the ways in the rows are in world space. So {1, 0, 0} is a step
  // forward and {0, 0, 1} a step to its left.
  body.SetEulerAngles({0, 90, 0});
  const struct {
    Vec3 way;
    float turn;
    // A turn of 0.3 without a step is too small to count and gives the default gait. In the other
    // rows the flag is true for the smaller amounts, 5 and 1, and false for 12 and 6.
    Gait gait;
  } rows[] = {{{}, 0.3f, {}},
              {{}, 5, {6, true}},
              {{}, -12, {7, false}},
              {{1, 0, 0}, 0, {1, true}},
              {{-6, 0, 0}, 0, {4, false}},
              {{0, 0, 1}, 0, {5, true}},
              {{0, 0, -6}, 0, {8, false}}};
  for (const auto& [way, turn, gait] : rows) {
    // New deltas for each row keep one movement from affecting the next.
    Deltas deltas;
    EXPECT_EQ(CalculateAnimationState(0.1f, turn, way, body, deltas), gait) << way.ToString() << turn;
  }

  // The start position is taken here, so the object has to be made before the body moves.
  TransformDeltaAndDirection watched(body);
  body.SetPosition({1, 0, 1});
  EXPECT_EQ(watched.calculateControllDirection().ToString(), "horizontal:forward,vertical:left");
  // Each call measures from the one before. The body hasn't moved since, so there is no direction
  // left.
  EXPECT_EQ(watched.calculateControllDirection().ToString(), "horizontal:none,vertical:none");
}

TEST_F(Authoring, TheNamesAreThoseOfTheRealModels) {
  using namespace WeaponEditorDescription::WeaponDescription;
  Arm(kBadger);
  SceneObject& weapon = Weapon().WeaponView()->Owner();
  EXPECT_EQ(FindSlotContainer(weapon, WeaponPartType::MUZZLE), &Part("Dummy_suppressor"));
  EXPECT_EQ(FindSlotContainer(weapon, WeaponPartType::MAGAZINE), nullptr);
  EXPECT_THAT(Errors(), ElementsAre("cant find transform for slot type: MAGAZINE"));

  // The binding paths start at the pelvis's parent, so this root must be used both to create and
  // to check them.
  const SceneObject& root = *Part("CATRigPelvis").Parent();
  const auto shield = AnimationTransformBinding::Create(Part("ShieldContainer"), root);
  EXPECT_EQ(shield.animationBindingPath, ThirdLook_Path_To_Shield_Container_Container);
  FirstLookWeaponAvatarWrap wrap;
  wrap.Init(*Part("CATRigPelvis").Parent());
  // Hanging the shield container under the right hand changes its place in the hierarchy, and the
  // path recorded before no longer leads to it.
  wrap.AddChild(ThirdLook_Path_To_Right_Weapon_Container, Part("ShieldContainer"));
  EXPECT_FALSE(shield.IsValid(root));
}

TEST_F(Authoring, AnEffectsFolderGoesByItsKindAndItsLook) {
  using enum WeaponEffectType;
  // Joins folder and extension into one pattern. The look chooses the subfolder for sounds and
  // muzzle effects, while the path expected for bullets has no part for it.
  const auto file = [](WeaponEffectType type, AnimationBindType look) {
    const EffectPath path = WeaponEditorDescription::WeaponDescription::GetPathToEffect("A/", type, look, "");
    return path.path() + "*." + path.extension;
  };
  EXPECT_EQ(file(SoundEffect, AnimationBindType::FirtsLook), "A/Sounds/SoundsMe/*.wav");
  EXPECT_EQ(file(MuzzleEffect, AnimationBindType::ThirdLook), "A/WeaponEffects/EffectsEnemy/*.prefab");
  EXPECT_EQ(file(BulletEffect, AnimationBindType::ThirdLook), "A/WeaponEffects/Bulets/*.prefab");
}

TEST_F(Authoring, ASamplerTellsWhatItsEntriesLack) {
  auto& sampler = SceneObject::Create("Item").AddComponent<ObjectBindingSampler>();
  // The entries are checked when the component is enabled, so it is switched off while they are
  // filled in.
  sampler.SetEnabled(false);
  sampler.sampleData = {{"Magazine", {&sampler.Owner()}}, {}};
  sampler.SetEnabled(true);
  EXPECT_EQ(sampler[0], &sampler.Owner());
  // An index equal to the count gives null and an error naming both numbers, not an exception.
  EXPECT_EQ(sampler[2], nullptr);
  EXPECT_THAT(Errors(), ElementsAre(HasSubstr("empty key (index:1)"), HasSubstr("transform (index:1,key:)"),
                                    HasSubstr("index:2, bindings count:2")));
}

TEST_F(Authoring, AViewersSettingsAreReadByWeaponAndPart) {
  const auto settings = FromJson<WeaponShopSettingsSerializedDictionary>(
      R"({ "MG_Badger": { "containerMods": { "OPTIC": { "yRotation": 30 } } } })");
  EXPECT_EQ(settings.at("MG_Badger").containerMods.at(WeaponPartType::OPTIC).yRotation, 30);
  // A field missing from the text keeps its default, here a scale of 1.
  EXPECT_EQ(settings.at("MG_Badger").mainScaleMultiplier, 1);
}
