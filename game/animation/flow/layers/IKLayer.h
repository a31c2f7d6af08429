#pragma once

#include "game/animation/flow/AnimationFlowCore.h"

struct InverseKinematicsSettings {
  float weight = 1;
  // Degrees, added to what the solver finds. For a leg they mean thigh, shin and foot.
  engine::Vec3 upperArmRotationOffset, lowerArmRotationOffset, handRotationOffset;
  engine::Vec3 crunchAngleAxis = engine::Vec3::Up();  // what a crunch angle twists around: the bone itself
  bool handMatchesEffectorRotation = true;
  float give = 0;  // metres by which the shoulder comes along where the arm is too short
  static void Describe(engine::ClassBuilder<InverseKinematicsSettings>& is);
};

// Bends arms and legs to their targets. A limb that lacks a bone is left as it is.
class IKLayer : public BaseAnimationFlowLayer {
 public:
  InverseKinematicsSettings rightArmIKSettings, leftArmIKSettings, rightLegIKSettings, leftLegIKSettings;
  // The arms' offsets count: those of a skin with proportions of its own.
  bool enableProccessGlobalOffsetsInternal = false;
  bool useOffsets = true;  // off, the arms reach their targets without them

  void SetMasterIKWeight(float masterWeight) { weight = masterWeight; }
  static void Describe(engine::ClassBuilder<IKLayer>& is);

 private:
  void OnInitialize(engine::Pose& pose, const FlowRigStreamData& rig) override;
  void Process(engine::Pose& pose, FlowRigStreamData& rig, float deltaSeconds) override;
  void Solve(engine::Pose& pose, const FlowLimb& limb, const InverseKinematicsSettings& settings) const;
};
