#pragma once

#include <cstdint>

namespace engine {
class SceneObject;
}

// An A/B test: one half of the players sees the stats of locked items, and the other half only that they are locked.
class LockedStatsDisplayTest {
 public:
  static constexpr const char* TestKey = "LockedStatsDisplay";

  // Shows one of the two panels; either can be null. Does nothing if the test is disabled.
  static void TryApply(int64_t userId, bool isLocked, engine::SceneObject* characteristics,
                       engine::SceneObject* lvlLocked);
};
