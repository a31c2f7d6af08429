/*
 * Plays the part of a user at the popup on top. Helpers look parts up by path, take their screen
 * rectangles and feed simulated mouse, key or gamepad input to the engine, stepping frames so that
 * the interface reacts as it would in the game. A popup must be open before a part is asked for.
 */
#pragma once

#include "engine/input/Devices.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "engine/ui/Widgets.h"
#include "game/uikit/PopupManagerV2.h"

// Mouse input for the top popup, whose parts are found by name.
struct SettingsHand {
  static PopupInfoV2* Top() { return PopupManagerV2::Instance().TopPopup(); }
  static engine::SceneObject& Part(std::string_view path) {
    return *engine::Ref(engine::Templates::FindPart(engine::Ref(Top())->Owner(), path));
  }
  static bool IsShown(std::string_view path) { return Part(path).IsActive(); }
  static std::string TextOf(std::string_view path) { return Part(path).GetComponent<engine::Text>()->GetText(); }
  static engine::Rect AreaOf(engine::SceneObject& object) { return engine::UiRect::Of(object).ScreenRect(); }

  // Four frames: hover at the start, press there, move with the button held, release at the end.
  // With equal points this is a plain click.
  static void Drag(engine::Vec2 from, engine::Vec2 to) {
    for (const auto& [point, isDown] : {std::pair{from, false}, {from, true}, {to, true}, {to, false}}) {
      engine::Devices::SimulateMouse(point);
      engine::Devices::SimulateMouseButton(engine::MouseButton::Left, isDown);
      engine::FrameLoop::Step();
    }
  }
  static void Click(std::string_view path) {
    engine::FrameLoop::Run(0.25f);  // popups are animated when they open
    if (auto* const list = Part(path).GetComponentInParent<engine::ScrollView>())
      list->Reveal(engine::UiRect::Of(Part(path)));
    const engine::Vec2 middle = AreaOf(Part(path)).Center();
    Drag(middle, middle);
  }
  // Drags the slider to its left end (-1) or its right end (1).
  static void PullSlider(std::string_view path, float direction) {
    engine::FrameLoop::Run(0.25f);
    // The pull starts at the centre and covers a full width, so it ends half a width beyond the
    // edge. A slider from x 200 to 400 is released at 500 or 100.
    const engine::Rect area = AreaOf(Part(path));
    Drag(area.Center(), area.Center() + engine::Vec2{direction * area.width, 0});
  }
  static void Keys(std::initializer_list<const char*> names,
                   void (*simulate)(std::string_view, bool) = &engine::Devices::SimulateKey) {
    for (const char* name : names) {
      for (const bool isDown : {true, false}) {
        simulate(name, isDown);
        engine::FrameLoop::Step();
      }
    }
  }
};
