#pragma once

#include <cstdint>
#include <map>

#include "engine/describe/ClassInfo.h"

namespace backend {

// A player's progress in a group of events. The client stores a copy, and is notified of every change.
struct EventProgress {
  int group = 0;
  int step = 1;               // number of the next step whose reward the player can claim
  int value = 0;              // points
  std::map<int, int> counts;  // how often each task was done, by task id
  int64_t begun = 0;
  int64_t ends = 0;  // For a group that repeats: when its current run ends, in seconds since 1970. 0 for other groups.
  static void Describe(engine::ClassBuilder<EventProgress>& is);
};

}  // namespace backend
