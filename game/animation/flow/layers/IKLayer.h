#pragma once

#include "game/animation/flow/AnimationFlowCore.h"

struct InverseKinematicsSettings {
  float weight = 1;
  // Rotations in degrees that are added to the solver's result. For a leg they apply to thigh, shin and foot.
  engine::Vec3 upperArmRotationOffset, lowerArmRotationOffset, handRotationOffset;
  // The axis around which the angles `upperCrunch` and `lowerCrunch` of a FlowLimb rotate the bones. By default, a bone
  // twists around its own length.
  engine::Vec3 crunchAngleAxis = engine::Vec3::Up();
  bool handMatchesEffectorRotation = true;
  float give = 0;  // how many metres the shoulder may move if the arm is too short for its target
  static void Describe(engine::ClassBuilder<InverseKinematicsSettings>& is);
};

// Bends arms and legs to their targets. Ignores a limb with missing bones.
class IKLayer : public BaseAnimationFlowLayer {
 public:
  InverseKinematicsSettings rightArmIKSettings, leftArmIKSettings, rightLegIKSettings, leftLegIKSettings;
  // Applies the arms' offsets for a skin with special proportions.
  bool enableProccessGlobalOffsetsInternal = false;
  bool useOffsets = true;  // false: the arms reach their targets without offsets

  void SetMasterIKWeight(float masterWeight) { weight = masterWeight; }
  static void Describe(engine::ClassBuilder<IKLayer>& is);

 private:
  void OnInitialize(engine::Pose& pose, const FlowRigStreamData& rig) override;
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;
  void Solve(engine::Pose& pose, const FlowLimb& limb, const InverseKinematicsSettings& settings) const;
};
