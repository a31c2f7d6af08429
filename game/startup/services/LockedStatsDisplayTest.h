#pragma once

#include <cstdint>

namespace engine {
class SceneObject;
}

// An A/B test: one half of the players sees what a locked item can do, the others only that it is locked.
class LockedStatsDisplayTest {
 public:
  static constexpr const char* TestKey = "LockedStatsDisplay";

  // Shows one of the two panels, of which either may be missing. While the test is off, both stay as they are.
  static void TryApply(int64_t userId, bool isLocked, engine::SceneObject* characteristics,
                       engine::SceneObject* lvlLocked);
};
