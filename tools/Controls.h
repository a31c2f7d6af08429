#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/input/Devices.h"
#include "engine/scene/FrameLoop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/FocusNavigation.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Widgets.h"

// Finds and presses the controls on the screen. For programs that simulate a player.

inline std::vector<engine::Canvas*> Screens() {
  std::vector<engine::Canvas*> screens = engine::Canvas::Layers();
  std::erase_if(screens, [](const engine::Canvas* canvas) { return canvas->Rectangle().RootCanvas() != canvas; });
  return screens;
}

// The names of the objects from the canvas down, such as "Menu/Head/Player". All rows of a list have the same path.
inline std::string PathOf(const engine::Selectable& control) {
  std::string path;
  for (engine::SceneObject* object = &control.Owner(); object; object = object->Parent()) {
    path = path.empty() ? object->Name() : object->Name() + "/" + path;
  }
  return path;
}

// Returns the controls that a pointer can reach, if necessary after scrolling, by path. Contains only the first row of
// each list.
inline std::map<std::string, engine::Selectable*> ControlsOnScreen() {
  std::map<std::string, engine::Selectable*> controls;
  for (const engine::Canvas* screen : Screens()) {
    for (engine::Selectable* control : screen->Owner().GetComponentsInChildren<engine::Selectable>()) {
      if (engine::FocusNavigation::IsReachable(*control)) controls.emplace(PathOf(*control), control);
    }
  }
  return controls;
}

// Scrolls to the control and clicks on it. If that focuses an input field, types `text`.
inline void PressControl(engine::Selectable& control, std::string_view text, int clicks = 1) {
  const engine::Ref<engine::Selectable> wanted = &control;
  if (auto* const list = control.Owner().GetComponentInParent<engine::ScrollView>()) {
    list->Reveal(control.Rectangle());
    engine::FrameLoop::Step();
  }
  if (!wanted) return;  // the control was destroyed together with its window
  engine::Devices::SimulateMouse(wanted->Rectangle().ScreenRect().Center());
  for (int half = 0; half <= 2 * clicks; ++half) {
    engine::Devices::SimulateMouseButton(engine::MouseButton::Left, half % 2 == 1);
    engine::FrameLoop::Step();
  }
  if (!dynamic_cast<engine::InputField*>(engine::Pointer::Focused())) return;
  engine::Devices::SimulateText(text);
  engine::FrameLoop::Step();
}
