/*
 * Drives the running menu the way a player does. Parts are looked up by path below the window
 * manager's object, clicks and key presses are simulated on the input devices, and the frame loop
 * is stepped in between so that the menu can react. The helpers hold no state of their own and
 * take the menu from its singletons, so a test has to start the menu before it uses them.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/input/Devices.h"
#include "engine/scene/Template.h"
#include "engine/ui/Widgets.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "tests/game/Support.h"
#include "tests/game/profile/EquippedPlayerTest.h"

// Starts the real menu, with a mouse, a keyboard and a gamepad. Parts of the screen are found by their names.
class MenuTest : public EquippedPlayerTest {
 protected:
  static WindowsManagerV2& Windows() { return *engine::Ref(WindowsManagerV2::Instance()); }
  static WindowType Active() {
    // Without a manager or an active window the answer is None, so this can be polled at any
    // moment.
    const WindowsManagerV2* const windows = WindowsManagerV2::Instance();
    return windows && windows->ActiveWindow() ? windows->ActiveWindow()->Type() : WindowType::None;
  }
  static PopupInfoV2* Popup() { return PopupManagerV2::Instance().TopPopup(); }
  static void AwaitFade() { engine::FrameLoop::Run(1); }

  // Creates the menu again with additional windows. `rows` has the format of "Menu/Windows".
  static void AddWindows(std::string_view rows) {
    engine::SceneObject::DestroyNow(&Windows().Owner());
    const std::string json =
        R"({"template":"Menu/Windows","with":{"Windows":{"children":[)" + std::string(rows) + "]}}}";
    engine::SceneObject::Clone(*engine::Ref(engine::Templates::Read(json, "Menu")));
    Windows().ShowInstantly(WindowType::Lobby);
    engine::FrameLoop::Step();
  }

  static engine::SceneObject& Part(std::string_view path) {
    return *engine::Ref(engine::Templates::FindPart(Windows().Owner(), path));
  }
  template <class T>
  static T& Part(std::string_view path) {
    return *engine::Ref(Part(path).GetComponent<T>());
  }
  static std::string TextOf(std::string_view path) {
    // A hidden part answers "(hidden)" instead of its text, so comparing the text also checks that
    // the part is shown.
    return Part(path).IsActive() ? Part<engine::Text>(path).GetText() : "(hidden)";
  }

  static void Click(engine::SceneObject& object) {
    // Pending changes get a frame to take effect before the position is read.
    engine::FrameLoop::Step();
    engine::Devices::SimulateMouse(engine::UiRect::Of(object).ScreenRect().Center());
    // The pointer first rests on the object, then presses and releases, with a frame for each
    // state.
    for (const bool isDown : {false, true, false}) {
      engine::Devices::SimulateMouseButton(engine::MouseButton::Left, isDown);
      engine::FrameLoop::Step();
    }
  }
  static void Click(std::string_view path) { Click(Part(path)); }
  static void Press(std::string_view name, void (*simulate)(std::string_view, bool) = &engine::Devices::SimulateKey) {
    for (const bool isDown : {true, false}) {
      simulate(name, isDown);
      engine::FrameLoop::Step();
    }
  }
  std::vector<std::string> Errors() { return log.Take(engine::LogLevel::Error); }

  LoggedLines log;
};
