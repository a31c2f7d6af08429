#pragma once

#include "engine/base/Log.h"

struct BattleLifecycle {
  static inline int ID = 0;  // incremented for each battle connection
};

// Logs a step in the life cycle of a battle, with the id of its connection.
template <class... Args>
void LogLifecycle(std::string_view format, const Args&... args) {
  engine::Log::Info("[BATTLE LIFECYCLE {0}] {1}", BattleLifecycle::ID, engine::Format(format, args...));
}
