#pragma once

#include "engine/base/Math.h"

namespace samples {

// A component, on a collider's object or above it, that the walker's shots do something to.
class Shootable {
 public:
  virtual ~Shootable() = default;
  virtual void OnShot(const engine::Vec3& point, const engine::Vec3& direction) = 0;
};

}  // namespace samples
