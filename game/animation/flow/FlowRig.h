#pragma once

#include <array>
#include <vector>

#include "engine/animation/Pose.h"
#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"
#include "game/animation/rig/SceletonBones.h"

// --- the fighter's rig as stored in the template

struct FlowBone {
  SceletonBoneID boneID = SceletonBoneID::Hips;
  engine::Ref<engine::SceneObject> boneTransform;
  static void Describe(engine::ClassBuilder<FlowBone>& is);
};

// The bones of a skeleton. If two entries have the same bone id, the first one is used.
struct FlowCharacterSceletonData {
  std::vector<FlowBone> sceletonBones;

  // Finds the objects below `root` whose names are those of a fighter's bones.
  static FlowCharacterSceletonData Of(const engine::SceneObject& root);
  const FlowBone* FindBone(SceletonBoneID boneID) const;
  int FindBoneIndex(SceletonBoneID boneID) const;  // -1 if the bone is missing
  static void Describe(engine::ClassBuilder<FlowCharacterSceletonData>& is);
};

// The targets of a limb. The solver moves `grip` (the middle of the fist, or the ball of the foot) to `effector`, and
// points the elbow or knee towards `hint`.
struct InverseKinematicsHandles {
  engine::Ref<engine::SceneObject> effector, hint, grip;
  static void Describe(engine::ClassBuilder<InverseKinematicsHandles>& is);
};

struct LookEffectorHandle {
  engine::Ref<engine::SceneObject> lookRotor;  // follows the view direction; a child of the root
  engine::Ref<engine::SceneObject> lookTarget;
  // While aiming through optics, the optics are moved from `firstLookModelEffector` to `opticsTarget`.
  engine::Ref<engine::SceneObject> opticsTarget, firstLookModelEffector;

  float UpDownLocalRotation() const;  // degrees within 0..360, down is positive
  void SetUpDownLocalRotation(float degrees);
  static void Describe(engine::ClassBuilder<LookEffectorHandle>& is);
};

// --- the fighter's rig as bone indices of the pose; -1: none. All positions are relative to the root.

struct FlowLimb : engine::Limb {
  int effector = -1, hint = -1;

  // Offsets of the limb's targets and bones in this frame. Layers set them, and IKLayer applies them. The translations
  // are in the space of `lookRotor`, an object that follows the view direction.
  struct Offsets {
    engine::Placement effector;
    engine::Vec3 hint;
    engine::Quat collarbone;
    float upperCrunch = 0, lowerCrunch = 0;  // twist of the upper and the lower bone, in degrees
  } offsets;

  bool IsWhole() const { return upper >= 0 && lower >= 0 && end >= 0 && effector >= 0 && hint >= 0; }
  engine::Vec3 CurrentHintPosition(const engine::Pose& pose) const;  // current target position of the elbow or knee
  // Move the effector or the hint to the current position of the limb's bones.
  void SyncEffector(engine::Pose& pose) const;
  void SyncHint(engine::Pose& pose) const;
};

class FlowRigStreamData {
 public:
  FlowRigStreamData() { _bones.fill(-1); }
  FlowRigStreamData(engine::Pose& pose, const FlowCharacterSceletonData& sceleton, const LookEffectorHandle& look);
  // Returns the limb that begins with the bone `upper`, and adds its targets to the pose.
  FlowLimb BindLimb(engine::Pose& pose, SceletonBoneID upper, const InverseKinematicsHandles& handles) const;

  FlowLimb rightArm, leftArm, rightLeg, leftLeg;
  int lookRotor = -1, lookTarget = -1, opticsTarget = -1, firstLookModelEffector = -1;
  int opticsHandle = -1;  // the optics of the held weapon

  int Bone(SceletonBoneID id) const;
  bool HasArms() const { return rightArm.IsWhole() && leftArm.IsWhole(); }
  bool HasLegs() const { return rightLeg.IsWhole() && leftLeg.IsWhole(); }

  // If the skeleton lacks the bone, GetBoneOrientation returns the pose of the root, and the other two functions do
  // nothing.
  engine::Placement GetBoneOrientation(const engine::Pose& pose, SceletonBoneID id) const;
  void SetBoneRotation(engine::Pose& pose, SceletonBoneID id, const engine::Quat& rotation) const;
  void AddBoneLocalRotation(engine::Pose& pose, SceletonBoneID id, const engine::Quat& rotation) const;

  void SyncTargets(engine::Pose& pose) const;  // moves the targets of all limbs to the limbs' bones

  engine::Placement Look(const engine::Pose& pose) const;
  // Moves the look rotor to the current position of the neck, because the arms turn around the neck.
  void MoveLookRotorToNeck(engine::Pose& pose) const;

  void DrawDebugSceletonForStream(const engine::Pose& pose, const engine::Color& color) const;

 private:
  std::array<int, kSceletonBoneCount> _bones;
};
