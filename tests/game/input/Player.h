/*
 * Turns input changes into simulated device events and steps the frame loop after them, so that a
 * press and its release are seen in separate frames.
 */
#pragma once

#include "engine/input/Devices.h"
#include "engine/scene/FrameLoop.h"

// Simulated input. Each call runs at least one frame.
namespace player {

inline void Key(const char* key, bool isDown) {
  engine::Devices::SimulateKey(key, isDown);
  engine::FrameLoop::Step();
}

inline void Tap(const char* key) {
  Key(key, true);
  Key(key, false);
}

// The release gets a frame of its own, or a following call could press the button again before a
// frame had seen it up.
inline void Push(const char* gamepadButton, float seconds = 0.05f) {
  engine::Devices::SimulateGamepad(true);
  engine::Devices::SimulateGamepadButton(gamepadButton, true);
  engine::FrameLoop::Run(seconds);
  engine::Devices::SimulateGamepadButton(gamepadButton, false);
  engine::FrameLoop::Step();
}

inline void Mouse(engine::MouseButton button, bool isDown) {
  engine::Devices::SimulateMouseButton(button, isDown);
  engine::FrameLoop::Step();
}

inline void MoveMouse(engine::Vec2 by) {
  engine::Devices::SimulateMouse(engine::Devices::MousePosition() + by);
  engine::FrameLoop::Step();
}

}  // namespace player
