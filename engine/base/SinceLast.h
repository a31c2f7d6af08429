#pragma once

#include <optional>
#include <utility>

#include "engine/base/Time.h"

namespace engine {

// The time that gathers while something waits that need not be done in each frame.
class SinceLast {
 public:
  // Since it was due last, with this frame's; nothing while it waits.
  std::optional<float> Take(bool isDue, float seconds = Time::Delta()) {
    _seconds += seconds;
    return isDue ? std::optional(std::exchange(_seconds, 0)) : std::nullopt;
  }
  void Reset() { _seconds = 0; }

 private:
  float _seconds = 0;
};

}  // namespace engine
