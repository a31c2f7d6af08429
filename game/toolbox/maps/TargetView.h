#pragma once

#include <vector>

#include "engine/physics/Collider.h"
#include "game/battle/contracts/VisibilityInfo.h"

namespace engine {
class Tween;
}

// A position at which a training target can be hit.
struct TargetPoint {
  engine::Vec3 position, scale;
  engine::Ref<engine::Collider> collider;
  static void Describe(engine::ClassBuilder<TargetPoint>& is);
};

// A training target. It falls at the fifth hit, animated by the rotation tween of its object.
class TargetView : public engine::Component {
 public:
  static constexpr int kLifes = 5;

  std::vector<TargetPoint> ShootPoints;
  ::VisibilityInfo VisibilityInfo;

  void Init();
  void DamageTarget();
  void DropDownTarget();
  void RiseUpTarget();
  int Lifes() const { return _lifes; }
  bool isDropped() const { return _isDropped; }

  // Sorts the points by distance and returns the nearest one. There must be at least one.
  const TargetPoint& GetNearTargetPoint(const engine::Vec3& hitPoint);
  std::vector<engine::SceneObject*> GetTargetPoints() const;
  bool isReachOneOfPart(const engine::Collider& collider) const;
  bool isReachOneOfPart(const engine::SceneObject& object) const { return object.IsChildOf(Owner()); }

  static void Describe(engine::ClassBuilder<TargetView>& is);

 private:
  void SetDropped(bool isDropped);

  engine::Ref<engine::Tween> _tween;
  engine::Ref<engine::SceneObject> _pointer;  // floats above the target while it stands
  int _lifes = 0;
  bool _isDropped = false;
};
