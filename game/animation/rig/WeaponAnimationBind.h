#pragma once

#include <vector>

#include "game/animation/rig/TransformVersion.h"

ENGINE_ENUM(WeaponAnimationBindType, int32_t, BoltHandle, Magazine, Trigger);

// Moves a part of a weapon from its rest position to an offset, in proportion to the progress.
class WeaponAnimationBind {
 public:
  engine::Ref<engine::SceneObject> BindTransform;
  WeaponAnimationBindType BindType = WeaponAnimationBindType::BoltHandle;
  TransformVersion TargetTransformOffset;

  // SetActive(true) stores the part's current position as the rest position. While inactive, the part is not moved.
  bool IsActive() const { return _isActive; }
  void SetActive(bool isActive);
  float Progress() const { return _progress; }
  void SetProgress(float progress);  // clamped to 0 to 1

  void UpdateInitialTransform();
  void UpdateProgress() const;
  static void Describe(engine::ClassBuilder<WeaponAnimationBind>& is);

 private:
  bool _isActive = false;
  float _progress = 0;
  PositionAndRotationData _initialTransform;
};

class WeaponAnimationBindsController : public engine::Component {
 public:
  std::vector<WeaponAnimationBind> Binds;
  static void Describe(engine::ClassBuilder<WeaponAnimationBindsController>& is);
};
