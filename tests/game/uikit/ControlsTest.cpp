/*
 * Checks small controls one at a time, without the screens that use them. A control is built from
 * a template or a short JSON description, driven through its own methods or clicks, and judged by
 * the texts, fills and active parts it shows. The last test takes a player with equipment, as the
 * strip of weapon parts needs a real weapon.
 */
#include "game/profile/items/Blueprint.h"
#include "game/profile/kits/LocalWeaponPartSlot.h"
#include "game/toolbox/screens/ToggleSwitches.h"
#include "game/uikit/controls/BlueprintProgressPanels.h"
#include "game/uikit/controls/ValueSelectorWithButtonsV2.h"
#include "game/uikit/controls/WeaponPartViews.h"
#include "tests/game/profile/EquippedPlayerTest.h"
#include "tests/game/uikit/KitTest.h"

using namespace engine;

TEST_F(KitTest, ASelectorStepsFromOneEndToTheOther) {
  auto& selector = Piece<ValueSelectorWithButtonsV2>("Kit/ValueSelector");
  std::string heard;
  selector.OnValueChangedEvent.Add(&selector, [&](int index) { heard += ToText(index); });
  selector.Init(3, 0, 4, 2, [](int index) { return Format("<{0}>", index); });
  for (const char* arrow : {"Right", "Left", "Left"}) Click(Part<Button>(selector, arrow));
  // Init reports its 3 at once. With steps of 2 in the range 0 to 4, right would give 5 and goes
  // round to 0, left would give -2 and goes round to 4, and left again gives 2.
  EXPECT_EQ(heard, "3042");
  EXPECT_EQ(Part<Text>(selector, "Label").GetText(), "<2>");
}

TEST_F(KitTest, ABlueprintsBarIsFullWhereNothingIsNeeded) {
  auto& panel = *Show(R"({"BlueprintUpgradeProgressPanelV2": {"slider": "Fill", "sliderProgressLabel": "Count"},
    "children": [{"template": "Kit/ProgressBar"}, {"name": "Count", "style": "Number"}]})")
                     .GetComponent<BlueprintUpgradeProgressPanelV2>();
  Blueprint blueprint;
  blueprint.SetCurrentCount(3);
  panel.Fill(blueprint, 10);
  EXPECT_EQ(Part<Text>(panel, "Count").GetText(), "3/10");
  EXPECT_FLOAT_EQ(Part<Image>(panel, "Fill").FillAmount(), 0.3f);
  // With nothing needed there is no share to work out, as it would be 3 divided by 0, so the bar
  // counts as full.
  panel.Fill(blueprint, 0);
  EXPECT_EQ(Part<Image>(panel, "Fill").FillAmount(), 1);
}

TEST_F(KitTest, ASwitchShowsOneOfTwoPartsAndSoundsOnlyAsItGoesOn) {
  auto& lamp =
      *Show(R"({"Toggle": {}, "LumenToggleSwitchObject": {"isOnToggle": "On", "isOffToggle": "Off", "sound": "lamp"},
    "children": [{"name": "On"}, {"name": "Off"}]})")
           .GetComponent<LumenToggleSwitchObject>();
  int sounds = 0;
  // Adds one for the lamp's own sound and nothing for others. Of the three settings below only the
  // middle one switches on, hence one sound.
  Theme::OnSound.Add(&lamp, [&](std::string_view name, auto&&...) { sounds += name == "lamp"; });
  FrameLoop::Step();
  for (const bool isOn : {false, true, false}) {
    lamp.GetComponent<Toggle>()->SetOn(isOn);
    EXPECT_EQ(lamp.Owner().Find("On")->IsActive(), isOn);
    EXPECT_EQ(lamp.Owner().Find("Off")->IsActive(), !isOn);
  }
  EXPECT_EQ(sounds, 1);
}

TEST_F(KitTest, AListHasAShadowOnlyWithMoreRowsThanItsPageHolds) {
  // Two of the three rows are active. They exceed a page of one, so the shadow shows, but fit a
  // page of two. Were the inactive row counted, the shadow would show in both cases.
  for (const int onPage : {1, 2}) {
    SceneObject& list = Show(
        R"({"SettingsShadowHider": {"objectToHide": "Shadow", "parentTransform": "Rows", "elementsCountOnPage": )" +
        ToText(onPage) + R"(},
      "children": [{"name": "Shadow"}, {"name": "Rows", "children": [{}, {}, {"active": false}]}]})");
    FrameLoop::Step();
    EXPECT_EQ(list.Find("Shadow")->IsActive(), onPage == 1);
  }
}

TEST_F(EquippedPlayerTest, TheStripOfPartsShowsEachInItsSlot) {
  Start();
  // The brake belongs in the muzzle slot, so that slot shows its fitted part and the underbarrel
  // its empty sign.
  WeaponOf(kBadger)->PartSlot().SetSlot(*PartOf(kBrake));
  auto& strip = *Templates::Instantiate("Kit/WeaponParts")->GetComponent<GetWeaponPartsScript>();
  strip.SetWeaponPartsState(WeaponPartsState::NotEmpty, WeaponOf(kBadger));
  EXPECT_TRUE(strip.Owner().Find("Muzzle/Fitted")->IsActive());
  EXPECT_TRUE(strip.Owner().Find("Underbarrel/Empty")->IsActive());
  // The empty state needs no weapon and hides the whole strip.
  strip.SetWeaponPartsState(WeaponPartsState::Empty, nullptr);
  EXPECT_FALSE(strip.Owner().IsActive());
}
