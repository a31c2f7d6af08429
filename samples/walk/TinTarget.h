#pragma once

#include "engine/scene/SceneObject.h"
#include "samples/walk/Shootable.h"

namespace samples {

// A tin fighter on a hinge, which a shot knocks over and which rises again by itself.
class TinTarget : public engine::Component, public Shootable {
 public:
  static TinTarget& Create(const engine::Vec3& foot, const engine::Quat& turn);

  void OnShot(const engine::Vec3& point, const engine::Vec3& direction) override;

 private:
  engine::Routine RiseAgain(engine::Vec3 foot, engine::Quat upright);
};

}  // namespace samples
