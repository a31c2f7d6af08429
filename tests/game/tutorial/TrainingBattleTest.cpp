#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/storage/Preferences.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/core/config/OptionsManager.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/tutorial/TutorialConfiguration.h"
#include "game/tutorial/battle/MainTutorialController.h"
#include "game/tutorial/battle/TutorialControlMsgPopup.h"
#include "game/tutorial/battle/TutorialEnemies.h"
#include "game/tutorial/battle/TutorialSceneObjects.h"
#include "game/tutorial/battle/TutorialSteps.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "tests/game/battle/ClientBattleTest.h"

using namespace engine;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Plays the battle tutorial with a simulated mouse and keyboard.
class Training : public ClientBattleTest {
 protected:
  void Start(bool isMenuNext = false) {
    EnterMenu();
    Run(1);
    Errors();
    TutorialFlow::OnBattleTutorialWanted(isMenuNext);
    ASSERT_TRUE(Await([] { return Step() != nullptr; }, 20));
  }

  static BaseGameTutorialStep* Step() { return MainTutorialController::Instance().CurrentTutorialStep(); }
  static std::string StepName() { return Step() ? Step()->TypeName() : ""; }
  static bool AwaitStep(const std::string& name, float seconds = 6) {
    return Await([&] { return StepName() == name; }, seconds);
  }
  static IFirstLookBattlePlayer& Pupil() { return *Ref(Scenes::FindComponent<IFirstLookBattlePlayer>()); }
  static TutorialSceneObjects& Map() { return *Ref(Scenes::FindComponent<TutorialSceneObjects>()); }

  // Moves the mouse until the point is in the middle of the screen.
  static void Aim(const Vec3& point) {
    for (int frames = 0; frames < 240; ++frames) {
      const SceneObject& eye = Pupil().Camera()->Owner();
      const Vec3 way = Quat::Look(point - eye.Position()).EulerAngles() - eye.EulerAngles();
      const Vec2 off{std::remainder(way.y, 360.f), std::remainder(way.x, 360.f)};
      if (off.Length() < 0.3f) return;
      const Vec2 turn{Clamp(off.x, -6.f, 6.f), Clamp(-off.y, -6.f, 6.f)};
      Devices::SimulateMouse(Devices::MousePosition() + turn / OptionsManager::MouseSens());
      FrameLoop::Step(1.0f / 60);
    }
    ADD_FAILURE() << "He cannot aim at " << point.ToString();
  }
  static Vec3 CenterOf(const Component& enemy) {
    return Ref(Templates::FindPart(enemy.Owner(), TutorialConfiguration::ENEMY_WORLD_TARGET_CENTER_CHILD_NAME))
        ->Position();
  }
  // Turns towards the place and holds W until the player is there.
  void WalkTo(const Vec3& place) {
    const auto isThere = [&] { return Distance(Pupil().WorldPosition(), place) < 1.2f; };
    Devices::SimulateKey("w", true);
    for (int i = 0; i < 100 && !isThere(); ++i) {
      if (Distance(Pupil().WorldPosition(), place) > 3) Aim(place + Vec3::Up() * 1.5f);
      Run(0.1f);
    }
    Devices::SimulateKey("w", false);
    EXPECT_TRUE(isThere()) << Pupil().WorldPosition().ToString();
  }

  // Plays the steps before the grenade: looks around, walks, and shoots both targets.
  void PlayToTheGrenade() {
    const Vec3 start = Pupil().WorldPosition();
    Aim(Map().MoveTargets()[0]->Owner().Position());
    Aim(start + Vec3{10, 1.6f, 0});
    ASSERT_TRUE(AwaitStep("PlayerMoveTutorialStep"));
    Aim(Map().MoveTargets()[0]->Owner().Position() + Vec3::Up() * 1.5f);
    const Vec3 place = Pupil().WorldPosition();
    Devices::SimulateKey("w", true);
    FrameLoop::Step(1.0f / 60);
    EXPECT_GT(Distance(Pupil().WorldPosition(), place), 0.03f) << "he moves in the frame in which he presses the key";
    WalkTo(Map().MoveTargets()[0]->Owner().Position());

    ASSERT_TRUE(AwaitStep("ShotWithMainWeaponTutorialStep"));
    Run(0.6f);
    const BattleWeapon& rifle = *Pupil().WeaponController()->CurrentWeapon();
    const int full = rifle.LoadedAmmo;
    HoldTrigger(true);  // fires at the sky
    Run(1);
    EXPECT_GE(full - rifle.LoadedAmmo, 5);
    Run(8);  // until the magazine is empty
    HoldTrigger(false);
    Run(3);
    EXPECT_EQ(Pupil().WeaponController()->CurrentWeapon(), &rifle);  // the player selects the pistol in the next step
    Aim(CenterOf(Map().FirstEnemy()));
    ASSERT_TRUE(AwaitStep("ChangeWeaponTutorialStep"));  // the weapon fires automatically at the enemy
    EXPECT_TRUE(Map().FirstEnemy().IsDead());
    Press("2");
    ASSERT_TRUE(Await([] { return !Map().SecondEnemy().IsDead(); }));
    Run(0.6f);
    Aim(CenterOf(Map().SecondEnemy()));
    HoldTrigger(true);
    ASSERT_TRUE(AwaitStep("GrenadeTutorialStep"));
    HoldTrigger(false);
  }
};

}  // namespace

TEST_F(Training, ANewcomerPlaysItsNineStepsWithMouseAndKeys) {
  const float shakeBefore = Configuration::CameraWalkShake = 0.8f;
  const bool autoshotBefore = OptionsManager::EnableAutoshot();
  Start(true);

  ASSERT_EQ(StepName(), "OverlookTutorialStep");
  const Vec3 start = Pupil().WorldPosition();
  Hold("w", 0.5f);
  EXPECT_LT(Distance(Pupil().WorldPosition(), start), 0.1f);  // moving is blocked in this step
  // A phone may end the paused game. The options of the tutorial must not be stored then.
  FrameLoop::SetPaused(true);
  FrameLoop::SetPaused(false);
  EXPECT_EQ(Preferences::GetInt(OptionsManager::EnableAutoshot.Key(), 0), 0);
  ASSERT_NO_FATAL_FAILURE(PlayToTheGrenade());

  Run(1);
  Hold("g", 1);
  ASSERT_TRUE(AwaitStep("PlayerMoveTutorialStep_2"));
  EXPECT_TRUE(Map().FirstEnemy().IsDead() && Map().SecondEnemy().IsDead());
  Run(1.5f);  // until the gate is open
  WalkTo({-23.6f, 0, -3});
  WalkTo(Map().MoveTargets()[1]->Owner().Position());

  ASSERT_TRUE(AwaitStep("LaunchRocketLauncherKillstreakTutorialStep"));
  Press("8");
  ASSERT_TRUE(AwaitStep("ShotWithRocketLauncherTutorialStep"));
  Run(1.5f);
  Aim(CenterOf(Map().ThirdTankEnemy()));
  FireOnce();
  ASSERT_TRUE(AwaitStep("ShowControlPopupStep"));
  EXPECT_TRUE(Map().ThirdTankEnemy().IsDead());
  EXPECT_TRUE(Map().TankFireEffectGO().IsActive());

  ASSERT_TRUE(Await([] { return Scenes::FindComponent<TutorialControlMsgPopup>() != nullptr; }));
  EXPECT_EQ(Pupil().WeaponController()->CurrentWeapon()->WeaponID, TutorialConfiguration::FIRST_WEAPON_ID);
  Run(0.5f);
  Press("return");
  ASSERT_TRUE(Await(&CustomSceneManager::IsCurrentSceneIsMenu));
  EXPECT_THAT(Errors(), IsEmpty());
  // The options of the tutorial must not affect the next battle.
  EXPECT_EQ(Configuration::CameraWalkShake, shakeBefore);
  EXPECT_EQ(OptionsManager::EnableAutoshot(), autoshotBefore);
}

TEST_F(Training, HoweverItEndsTheMenuComesAndTheSettingsAreThePlayersAgain) {
  const auto isOver = [] { return !TutorialFlow::IsTutorialActive && CustomSceneManager::IsCurrentSceneIsMenu(); };
  const float shakeBefore = Configuration::CameraWalkShake = 0.8f;
  Start();
  EXPECT_NE(Configuration::CameraWalkShake, shakeBefore);
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "the connection is lost");
  ASSERT_TRUE(Await(isOver, 30));
  EXPECT_EQ(Configuration::CameraWalkShake, shakeBefore);
  EXPECT_THAT(Errors(), IsEmpty());

  // Without the tutorial's weapon, the battle cannot start.
  std::erase_if(ShopManager::Instance().Weapons,
                [](const auto& weapon) { return weapon->ItemID == TutorialConfiguration::FIRST_WEAPON_ID; });
  Run(1);
  TutorialFlow::OnBattleTutorialWanted(false);
  ASSERT_TRUE(Await(isOver, 30));
  EXPECT_EQ(Configuration::CameraWalkShake, shakeBefore);
  EXPECT_THAT(Errors(), Contains(HasSubstr("Tutorial skipped: ")));
}

TEST_F(Training, ARestartWhileItLoadsUncoversTheScreen) {
  EnterMenu();
  Run(1);
  TutorialFlow::OnBattleTutorialWanted(false);
  ASSERT_TRUE(Await([] { return GlobalUIFaderV2::Instance().Value() == 1; }));
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "a long pause");
  ASSERT_TRUE(Await([] { return CustomSceneManager::CurrentScene().name == SceneNames::FirstLoadingPerfomance; }));
  EXPECT_EQ(GlobalUIFaderV2::Instance().Value(), 0);
}

TEST_F(Training, WhoHoldsASecondGrenadeWhenTheFirstGoesOffCanPlayOn) {
  Start();
  ASSERT_NO_FATAL_FAILURE(PlayToTheGrenade());
  Run(1);
  Hold("g", 0.5f);
  Run(1.2f);
  Devices::SimulateKey("g", true);  // aims the second grenade
  ASSERT_TRUE(AwaitStep("PlayerMoveTutorialStep_2"));
  Run(0.3f);
  Devices::SimulateKey("g", false);
  Run(1.5f);
  WalkTo({-23.6f, 0, -3});
  WalkTo(Map().MoveTargets()[1]->Owner().Position());
  ASSERT_TRUE(AwaitStep("LaunchRocketLauncherKillstreakTutorialStep"));
  Press("8");
  EXPECT_TRUE(AwaitStep("ShotWithRocketLauncherTutorialStep"));
  Press("g");
  Press("8");
  EXPECT_TRUE(AwaitStep("ShotWithRocketLauncherTutorialStep"));
}
