/*
 * Runs real battles and changes settings in the middle of them, then checks the camera, sound,
 * mouse lock, weapon and display of the same fight. The fixture opens the popup over the battle,
 * SettingsHand works its rows, and TurnFor measures mouse sensitivity by the angle that the camera
 * really turns. Closing the popup gives the mouse back to the fight, so measurements of the view
 * are made only while no popup is open.
 */
#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/render/Renderer.h"
#include "game/core/config/OptionsManager.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/battle/panels/scores/BaseHUDScoresV2.h"
#include "game/ui/battle/widgets/IHUDManager.h"
#include "game/uikit/MainSceneGui.h"
#include "tests/game/battle/ClientBattleTest.h"
#include "tests/game/ui/settings/SettingsHand.h"

using namespace engine;
using Hand = SettingsHand;

namespace {

class SettingsInBattle : public ClientBattleTest {
 protected:
  static void Open(const char* tab) {
    PopupManagerV2::Instance().ShowPopup(PopupType::SettingsPopup);
    Hand::Click(tab);
  }
  // Returns by how many degrees the view turns right for a mouse movement.
  static float TurnFor(float counts) {
    Run(0.2f);
    const float before = Me().Camera()->Owner().EulerAngles().y;
    Devices::SimulateMouse(Devices::MousePosition() + Vec2{counts, 0});
    Run(0.5f);
    // The difference is signed, so a turn to the left comes out negative, and it does not jump
    // where the angle passes from 360 to 0.
    return DeltaAngle(before, Me().Camera()->Owner().EulerAngles().y);
  }
  static SceneObject& OnDisplay(const char* name) {
    return *Ref(Templates::FindPart(MainSceneGui::Instance()->HUDContainer(), name));
  }
};

}  // namespace

TEST_F(SettingsInBattle, RowsTakeEffectInTheRunningFight) {
  Begin();
  SpawnMe();
  // The default sensitivity is 0.05 degrees for a count, so 100 counts turn the view by 5.
  EXPECT_NEAR(TurnFor(100), 5, 0.1f);
  Open("ControlTab");
  Hand::PullSlider("Mouse/Slider", 1);
  Hand::Click("InvertX");
  Hand::Click("GraphicTab");
  Hand::PullSlider("Fov/Slider", -1);
  EXPECT_FLOAT_EQ(Me().Camera()->fieldOfView, 45);
  Hand::Click("Fps120");
  EXPECT_EQ(Time::TargetFrameRate(), 120);
  Hand::Click("AudioTab");
  Hand::PullSlider("Ambient/Slider", -1);
  // Counted so that the check of the volumes cannot pass merely because no ambience was found.
  int loops = 0;
  for (SceneObject* root : Scenes::Active().RootObjects()) {
    if (!root->Name().starts_with("Ambience")) continue;
    ++loops;
    EXPECT_EQ(root->GetComponent<AudioSource>()->volume, 0);
  }
  EXPECT_GT(loops, 0);
  Press("escape");
  Run(0.2f);
  EXPECT_FALSE(Hand::Top());
  EXPECT_TRUE(Devices::IsMouseLocked());
  // The slider's right end is 0.3565, hence 35.65 degrees for 100 counts, and InvertX turns the
  // sign.
  EXPECT_NEAR(TurnFor(100), -35.65f, 0.1f);

  Spawn(Enemy());
  LookAt(ChestOf(BodyOf(Enemy())));
  // A second of aiming at the enemy does no harm while AutoShot is off, so the death below is the
  // work of the switch alone.
  Run(1);
  EXPECT_EQ(BodyOf(Enemy()).Health(), BodyOf(Enemy()).MaxHealth());
  Open("MainTab");
  Hand::Click("AutoShot");
  Hand::Click("Close");
  EXPECT_TRUE(Await([&] { return BodyOf(Enemy()).IsDead(); }));
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_F(SettingsInBattle, TheDisplayTakesASavedLayoutAndTheMouseStaysFreeMeanwhile) {
  Begin();
  SpawnMe();
  Open("ControlTab");
  for (const char* name : {"WeaponItem", "HealthCorner", "Radar", "Scores", "KillFeed"}) {
    Hand::Click("Arrange");
    Run(0.2f);
    ASSERT_FALSE(Devices::IsMouseLocked());
    const Vec2 home = Hand::AreaOf(OnDisplay(name)).Center();
    // Parts in the lower y half move by +120 and the others by -130, so they go towards the middle
    // and not off the screen.
    Hand::Drag(home, home + Vec2{0, home.y < Renderer::Height() / 2 ? 120.0f : -130.0f});
    Hand::PullSlider("Size/Slider", -1);
    Hand::PullSlider("Opacity/Slider", -1);
    // Read before Save, while the top popup is still the editor. Hand::Part finds the editor's
    // item, OnDisplay the part of the running battle with the same name.
    const Rect wanted = Hand::AreaOf(Hand::Part(name));
    Hand::Click("Save");
    const Rect shown = Hand::AreaOf(OnDisplay(name));
    EXPECT_GT(std::abs(shown.Center().y - home.y), 15) << name;
    EXPECT_LT(Distance(shown.Center(), wanted.Center()) + Distance(shown.Size(), wanted.Size()), 0.1f) << name;
    EXPECT_FLOAT_EQ(OnDisplay(name).GetComponent<CanvasGroup>()->Alpha(), 0.1f) << name;

    // Layout 1 was never edited, so the part must return home. Going back to layout 0 prepares the
    // next round, which edits that layout again.
    Hand::Click("Layout1");
    EXPECT_LT(Distance(Hand::AreaOf(OnDisplay(name)).Center(), home), 0.1f) << name;
    Hand::Click("Layout0");
  }

  // Scores was moved and shrunk in the layout now in use, yet the copy must have its plain scale
  // and place.
  const BaseHUDScoresV2& copy =
      *IBattleUI::Current()->HUD()->InstantiateHUDScoresPanelCopy(Hand::Top()->Owner(), false);
  EXPECT_EQ(copy.Owner().LocalScale().x, 1);
  EXPECT_EQ(UiRect::Of(copy.Owner()).AnchoredPosition().y, -24);
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_F(SettingsInBattle, WhoDiesWhileHeArrangesTheDisplayLosesNothingAndPlaysOn) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  Open("ControlTab");
  Hand::PullSlider("Mouse/Slider", 1);
  Hand::Click("Arrange");
  Run(0.2f);
  const Vec2 home = Hand::AreaOf(OnDisplay("WeaponItem")).Center();
  Hand::Drag(home, home + Vec2{0, 120});
  // The death comes with the editor open and the drag not yet saved. Save must still work
  // afterwards, and the new spawn must not lock the mouse while the settings are open.
  LetKill(Enemy(), Me());
  Hand::Click("Save");
  SpawnMe();
  EXPECT_FALSE(Devices::IsMouseLocked());
  Hand::Click("Close");
  EXPECT_NEAR(TurnFor(100), 35.65f, 0.1f);
  EXPECT_TRUE(Devices::IsMouseLocked());
  EXPECT_NEAR(Hand::AreaOf(OnDisplay("WeaponItem")).Center().y, home.y + 120, 0.1f);
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_F(SettingsInBattle, HeFirstSpawnsWithTheKitThatHeChoseInTheMenu) {
  constexpr int kHeron = 120;
  account = &SignIn();
  account->Give(CCItemType::WEAPON, kHeron);
  // The copy fills the whole kit, so that kit 2 differs from kit 1 only in its first weapon.
  account->kits[2] = account->kits[1];
  account->kits[2].weapons[0] = kHeron;
  StartGame();
  EnterMenu();
  LocalUser::KitsCtrl().SelectKit(2);
  Begin();
  SpawnMe();
  EXPECT_THAT(MyWeapon().SystemName, testing::HasSubstr("Heron"));
  EXPECT_EQ(LocalUser::KitsCtrl().SelectedKit()->Slot, 2);
}
