#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/input/InputDevice.h"

namespace engine {

// Binds an action to a control, or to several controls that are combined into one value.
struct InputBinding {
  enum class Composite : uint8_t {
    None,
    DigitalVector,  // "2DVector": four buttons for up, down, left and right; the result has a length of 1
    AnalogVector,   // "2DVector(mode=2)": like DigitalVector with analog values, which are not normalised
    Axis,           // "1DAxis": the controls for the negative and the positive direction
    WithModifier,   // "ButtonWithOneModifier": the modifier, then the button
  };
  // When an action with this binding is started, performed and canceled:
  //          started    performed                 canceled
  //   Press  on press   on press                  on release
  //   Tap    on press   on release                if the button is held for longer than `duration`
  //   Hold   on press   after `duration`          on release, before or after that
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

  // SetComposite, SetInteraction and AddProcessor take a word of an asset, such as "Hold(duration=2)". They return
  // false if it is of another kind, and throw std::invalid_argument if its settings are invalid.
  bool SetComposite(std::string_view word);
  bool SetInteraction(std::string_view word);
  // Adds a processor, which changes the value: "StickDeadzone(min=0.1,max=0.9)", "ScaleVector2(x=2,y=2)" or
  // "InvertVector2(invertX=true,invertY=false)".
  bool AddProcessor(std::string_view word);
  size_t WantedParts() const;

  Vec2 Read() const;  // the value after all processors, which are applied in order

  std::string name;   // optional, for OverrideProcessors
  std::string group;  // the control scheme to which the binding belongs
  Composite composite = Composite::None;
  std::vector<Part> parts;
  std::vector<Processor> processors;
  Interaction interaction = Interaction::Press;
  float duration = 0;  // seconds
  // Two thresholds, so that a trigger that rests near one of them is not pressed and released again and again.
  float pressPoint = 0.5f, releasePoint = 0.375f;
};

}  // namespace engine
