#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A key or button as testers write it: "g", "left shift", "mouse" and "mouse2" for mouse buttons, "pad a" for a gamepad
// button. "left shift 0.8" holds it for 0.8 seconds.
struct Press {
  std::string control;
  std::optional<float> seconds;

  static Press Read(std::string_view words);
  void Hold(bool isDown) const;  // takes effect in the next frame
};

}  // namespace engine
