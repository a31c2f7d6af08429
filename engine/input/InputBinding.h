#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/input/InputDevice.h"

namespace engine {

// One way to work an action: a control, or several that make one value together.
struct InputBinding {
  enum class Composite : uint8_t {
    None,
    DigitalVector,  // "2DVector": up, down, left, right as buttons, of length 1
    AnalogVector,   // "2DVector(mode=2)": the same, and their values pass as they are
    Axis,           // "1DAxis": negative, positive
    WithModifier,   // "ButtonWithOneModifier": modifier, button
  };
  //          started    performed               canceled
  //   Press  on press   on press                on release
  //   Tap    on press   on release in time      when it is held for longer
  //   Hold   on press   once held for so long   on release, before or after that
  enum class Interaction : uint8_t { Press, Tap, Hold };
  static constexpr float kTapSeconds = 0.35f, kHoldSeconds = 0.4f;

  struct Part {
    std::string path;
    InputControl control;
  };
  struct Processor {
    Vec2 (*apply)(Vec2 value, Vec2 settings);
    Vec2 settings;
  };

  // These three take a word of an asset, such as "Hold(duration=2)", and answer whether it is of their kind. Settings
  // that make no sense are a std::invalid_argument.
  bool SetComposite(std::string_view word);
  bool SetInteraction(std::string_view word);
  // "StickDeadzone(min=0.1,max=0.9)", "ScaleVector2(x=2,y=2)", "InvertVector2(invertX=true,invertY=false)"
  bool AddProcessor(std::string_view word);
  size_t WantedParts() const;

  Vec2 Read() const;  // after the processors, from first to last

  std::string name;   // a composite's label
  std::string group;  // the control scheme that it counts to
  Composite composite = Composite::None;
  std::vector<Part> parts;
  std::vector<Processor> processors;
  Interaction interaction = Interaction::Press;
  float duration = 0;  // seconds
  // Two points, so that a trigger that rests on one does not chatter.
  float pressPoint = 0.5f, releasePoint = 0.375f;
};

}  // namespace engine
