#pragma once

#include <cstdint>
#include <map>

#include "engine/describe/ClassInfo.h"

namespace backend {

// How far a player has come in a group of events. The client reads it as a record of its own, and is told of each
// change.
struct EventProgress {
  int group = 0;
  int step = 1;               // the next one to claim
  int value = 0;              // points
  std::map<int, int> counts;  // by task
  int64_t begun = 0;
  int64_t ends = 0;  // of a circular group
  static void Describe(engine::ClassBuilder<EventProgress>& is);
};

}  // namespace backend
