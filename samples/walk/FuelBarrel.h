#pragma once

#include "engine/scene/SceneObject.h"
#include "samples/walk/Shootable.h"

namespace samples {

class Effects;

// A shot sets it on fire; soon afterwards it blows up, and later a new one stands there.
class FuelBarrel : public engine::Component, public Shootable {
 public:
  static FuelBarrel& Create(const engine::Vec3& foot, Effects& effects);

  void OnShot(const engine::Vec3& point, const engine::Vec3& direction) override;

 private:
  engine::Routine Burn();

  engine::Ref<Effects> _effects;
  bool _isLit = false;
};

}  // namespace samples
