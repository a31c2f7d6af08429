#pragma once

#include "engine/base/Log.h"

struct BattleLifecycle {
  static inline int ID = 0;  // numbers the battle connections of this run
};

// A step of a battle's life, under the number of its connection.
template <class... Args>
void LogLifecycle(std::string_view format, const Args&... args) {
  engine::Log::Info("[BATTLE LIFECYCLE {0}] {1}", BattleLifecycle::ID, engine::Format(format, args...));
}
