#pragma once

#include <span>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"
#include "game/animation/rig/PositionAndRotationData.h"

// A fighter's upper body as scene objects, for tools that pose it by hand, without an animator.

struct PhalanxChain {
  std::vector<engine::Ref<engine::SceneObject>> phalanaxTransforms;  // from the palm
  static void Describe(engine::ClassBuilder<PhalanxChain>& is);
};

// Places and rotations are read and set on the objects themselves.
struct FlowRigArm {
  engine::Ref<engine::SceneObject> collarbone, effector, hint;
  std::vector<PhalanxChain> digits;  // from the thumb

  engine::Quat GetFingerLocalRotation(int finger, int phalanx) const;  // outside the hand: no turn, with an error
  // The thumb and each finger's first phalanx stay as they are.
  void SetFingerLocalRotation(int finger, int phalanx, const engine::Quat& rotation) const;
  void SetFingerDataSet(std::span<const std::vector<engine::Quat>> fingers) const;
  static void Describe(engine::ClassBuilder<FlowRigArm>& is);
};

struct FlowRig {
  engine::Ref<engine::SceneObject> mainRoot, spineRoot, rightItemContainer;
  engine::Ref<engine::SceneObject> ikRoot;  // holds the arms' targets
  FlowRigArm left, right;
  std::vector<engine::Ref<engine::SceneObject>> spines;

  engine::SceneObject* Spine(int index) const;  // null outside the list
  // These leave out an index outside the list.
  void SetSpineLocalRotation(int index, const engine::Quat& rotation) const;
  void SetSpineLocalRotations(std::span<const engine::Quat> rotations) const;
  static void Describe(engine::ClassBuilder<FlowRig>& is);
};

// Turns the parts of a rig that holds an item.
class AnimationFlowData {
 public:
  AnimationFlowData(FlowRig staticRig, engine::SceneObject& itemParent)
      : rig(std::move(staticRig)), _itemParent(&itemParent) {}

  const FlowRig rig;
  PositionAndRotationData rightItemOrientation;

  void SetRightItemWorldPosition(const engine::Vec3& position);
  engine::Quat rightItemWorldRotation() const { return _itemParent->Rotation() * rightItemOrientation.rotation; }
  void SetRightItemWorldRotation(const engine::Quat& rotation);

  // Outside the spine, these answer the origin without a turn, with an error.
  PositionAndRotationData GetSpineWorldTransform(int index) const;
  engine::Quat GetSpineLocalRotation(int index) const;
  // These leave such an index out. A turn comes after the bone's own.
  void SetSpineWorldRotation(int index, const engine::Quat& rotation) const;
  void AddSpineWorldRotation(int index, const engine::Quat& turn) const;
  void AddSpineLocalRotation(int index, const engine::Quat& turn) const;
  void AddSpineLocalRotations(std::span<const engine::Quat> turns) const;

  // Turns the bone by this share of the way towards a look.
  void SetSpineLookRotation(int index, const engine::Quat& lookRotation, float weight) const;
  void SetSpineLookRotation(int index, const engine::Vec3& point, float weight) const;
  void SetLeftCollarboneLookRotation(const engine::Vec3& point, float weight) const;
  void SetRightCollarboneLookRotation(const engine::Vec3& point, float weight) const;
  void SetRightEffectorLookRotation(const engine::Vec3& point, float weight) const;

 private:
  engine::Ref<engine::SceneObject> _itemParent;
};

// A rig whose two hands move as one.
struct FlowCharacterDynamicRig : FlowRig {
  engine::Ref<engine::SceneObject> rightItemTransform;
  PositionAndRotationData rightItemOrientation;

  // Between the world and the targets' holder; without one, they are the same.
  engine::Vec3 GetWorldPositionForHandler(const engine::Vec3& local) const;
  engine::Quat GetWorldRotationForHandler(const engine::Quat& local) const;
  engine::Vec3 GetLocalPositionForHandler(const engine::Vec3& world) const;
  engine::Quat GetLocalRotationForHandler(const engine::Quat& world) const;

  // These set the right hand's target within its parent; the left one keeps its place on it.
  void SetPairEffectorTransformRelated(const engine::Vec3& position, const engine::Quat& rotation) const;
  void SetPairEffectorPositionRelated(const engine::Vec3& position) const;
  void SetPairEffectorRotationRelated(const engine::Quat& rotation) const;
};
