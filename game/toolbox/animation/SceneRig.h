#pragma once

#include <span>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"
#include "game/animation/rig/PositionAndRotationData.h"

// A fighter's upper body as scene objects, for tools that pose it manually without an animator.

struct PhalanxChain {
  std::vector<engine::Ref<engine::SceneObject>> phalanaxTransforms;  // starting at the palm
  static void Describe(engine::ClassBuilder<PhalanxChain>& is);
};

// An arm. Positions and rotations are read from the objects and written to them directly.
struct FlowRigArm {
  engine::Ref<engine::SceneObject> collarbone, effector, hint;
  std::vector<PhalanxChain> digits;  // starting at the thumb

  // If out of range, logs an error and returns no rotation.
  engine::Quat GetFingerLocalRotation(int finger, int phalanx) const;
  // The thumb and the first phalanx of each finger are not changed.
  void SetFingerLocalRotation(int finger, int phalanx, const engine::Quat& rotation) const;
  void SetFingerDataSet(std::span<const std::vector<engine::Quat>> fingers) const;
  static void Describe(engine::ClassBuilder<FlowRigArm>& is);
};

struct FlowRig {
  engine::Ref<engine::SceneObject> mainRoot, spineRoot, rightItemContainer;
  engine::Ref<engine::SceneObject> ikRoot;  // parent of the arms' targets
  FlowRigArm left, right;
  std::vector<engine::Ref<engine::SceneObject>> spines;

  engine::SceneObject* Spine(int index) const;  // null if out of range
  // Invalid indices are ignored.
  void SetSpineLocalRotation(int index, const engine::Quat& rotation) const;
  void SetSpineLocalRotations(std::span<const engine::Quat> rotations) const;
  static void Describe(engine::ClassBuilder<FlowRig>& is);
};

// A rig with an item in its right hand. Moves the item, and rotates the spine, the collarbones and the right hand's
// target.
class AnimationFlowData {
 public:
  AnimationFlowData(FlowRig staticRig, engine::SceneObject& itemParent)
      : rig(std::move(staticRig)), _itemParent(&itemParent) {}

  const FlowRig rig;
  PositionAndRotationData rightItemOrientation;

  void SetRightItemWorldPosition(const engine::Vec3& position);
  engine::Quat rightItemWorldRotation() const { return _itemParent->Rotation() * rightItemOrientation.rotation; }
  void SetRightItemWorldRotation(const engine::Quat& rotation);

  // If the index is invalid, log an error and return the origin without rotation.
  PositionAndRotationData GetSpineWorldTransform(int index) const;
  engine::Quat GetSpineLocalRotation(int index) const;
  // Invalid indices are ignored. The added rotation is applied after the bone's own.
  void SetSpineWorldRotation(int index, const engine::Quat& rotation) const;
  void AddSpineWorldRotation(int index, const engine::Quat& turn) const;
  void AddSpineLocalRotation(int index, const engine::Quat& turn) const;
  void AddSpineLocalRotations(std::span<const engine::Quat> turns) const;

  // Rotates the bone towards a direction or point by the fraction `weight`.
  void SetSpineLookRotation(int index, const engine::Quat& lookRotation, float weight) const;
  void SetSpineLookRotation(int index, const engine::Vec3& point, float weight) const;
  void SetLeftCollarboneLookRotation(const engine::Vec3& point, float weight) const;
  void SetRightCollarboneLookRotation(const engine::Vec3& point, float weight) const;
  void SetRightEffectorLookRotation(const engine::Vec3& point, float weight) const;

 private:
  engine::Ref<engine::SceneObject> _itemParent;
};

// A rig whose left hand follows the right one.
struct FlowCharacterDynamicRig : FlowRig {
  engine::Ref<engine::SceneObject> rightItemTransform;
  PositionAndRotationData rightItemOrientation;

  // Convert between world space and the space of the targets' parent. Without a parent, the values are returned
  // unchanged.
  engine::Vec3 GetWorldPositionForHandler(const engine::Vec3& local) const;
  engine::Quat GetWorldRotationForHandler(const engine::Quat& local) const;
  engine::Vec3 GetLocalPositionForHandler(const engine::Vec3& world) const;
  engine::Quat GetLocalRotationForHandler(const engine::Quat& world) const;

  // Set the right hand's target, relative to its parent. The left hand's target keeps its position relative to the
  // right one.
  void SetPairEffectorTransformRelated(const engine::Vec3& position, const engine::Quat& rotation) const;
  void SetPairEffectorPositionRelated(const engine::Vec3& position) const;
  void SetPairEffectorRotationRelated(const engine::Quat& rotation) const;
};
