#include "engine/input/Devices.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <thread>

#include "engine/input/Input.h"
#include "engine/input/Press.h"
#include "engine/scene/FrameLoop.h"

using namespace engine;

namespace {

// Reads the system's events until `condition` is true, for up to a second. Returns whether it is.
template <class Condition>
bool Await(Condition condition) {
  for (int i = 0; i < 100 && !condition(); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    Devices::Poll();
    FrameLoop::OnInput();
  }
  return condition();
}

}  // namespace

TEST(Devices, KeysArePressedForOneFrameAndHeldUntilReleased) {
  Devices::SimulateKey("Left Shift", true);
  EXPECT_FALSE(Devices::IsKeyDown("left shift"));
  FrameLoop::OnInput();
  EXPECT_TRUE(Devices::IsKeyDown("left shift"));
  EXPECT_TRUE(Devices::WasKeyPressed("left shift"));
  Devices::SimulateKey("left shift", true);
  FrameLoop::OnInput();
  EXPECT_FALSE(Devices::WasKeyPressed("left shift"));
  EXPECT_TRUE(Devices::WasKeyTyped("left shift"));
  Devices::SimulateKey("left shift", false);
  FrameLoop::OnInput();
  EXPECT_TRUE(Devices::WasKeyReleased("left shift"));
  EXPECT_FALSE(Devices::IsKeyDown("left shift"));
}

TEST(Devices, ATesterWritesWhatHePressesAndForHowLong) {
  const Press sprint = Press::Read("left shift 0.8");
  EXPECT_EQ(sprint.seconds, 0.8f);
  sprint.Hold(true);
  Press::Read("1").Hold(true);
  Press::Read("pad a").Hold(true);
  FrameLoop::OnInput();
  EXPECT_TRUE(Devices::IsKeyDown("left shift"));
  EXPECT_TRUE(Devices::IsKeyDown("1"));
  EXPECT_TRUE(Devices::IsGamepadDown("a"));
}

TEST(Devices, AGamepadIsHeardSoonAfterItIsPluggedIn) {
  Devices::SimulateGamepad(false);
  ASSERT_TRUE(Await([] { return !Devices::HasGamepad(); }));
  const int index = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                              SDL_CONTROLLER_BUTTON_MAX, 0);
  ASSERT_GE(index, 0) << SDL_GetError();
  ASSERT_TRUE(Await(&Devices::HasGamepad));
  SDL_Joystick* const pad = SDL_JoystickOpen(index);
  SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, 1);
  Devices::Poll();
  FrameLoop::OnInput();
  EXPECT_TRUE(Devices::IsGamepadDown("a"));
  SDL_JoystickClose(pad);
  SDL_JoystickDetachVirtual(index);
  EXPECT_TRUE(Await([] { return !Devices::HasGamepad(); }));
}

TEST(Devices, ALockedMouseReleasesItsButtonsWhenTheWindowLosesTheFocus) {
  Devices::Poll();  // starts the system's events
  Devices::LockMouse(true);
  Devices::SimulateMouseButton(MouseButton::Left, true);
  FrameLoop::OnInput();
  EXPECT_TRUE(Devices::IsMouseDown(MouseButton::Left));
  SDL_Event lost{};
  lost.type = SDL_WINDOWEVENT;
  lost.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
  ASSERT_EQ(SDL_PushEvent(&lost), 1) << SDL_GetError();
  EXPECT_TRUE(Await([] { return !Devices::IsMouseDown(MouseButton::Left); }));
  Devices::LockMouse(false);
}

TEST(Devices, EnterIsNotPressedIfAltIsReleasedFirstAfterTheSwitchToTheFullScreen) {
  Devices::Poll();  // starts the system's events
  const auto press = [](SDL_Scancode key, uint16_t modifiers, bool isRepeat) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.repeat = isRepeat;
    event.key.keysym.scancode = key;
    event.key.keysym.mod = modifiers;
    SDL_PushEvent(&event);
  };
  press(SDL_SCANCODE_RETURN, KMOD_LALT, false);
  press(SDL_SCANCODE_RETURN, KMOD_NONE, true);
  press(SDL_SCANCODE_Z, KMOD_NONE, false);
  EXPECT_TRUE(Await([] { return Devices::IsKeyDown("z"); }));
  EXPECT_FALSE(Devices::IsKeyDown("return"));
  Devices::SimulateKey("z", false);
  FrameLoop::OnInput();
}

TEST(Devices, TextArrivesOnlyWhileItIsAskedFor) {
  Devices::SimulateText("a");
  FrameLoop::OnInput();
  EXPECT_EQ(Devices::TypedText(), "");
  Devices::StartText();
  Devices::SimulateText("п");
  Devices::SimulateText("ь");
  FrameLoop::OnInput();
  EXPECT_EQ(Devices::TypedText(), "пь");
  FrameLoop::OnInput();
  EXPECT_EQ(Devices::TypedText(), "");
}

TEST(Devices, AFingerTapsWithTheMouseButtonToo) {
  Devices::SimulateMouse({5, 5});
  FrameLoop::OnInput();
  Devices::SimulateTouch(3, TouchPhase::Began, {10, 20});
  Devices::SimulateTouch(3, TouchPhase::Ended, {10, 20});
  FrameLoop::OnInput();
  ASSERT_EQ(Devices::Touches().size(), 1u);
  EXPECT_EQ(Devices::Touches()[0].phase, TouchPhase::Began);
  EXPECT_TRUE(Devices::WasMousePressed(MouseButton::Left));
  EXPECT_EQ(Devices::MousePosition(), (Vec2{10, 20}));
  FrameLoop::OnInput();
  EXPECT_EQ(Devices::Touches()[0].phase, TouchPhase::Ended);
  EXPECT_TRUE(Devices::WasMouseReleased(MouseButton::Left));
  FrameLoop::OnInput();
  EXPECT_TRUE(Devices::Touches().empty());
}

TEST(Devices, AFingerThatTouchesAsAnotherIsLiftedStartsATouchOfItsOwn) {
  const Vec2 left{10, 20}, right{300, 20};
  Devices::SimulateTouch(0, TouchPhase::Began, right);
  FrameLoop::OnInput();
  Devices::SimulateTouch(0, TouchPhase::Ended, right);
  Devices::SimulateTouch(0, TouchPhase::Began, left);
  Devices::SimulateTouch(0, TouchPhase::Ended, left);
  for (const auto& [phase, place] :
       {std::pair(TouchPhase::Ended, right), {TouchPhase::Began, left}, {TouchPhase::Ended, left}}) {
    FrameLoop::OnInput();
    ASSERT_EQ(Devices::Touches().size(), 1u);
    EXPECT_EQ(Devices::Touches()[0].phase, phase);
    EXPECT_EQ(Devices::Touches()[0].startPosition, place);
  }
  FrameLoop::OnInput();
  EXPECT_TRUE(Devices::Touches().empty());
}

TEST(Devices, ATouchScreenCountsFromATouchUntilThePlayerUsesAnotherDevice) {
  Devices::Poll();  // starts the system's events
  const InputControl button = Input::FindControl("<Mouse>/leftButton");
  const auto report = [](uint32_t type) {
    SDL_Event event{};
    event.type = type;
    if (type == SDL_MOUSEBUTTONDOWN) event.button.button = SDL_BUTTON_LEFT;
    SDL_PushEvent(&event);
  };
  Devices::SimulateKey("w", true);
  Devices::SimulateKey("w", false);
  FrameLoop::OnInput();
  EXPECT_FALSE(Devices::HasTouchScreen());
  report(SDL_FINGERDOWN);
  report(SDL_MOUSEBUTTONDOWN);  // the same finger
  ASSERT_TRUE(Await(&Devices::HasTouchScreen));
  EXPECT_EQ(button.Read(), Vec2());
  Devices::SimulateMouse({70, 50});  // moved by the finger
  FrameLoop::OnInput();
  EXPECT_TRUE(Devices::HasTouchScreen());
  report(SDL_FINGERUP);
  ASSERT_TRUE(Await([] { return Devices::Touches().empty(); }));
  Devices::MoveMouse({90, 50});
  FrameLoop::OnInput();
  EXPECT_TRUE(Devices::HasTouchScreen());
  Devices::SimulateMouse({70, 50});
  FrameLoop::OnInput();
  EXPECT_FALSE(Devices::HasTouchScreen());

  // Once the player has used a key, the mouse works even if a finger rests on the screen.
  report(SDL_FINGERDOWN);
  ASSERT_TRUE(Await(&Devices::HasTouchScreen));
  Devices::SimulateKey("w", true);
  Devices::SimulateKey("w", false);
  FrameLoop::OnInput();
  Devices::SimulateMouseButton(MouseButton::Left, true);
  FrameLoop::OnInput();
  EXPECT_NE(button.Read(), Vec2());
  Devices::SimulateMouseButton(MouseButton::Left, false);
  report(SDL_FINGERUP);
  EXPECT_TRUE(Await([] { return Devices::Touches().empty(); }));
}

TEST(Devices, GamepadsComeAndGo) {
  int changes = 0;
  const Object owner;
  Devices::OnDevicesChanged.Add(&owner, [&] { ++changes; });
  Devices::SimulateGamepad(true);
  Devices::SimulateGamepadAxis("lefttrigger", 0.5f);
  Devices::SimulateGamepadButton("a", true);
  FrameLoop::OnInput();
  EXPECT_EQ(Devices::GamepadAxis("lefttrigger"), 0.5f);
  EXPECT_TRUE(Devices::WasGamepadPressed("a"));
  Devices::SimulateGamepad(false);
  FrameLoop::OnInput();
  EXPECT_FALSE(Devices::IsGamepadDown("a"));
  EXPECT_EQ(changes, 2);
}

TEST(Devices, TheGameMayMoveThePointer) {
  Devices::SimulateMouse({5, 5});
  FrameLoop::OnInput();
  Devices::MoveMouse({40, 30});
  FrameLoop::OnInput();
  EXPECT_EQ(Devices::MousePosition(), (Vec2{40, 30}));
  EXPECT_EQ(Devices::MouseDelta(), Vec2());
}

TEST(Devices, AGyroscopeTellsItsTurnsWhileItIsUsed) {
  EXPECT_FALSE(Devices::HasGyroscope());
  Devices::SimulateGyroscope({0, 1, 0});
  FrameLoop::OnInput();
  EXPECT_TRUE(Devices::HasGyroscope());
  EXPECT_EQ(Devices::TurnRate(), Vec3());
  Devices::UseGyroscope(true);
  EXPECT_EQ(Devices::TurnRate(), (Vec3{0, 1, 0}));
}
