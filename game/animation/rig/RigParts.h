#pragma once

#include <map>
#include <string>

#include "game/animation/rig/ConstraintBind.h"

// Information that a template stores about its rig for the components that pose it.

// Bones by name.
using OptimizedTransformDictionary = std::map<std::string, engine::Ref<engine::SceneObject>>;

// The constraints that attach the effectors of both hands to an item.
class PoseConstraintController : public engine::Component {
 public:
  engine::Ref<ConstraintBind> leftEffectorConstraint, rightEffectorConstraint;
  static void Describe(engine::ClassBuilder<PoseConstraintController>& is);
};

// Marks an object whose rotation is shared by the objects in its RotationChild records.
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
