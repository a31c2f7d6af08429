#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"

namespace engine {

ENGINE_ENUM(TouchPhase, uint8_t, Began, Moved, Stationary, Ended, Canceled);

struct Touch {
  int id = 0;
  TouchPhase phase = TouchPhase::Began;
  Vec2 position;  // pixels, y from the bottom
  Vec2 delta;
  Vec2 startPosition;
};

enum class MouseButton : uint8_t { Left, Right, Middle };

enum class CursorShape : uint8_t { Arrow, Hand, Text, Wait, Move, ResizeHorizontal, ResizeVertical, Forbidden };

// The state of the keyboard, the mouse, the touch screen and the first gamepad in the running frame. Keys are named as
// they are on a US keyboard: "escape", "space", "a", "f1", "left shift". A test presses them
// with the Simulate calls, which take effect in the next frame.
//
// A finger also moves the mouse and holds its left button, so that a screen that knows the mouse alone can be touched.
// So does Input::VirtualMouse. What the player may bind to other controls is an InputAction.
class Devices {
 public:
  static bool IsKeyDown(std::string_view key);
  static bool WasKeyPressed(std::string_view key);  // in this frame
  static bool WasKeyReleased(std::string_view key);
  // Also while the key is held, in the rhythm that the player has set: for moving through a text.
  static bool WasKeyTyped(std::string_view key);

  static Vec2 MousePosition();           // pixels, y from the bottom
  static void MoveMouse(Vec2 position);  // with the player's cursor, from the next frame on; no MouseDelta tells of it
  static Vec2 MouseDelta();
  static Vec2 MouseWheel();  // notches
  static bool IsMouseDown(MouseButton button);
  static bool WasMousePressed(MouseButton button);
  static bool WasMouseReleased(MouseButton button);
  // Locked: the pointer is hidden and stays in the window, and only MouseDelta tells how the hand moves.
  static void LockMouse(bool locked);
  static bool IsMouseLocked();
  static void ShowCursor(bool shown);
  static bool IsCursorShown();
  static void SetCursorShape(CursorShape shape);

  static bool HasTouchScreen();
  static const std::vector<Touch>& Touches();
  // For testers without a touch screen: the mouse is a finger while its left button is held, and nothing else.
  static void UseMouseAsFinger(bool isFinger);

  static bool HasGamepad();
  static float GamepadAxis(std::string_view axis);  // "leftx", "righttrigger": -1..1 or 0..1
  static bool IsGamepadDown(std::string_view button);
  static bool WasGamepadPressed(std::string_view button);
  static Event<> OnDevicesChanged;

  // The one in the gamepad.
  static bool HasGyroscope();
  static void UseGyroscope(bool isOn);
  static const Vec3& TurnRate();  // around its own axes, in radians a second; zero while it is not used

  // What was typed in this frame, as UTF-8. Only between StartText and StopText.
  static const std::string& TypedText();
  static void StartText();
  static void StopText();

  static void SimulateKey(std::string_view key, bool isDown);
  static void SimulateText(std::string_view text);
  static void SimulateMouse(Vec2 position);
  static void SimulateMouseButton(MouseButton button, bool isDown);
  static void SimulateWheel(Vec2 delta);
  static void SimulateTouch(int id, TouchPhase phase, Vec2 position);
  static void SimulateGamepad(bool isConnected);
  static void SimulateGamepadAxis(std::string_view axis, float value);
  static void SimulateGamepadButton(std::string_view button, bool isDown);
  static void SimulateGyroscope(const Vec3& turnRate);

  // Asks the system what happened since the last call; the next frame takes it in. The app calls it before each
  // FrameLoop::Step. False when the player wants to quit.
  static bool Poll();
};

}  // namespace engine
