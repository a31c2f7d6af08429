#include "engine/ui/FocusNavigation.h"

#include "engine/scene/Template.h"
#include "tests/engine/ui/UiTest.h"

using namespace engine;

namespace {

class NavigationTest : public UiTest {
 protected:
  static std::string After(std::string_view key) {
    Key(key);
    return Pointer::Focused() ? Pointer::Focused()->Owner().Name() : "";
  }
};

}  // namespace

TEST_F(NavigationTest, TheFocusGoesToNeighboursAndStaysUnderWhatCoversThem) {
  Show(R"({ "fill": 100, "grid": [200, 80, 3], "children": [
    { "name": "A", "template": "Widgets/Button" }, { "name": "B", "template": "Widgets/MainButton" }, { "name": "C", "template": "Widgets/Button" },
    { "name": "D", "template": "Widgets/Button" }, { "name": "Off", "template": "Widgets/Button", "Button": { "isInteractable": false } },
    { "name": "F", "template": "Widgets/Button" }] })");
  EXPECT_EQ(After("down"), "B");  // the first key only shows the focus
  EXPECT_EQ(After("left"), "A");
  EXPECT_EQ(After("left"), "A");
  EXPECT_EQ(After("down"), "D");
  EXPECT_EQ(After("right"), "F");

  SceneObject& cover =
      Show(R"({ "fill": 0, "color": "veil", "children": [{ "name": "Ok", "template": "Widgets/Button" }] })");
  EXPECT_EQ(After("up"), "Ok");
  SceneObject::DestroyNow(&cover);
  EXPECT_EQ(After("space"), "F");  // the focus returns to the control that had it before the popup
  EXPECT_TRUE(FocusNavigation::IsShown());
  MoveTo({900, 20});
  EXPECT_FALSE(FocusNavigation::IsShown());
}

TEST_F(NavigationTest, TheFocusBeginsBehindTheWayOut) {
  Show(R"({ "fill": 100, "column": 10, "children": [
    { "height": 80, "row": 10, "FocusLast": {}, "children": [{ "name": "Close", "template": "Widgets/Button", "size": [200, 80] }] },
    { "name": "Take", "template": "Widgets/Button" }] })");
  EXPECT_EQ(After("down"), "Take");
  EXPECT_EQ(After("up"), "Close");
}

TEST_F(NavigationTest, WhoeverComesBackIsNotOnTheWayOut) {
  SceneObject& window = Show(R"({ "fill": 100, "column": 10, "children": [
    { "height": 80, "row": 10, "FocusLast": {}, "children": [{ "name": "Back", "template": "Widgets/Button", "size": [200, 80] }] },
    { "name": "First", "template": "Widgets/Button" }, { "name": "Second", "template": "Widgets/Button" }] })");
  After("down");
  EXPECT_EQ(After("up"), "Back");
  window.SetActive(false);
  EXPECT_EQ(After("space"), "");
  window.SetActive(true);
  EXPECT_EQ(After("space"), "First");
}

TEST_F(NavigationTest, WhatLiesAboveIsNotBesideIt) {
  Show(R"({ "fill": 0, "children": [
    { "name": "Home", "FocusLast": {}, "template": "Widgets/Button", "pin": "TopLeft", "size": [80, 60], "margin": [600, 10] },
    { "name": "Tab", "template": "Widgets/Button", "pin": "TopLeft", "size": [80, 60], "margin": [320, 100] },
    { "name": "Row", "template": "Widgets/MainButton", "pin": "TopLeft", "size": [300, 80], "margin": [100, 200] },
    { "name": "Buy", "template": "Widgets/Button", "pin": "TopLeft", "size": [200, 80], "margin": [900, 500] }] })");
  EXPECT_EQ(After("down"), "Row");
  EXPECT_EQ(After("right"), "Buy");
  EXPECT_EQ(After("left"), "Row");
  EXPECT_EQ(After("up"), "Tab");
}

TEST_F(NavigationTest, AMainStepThatComesLateGetsTheFocusOfWhoWaits) {
  SceneObject& screen = Show(R"({ "fill": 100, "column": 10, "children": [
    { "name": "Menu", "template": "Widgets/Button" }, { "name": "Go", "template": "Widgets/MainButton", "active": false }] })");
  EXPECT_EQ(After("down"), "Menu");
  SceneObject& main = *screen.Find("Go");
  main.SetActive(true);
  EXPECT_EQ(After("space"), "Go");
  EXPECT_EQ(After("up"), "Menu");
  EXPECT_EQ(After("space"), "Menu");
}

TEST_F(NavigationTest, TheTabKeyGoesThroughTheTextFields) {
  const SceneObject& form = Show(R"({ "fill": 100, "column": 10, "children": [
    { "name": "Name", "template": "Widgets/InputField" }, { "name": "Other", "template": "Widgets/Button" },
    { "name": "Tag", "template": "Widgets/InputField" }] })");
  Click(*form.GetComponentInChildren<InputField>());
  EXPECT_EQ(After("tab"), "Tag");
  EXPECT_EQ(After("tab"), "Name");
}

TEST_F(NavigationTest, AListFollowsTheFocusAndASliderTakesItsArrows) {
  SceneObject& screen = Show(R"({ "fill": 100, "column": 10, "children": [
    { "name": "Slider", "template": "Widgets/Slider" },
    { "name": "List", "template": "Widgets/ScrollView", "height": 100, "children": [
      { "name": "1", "template": "Widgets/Button" }, { "name": "2", "template": "Widgets/Button" }, { "name": "3", "template": "Widgets/Button" }] }] })");
  const ScrollView& list = *screen.GetComponentInChildren<ScrollView>();
  After("down");
  EXPECT_EQ(After("right"), "Slider");
  EXPECT_FLOAT_EQ(screen.GetComponentInChildren<Slider>()->Value(), 0.05f);
  Devices::SimulateKey("down", true);
  FrameLoop::Run(1);
  Devices::SimulateKey("down", false);
  EXPECT_EQ(After("space"), "3");
  EXPECT_NEAR(list.VerticalPosition(), 0, 0.01f);
  Devices::SimulateKey("pageup", true);
  FrameLoop::Run(0.5f);
  Devices::SimulateKey("pageup", false);
  EXPECT_GT(list.VerticalPosition(), 0.9f);
}

TEST_F(NavigationTest, ADoublePressThatClosesAPopupDoesNotPressWhatGetsTheFocus) {
  int purchases = 0;
  Button& buy = widgets::AddButton(root, "Buy", "Buy");
  buy.OnClick.Add(&buy, [&] { ++purchases; });
  After("down");
  SceneObject& popup =
      Show(R"({ "fill": 0, "color": "veil", "children": [{ "name": "Ok", "template": "Widgets/Button" }] })");
  popup.GetComponentInChildren<Button>()->OnClick.Add(&popup, [&] { popup.SetActive(false); });
  ASSERT_EQ(After("space"), "Ok");
  EXPECT_EQ(After("return"), "Buy");
  After("return");
  EXPECT_EQ(purchases, 0);
  FrameLoop::Run(0.5f);
  After("return");
  After("return");  // both presses count, because the first one does not hide the button
  EXPECT_EQ(purchases, 2);
}
