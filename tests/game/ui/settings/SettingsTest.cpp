/*
 * Drives the settings popup from the menu and compares what its rows show with the options behind
 * them and with what is stored. The first tests go through switches, sliders, devices, quality,
 * defaults and languages; the later ones work on the layout editor that opens from the control
 * tab. Open starts the game on its first call and then reaches the popup through the menu, so a
 * test that opens it again must have closed it or restarted. Options are read directly through
 * OptionsManager, and Preferences shows whether a value was really stored.
 */
#include "engine/storage/Preferences.h"
#include "engine/text/Localisation.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/services/CustomLanguageManager.h"
#include "game/ui/battle/widgets/layout/HUDLayoutDataManager.h"
#include "game/ui/menu/frame/MenuLinks.h"
#include "game/ui/settings/editor/HUDConstructorV2.h"
#include "game/ui/settings/editor/HUDLayoutConstructorPopupV2.h"
#include "tests/game/ui/menu/MenuTest.h"
#include "tests/game/ui/settings/SettingsHand.h"

using namespace engine;
using O = OptionsManager;
using Hand = SettingsHand;

namespace {

class SettingsInMenu : public MenuTest {
 protected:
  void Open(const char* tab) {
    // The exchange returns the old flag, so Start runs at the first call only. Later calls, also
    // those after a Restart, just click through the menu.
    if (!std::exchange(_isStarted, true)) Start();
    Click("Settings");
    Hand::Click(tab);
  }
  void OpenEditor() {
    Open("ControlTab");
    Hand::Click("Arrange");
    FrameLoop::Step();
  }
  static Vec2 PlaceOf(const char* part) { return Hand::AreaOf(Hand::Part(part)).Center(); }

 private:
  bool _isStarted = false;
};

// An item with bounds of 100 by 100 that must not overlap others.
class RoomyItem : public BaseDraggableItemWithBoundsV2 {
 public:
  void AddCollider(const LayoutEditorTools&) override {}

 private:
  // The second value is half the size: at scale 1 the item reaches 50 to either side of its
  // position, and at scale 0.5 only 25.
  engine::Bounds CalculateBounds() const override { return {Position(), Owner().LocalScale() * 50}; }
};

}  // namespace

TEST_F(SettingsInMenu, EachSwitchWritesItsOwnOptionAndIsStoredAtTheEnd) {
  player.rights.a = 1;
  const std::tuple<const char*, const char*, Option<bool>*> rows[] = {
      {"MainTab", "AimShooting", &O::AimShooting},
      {"MainTab", "AutoShot", &O::EnableAutoshot},
      {"MainTab", "AutoAim", &O::EnableAutoaim},
      {"MainTab", "WeaponSwitch", &O::AutoSwitchWeapon},
      {"MainTab", "BoosterSwitch", &O::EnableAutoSwitchBooster},
      {"MainTab", "KillCamera", &O::EnableKillCamera},
      {"MainTab", "Censorship", &O::Censorship},
      {"ControlTab", "InvertX", &O::InvertX},
      {"ControlTab", "InvertY", &O::InvertY},
      {"GraphicTab", "Fog", &O::EnableFog},
      {"GraphicTab", "WeaponTextures", &O::LoadWpnTex},
      {"GraphicTab", "PartTextures", &O::LoadWpnPTex}};
  for (const auto& [tab, row, option] : rows) {
    Open(tab);
    const bool before = (*option)();
    EXPECT_EQ(Hand::IsShown(Format("{0}/On", row)), before) << row;
    Hand::Click(row);
    EXPECT_EQ((*option)(), !before) << row;
    // The stored value is read only after the popup has closed. The default of -1 equals neither
    // false nor true, so an option that was never written fails the check.
    Press("escape");
    EXPECT_EQ(Preferences::GetInt(option->Key(), -1), !before) << row;
  }
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_F(SettingsInMenu, SlidersSpanTheirOptions) {
  // The rows for the stick and its dead zones are hidden while no gamepad is plugged in.
  Devices::SimulateGamepad(true);
  // Sensitivities are shown in hundredths above their least value: 0.3565 - 0.01 = 0.3465 reads
  // "35", and 1.3 - 0.3 = 1 reads "100". The other rows show the option's own value with a unit.
  const std::tuple<const char*, const char*, Option<float>*, float, float, const char*> rows[] = {
      {"ControlTab", "Mouse", &O::MouseSens, 0.01f, 0.3565f, "35"},
      {"ControlTab", "Gamepad", &O::GamepadRStickSens, 0.3f, 1.3f, "100"},
      {"ControlTab", "LeftDeadZone", &O::GamepadLStickDeadzone, 0, 0.45f, "45%"},
      {"ControlTab", "RightDeadZone", &O::GamepadRStickDeadzone, 0, 0.45f, "45%"},
      {"GraphicTab", "Fov", &O::Fov, 45, 60, "60°"},
      {"AudioTab", "Music", &O::SoundVolumeMusic, 0, 1, "100%"},
      {"AudioTab", "Effects", &O::SoundVolumeEffect, 0, 1, "100%"},
      {"AudioTab", "Ambient", &O::SoundVolumeAmbient, 0, 1, "100%"}};
  Open("MainTab");
  for (const auto& [tab, row, option, least, most, figure] : rows) {
    Hand::Click(tab);
    // The left end comes first, so that the slider is at its right end when the figure is read.
    Hand::PullSlider(Format("{0}/Slider", row), -1);
    EXPECT_FLOAT_EQ((*option)(), least) << row;
    Hand::PullSlider(Format("{0}/Slider", row), 1);
    EXPECT_FLOAT_EQ((*option)(), most) << row;
    EXPECT_EQ(Hand::TextOf(Format("{0}/Value", row)), figure);
  }
  // The loop has left the audio tab open and the volume full, so one step down of five points
  // gives 95%.
  Hand::Click("Ambient/Less");
  EXPECT_EQ(Hand::TextOf("Ambient/Value"), "95%");
}

TEST_F(SettingsInMenu, RowsComeAndGoWithTheirDevices) {
  Open("ControlTab");
  EXPECT_TRUE(Hand::IsShown("Mouse"));
  for (const char* row :
       {"Touch", "Gamepad", "LeftDeadZone", "Vibration", "SecondFire", "Floating", "DoubleTap", "Report"}) {
    EXPECT_FALSE(Hand::IsShown(row)) << row;
  }
  for (const bool isPlugged : {true, false}) {
    Devices::SimulateGamepad(isPlugged);
    FrameLoop::Step();
    EXPECT_EQ(Hand::IsShown("Gamepad") && Hand::IsShown("Vibration"), isPlugged);
  }

  // No row moves under the finger that is about to tap it.
  Devices::SimulateTouch(0, TouchPhase::Began, {5, 5});
  // While the finger is down the row stays hidden, even after two frames. It appears once the
  // finger has lifted, and a move of the mouse takes it away again.
  FrameLoop::Step();
  FrameLoop::Step();
  EXPECT_FALSE(Hand::IsShown("Touch"));
  Devices::SimulateTouch(0, TouchPhase::Ended, {5, 5});
  FrameLoop::Step();
  FrameLoop::Step();
  EXPECT_TRUE(Hand::IsShown("Touch"));
  Devices::SimulateMouse({50, 50});
  FrameLoop::Step();
  EXPECT_FALSE(Hand::IsShown("Touch"));
}

TEST_F(SettingsInMenu, ATouchScreenHasRowsAndControlsOfItsOwn) {
  Start();
  Devices::UseMouseAsFinger(true);
  MenuLinks::ShowSettings();
  // Toggles are called directly, without a pointer, as the mouse now stands in for a finger.
  const auto toggle = [](const char* name) { Hand::Part(name).GetComponent<Toggle>()->OnPointerClick({}); };
  FrameLoop::Step();
  toggle("AutoShot");
  EXPECT_TRUE(Hand::IsShown("ZoomMode") && !Hand::IsShown("AimShooting"));
  toggle("AutoShot");
  EXPECT_TRUE(!Hand::IsShown("ZoomMode") && Hand::IsShown("AimShooting"));
  // The tab has to come first. The four switches then flip from their defaults: the floating stick
  // and the double tap go on, the second fire button and the vibration go off.
  for (const char* name : {"ControlTab", "SecondFire", "Floating", "DoubleTap", "Vibration"}) toggle(name);
  EXPECT_TRUE(O::UseFloatingJoy() && O::EnableDoubleTapJump());
  EXPECT_FALSE(O::EnableExtraShootButton() || O::EnableVibration());
  Hand::Part("Touch/Slider").GetComponent<Slider>()->SetValue(1);
  EXPECT_FLOAT_EQ(O::TouchscreenSens(), 2.6f);

  Hand::Part("Arrange").GetComponent<Button>()->Click();
  // Fire and reload buttons belong to the touch layout. The stick and the jump button are left out
  // now that the stick floats and a double tap jumps.
  EXPECT_TRUE(Hand::IsShown("FireBtn") && Hand::IsShown("ReloadBtn"));
  EXPECT_FALSE(Hand::IsShown("MoveJoystick") || Hand::IsShown("JumpBtn"));
}

TEST_F(SettingsInMenu, KeysAndAGamepadNeedNoPointer) {
  Open("MainTab");
  Devices::SimulateGamepad(true);
  // The shoulder button changes to the control tab, two steps down reach the mouse slider, and one
  // step right raises it from the default 4 to 4.1.
  Hand::Keys({"rightshoulder", "dpdown", "dpdown", "dpright"}, &Devices::SimulateGamepadButton);
  EXPECT_EQ(Hand::TextOf("Mouse/Value"), "4.1");
  Hand::Keys({"down", "down", "down", "down", "return"});
  EXPECT_TRUE(O::InvertY());
  Hand::Keys({"b"}, &Devices::SimulateGamepadButton);
  EXPECT_FALSE(Popup());
}

TEST_F(SettingsInMenu, ALowerQualityTakesTheFogAlsoAfterThePopupHasGone) {
  Open("GraphicTab");
  O::QualityLevelIndex.Set(3);
  O::EnableFog.Set(true);
  Hand::Click("Medium");
  // The new quality is not applied at once. The popup is closed during the wait, and the change
  // must still be carried out without it.
  EXPECT_TRUE(Hand::IsShown("Waiting"));
  Press("escape");
  FrameLoop::Run(1.2f);
  EXPECT_EQ(O::QualityLevelIndex(), 1);
  EXPECT_FALSE(O::EnableFog());
  EXPECT_EQ(Preferences::GetInt(O::EnableFog.Key()), 0);
  Restart();  // the first scene chooses the options that suit the device
  Open("GraphicTab");
  // The start has kept the player's level instead of choosing one for the device, and at this
  // level there is no row for the fog.
  EXPECT_TRUE(Hand::IsShown("Medium/Mark"));
  EXPECT_FALSE(Hand::IsShown("Fog"));
}

TEST_F(SettingsInMenu, AUsedUpBoosterGivesWayAsSoonAsThePlayerWantsThat) {
  Open("MainTab");
  backend.gameLogic.Save(player, {.UsedBoosters = gamelogic::UserSaveData::UsedItems{{kMedkit, 10}}});
  Settle();
  // The used up booster must still be without its replacement here, or the last check would prove
  // nothing about the switch.
  ASSERT_NE(Kit().BoosterSlot.GetSlotID(1), kStim);
  Hand::Click("BoosterSwitch");
  Press("escape");
  EXPECT_EQ(Kit().BoosterSlot.GetSlotID(1), kStim);
}

TEST_F(SettingsInMenu, DefaultsAreADesktopsAndComeOnlyWhenConfirmed) {
  Open("ControlTab");
  // These settings differ from the defaults, so that a reset shows in them. Cancel must leave them
  // as they are.
  Hand::PullSlider("Mouse/Slider", 1);
  O::AimShooting.Set(true);
  O::EnableAutoshot.Set(true);
  O::ZoomMode.Set(ZoomMode::Press);
  O::Fov.Set(45);
  Hand::Click("Defaults");
  Hand::Click("Cancel");
  EXPECT_EQ(O::Fov(), 45);
  Hand::Click("Defaults");
  Hand::Click("Confirm");
  EXPECT_FALSE(O::AimShooting() || O::EnableAutoshot() || O::EnableAutoaim());
  EXPECT_EQ(O::ZoomMode(), ZoomMode::Hold);
  EXPECT_EQ(O::Fov(), 60);
  EXPECT_EQ(O::MouseSens(), 0.05f);
  // The open popup follows the reset: 0.05 lies 0.04 above the least value and reads "4".
  EXPECT_EQ(Hand::TextOf("Mouse/Value"), "4");
}

TEST_F(SettingsInMenu, OnlyLanguagesWithTextsAreOfferedAndAllSpeaksTheChosenOne) {
  Open("AccountTab");
  SceneObject& offered = Hand::Part("Language/Content");
  // One entry for each language that has texts. The assertion also guards the access to the third
  // child below.
  ASSERT_EQ(offered.ChildCount(), std::ssize(Localisation::Languages()));
  Click(offered.Child(2));
  // The texts of the open popup change at once, without a restart, and the mark leaves the
  // language used before.
  EXPECT_EQ(Hand::TextOf("Title"), "Einstellungen");
  EXPECT_EQ(Hand::TextOf("Language/Hint"), "Deutsch");
  EXPECT_FALSE(offered.Child(0).Find("Chosen")->IsActive());
  Restart();
  EXPECT_EQ(CustomLanguageManager::CurrentLanguage(), "German");
}

// --- The layout's editor

TEST_F(SettingsInMenu, TheEditorKeepsControlsOnTheScreenAndStoresOnlyWhenSaved) {
  OpenEditor();
  EXPECT_FALSE(Hand::IsShown("FireBtn") || Hand::IsShown("Sliders"));
  // The part is gripped off its centre. It must keep that offset while it is dragged, so its
  // centre moves by exactly the pointer's way and does not jump to the pointer.
  const Vec2 home = PlaceOf("WeaponItem"), grip = home + Vec2{30, 10};
  Hand::Drag(grip, grip + Vec2{-100, 300});
  EXPECT_LT(Distance(PlaceOf("WeaponItem"), home + Vec2{-100, 300}), 0.1f);
  EXPECT_LT(Distance(PlaceOf("Highlight"), PlaceOf("WeaponItem")), 0.1f);
  Hand::PullSlider("Size/Slider", 1);
  EXPECT_EQ(Hand::TextOf("Size/Value"), "300%");
  const Rect grown = Hand::AreaOf(Hand::Part("WeaponItem"));
  // At three times its size the part would stick out on the right. It is pushed back until its
  // right edge meets the edge of the screen.
  EXPECT_NEAR(grown.x + grown.width, Hand::AreaOf(Hand::Part("Empty")).width, 0.1f);
  Hand::Click("Default");
  EXPECT_LT(Distance(PlaceOf("WeaponItem"), home), 0.1f);
  Press("escape");
  // Leaving with escape drops the changes, so nothing may be stored for this layout.
  EXPECT_EQ(HUDLayoutDataManager::Instance().GetUserLayoutJSON(0), "");

  Hand::Click("Arrange");
  Hand::Click("Layout2");
  Hand::Click("BoosterBtn");
  const Vec2 slot = PlaceOf("BoosterBtn");
  Hand::Keys({"up", "return", "up", "up", "return", "up"});
  EXPECT_NEAR(PlaceOf("BoosterBtn").y - slot.y, 32, 0.1f);
  Hand::Click("Save");
  // Save writes the layout that was being edited and no other, and makes it the one in use.
  EXPECT_EQ(HUDLayoutDataManager::Instance().GetUserLayoutJSON(0), "");
  EXPECT_NE(HUDLayoutDataManager::Instance().GetUserLayoutJSON(2), "");
  EXPECT_EQ(O::ControlLayoutIndex(), 2);
  EXPECT_TRUE(Hand::Part("Layout2").GetComponent<Toggle>()->IsOn());
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_F(SettingsInMenu, ItemsThatClaimRoomKeepOffEachOther) {
  OpenEditor();
  SceneObject& display = SceneObject::Create("Display");
  auto& editor = dynamic_cast<HUDLayoutConstructorPopupV2&>(*Popup());
  // A constructor of its own works on a small display made here, but borrows the open popup for
  // its sliders and highlight.
  HUDConstructorV2 constructor(editor, 3, {.hightLight = &Hand::Part("Highlight")});
  for (const float x : {0.0f, 200.0f}) {
    SceneObject::Create("Item", &display).AddComponent<RoomyItem>().SetPositionAndScale({x, 0, 0}, {1, 1, 1}, 1);
  }
  SceneObject& container = SceneObject::Create("Container");
  constructor.Init(display, container, 0);
  RoomyItem& item = *container.GetComponentInChildren<RoomyItem>();
  // The neighbour at 200 begins at 150. At 100 the item reaches 150 and touches it, which already
  // counts as an overlap, so it goes back to 0. At 99 it ends at 149 and may stay.
  for (const auto& [x, stays] : {std::pair{100.0f, 0.0f}, {99.0f, 99.0f}}) {
    item.SetPositionAndScale({x, 0, 0}, {1, 1, 1}, 1);
    constructor.OnDrag(item);
    constructor.OnDragEnd(item);
    EXPECT_EQ(item.Position().x, stays);
  }
  // The press selects the item that the size slider acts on. Only one unit is free beside it, so
  // growing is refused and the scale stays at 100%, while shrinking to 0.5 is allowed.
  constructor.OnPress(item, true);
  Hand::PullSlider("Size/Slider", 1);
  EXPECT_EQ(Hand::TextOf("Size/Value"), "100%");
  Hand::Part("Size/Slider").GetComponent<Slider>()->SetValue(0.5f);
  EXPECT_FLOAT_EQ(item.Owner().LocalScale().x, 0.5f);
}
