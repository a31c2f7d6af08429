#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// What a tester writes to press something: "g", "left shift", "mouse" and "mouse2" for its buttons, "pad a" for a
// gamepad's. "left shift 0.8" holds it so many seconds.
struct Press {
  std::string control;
  std::optional<float> seconds;

  static Press Read(std::string_view words);
  void Hold(bool isDown) const;  // from the next frame on
};

}  // namespace engine
