#pragma once

#include <array>
#include <vector>

#include "engine/animation/Pose.h"
#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"
#include "game/animation/rig/SceletonBones.h"

// --- what a template says of a fighter's rig

struct FlowBone {
  SceletonBoneID boneID = SceletonBoneID::Hips;
  engine::Ref<engine::SceneObject> boneTransform;
  static void Describe(engine::ClassBuilder<FlowBone>& is);
};

// Of two bones with one number the first counts.
struct FlowCharacterSceletonData {
  std::vector<FlowBone> sceletonBones;

  // The objects below the root that bear the names of a fighter's bones.
  static FlowCharacterSceletonData Of(const engine::SceneObject& root);
  const FlowBone* FindBone(SceletonBoneID boneID) const;
  int FindBoneIndex(SceletonBoneID boneID) const;  // -1: none
  static void Describe(engine::ClassBuilder<FlowCharacterSceletonData>& is);
};

// A limb brings its grip, a fist's middle or a foot's ball, to the effector; its joint points towards the hint.
struct InverseKinematicsHandles {
  engine::Ref<engine::SceneObject> effector, hint, grip;
  static void Describe(engine::ClassBuilder<InverseKinematicsHandles>& is);
};

struct LookEffectorHandle {
  engine::Ref<engine::SceneObject> lookRotor;  // turns as he looks; a child of the root
  engine::Ref<engine::SceneObject> lookTarget;
  // Aiming through optics brings them from the second of these to the first.
  engine::Ref<engine::SceneObject> opticsTarget, firstLookModelEffector;

  float UpDownLocalRotation() const;  // degrees within 0..360, down is positive
  void SetUpDownLocalRotation(float degrees);
  static void Describe(engine::ClassBuilder<LookEffectorHandle>& is);
};

// --- the same as numbers of bones in the pose, where -1 is none. All places are within the root.

struct FlowLimb : engine::Limb {
  int effector = -1, hint = -1;

  // What the layers before the solver ask of it in this frame. The shifts lie in the look's frame.
  struct Offsets {
    engine::Placement effector;
    engine::Vec3 hint;
    engine::Quat collarbone;
    float upperCrunch = 0, lowerCrunch = 0;  // degrees of twist
  } offsets;

  bool IsWhole() const { return upper >= 0 && lower >= 0 && end >= 0 && effector >= 0 && hint >= 0; }
  engine::Vec3 HintNow(const engine::Pose& pose) const;  // where its joint points
  // These put a target where the bones are now.
  void SyncEffector(engine::Pose& pose) const;
  void SyncHint(engine::Pose& pose) const;
};

class FlowRigStreamData {
 public:
  FlowRigStreamData() { _bones.fill(-1); }
  FlowRigStreamData(engine::Pose& pose, const FlowCharacterSceletonData& sceleton, const LookEffectorHandle& look);
  // The limb's bones are those that follow each other from the upper one.
  FlowLimb BindLimb(engine::Pose& pose, SceletonBoneID upper, const InverseKinematicsHandles& handles) const;

  FlowLimb rightArm, leftArm, rightLeg, leftLeg;
  int lookRotor = -1, lookTarget = -1, opticsTarget = -1, firstLookModelEffector = -1;
  int opticsHandle = -1;  // of the weapon that he holds

  int Bone(SceletonBoneID id) const;
  bool HasArms() const { return rightArm.IsWhole() && leftArm.IsWhole(); }
  bool HasLegs() const { return rightLeg.IsWhole() && leftLeg.IsWhole(); }

  // These leave out a bone that he lacks.
  engine::Placement GetBoneOrientation(const engine::Pose& pose, SceletonBoneID id) const;
  void SetBoneRotation(engine::Pose& pose, SceletonBoneID id, const engine::Quat& rotation) const;
  void AddBoneLocalRotation(engine::Pose& pose, SceletonBoneID id, const engine::Quat& rotation) const;

  void SyncTargets(engine::Pose& pose) const;  // of all limbs

  engine::Placement Look(const engine::Pose& pose) const;
  // The arms swing around the neck, wherever the trunk has carried it.
  void BringRotorToNeck(engine::Pose& pose) const;

  void DrawDebugSceletonForStream(const engine::Pose& pose, const engine::Color& color) const;

 private:
  std::array<int, kSceletonBoneCount> _bones;
};
