#pragma once

#include <vector>

#include "game/animation/rig/TransformVersion.h"

ENGINE_ENUM(WeaponAnimationBindType, int32_t, BoltHandle, Magazine, Trigger);

// Moves one part of a weapon from where it rests to an offset, as far as its progress says.
class WeaponAnimationBind {
 public:
  engine::Ref<engine::SceneObject> BindTransform;
  WeaponAnimationBindType BindType = WeaponAnimationBindType::BoltHandle;
  TransformVersion TargetTransformOffset;

  // When it is switched on, the part rests where it stands. While it is off, nothing moves.
  bool IsActive() const { return _isActive; }
  void SetActive(bool isActive);
  float Progress() const { return _progress; }
  void SetProgress(float progress);  // counts within 0..1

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
