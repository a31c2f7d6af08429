#include <gtest/gtest.h>

#include <set>

#include "engine/audio/AudioSource.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/model/ModelInstance.h"
#include "engine/navigation/NavSurface.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scenes.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/control/aim/PlayerVisibilityManager.h"
#include "game/battle/control/look/LookController.h"
#include "game/battle/control/motor/SoldierControlSettings.h"
#include "game/battle/hands/boosters/BoosterController.h"
#include "game/battle/players/impacts/ThirdlLookImpactController.h"
#include "game/battle/players/local/FirstLookBattlePlayer.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/views/items/parts/MuzzlePartViewController.h"
#include "game/core/config/OptionsManager.h"
#include "game/input/actions/PlayerInputActions.h"
#include "game/input/battle/IBattleInputController.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/profile/items/AdditionalValues.h"
#include "tests/game/battle/ClientBattleTest.h"

using namespace engine;
using testing::IsEmpty;

namespace {

class LocalFighter : public ClientBattleTest {
 protected:
  void SetUp() override {
    Begin();
    SpawnMe();
  }
  static ISoldierController& Soldier() { return *Me().SoldierController(); }
  static FirstLookBattlePlayer& Body() { return dynamic_cast<FirstLookBattlePlayer&>(Me()); }
  // The view direction: degrees to the right and down.
  static Vec2 View() {
    const Vec3 angles = Me().Camera()->Owner().EulerAngles();
    return {angles.y, DeltaAngle(0, angles.x)};
  }
  static void MoveMouse(Vec2 counts) { Devices::SimulateMouse(Devices::MousePosition() + counts); }
};

// Tests how the controls respond at several frame rates, which are the test's parameter.
class Feel : public LocalFighter, public testing::WithParamInterface<int> {
 protected:
  static float Delta() { return 1.0f / static_cast<float>(GetParam()); }
  static void Frames(float seconds) {
    for (int frame = RoundToInt(seconds / Delta()); frame > 0; --frame) FrameLoop::Step(Delta());
  }
  // Returns how many metres the player's body moves in this time.
  static float MetresMoved(float seconds) {
    const Vec3 start = Me().WorldPosition();
    Frames(seconds);
    return Distance(start, Me().WorldPosition());
  }
};
INSTANTIATE_TEST_SUITE_P(FramesASecond, Feel, testing::Values(30, 60, 144), testing::PrintToStringParamName());

}  // namespace

TEST_P(Feel, TheViewFollowsTheMouseInTheSameFrameAndTheStickByTime) {
  const Vec2 before = View();
  MoveMouse({200, 200});
  Frames(Delta());
  EXPECT_NEAR(View().x - before.x, 10, 0.01f);
  EXPECT_NEAR(View().y - before.y, -10, 0.01f);
  Frames(0.5f);
  EXPECT_NEAR(View().x - before.x, 10, 0.01f);

  MoveMouse({0, 9000});
  Frames(Delta());
  EXPECT_NEAR(View().y, -89, 0.1f);
  MoveMouse({0, -1780});
  Frames(Delta());

  Devices::SimulateGamepad(true);
  Devices::SimulateGamepadAxis("rightx", 1);
  Frames(0.5f);
  EXPECT_NEAR(View().x - before.x, 10 + 90, 0.1f);
}

TEST_P(Feel, TheBodyStartsAndStopsWithTheKey) {
  const SoldierControlSettings& speeds = Soldier().Settings();
  const float weaponSpeedFactor = MyWeapon().SpeedValue;
  Devices::SimulateKey("w", true);
  EXPECT_NEAR(MetresMoved(Delta()) / Delta(), speeds.Speed() * weaponSpeedFactor, 0.02f);
  MetresMoved(1.0f / 6);
  EXPECT_NEAR(MetresMoved(1.0f / 3), speeds.RunSpeed() * weaponSpeedFactor / 3, 0.01f);
  Devices::SimulateKey("left shift", true);
  EXPECT_NEAR(MetresMoved(1.0f / 6), speeds.SprintSpeed() * weaponSpeedFactor / 6, 0.01f);
  Devices::SimulateKey("left shift", false);
  EXPECT_NEAR(MetresMoved(1.0f / 6), speeds.RunSpeed() * weaponSpeedFactor / 6, 0.01f);
  Devices::SimulateKey("w", false);
  EXPECT_LT(MetresMoved(0.5f), 1e-3f);

  const float ground = Me().WorldPosition().y;
  float top = ground;
  Devices::SimulateKey("space", true);
  for (float time = 0; time < 1; time += Delta()) {
    Frames(Delta());
    Devices::SimulateKey("space", false);
    top = std::max(top, Me().WorldPosition().y);
  }
  EXPECT_NEAR(top - ground, 1.2f, 0.01f);
  EXPECT_LT(Distance(Enemy().Room().fighters.at(Me().ActorID()).position, Me().WorldPosition()), 0.05f);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_P(Feel, AShotIsSeenAndHeardInTheFrameOfTheClickAndABurstIsAsFast) {
  Spawn(Enemy());
  LookAt(ChestOf(BodyOf(Enemy())));
  const auto flashes = [] {
    return std::ranges::any_of(
        MyWeapon().WeaponView()->Owner().GetComponentsInChildren<MuzzleEffectParticle>(),
        [](const MuzzleEffectParticle* flash) { return flash->GetComponent<ParticleSystem>()->ParticleCount() > 0; });
  };
  const auto sounds = [] {
    return std::ranges::any_of(Body().Owner().GetComponentsInChildren<AudioSource>(), &AudioSource::IsPlaying);
  };
  int marks = 0;
  Battle().OnLocalPlayerHitEnemy.Add(this, [&](PlayerHitZone) { ++marks; });
  Frames(0.5f);
  ASSERT_FALSE(flashes() || sounds());

  const float level = View().y;
  HoldTrigger(true);
  Frames(Delta());
  EXPECT_TRUE(flashes());
  EXPECT_TRUE(sounds());
  Frames(Delta());
  EXPECT_LT(View().y, level - 0.1f);  // the recoil starts with the shot, and is visible in the next frame
  Frames(0.1f);
  EXPECT_GT(marks, 0);
  Frames(1.9f - 2 * Delta());
  HoldTrigger(false);
  EXPECT_NEAR(MyWeapon().MaxLoadedAmmo - MyWeapon().LoadedAmmo, 2000 / MyWeapon().ShotDurMSec, 1);
}

TEST_F(LocalFighter, HeGetsOntoACrateAndUpAndDownEveryLadder) {
  // Delays all messages, because the server would refuse the positions that this test sets.
  Server().Server().Faults().delay = 600;
  const auto putAt = [](const Vec3& at, float heading) {
    Me().Spawn(
        battle::SpawnDC::CreateOffline(Me().Team(), 100, 35, {.X = at.x, .Y = at.y, .Z = at.z, .RotationY = heading}),
        0, 0);
    Run(0.2f);
  };
  const auto walksUntil = [](const std::function<bool(const Vec3& feet)>& isThere) {
    Devices::SimulateKey("w", true);
    const bool hasArrived = Await([&] { return isThere(Me().WorldPosition()) && !Me().MotionState().InAir; }, 3);
    Devices::SimulateKey("w", false);
    return hasArrived;
  };
  putAt({9.6f, 0, -11.5f}, 180);
  Hold("w", 0.4f);
  EXPECT_LT(Me().WorldPosition().y, 0.1f);
  Devices::SimulateKey("w", true);
  Press("space");
  EXPECT_TRUE(walksUntil([](const Vec3& feet) { return std::fabs(feet.y - 1.1f) < 0.06f; }));

  int ladders = 0;
  for (NavLink* ladder : Scenes::FindObject("Harbor")->GetComponentsInChildren<NavLink>()) {
    if (ladder->Owner().Tag() != "Ladder") continue;
    const Vec3 foot = ladder->Owner().Position(), top = ladder->Owner().TransformPoint(ladder->end);
    SCOPED_TRACE(foot.ToString());
    putAt(foot, ladder->Owner().EulerAngles().y);
    if (ladders++ == 0) {
      Press("space");  // a jump at the bottom must not prevent climbing
      Run(1);
    }
    EXPECT_TRUE(walksUntil([&](const Vec3& feet) { return Distance(feet, top) < 0.5f; }));
    Devices::SimulateKey("s", true);
    EXPECT_TRUE(Await([&] { return Me().WorldPosition().y < foot.y + 0.5f; }, 3));
    Devices::SimulateKey("s", false);
  }
  EXPECT_GT(ladders, 1);
}

TEST_P(Feel, HeClimbsTheQuaysLadderLeapsTheGapAndRunsDownTheStairs) {
  const auto putAt = [](const Vec3& at, float heading) {
    Me().Spawn(
        battle::SpawnDC::CreateOffline(Me().Team(), 100, 35, {.X = at.x, .Y = at.y, .Z = at.z, .RotationY = heading}),
        0, 0);
    Frames(0.5f);
  };
  const auto reaches = [](float x) {
    return FrameLoop::RunUntil([=] { return Me().WorldPosition().x > x; }, 4, Delta());
  };
  // Delays all messages, because the server would refuse the positions that this test sets.
  Server().Server().Faults().delay = 60;

  putAt({-4, 0, -14.6f}, 90);
  Devices::SimulateKey("w", true);
  ASSERT_TRUE(reaches(3.9f));
  EXPECT_NEAR(Me().WorldPosition().y, 2.5f, 0.1f);
  Devices::SimulateKey("space", true);
  Frames(0.1f);
  Devices::SimulateKey("space", false);
  ASSERT_TRUE(reaches(7));
  EXPECT_NEAR(Me().WorldPosition().y, 2.5f, 0.1f);

  Devices::SimulateKey("w", false);
  putAt({0, 2.4f, 14}, 180);
  Devices::SimulateKey("w", true);
  Devices::SimulateKey("left shift", true);
  for (float time = 0; time < 1.1f; time += Delta()) {
    Frames(Delta());
    ASSERT_TRUE(Soldier().IsSprinting() && !Me().MotionState().InAir) << Me().WorldPosition().ToString();
  }
  EXPECT_NEAR(Me().WorldPosition().y, 0, 0.1f);
}

TEST_F(LocalFighter, EveryBoundKeyDoesItsWork) {
  Spawn(Enemy(), kHome + Vec3{0, 0, 3});
  Enemy().Shoot(Me().ActorID());
  Run(0.3f);

  const auto holds = [](int slot) { return [=] { return MyWeapon().SlotIndex == slot; }; };
  const auto goes = [](Vec2 way) {
    return [=] { return Me().MotionState().Move && Soldier().InputCtrl()->MoveInputVector() == way; };
  };
  const auto fires = [] { return Me().MotionState().Shooting; };
  const struct {
    std::string control;
    std::function<bool()> effect;  // empty: the control has no effect with the player's equipment
  } kControls[] = {
      {"<Keyboard>/w", goes({0, 1})},
      {"<Keyboard>/s", goes({0, -1})},
      {"<Keyboard>/a", goes({-1, 0})},
      {"<Keyboard>/d", goes({1, 0})},
      {"<Keyboard>/leftShift", [] { return Soldier().InputCtrl()->IsSprintPressed(); }},
      {"<Keyboard>/alt", [] { return Soldier().InputCtrl()->IsSprintPressed(); }},
      {"<Keyboard>/leftCtrl", [] { return Me().Camera()->Owner().Position().y < Me().WorldPosition().y + 1.3f; }},
      {"<Keyboard>/space", [] { return Me().MotionState().InAir && !Me().MotionState().Crouch; }},
      {"<Mouse>/rightButton", [] { return Soldier().zoomState() == ZoomState::ZoomedIn; }},
      {"<Mouse>/leftButton", fires},
      {"<Keyboard>/o", fires},
      {"<Keyboard>/r", [] { return MyWeapon().IsReloading(); }},
      {"<Keyboard>/q", [] { return Me().ShotController()->IsBusyByColdWpnCtrl(); }},
      {"<Keyboard>/b", [] { return Me().Health() == Me().MaxHealth(); }},
      {"<Keyboard>/2", holds(1)},
      {"<Keyboard>/3", holds(2)},
      {"<Keyboard>/1", holds(0)},
      {"<Mouse>/scroll/up", holds(2)},
      {"<Mouse>/scroll/down", holds(0)},
      {"<Keyboard>/4"},
      {"<Keyboard>/5"},
      {"<Keyboard>/6"},
      {"<Keyboard>/8"},
      {"<Keyboard>/9"},
      {"<Keyboard>/k"},
      {"<Keyboard>/g"},
      {"<Keyboard>/h"},
      {"<Keyboard>/e"},
      {"<Keyboard>/y"},
      {"<Keyboard>/v"},
      {"<Keyboard>/p"},
      {"<Keyboard>/n"},
  };
  const auto set = [](const std::string& control, bool isDown) {
    static const std::map<std::string, std::string> kKeys{
        {"leftShift", "left shift"}, {"leftCtrl", "left ctrl"}, {"alt", "left alt"}};
    const std::string name = control.substr(control.rfind('/') + 1);
    if (control.starts_with("<Keyboard>"))
      return Devices::SimulateKey(kKeys.contains(name) ? kKeys.at(name) : name, isDown);
    if (name.ends_with("Button"))
      return Devices::SimulateMouseButton(name == "leftButton" ? MouseButton::Left : MouseButton::Right, isDown);
    if (isDown) Devices::SimulateWheel({0, name == "up" ? 1.0f : -1.0f});
  };

  // The controls that the test has not used yet. Tab and escape are left out, because the UI handles them. Mouse
  // movement has its own test.
  std::set<std::string> untried;
  PlayerInputActions actions;
  for (InputActionMap* const map : {&actions.Player, &actions.Player_Movement.Get}) {
    for (const InputAction& action : map->Actions()) {
      if (action.Name().starts_with("ShowPopup") || action.Name() == "Looking") continue;
      for (const InputBinding& binding : action.Bindings()) {
        for (const InputBinding::Part& part : binding.parts) {
          if (part.path.starts_with("<Keyboard>") || part.path.starts_with("<Mouse>")) untried.insert(part.path);
        }
      }
    }
  }

  for (const auto& [control, effect] : kControls) {
    SCOPED_TRACE(control);
    EXPECT_EQ(untried.erase(control), 1);
    ASSERT_TRUE(Await([] { return !Me().ShotController()->IsBusyWithAnything() && !MyWeapon().IsReloading(); }));
    ASSERT_FALSE(effect && effect());
    set(control, true);
    if (effect) {
      EXPECT_TRUE(Await(effect, 2));
    } else {
      Run(0.1f);
    }
    set(control, false);
    Run(1);
    EXPECT_TRUE(MyWeapon().WeaponView()->Owner().IsActive());
    EXPECT_THAT(Errors(), IsEmpty());
  }
  EXPECT_THAT(untried, IsEmpty());
}

TEST_F(LocalFighter, HeRunsAfterAWhileAlsoAslantAndAimingStopsIt) {
  Devices::SimulateKey("w", true);
  Devices::SimulateKey("a", true);
  Run(Configuration::RunOnDelay - 0.05f);
  EXPECT_FALSE(Soldier().IsRunning());
  Run(0.15f);
  EXPECT_TRUE(Soldier().IsRunning());
  Devices::SimulateMouseButton(MouseButton::Right, true);
  FrameLoop::Step();
  EXPECT_FALSE(Soldier().IsRunning());
  EXPECT_TRUE(Me().MotionState().Walk);
}

TEST_F(LocalFighter, WhoStandsOnSomebodysHeadIsNotCarriedAway) {
  const Vec3 under = kHome + Vec3{2, 0, 0};
  Spawn(Enemy(), under);
  LetKill(Enemy(), Me());
  SpawnMe(under + Vec3{0, 2.2f, 0});
  ASSERT_GT(Me().WorldPosition().y, 1.5f);
  Enemy().WalkTo(under + Vec3{4, 0, 0});
  Run(1);
  EXPECT_GT(BodyOf(Enemy()).WorldPosition().x, under.x + 2);
  EXPECT_LT(Distance(Me().WorldPosition(), under), 1);
}

TEST_F(LocalFighter, HeJumpsAlsoIfTheTapBeginsAndEndsWithinOneSlowFrame) {
  Devices::SimulateKey("space", true);
  Devices::SimulateKey("space", false);
  FrameLoop::Step(1.0f / 15);
  Run(0.1f);
  EXPECT_TRUE(Me().MotionState().InAir);
  Run(1.5f);
  EXPECT_FALSE(Me().MotionState().InAir);
}

TEST_F(LocalFighter, HeCreepsForwardUntilHeSprints) {
  Press("left ctrl");
  Devices::SimulateKey("w", true);
  Run(1);
  EXPECT_TRUE(Me().MotionState().Crouch);
  Hold("left shift", 0.2f);
  EXPECT_FALSE(Me().MotionState().Crouch);
}

TEST_F(LocalFighter, HeDiesWithEveryButtonHeldAndComesBackWhole) {
  Spawn(Enemy());
  Soldier().UpdateSpeedMultiplier(0.5f);
  Devices::SimulateMouseButton(MouseButton::Right, true);
  Press("left ctrl");
  LetKill(Enemy(), Me());
  ASSERT_TRUE(Me().IsDead());
  EXPECT_EQ(Camera::Active().size(), 1);
  EXPECT_NE(Camera::Active().front(), Me().Camera());
  EXPECT_TRUE(Me().DeathView()->IsActive());
  EXPECT_LT(Distance(Me().DeathView()->Position(), kHome), 0.5f);
  for (const char* key : {"r", "q", "b", "left ctrl", "2", "1"}) Press(key);
  FireOnce();
  Devices::SimulateMouseButton(MouseButton::Right, false);
  Errors();

  // On the respawn screen, the number keys select a kit, and space respawns.
  Place(Me().UserID(), kHome + Vec3{0, 0, 2}, 45);
  Press("space");
  ASSERT_TRUE(Await([&] { return !Me().IsDead() && !Me().IsInvulnerable(); }));
  Run(0.5f);
  EXPECT_EQ(Camera::Active().front(), Me().Camera());
  EXPECT_FALSE(Me().DeathView()->IsActive());
  EXPECT_EQ(Me().Health(), Me().MaxHealth());
  EXPECT_EQ(Soldier().Settings().TotalSpeedMultiplier, 1);
  EXPECT_NEAR(View().x, 45, 0.01f);
  EXPECT_EQ(Me().Camera()->fieldOfView, OptionsManager::Fov());
  EXPECT_NEAR(Me().Camera()->Owner().Position().y - Me().WorldPosition().y, 1.65f, 0.01f);
  FireOnce();
  EXPECT_EQ(MyWeapon().LoadedAmmo, MyWeapon().MaxLoadedAmmo - 1);
  EXPECT_THAT(Errors(), IsEmpty());
}

using Deathmatch = ClientBattleTest;

TEST_F(Deathmatch, HeFallsInWhatHeWears) {
  Begin(1, GameModeType::DEATHMATCH);
  SpawnMe();
  Spawn(Enemy());
  for (int shots = 0; shots < 25 && !Me().IsDead(); ++shots) {
    Enemy().Shoot(Me().ActorID());
    Await([] { return Me().IsDead(); }, 0.3f);
  }
  ASSERT_TRUE(Await([] { return Me().DeathView()->IsActive(); }, 1));
  const auto* const figure = Me().DeathView()->GetComponentInChildren<ModelInstance>();
  const std::string outfit = figure->ModelPath();
  Run(0.5f);
  EXPECT_EQ(figure->ModelPath(), outfit);
}

TEST_F(LocalFighter, ABoosterThatDeathCutsShortDoesNotReachIntoTheNextLife) {
  int launches = 0;
  Me().OnLaunchBooster.Add(this, [&](BattleBooster&) { ++launches; });
  Me().LaunchBooster();
  EXPECT_TRUE(Body().IsInProcessorChanging());
  Me().Spawn(battle::SpawnDC::CreateOffline(Me().Team(), 100, 35, {.X = kHome.x, .Z = kHome.z}), 7, 0);
  EXPECT_THAT(Errors(), testing::ElementsAre(testing::HasSubstr("Has no curWpnSlotIndex=7")));
  Run(1.5f);
  EXPECT_EQ(launches, 0);
  FireOnce();
  EXPECT_EQ(MyWeapon().LoadedAmmo, MyWeapon().MaxLoadedAmmo - 1);
}

TEST_F(LocalFighter, HealthIsWhatTheServerSaysEvenBelowZero) {
  std::string heard;
  Me().OnHealthChangedEvent.Add(
      this, [&](Combatant& me, bool isHurt) { heard += Format("{0}{1} ", me.Health(), isHurt ? "!" : ""); });
  Me().UpdateHealth({}, 150, {}, 50);
  Me().UpdateHealth(20, {}, {}, {});
  Me().Hit({.HealthDamage = 30});
  Me().ImpactUpdate(ImpactType::Blindness, 5, 0, 100);
  EXPECT_EQ(heard, "20 -10! -15! ");
  EXPECT_FALSE(Me().IsDead());
  Run(3);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(LocalFighter, AFlashRingsInHisEarsWithoutALeapHoweverShortItIs) {
  Me().ImpactUpdate(ImpactType::Blindness, 0, 0, 100);
  const SceneObject* const ringing = Me().Audio()->Owner().Find("ShellschokAudio");
  ASSERT_NE(ringing, nullptr);
  const AudioSource& sound = *ringing->GetComponent<AudioSource>();
  float before = 0, loudest = 0;
  for (int i = 0; i < 40; ++i) {
    Run(0.1f);
    EXPECT_NEAR(sound.volume, before, 0.15f);
    before = sound.volume;
    loudest = std::max(loudest, before);
  }
  EXPECT_GT(loudest, 0);
  EXPECT_EQ(before, 0);
}

TEST_F(LocalFighter, WhatLastsOnAnEnemyIsSeenUntilTheServerFallsSilent) {
  Spawn(Enemy());
  for (const ImpactType type : {ImpactType::Blood, ImpactType::Poison, ImpactType::Frost}) {
    BodyOf(Enemy()).ImpactUpdate(type, 0, 0, 1);
    const SceneObject* const effect =
        BodyOf(Enemy()).Owner().Find(ThirdlLookImpactController::ImpactTypeToEffectName(type));
    ASSERT_NE(effect, nullptr);
    Run(0.6f);
    EXPECT_GT(effect->GetComponentInChildren<ParticleSystem>()->ParticleCount(), 0);
    Run(0.2f);
    EXPECT_FALSE(effect->IsActive());
  }
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(LocalFighter, AnEnemyIsCloseOnlyInSightAndBeforeHim) {
  Spawn(Enemy(), kHome + Vec3{1.2f, 0, 0});
  const VisibilityInfo& seen = BodyOf(Enemy()).VisibilityInfo;
  EXPECT_TRUE(seen.IsVisible && seen.IsClose);
  EXPECT_NEAR(seen.DistanceToLocalPlayer, 1.2f, 0.05f);

  int closeChanges = 0, sightChanges = 0;
  PlayerVisibilityManager& manager = Battle().GameMode().PlayerVisibilityManager();
  manager.OnPlayerIsCloseEvent.Add(this, [&](BaseThirdLookCombatUnit&) { ++closeChanges; });
  manager.OnPlayerVisibilityStateChangeEvent.Add(this, [&](BaseThirdLookCombatUnit&) { ++sightChanges; });
  MoveMouse({1200, 0});
  Run(0.1f);
  EXPECT_NEAR(seen.AngleToCamera, 60, 4);
  EXPECT_EQ(std::pair(closeChanges, sightChanges), std::pair(1, 0));

  SceneObject::Create("Wall").AddComponent<BoxCollider>().SetBox(kHome + Vec3{0.6f, 1, 0}, {0.05f, 4, 4});
  MoveMouse({-1200, 0});
  Run(0.1f);
  EXPECT_EQ(std::pair(closeChanges, sightChanges), std::pair(1, 1));
}

TEST_F(LocalFighter, TheAimIsDrawnToAnEnemyOnlyWithTheOptionAndNotWhileHeIsBlind) {
  Spawn(Enemy(), kAhead + Vec3{0, 0, 0.25f});
  const auto turnsWithin = [](float seconds) {
    const float before = View().x;
    Run(seconds);
    return std::abs(View().x - before);
  };
  Devices::SimulateMouseButton(MouseButton::Right, true);
  EXPECT_LT(turnsWithin(0.5f), 0.01f);
  Devices::SimulateMouseButton(MouseButton::Right, false);

  Me().ImpactUpdate(ImpactType::Blindness, 0, 0, 100);
  Me().ShotController()->Block(true);
  OptionsManager::EnableAutoaim.Set(true);
  OptionsManager::EnableAutoshot.Set(true);
  EXPECT_LT(turnsWithin(0.6f), 0.01f);
  EXPECT_GT(turnsWithin(1.5f), 1);
}

TEST_F(LocalFighter, WhoAimsWithAGamepadIsHelpedInEveryFrameUntilHeIsBlindOrUsesTheMouse) {
  Spawn(Enemy(), kAhead + Vec3{0, 0, 0.4f});
  const VisibilityInfo& seen = BodyOf(Enemy()).VisibilityInfo;
  Devices::SimulateGamepad(true);
  Run(0.5f);
  EXPECT_NEAR(View().x, kHomeHeading, 0.01f);
  Devices::SimulateGamepadAxis("lefttrigger", 1);
  Run(0.1f);
  for (int frame = 0; frame < 6; ++frame) {
    const float angle = seen.AngleToCamera;
    FrameLoop::Step(1.0f / 60);
    EXPECT_LT(seen.AngleToCamera, angle) << frame;
  }

  const auto turnsWithin = [](float seconds) {
    const float before = View().x;
    Run(seconds);
    return std::abs(View().x - before);
  };
  Me().ImpactUpdate(ImpactType::Blindness, 0, 0, 100);
  EXPECT_EQ(turnsWithin(0.5f), 0);
  EXPECT_GT(turnsWithin(1.5f), 0.5f);
  MoveMouse({40, 0});
  Run(0.1f);
  EXPECT_EQ(turnsWithin(0.5f), 0);
}

TEST(LookMixing, TakesTheStrongerOfTwoThatAgreeAndAddsTwoThatDoNot) {
  for (const Vec3 row : {Vec3{2, 3, 3}, {-2, -3, -3}, {2, -3, -1}, {-2, 0, -2}}) {
    EXPECT_EQ(LookController::Mix(row.x, row.y), row.z);
  }
  EXPECT_EQ(LookController::ClampAngle(200, -90, 90), -90);
}
