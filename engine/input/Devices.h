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

// The state of the keyboard, the mouse, the touch screen and the first gamepad in the current frame. Keys are named as
// on a US keyboard: "escape", "space", "a", "f1", "left shift". The Simulate functions are for tests, and take effect
// in the next frame.
//
// A finger also moves the mouse and holds its left button, so that screens that only handle the mouse can be used by
// touch. Input::VirtualMouse does the same. For controls that the player can rebind, use an InputAction.
class Devices {
 public:
  static bool IsKeyDown(std::string_view key);
  static bool WasKeyPressed(std::string_view key);  // in this frame
  static bool WasKeyReleased(std::string_view key);
  // Also true whenever a held key repeats, as set in the player's system. Use it to move through a text.
  static bool WasKeyTyped(std::string_view key);

  static Vec2 MousePosition();  // pixels, y from the bottom
  // Moves the mouse, and the visible cursor with it. Takes effect in the next frame, and does not change MouseDelta.
  static void MoveMouse(Vec2 position);
  static Vec2 MouseDelta();
  static Vec2 MouseWheel();  // notches
  static bool IsMouseDown(MouseButton button);
  static bool WasMousePressed(MouseButton button);
  static bool WasMouseReleased(MouseButton button);
  // If locked, the cursor is hidden and stays in the window, and only MouseDelta reports movements.
  static void LockMouse(bool locked);
  static bool IsMouseLocked();
  static void ShowCursor(bool shown);
  static bool IsCursorShown();
  static void SetCursorShape(CursorShape shape);

  // Whether the player uses a touch screen: from a touch until he uses another device. False for the owner of a laptop
  // with a touch screen who plays with the mouse.
  static bool HasTouchScreen();
  static const std::vector<Touch>& Touches();
  // For testers without a touch screen: the mouse acts as a finger while its left button is held, and does nothing
  // else.
  static void UseMouseAsFinger(bool isFinger);

  static bool HasGamepad();
  static float GamepadAxis(std::string_view axis);  // "leftx", "righttrigger": -1..1 or 0..1
  static bool IsGamepadDown(std::string_view button);
  static bool WasGamepadPressed(std::string_view button);
  static Event<> OnDevicesChanged;  // also raised when HasTouchScreen changes

  // The gyroscope of the gamepad.
  static bool HasGyroscope();
  static void UseGyroscope(bool isOn);
  static const Vec3& TurnRate();  // around the gamepad's own axes, in radians a second; zero unless UseGyroscope is on

  // The text that was typed in this frame, as UTF-8. Empty unless StartText was called.
  static const std::string& TypedText();
  static void StartText();
  static void StopText();
  // Tells an input method, as for Chinese, where the player types. Its list of words opens there.
  static void SetCaretArea(const Rect& pixels);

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

  // Reads the system's events since the last call, for the next frame. The app calls it before each FrameLoop::Step.
  // Returns false when the player wants to quit.
  static bool Poll();
};

}  // namespace engine
