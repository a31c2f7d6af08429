/*
 * Gives UI tests a canvas and drives it with simulated mouse and keyboard input. Each helper that
 * adds a screen or changes input steps the frame loop before it returns, so a test can check the
 * outcome right after the call.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/input/Devices.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/ui/Widgets.h"

// A canvas as large as the window, with simulated input.
class UiTest : public testing::Test {
 protected:
  engine::SceneObject& root = engine::widgets::AddCanvas("Canvas").Owner();

  UiTest() { engine::FrameLoop::Step(); }
  ~UiTest() override { engine::FrameLoop::Shutdown(); }

  // Creates a copy of this template on the canvas, and updates its layout.
  engine::SceneObject& Show(std::string_view json) {
    engine::SceneObject& screen =
        engine::SceneObject::Clone(*engine::Ref(engine::Templates::Read(json, "Screen")), &root);
    engine::FrameLoop::Step();
    return screen;
  }
  static engine::Vec2 MiddleOf(const engine::Component& widget) {
    return engine::UiRect::Of(widget.Owner()).ScreenRect().Center();
  }
  static void MoveTo(engine::Vec2 point) {
    engine::Devices::SimulateMouse(point);
    engine::FrameLoop::Step();
  }
  static void Press(bool isDown) {
    engine::Devices::SimulateMouseButton(engine::MouseButton::Left, isDown);
    engine::FrameLoop::Step();
  }
  static void Click(const engine::Component& widget) {
    // This first step lets pending layout changes settle before the position of the widget is
    // read.
    engine::FrameLoop::Step();
    MoveTo(MiddleOf(widget));
    Press(true);
    Press(false);
  }
  static void Key(std::string_view key) {
    engine::Devices::SimulateKey(key, true);
    engine::FrameLoop::Step();
    engine::Devices::SimulateKey(key, false);
    engine::FrameLoop::Step();
  }
};
