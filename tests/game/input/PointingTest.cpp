/*
 * Drives on-screen buttons and the gamepad cursor with simulated input and checks what the devices
 * report in the frames that follow. One fixture builds buttons from JSON and reads their controls
 * from the HUD device, the other holds a stick and measures how far the pointer travels. Results
 * are read after frames have run, and several expected values count exact frames, so an added or
 * removed step can change the outcome.
 */
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"
#include "engine/ui/FocusNavigation.h"
#include "game/input/cursor/CursorControllerManager.h"
#include "game/input/hud/HUDInputDevice.h"
#include "tests/engine/ui/UiTest.h"
#include "tests/game/input/Player.h"

using namespace engine;

namespace {

class OnScreenButton : public UiTest {
 protected:
  // Leaves the pointer over the new button, so a following Press goes to the one that was added
  // last.
  SceneObject& Add(const char* control, bool actLikeOnPress) {
    const std::string json = std::string(R"({"color": "white", "size": 100, "OnScreenButton_Custom": )") +
                             R"({"controlPath": "<hudinputdevice>/)" + control + R"(", "actLikeOnPress": )" +
                             (actLikeOnPress ? "true" : "false") + "}}";
    SceneObject& button = SceneObject::Clone(*Templates::Read(json, "Test"), &root);
    FrameLoop::Step();
    MoveTo(UiRect::Of(button).ScreenRect().Center());
    return button;
  }
  // The state of the control in each of the next three frames; '1' is pressed.
  std::string Values(const char* control) {
    std::string values;
    // Steps before it reads, so "100" means pressed in the first frame after the call and released
    // in the next two.
    for (int i = 0; i < 3; ++i) {
      FrameLoop::Step();
      values += hud.Find(control).Read().x > 0 ? '1' : '0';
    }
    return values;
  }
  InputDevice& hud = HUDInputDevice::Get();
};

class GamepadCursor : public UiTest {
 protected:
  GamepadCursor() {
    Devices::SimulateGamepad(true);
    MoveTo({100, 300});
  }
  // Holds the stick for `frames` frames of 0.1 s. Returns by how many pixels the pointer moved to the right.
  static float Lean(float stick, int frames) {
    const float before = Devices::MousePosition().x;
    Devices::SimulateGamepadAxis("leftx", stick);
    for (int i = 0; i < frames; ++i) FrameLoop::Step(0.1f);
    // The stick is centred before the last step, so that frame adds no further push to the
    // distance.
    Devices::SimulateGamepadAxis("leftx", 0);
    FrameLoop::Step();
    return Devices::MousePosition().x - before;
  }
  float Opacity() const { return arrow.IsEnabled() ? arrow.GetColor().a : 0; }

  CursorControllerManager& cursor = CursorControllerManager::Instance();
  // Initialised from `cursor`, so it has to stay declared after it.
  const Image& arrow = *cursor.Owner().GetComponentInChildren<Image>();
};

}  // namespace

// A field change that moves either offset or alters the size stops the build here.
static_assert(sizeof(HUDInputDeviceState) == 44 && offsetof(HUDInputDeviceState, fireButton) == 16 &&
              offsetof(HUDInputDeviceState, quickSwitchWeaponButton) == 41);

TEST_F(OnScreenButton, ATapIsOneFrameUnlessTheFingerSlidOff) {
  Add("ChangeWeapon", false);
  Press(true);
  EXPECT_EQ(Values("ChangeWeapon"), "000");
  Press(false);
  EXPECT_EQ(Values("ChangeWeapon"), "100");
  // This press begins on the button but is released at {5, 5}, so it must not count as a tap.
  Press(true);
  MoveTo({5, 5});
  Press(false);
  EXPECT_EQ(Values("ChangeWeapon"), "000");
}

TEST_F(OnScreenButton, AHeldOneLetsGoWhenItIsHiddenAndTheLastTakesTheDeviceAlong) {
  EXPECT_FALSE(hud.IsAdded());
  SceneObject &jump = Add("JumpButton", true), &fire = Add("FireButton", true);
  Press(true);
  MoveTo({5, 5});
  EXPECT_EQ(Values("FireButton"), "111");
  // The pointer is still pressed here, so only hiding the button can release the control.
  fire.SetActive(false);
  EXPECT_EQ(Values("FireButton"), "000");
  EXPECT_TRUE(hud.IsAdded());
  jump.SetActive(false);
  EXPECT_FALSE(hud.IsAdded());
}

TEST_F(GamepadCursor, MovesBeyondItsDeadZoneAndStaysOnTheScreen) {
  // 800 at a width of 1920. The first frame of a lean moves nothing, so 11 frames of 0.1 s give
  // one second of travel. Half speed at 0.6 fits a dead zone of 0.2: (0.6 - 0.2) / (1 - 0.2) =
  // 0.5.
  const float pixelsPerSecond = 800.0f * Renderer::Width() / 1920;
  EXPECT_EQ(Lean(0.19f, 11), 0);
  EXPECT_EQ(Opacity(), 0);
  EXPECT_EQ(Lean(1, 1), 0);
  EXPECT_NEAR(Lean(0.6f, 11), pixelsPerSecond / 2, 0.1f);
  EXPECT_NEAR(Lean(1, 11), pixelsPerSecond, 0.1f);
  // Five seconds at full stick would cover about two screen widths, so the pointer has to stop at
  // the right edge.
  Lean(1, 50);
  EXPECT_EQ(Devices::MousePosition().x, Renderer::Width());
  EXPECT_LT(Distance(arrow.Rectangle().ScreenToLocal(Devices::MousePosition()), Vec2{}), 0.1f);
}

TEST_F(GamepadCursor, FadesWhenLeftAloneAndGivesWayToTheMouse) {
  Lean(1, 2);
  EXPECT_FALSE(Devices::IsCursorShown());
  FrameLoop::Run(2.9f);
  EXPECT_EQ(Opacity(), 1);
  // Brings the wait to 3 s plus 50 frames of 1/60 s, when about half of the fade should be over.
  FrameLoop::Run(0.1f + 50 / 60.0f);
  EXPECT_NEAR(Opacity(), 0.5f, 0.03f);
  Lean(1, 1);
  EXPECT_EQ(Opacity(), 1);
  player::MoveMouse({3, 0});
  EXPECT_EQ(Opacity(), 0);
  EXPECT_TRUE(Devices::IsCursorShown());
}

TEST_F(GamepadCursor, TheSouthButtonClicksOnceForTheCursorOrForTheFocus) {
  // Collects names instead of a count, so a double click would show as "LL" and a click on the
  // wrong button as "R".
  std::string clicks;
  const auto addButton = [&](char name, Vec2 corner) -> Button& {
    Button& button = widgets::AddButton(root, "Button", "");
    button.Rectangle().Place(corner, {}, {400, 900});
    button.OnClick.Add(&button, [&clicks, name] { clicks += name; });
    return button;
  };
  addButton('R', {1, 0});
  addButton('L', {0, 0});
  Lean(1, 2);
  EXPECT_FALSE(FocusNavigation::IsShown());
  player::Push("a");
  FrameLoop::Step();
  EXPECT_EQ(clicks, "L");

  // Moving the focus must hide the cursor. The next press then belongs to the focused button,
  // although the pointer was left over the other one.
  player::Push("dpright");
  player::Push("dpright");
  EXPECT_EQ(Opacity(), 0);
  player::Push("a");
  FrameLoop::Step();
  EXPECT_EQ(clicks, "LR");
}

TEST_F(GamepadCursor, TheBattleTakesTheMouseAndGivesItBackWhereItWas) {
  cursor.HideCursor();
  EXPECT_TRUE(cursor.IsSystemCursorLocked() && Devices::IsMouseLocked());
  MoveTo({900, 20});
  EXPECT_EQ(Lean(1, 5), 0);
  cursor.ShowCursor();
  FrameLoop::Step();
  EXPECT_FALSE(Devices::IsMouseLocked());
  EXPECT_EQ(Devices::MousePosition(), (Vec2{100, 300}));
}

TEST_F(GamepadCursor, TheMouseReturnsIntoAWindowThatHasBecomeSmaller) {
  const int width = Renderer::Width(), height = Renderer::Height();
  // At a width of 1920 the pointer is at 1910, outside the halved window of 960, so it must come
  // back in the middle, at 480.
  MoveTo({static_cast<float>(width - 10), 300});
  cursor.HideCursor();
  Renderer::Resize(width / 2, height / 2);
  cursor.ShowCursor();
  FrameLoop::Step();
  EXPECT_EQ(Devices::MousePosition(), (Vec2{Renderer::Width() / 2.0f, Renderer::Height() / 2.0f}));
  // Restores the shared renderer's size for the tests that follow.
  Renderer::Resize(width, height);
}
