#pragma once

#include <map>
#include <string>

#include "game/animation/rig/ConstraintBind.h"

// What a template notes down about its rig, for those who pose it.

// Bones by their names.
using OptimizedTransformDictionary = std::map<std::string, engine::Ref<engine::SceneObject>>;

// What holds the two hands' effectors to an item.
class PoseConstraintController : public engine::Component {
 public:
  engine::Ref<ConstraintBind> leftEffectorConstraint, rightEffectorConstraint;
  static void Describe(engine::ClassBuilder<PoseConstraintController>& is);
};

// Marks the object whose turn its RotationChild records share in.
class RotationGroup : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<RotationGroup>& is);
};

struct RotationChild {
  bool LockX = false, LockY = false, LockZ = false;
  float Weight = 0;
  engine::Ref<engine::SceneObject> childTranform;
  engine::Quat initialRotation;

  void OnActivate() { initialRotation = childTranform->LocalRotation(); }
  static void Describe(engine::ClassBuilder<RotationChild>& is);
};
